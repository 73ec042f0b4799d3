/*
 * Reads the source of the shared folders as text, collects the names that each file exports, and
 * fails when two files export the same one.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/**
 * Only the keys are used: without `eager` the glob lists paths and runs none of the modules.
 */
const files = Object.keys(
  import.meta.glob([
    '/src/platform/**/*.{ts,tsx}',
    '/src/core/**/*.{ts,tsx}',
    '/src/l10n/**/*.{ts,tsx}',
    '/src/data/**/*.{ts,tsx}',
    '/src/kit/**/*.{ts,tsx}',
    '/src/classic/kit/**/*.{ts,tsx}',
    '!/src/**/*.{test,gallery}.{ts,tsx}',
  ]),
)

/**
 * Anchored to the start of a line, so only top-level exports count; a default export doesn't
 * match.
 */
const DECLARED = /^export (?:(?:abstract|async) )?(?:class|const|function\*?|interface|let|type) (\w+)/gm
const RENAMED = /\b\w+ as (\w+)/g

/** What a file itself gives a name to. Passing on what another one has named is no second meaning. */
function namesIn(code: string): string[] {
  // Of an export list only the `as` names are taken: `export { a, b as c }` yields `c`.
  const lists = [...code.matchAll(/^export (?:type )?\{[^}]*\}/gm)].map(([list]) => list)
  const renamed = lists.flatMap((list) => [...list.matchAll(RENAMED)])
  return [...code.matchAll(DECLARED), ...renamed].map(([, name]) => name!)
}

test('on the common floors a name means one thing, or an editor imports the wrong rule', () => {
  const places = new Map<string, string[]>()
  for (const file of files) {
    const code = readFileSync(`.${file}`, 'utf8')
    // The set lets overloads of one function count once per file.
    for (const name of new Set(namesIn(code))) {
      // The same piece, only in another look.
      const isDressed = new RegExp(`\\b${name} as \\w+ \\} from '#kit/`).test(code)
      // A file that exports `Button` and imports `Button as Plain } from '#kit/…` is left out for
      // that name.
      if (!isDressed) places.set(name, [...(places.get(name) ?? []), file])
    }
  }
  // Guards against a pattern that matches nothing, which would let the next check pass on an empty
  // map.
  expect(places.size).toBeGreaterThan(3000)
  expect([...places].filter(([, where]) => where.length > 1)).toEqual([])
})
