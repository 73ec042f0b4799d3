import { globSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { type Plugin, parseSync, Visitor } from 'vite'
import { CLASSIC_DOORS, STAGES } from './homeChunk.ts'
import { fileOf, SourceGraph } from './sourceGraph.ts'

const LANGUAGES = ['en', 'hi', 'hinglish', 'te', 'kn']
const SRC = join(import.meta.dirname, '../src')
const AREA = /\/texts\/index\.ts$/
/** Below these floors nothing speaks. */
const SPEAKING = /\/src\/(app|classic|data|features|kit|unopened)\/(?!.*\/texts\/).*\.tsx?$/

/**
 * Texts come with the code that says them, and nobody lists them:
 * - each area's `texts/index.ts` gets the files of its languages;
 * - a file that names a text by its dotted name ("cash.held_days") gets the area that has it;
 * - an `import()` answers when the texts of all that it brings are there. In a build they leave beside the code.
 */
export function textsWithCode(): Plugin {
  let isBuild = false
  return {
    name: 'texts-with-code',
    enforce: 'post',
    configResolved: ({ command }) => {
      isBuild = command === 'build'
    },
    transform: {
      filter: { id: [AREA, SPEAKING] },
      handler(code, id) {
        const [file = ''] = id.split('?')
        if (AREA.test(file))
          return {
            code: code.replace(/\btextArea\([^)]*\)/, `textArea('${nameOf(file)}', ${textFiles(file)})`),
            map: null,
          }
        const named = areasNamedIn(code).map((area) => `\nimport ${JSON.stringify(area)}`)
        const waiting = withTexts(code, file, isBuild)
        if (named.length === 0 && waiting === code) return undefined
        // At the end, so that no line gets another number.
        return { code: waiting + named.join(''), map: null }
      },
    },
    // What the app has read of them it keeps.
    hotUpdate({ file }) {
      if (!file.includes('/texts/')) return undefined
      dotted = undefined
      this.environment.hot.send({ type: 'full-reload' })
      return []
    },
    buildEnd(failure) {
      if (failure || !isBuild) return
      for (const file of this.getModuleIds()) {
        if (!SPEAKING.test(file)) continue
        const { needs } = graph.source(file)
        const missed = this.getModuleInfo(file)?.importedIds.find((id) => SPEAKING.test(id) && !needs.includes(id))
        if (missed) this.error(`sourceGraph.ts doesn't see that ${file} imports ${missed}: its texts would be missing`)
      }
    },
  }
}

/** For the bundler: in which file a language's texts of an area come. */
export function textChunk(id: string): string | null {
  const [, area, language] = /^(.*\/texts)\/(en|hi|hinglish|te|kn)\.ts$/.exec(id) ?? []
  if (!area) return null
  const group = groups().get(`${area}/index.ts`) ?? 'rest'
  return group.startsWith(EVERY) ? group : `${language}-${group}`
}

const nameOf = (area: string) => area.slice(SRC.length + 1, -'/texts/index.ts'.length)

/** By language, what fetches the texts of an area. */
const textFiles = (area: string) =>
  `{ ${LANGUAGES.map((language) => `${language}: () => import(${JSON.stringify(area.replace(/index(?=\.ts$)/, language))})`).join(', ')} }`

function withTexts(code: string, file: string, isBuild: boolean): string {
  if (!code.includes('import(')) return code
  const found: { start: number; end: number; path: string }[] = []
  new Visitor({
    ImportExpression({ start, end, source }) {
      const path =
        source.type === 'TemplateLiteral' ? source.quasis[0]?.value.cooked : 'value' in source && source.value
      if (typeof path === 'string') found.push({ start, end, path })
    },
  }).visit(parseSync(file, code, { lang: 'js' }).program)
  let changed = code
  for (const { start, end, path } of found.toReversed()) {
    const target = fileOf(path, file)
    const areas = isBuild && target ? brought(file, target) : undefined
    if (!target || areas?.length === 0) continue
    const early = areas && mayNameFiles(file, target) ? onePerGroup(areas) : []
    const files = areas ? `, '${areas.map(nameOf).join(' ')}', [${early.map(textFiles).join(', ')}]` : ''
    changed = `${changed.slice(0, start)}__withTexts(${changed.slice(start, end)}${files})${changed.slice(end)}`
  }
  return changed === code ? code : `${changed}\nimport { withTexts as __withTexts } from '#l10n/withTexts.ts'`
}

