import type { LicenseStatus, LicenseType } from '#data/stock/excise/ExciseLicense.ts'

/** Dark enough to be read on white, and to carry white letters. */
export const TONES = {
  red: 'var(--red-deep)',
  orange: 'color-mix(in srgb, var(--orange-deep) 80%, black)',
  green: 'var(--green-deep)',
  blue: 'var(--indigo)',
  purple: 'var(--purple)',
  teal: 'var(--accent)',
} as const

/** The ground for something in that colour. */
export const tint = (tone: string): string => `color-mix(in srgb, ${tone} 10%, white)`

export const TYPE_TONES: Readonly<Record<LicenseType, string>> = {
  fl2a: TONES.blue,
  fl17: TONES.green,
  cl2: TONES.purple,
  composite: TONES.orange,
}

export const STATUS_TONES: Readonly<Record<LicenseStatus, string>> = {
  expired: TONES.red,
  expiringSoon: TONES.orange,
  active: TONES.green,
}

/** In rupees, for each bottle that was sold. */
export const FEE_PER_BOTTLE = 50

/** How good a score is; the names are those of its texts. */
export function scoreBand(score: number): {
  readonly word: 'excellent' | 'good' | 'needsAttention' | 'critical'
  readonly tone: string
} {
  if (score >= 90) return { word: 'excellent', tone: TONES.green }
  if (score >= 70) return { word: 'good', tone: TONES.orange }
  return { word: score >= 50 ? 'needsAttention' : 'critical', tone: TONES.red }
}

/** A score is never told better than it is. */
export const shownScore = (score: number): string => String(Math.trunc(score))

/** Against what most shops reach. */
export const trendText = (score: number): string => `${score >= 90 ? '+' : ''}${Math.trunc(score - 85)}%`

/** In percent; 0 of nothing. */
export const percentOf = (part: number, whole: number): number => (whole > 0 ? (part / whole) * 100 : 0)

/** A figure that couldn't be had is none, and not 0. */
export const figure = (count: number | undefined): string => (count === undefined ? '—' : String(count))
