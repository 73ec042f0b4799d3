import { existsSync, globSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

const ROOT = dirname(import.meta.dirname)
const STATIC = /^(?:import|export)\s+(?!type\b)(?:[^'"=;]*?\sfrom\s+)?['"]([^'"]+)['"]/gm
const LATER = /\bimport\(\s*[`'"]([^`'"]+)[`'"]\s*\)/g
const FOUND = /\bimport\.meta\.glob(?:<[^(]*>)?\(\s*(\[[^\]]*\]|'[^']*')([^)]*)\)/g

interface Source {
  /** What comes with it at once. */
  readonly needs: readonly string[]
  /** Those of `needs` that it finds by their names. */
  readonly gathers: readonly string[]
  /** What it fetches by `import()`. */
  readonly fetches: readonly string[]
}

/** Which files of `src/` import which, as they say it themselves. The bundler tells it only after it has read them all. */
export class SourceGraph {
  readonly #sources = new Map<string, Source>()
  readonly #alsoNeeds: (code: string, file: string) => readonly string[]

  /** `alsoNeeds`: what a plugin will add to the imports of a file. */
  constructor(alsoNeeds: (code: string, file: string) => readonly string[] = () => []) {
    this.#alsoNeeds = alsoNeeds
  }

  source(file: string): Source {
    const known = this.#sources.get(file)
    if (known) return known
    const code = /\.tsx?$/.test(file) ? readFileSync(file, 'utf8') : ''
    const all = (pattern: RegExp) => [...code.matchAll(pattern)].flatMap(([, path]) => fileOf(path!, file) ?? [])
    const globs = [...code.matchAll(FOUND)].map(([, patterns, options]) => ({
      files: filesOf(patterns!, file),
      isEager: /\beager: true\b/.test(options!),
    }))
    const gathers = globs.flatMap(({ files, isEager }) => (isEager ? files : []))
    const source = {
      needs: [...all(STATIC), ...this.#alsoNeeds(code, file), ...gathers],
      gathers,
      fetches: [...all(LATER), ...globs.flatMap(({ files, isEager }) => (isEager ? [] : files))],
    }
    this.#sources.set(file, source)
    return source
  }

  /** All that comes with these files, they included. */
  closure(files: Iterable<string>): Set<string> {
    const found = new Set(files)
    for (const file of found) for (const needed of this.source(file).needs) found.add(needed)
    return found
  }
}

/** A file of `src/` that the build goes by. Without it the app would only be slower, and nobody would know why. */
export function namedFile(path: string): string {
  const file = join(ROOT, 'src', path)
  if (!existsSync(file)) throw new Error(`src/${path} has gone, and a file in build/ names it`)
  return file
}

/** The file that an import means. Libraries have none. */
export function fileOf(path: string, importer: string): string | undefined {
  const file = pathOf(path, importer)
  return file && existsSync(file) ? file : undefined
}

function pathOf(path: string, importer: string): string | undefined {
  if (/^#(assets|backend)\//.test(path)) return join(ROOT, path.slice(1))
  if (path.startsWith('#')) return join(ROOT, 'src', path.slice(1))
  if (path.startsWith('/')) return path.startsWith(ROOT) ? path : join(ROOT, path)
  return path.startsWith('.') ? join(dirname(importer), path) : undefined
}

function filesOf(patterns: string, importer: string): string[] {
  const all = [...patterns.matchAll(/'(!?)([^']+)'/g)].map(([, not, path]) => ({ not, path: pathOf(path!, importer)! }))
  const without = all.filter(({ not }) => not).map(({ path }) => path)
  return all.filter(({ not }) => !not).flatMap(({ path }) => globSync(path, { exclude: without }))
}
