import { execFileSync } from 'node:child_process'
import { globSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { SourceGraph } from './sourceGraph.ts'

// Says which tests, and which pages of the gallery, a change reaches that isn't committed yet. The runner's own `--changed`
// also follows every `import()`, and so takes nearly all of them for any line.
const ROOT = join(import.meta.dirname, '..')
const graph = new SourceGraph()

const filesOf = (...asked: string[]) =>
  execFileSync('git', [...asked, '-z'], { cwd: ROOT, encoding: 'utf8' })
    .split('\0')
    .filter(Boolean)
    .map((path) => join(ROOT, path))

/** All that comes with a file, and what it opens itself. The doors behind those lead to the whole app. */
function* reachOf(file: string): Iterable<string> {
  yield* graph.closure([file])
  const { needs, fetches } = graph.source(file)
  yield* graph.closure([...fetches, ...needs.flatMap((needed) => graph.source(needed).fetches)])
}

const changed = new Set([
  ...filesOf('diff', '--name-only', 'HEAD'),
  ...filesOf('ls-files', '--others', '--exclude-standard'),
])
const folders = new Set([...changed].map(dirname))
const isReached = (file: string) => {
  // Beside it stand the tests of what it is a part of.
  if (folders.has(dirname(file))) return true
  for (const reached of reachOf(file)) if (changed.has(reached)) return true
  return false
}
const reachedOf = (pattern: string) =>
  globSync(pattern, { cwd: ROOT, exclude: ['src/kit/everyPiece/**'] })
    .filter((path) => isReached(join(ROOT, path)))
    .map((path) => relative('.', path))

console.log(
  JSON.stringify({
    tests: reachedOf('{src,backend,tools}/**/*.test.{ts,tsx,mjs}'),
    pages: reachedOf('src/**/*.gallery.tsx').map((path) => `/${path}`),
  }),
)
