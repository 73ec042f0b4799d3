/*
 * Checks that source files outside this folder are also needed by the opened part of the app, not
 * just by the screens in here. It follows the imports from both sides and compares the two sets; a
 * file reached from here alone makes the test fail with its path.
 */
import { globSync } from 'node:fs'
import { relative } from 'node:path'
import { expect, test } from 'vitest'
import { fileOf, SourceGraph } from '../../build/sourceGraph.ts'

const HERE = import.meta.dirname
const SRC = `${HERE}/..`
/**
 * Finds whole-line type imports and re-exports. The barred "=" keeps declarations such as "export
 * type A = B" from matching across to a later "from".
 */
const TYPES = /^(?:import|export) type\b[^'"=;]*?\sfrom\s+'([^']+)'/gm
const isShownOnly = (file: string) => /\.(test|gallery|bench)\.tsx?$|\/test[A-Z]\w*\.tsx?$/.test(file)

const graph = new SourceGraph((code, file) =>
  [...code.matchAll(TYPES)].flatMap(([, path]) => fileOf(path!, file) ?? []),
)

/** All that these files need in the end, whenever it comes. */
function neededBy(files: Iterable<string>): Set<string> {
  const found = new Set(files)
  // A Set that grows while it is looped over also visits what was added, so this one loop follows
  // the whole chain. Files that import each other do no harm, as each is added once.
  for (const file of found) {
    const { needs, fetches } = graph.source(file)
    for (const needed of [...needs, ...fetches]) if (!isShownOnly(needed)) found.add(needed)
  }
  return found
}

test('what only these screens need lies here, or whoever looks for the opened ones reads it for nothing', () => {
  const files = globSync(`${SRC}/**/*.{ts,tsx}`).filter((file) => !isShownOnly(file))
  const isHere = (file: string) => file.startsWith(`${HERE}/`)
  // Where the app, its worker and the gallery begin.
  const opened = neededBy(files.filter((file) => /src\/(app|serviceWorker|platform)\//.test(file)))
  // A door of opened pages stays with them.
  const isElsewhere = (file: string) => !isHere(file) && !file.endsWith('/screens.ts')
  // Starts from the files in here, then drops those that lie here, the screens.ts doors and
  // whatever the opened side reaches as well.
  const alone = [...neededBy(files.filter(isHere))].filter((file) => isElsewhere(file) && !opened.has(file))
  expect(alone.map((file) => relative(SRC, file)).sort()).toEqual([])
})
