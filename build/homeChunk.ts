import { parse } from 'node:path'
import { fileOf, namedFile } from './sourceGraph.ts'

interface Modules {
  getModuleInfo(id: string): {
    readonly importedIds: readonly string[]
    readonly dynamicallyImportedIds: readonly string[]
    readonly code: string | null
  } | null
}

/** What everybody passes, in this order, and which files each stage fetches by an `import()`. Its texts come with it. */
export const STAGES = {
  start: ['app/main.tsx'],
  login: ['features/people/login/V2LoginScreen.tsx'],
  steps: [
    'features/people/login/PhoneStep.tsx',
    'features/people/login/OtpStep.tsx',
    'data/people/phone-code/PhoneProof.ts',
    'data/people/account/SignInCalls.ts',
    'platform/phoneSignIn/browserPhoneSignIn.ts',
    'platform/phoneSignIn/standInPhoneSignIn.ts',
  ],
  home: ['features/home/V2Shell.tsx', 'app/Configuration.tsx', 'data/chat/chat/ChatGroupsController.ts'],
  // The splash may already write to it.
  log: ['core/logging/RingLog.ts', 'platform/files/browserFiles.ts'],
  words: ['features/home/serverText.ts', 'features/home/countWaiting.ts', 'data/chat/chat/messageCalls.ts'],
  soon: [
    'data/chat/chat/ChatOutbox.ts',
    'core/photos/PhotoDiskCache.ts',
    'kit/stack/LayerView.tsx',
    'app/lendScreens.ts',
    'app/startLogging.ts',
    'app/startPush.ts',
    'platform/database/browserDatabases.ts',
    'features/update/UpdateBanner.tsx',
    'features/people/first-steps/V2ShuruatCard.tsx',
    'kit/theme/missingLetters.ts',
    // Those that nobody needed so far.
    'kit/icons.ts',
  ],
  group: [
    'features/chat/chat/V2DailyScreen.tsx',
    'features/chat/chat/GroupView.tsx',
    // Buttons of its header.
    'features/desk/day-close/GuardedClose.tsx',
    'features/chat/photo-manifest/PhotoManifestChatAction.tsx',
  ],
  taps: [
    'features/home/HomeTaps.ts',
    'features/home/ScopeSheet.tsx',
    'features/home/V2NewChatSheet.tsx',
    'features/people/settings/V2SettingSheet.tsx',
    'features/tools/ToolsScreen.tsx',
    'features/people/shops/V2DukanJodoScreen.tsx',
  ],
  today: [
    'features/home/WorkspaceBody.tsx',
    'features/sales/today/V2AajTab.tsx',
    'features/desk/day-queries/SawaalPravesh.tsx',
  ],
  accounts: [
    'features/money/accounts/V2KhateTab.tsx',
    'features/money/expenses/V2KharchSheet.tsx',
    'features/money/day-accounts/V2SalesmanKhate.tsx',
    'features/money/day-accounts/V2DinHisaabForm.tsx',
  ],
}
const MAIN = namedFile('app/main.tsx')
/** Nothing else leads into the classic interface. Each screen that it fetches is a tool. */
export const CLASSIC_DOORS = namedFile('app/classicDoors.ts')

let chunks: Map<string, string> | undefined

/**
 * In which file a module comes. What always comes together lies in one: on a slow line each file costs a round trip, and
 * fifty small ones are a tenth heavier.
 */
export function homeChunk(id: string, modules: Modules): string | null {
  chunks ??= cut(modules)
  // The gallery shares these files, and must not start the app with them.
  return id === MAIN ? null : (chunks.get(id) ?? null)
}

/** What so many screens need comes `soon`: in a later stage it would bring all of that one with it. */
const OFTEN = 12
/** What so many tools need lies in one file. */
const MANY_TOOLS = 6

