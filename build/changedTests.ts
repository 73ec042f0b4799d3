import { execFileSync } from 'node:child_process'
import { existsSync, globSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { SourceGraph } from './sourceGraph.ts'

// Says which tests, and which pages of the gallery, a change reaches that isn't committed yet. The runner's own `--changed`
// also follows every `import()`, and so takes nearly all of them for any line.
const ROOT = join(import.meta.dirname, '..')
const WORLD = join(ROOT, 'backend/World.ts')
const graph = new SourceGraph()

const filesOf = (...asked: string[]) =>
  execFileSync('git', [...asked, '-z'], { cwd: ROOT, encoding: 'utf8' })
    .split('\0')
    .filter(Boolean)
    .map((path) => join(ROOT, path))

/** The addresses that a file names, up to their first changing part. */
function addressesIn(file: string): string[] {
  if (!/\.tsx?$/.test(file)) return []
  let code = readFileSync(file, 'utf8').replace(/^\s*(?:\/?\*|\/\/).*$/gm, '')
  for (const [declared, name, address] of code.matchAll(/^\s*const (\w+) = '(\/[^']+)'$/gm))
    code = code
      .replace(declared, '')
      .replaceAll(`\${${name}}`, address!)
      .replaceAll(new RegExp(`\\b${name}\\b`, 'g'), `'${address}'`)
  const named = [...code.matchAll(/['`](?:[A-Z]+ )?(\/[a-z]+\/[a-z][\w/-]*)/g)].map(([, address]) => address!)
  const ordered = [...code.matchAll(/\border\('([\w/-]+)'/g)].map(([, order]) => `/standin/${order}`)
  return [...named, ...ordered]
}

const areas = globSync('backend/**/*.area.ts', { cwd: ROOT })
  .map((path) => join(ROOT, path))
  .map((file) => ({ file, answers: addressesIn(file) }))
const asked = new Map<string, string[]>()

/** The areas of the stand-in that answer what a file asks the server. */
function areasAskedBy(file: string): string[] {
  let found = asked.get(file)
  // What handles every call names some for exceptions.
  if (!found && /\/backend\/|\/core\/server\//.test(file) && !file.includes('.test.')) found = []
  if (!found) {
    const addresses = addressesIn(file)
    const isAsked = (answer: string) => addresses.some((asked) => asked.startsWith(answer) || answer.startsWith(asked))
    found = areas.flatMap(({ file, answers }) => (answers.some(isAsked) ? file : []))
  }
  asked.set(file, found)
  return found
}

/** Over how many files a test needs one that has changed; Infinity when it needs none. */
function stepsToChange(test: string): number {
  // Beside it stand the tests of what it is a part of.
  if (folders.has(dirname(test))) return 0
  const hasWorld = graph.closure([test]).has(WORLD)
  const steps = new Map([[test, 0]])
  for (const [file, step] of steps) {
    if (changed.has(file)) return step
    const { needs, gathers, fetches } = graph.source(file)
    // Doors and lists that lie further away lead to the whole app.
    const next = step < 2 ? [...needs, ...fetches] : needs.filter((needed) => !gathers.includes(needed))
    for (const needed of hasWorld ? [...next, ...areasAskedBy(file)] : next)
      if (!steps.has(needed)) steps.set(needed, step + 1)
  }
  return Infinity
}

const changed = new Set([
  ...filesOf('diff', '--name-only', 'HEAD'),
  ...filesOf('ls-files', '--others', '--exclude-standard'),
])
const folders = new Set([...changed].map(dirname))

/** How long they may take together, in seconds of one processor: half a minute on eight. */
const ROOM_S = 200
const isPage = (path: string) => path.endsWith('.gallery.tsx')
const secondsOf = (path: string) => (isPage(path) ? 3 : /\.(tsx|browser\.test\.ts)$/.test(path) ? 2 : 1)

const reached = globSync(['{src,backend,tools}/**/*.test.{ts,tsx,mjs}', 'src/**/*.gallery.tsx'], { cwd: ROOT })
  .filter((path) => !path.startsWith('src/kit/everyPiece/'))
  .map((path) => ({ path, steps: stepsToChange(join(ROOT, path)) }))
  .filter(({ steps }) => steps < Infinity)
  .sort((one, other) => one.steps - other.steps)
  .map(({ path }) => path)
let room = ROOM_S
const nearest = reached.filter((path) => {
  room -= secondsOf(path)
  return room >= 0
})

// Roads find what they tap by its `testId`.
const taps = [...changed]
  .filter((file) => file.endsWith('.tsx') && existsSync(file))
  .flatMap((file) => [...readFileSync(file, 'utf8').matchAll(/\btestId\W+([\w-]{3,})/g)].map(([, id]) => id!))
const roads = globSync('e2e/**/*.e2e.ts', { cwd: ROOT })
  .map((path) => {
    const road = readFileSync(join(ROOT, path), 'utf8')
    const isTapped = (id: string) => [`'${id}`, `"${id}`, `\`${id}`].some((start) => road.includes(start))
    return { name: path.replace(/\.e2e\.ts$/, ''), count: taps.filter(isTapped).length }
  })
  .filter(({ count }) => count > 0)
  .sort((one, other) => other.count - one.count)

console.log(
  JSON.stringify({
    tests: nearest.filter((path) => !isPage(path)),
    pages: nearest.filter(isPage).map((path) => `/${path}`),
    roads: roads.slice(0, 3).map(({ name }) => name),
    further: reached.length - nearest.length,
  }),
)
