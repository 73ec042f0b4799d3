const WITH_BUILD = /^(\d+(?:\.\d+)*)\+[0-9A-Za-z.-]+$/

/** "2.2.83+2561" is 2.2.83. */
export const stripBuildSuffix = (text: string): string => WITH_BUILD.exec(text.trim())?.[1] ?? text.trim()

const partsOf = (text: string) =>
  stripBuildSuffix(text.trim().replace(/^v/, ''))
    .split('.')
    .map((part) => (/^\s*[+-]?\d+\s*$/.test(part) ? Number(part) : 0))

function compareParts(a: readonly number[], b: readonly number[]): number {
  for (let place = 0; place < Math.max(a.length, b.length); place++) {
    const difference = (a[place] ?? 0) - (b[place] ?? 0)
    if (difference) return difference
  }
  return 0
}

/** Negative when `a` is lower. However many parts they have: 1.10.0 is above 1.9, and 1.2 is 1.2.0. */
export const compareVersions = (a: string, b: string): number => compareParts(partsOf(a), partsOf(b))

/** Nothing is older than a version that isn't named. */
export const isOlderVersion = (installed: string, required: string): boolean =>
  required.trim() !== '' && compareVersions(installed, required) < 0

/** As the version endpoint and the headers of answers mean it: three parts, and 0.0.0 for what they don't know. */
export class SemanticVersion {
  readonly major: number
  readonly minor: number
  readonly patch: number

  constructor(major = 0, minor = 0, patch = 0) {
    this.major = major
    this.minor = minor
    this.patch = patch
  }

  static parse(text: string): SemanticVersion {
    const parts = partsOf(text)
    return parts.length > 3 ? new SemanticVersion() : new SemanticVersion(...parts)
  }

  compareTo(other: SemanticVersion): number {
    return compareParts([this.major, this.minor, this.patch], [other.major, other.minor, other.patch])
  }
}