function cut(modules: Modules): Map<string, string> {
  const ofApp = allOfApp(modules)
  const screens = fetchedBy(ofApp, modules).intersection(ofApp)
  const tools = fetchedBy([CLASSIC_DOORS], modules)
  const often = usersOf(screens.union(tools), modules)
  for (const [file, users] of often) if (users.length < OFTEN) often.delete(file)
  const stages = Object.entries(STAGES).map(([name, files]) => {
    const ofStage = needed(files.map(namedFile), modules)
    return [name, name === 'soon' ? ofStage.union(often) : ofStage] as const
  })
  const cut = new Map<string, string>()
  for (const [name, files] of stages) {
    // `often` counts tools, too, and what only they need must not come before anybody has opened one.
    for (const file of files.intersection(ofApp)) {
      const earlier = cut.get(file)
      if (!earlier) cut.set(file, name)
      // What login and home share everybody needs; with the later steps of the login the home should have nothing to do.
      else if (name === 'home') cut.set(file, earlier === 'steps' ? 'common' : 'start')
    }
  }
  // The bundler would do the same, but set apart what tools need, too: some pages would have seven files more.
  const names = new Set(cut.values())
  for (const opened of [screens, tools]) {
    for (const [users, files] of broughtBy(opened, cut, modules)) {
      const base = parse(files.find((file) => users.includes(file)) ?? files[0]!).name.replace(/\W.*/, '')
      const name =
        opened === tools && users.length >= MANY_TOOLS ? 'classic' : names.has(base) ? `${base}${names.size}` : base
      names.add(name)
      for (const file of files) cut.set(file, name)
    }
  }
  return cut
}

const fetchedBy = (files: Iterable<string>, modules: Modules): Set<string> =>
  new Set([...files].flatMap((file) => modules.getModuleInfo(file)?.dynamicallyImportedIds ?? []))

/** All that it ever comes to, but for the classic interface. */
function allOfApp(modules: Modules): Set<string> {
  const found = needed([MAIN], modules)
  for (const file of found) {
    if (file === CLASSIC_DOORS) continue
    for (const later of fetchedBy([file], modules)) {
      if (!found.has(later)) for (const one of needed([later], modules)) found.add(one)
    }
  }
  return found
}

/** Which of these screens need a file at once. */
function usersOf(screens: Iterable<string>, modules: Modules): Map<string, string[]> {
  const users = new Map<string, string[]>()
  for (const screen of screens) {
    for (const file of needed([screen], modules)) {
      const known = users.get(file)
      if (known) known.push(screen)
      else users.set(file, [screen])
    }
  }
  return users
}

/** What comes with these screens and isn't there before, by those that need it. */
function broughtBy(screens: Iterable<string>, before: ReadonlyMap<string, string>, modules: Modules) {
  const users = usersOf(screens, modules)
  for (const file of before.keys()) users.delete(file)
  const groups = Map.groupBy(users.keys(), (file) => users.get(file)!.join())
  return [...groups.values()].map((files) => [users.get(files[0]!)!, files] as const)
}

/** What comes with these files. One that only passes on what others have, as `kit/icons.ts`, brings what is asked for. */
function needed(from: readonly string[], modules: Modules): Set<string> {
  const found = new Set(from)
  for (const id of found) {
    const { imports, passedOn } = readImports(id, modules)
    for (const { file, names } of imports) {
      found.add(file)
      for (const name of names) found.add(readImports(file, modules).passedOn.get(name) ?? file)
    }
    if (from.includes(id)) for (const file of passedOn.values()) found.add(file)
  }
  return found
}

interface Imports {
  readonly imports: readonly { readonly file: string; readonly names: readonly string[] }[]
  /** By the name under which others get it. */
  readonly passedOn: ReadonlyMap<string, string>
}

const known = new Map<string, Imports>()
const PASSED_ON = /\bexport\s*\{([^}]*)\}\s*from\s*["']([^"']+)["']/g
const IMPORTED = /\bimport\s*(?:[\w$]+\s*,\s*)?\{([^}]*)\}\s*from\s*["']([^"']+)["']/g

function readImports(id: string, modules: Modules): Imports {
  const read = known.get(id)
  if (read) return read
  const { importedIds = [], code } = modules.getModuleInfo(id) ?? {}
  const lastPart = (path: string) => path.slice(path.lastIndexOf('/') + 1)
  const statements = (pattern: RegExp) =>
    [...(code ?? '').matchAll(pattern)].flatMap(([, names, path]) => {
      // Many files are called `screens.ts`.
      const own = fileOf(path!, id)
      const file = importedIds.find(
        (id) => id === own || (!own && `${lastPart(id)}.`.startsWith(`${lastPart(path!)}.`)),
      )
      return file ? { file, names: names!.split(',').map((name) => name.trim().split(/\s+as\s+/)) } : []
    })
  const passed = statements(PASSED_ON)
  const named = statements(IMPORTED).map(({ file, names }) => ({ file, names: names.map(([name]) => name!) }))
  const others = importedIds.filter((id) => ![...passed, ...named].some(({ file }) => file === id))
  const imports = {
    imports: [...named, ...others.map((file) => ({ file, names: [] }))],
    passedOn: new Map(passed.flatMap(({ file, names }) => names.map((name) => [name.at(-1)!, file]))),
  }
  known.set(id, imports)
  return imports
}