let dotted: ReadonlyMap<string, string> | undefined

/** The areas of the texts that are named with a dot: "dq.title", or all that begin with "dq.cat." before a `${`. */
function areasNamedIn(code: string): string[] {
  dotted ??= new Map(
    globSync(join(SRC, '**/texts/en.ts')).flatMap((file) =>
      [...readFileSync(file, 'utf8').matchAll(/^ {2}'([a-z_]+\.[^']+)':/gm)].map(([, name]) => [
        name!,
        file.replace(/en\.ts$/, 'index.ts'),
      ]),
    ),
  )
  const found = new Set<string>()
  for (const [, name, after] of code.matchAll(/['"`]([a-z_]+\.[\w.]*)(['"`]|\$\{)/g)) {
    if (after === '${') for (const [key, area] of dotted) key.startsWith(name!) && found.add(area)
    else if (dotted.has(name!)) found.add(dotted.get(name!)!)
  }
  return [...found]
}

const graph = new SourceGraph((code, file) => (SPEAKING.test(file) ? areasNamedIn(code) : []))
const areasOf = (files: readonly string[]) => new Set([...graph.closure(files)].filter((file) => AREA.test(file)))
const atStart = () => areasOf([join(SRC, 'app/main.tsx')])

/** The areas that come with a file and weren't there before. */
const brought = (importer: string, target: string) => [
  ...areasOf([target])
    .difference(areasOf([importer]))
    .difference(atStart()),
]

/** What starts the app names only the files that everybody needs: those of all its doors would hold up the login. */
const mayNameFiles = (importer: string, target: string) =>
  !graph.closure([join(SRC, 'app/main.tsx')]).has(importer) ||
  Object.values(STAGES).some((files) => files.some((file) => join(SRC, file) === target))

const onePerGroup = (areas: readonly string[]) => [...new Map(areas.map((area) => [groups().get(area), area])).values()]

let grouped: Map<string, string> | undefined
const EVERY = 'every-'

/** Code that knows a word in every language would else bring all that is said beside it, four times for nobody. */
const readInEveryLanguage = (screens: ReadonlySet<string>) =>
  [...graph.closure(screens)]
    .flatMap((file) => graph.source(file).needs)
    .flatMap((file) => (/\/texts\/hi\.ts$/.test(file) ? file.replace(/hi\.ts$/, 'index.ts') : []))

/**
 * Which areas come together: the name of their file, by their handles. What a stage of the first visit says lies in one;
 * all other areas share a file when the same screens say them.
 */
function groups(): ReadonlyMap<string, string> {
  if (grouped) return grouped
  const app = fetchedFrom(join(SRC, 'app/main.tsx'))
  grouped = new Map(readInEveryLanguage(app).map((area) => [area, `${EVERY}${nameOf(area).replaceAll('/', '-')}`]))
  for (const [name, files] of Object.entries(STAGES)) {
    for (const area of areasOf(files.map((file) => join(SRC, file)))) if (!grouped.has(area)) grouped.set(area, name)
  }
  // Each by itself: what the classic interface says, too, would else lie apart from the rest of a screen's texts.
  for (const screens of [app, graph.source(CLASSIC_DOORS).fetches, fetchedFrom(CLASSIC_DOORS)]) {
    const sayers = new Map<string, string[]>()
    for (const screen of screens) {
      for (const area of areasOf([screen]))
        if (!grouped.has(area)) sayers.set(area, [...(sayers.get(area) ?? []), screen])
    }
    const names = new Map<string, string>()
    for (const [area, screens] of [...sayers].sort()) {
      const key = screens.sort().join()
      const name = names.get(key) ?? nameOf(area).replaceAll('/', '-')
      names.set(key, name)
      grouped.set(area, name)
    }
  }
  return grouped
}

/** All that comes by an `import()`, sooner or later. What the classic interface fetches counts only from its own doors on. */
function fetchedFrom(start: string): ReadonlySet<string> {
  const found = new Set<string>()
  const waiting = [start]
  for (const file of waiting) {
    for (const target of [...graph.closure([file])].flatMap((needed) => graph.source(needed).fetches)) {
      if (!found.has(target) && target !== CLASSIC_DOORS) waiting.push(target)
      found.add(target)
    }
  }
  return found
}
