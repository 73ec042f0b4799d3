import { existsSync } from 'node:fs'
import { join } from 'node:path'

interface Modules {
  getModuleInfo(id: string): { readonly importedIds: readonly string[]; readonly code: string | null } | null
}

function at(path: string): string {
  const file = join(import.meta.dirname, 'src', path)
  if (!existsSync(file)) throw new Error(`src/${path} has gone, and homeChunk.ts names it`)
  return file
}

/** What everybody passes, in this order, and which files each stage fetches by an `import()`. Its texts come with it. */
export const STAGES = {
  start: ['app/main.tsx'],
  login: ['features/login/V2LoginScreen.tsx'],
  steps: [
    'features/login/PhoneStep.tsx',
    'features/login/OtpStep.tsx',
    'data/phoneCode/FirebaseV2PhoneOtp.ts',
    'data/account/SignInCalls.ts',
    'platform/phoneSignIn/browserPhoneSignIn.ts',
    'platform/phoneSignIn/standInPhoneSignIn.ts',
  ],
  home: ['features/home/V2Shell.tsx', 'app/Configuration.tsx', 'data/chat/ChatGroupsController.ts'],
  // The splash may already write to it.
  log: ['core/logging/RingLog.ts', 'platform/files/browserFiles.ts'],
  words: ['features/home/serverText.ts', 'features/home/countWaiting.ts', 'data/chat/messageCalls.ts'],
  soon: [
    'data/chat/ChatOutbox.ts',
    'core/photos/PhotoDiskCache.ts',
    'kit/stack/LayerView.tsx',
    'kit/photos/fillPhotoScreens.ts',
    'app/startLogging.ts',
    'app/startPush.ts',
    'platform/database/browserDatabases.ts',
    'features/update/UpdateBanner.tsx',
    'features/first-steps/V2ShuruatCard.tsx',
    'kit/theme/missingLetters.ts',
    // Those that nobody needed so far.
    'kit/icons.ts',
  ],
  group: ['features/chat/V2DailyScreen.tsx', 'features/chat/GroupView.tsx'],
  taps: [
    'features/home/HomeTaps.ts',
    'features/home/ScopeSheet.tsx',
    'features/home/V2NewChatSheet.tsx',
    'features/settings/V2SettingSheet.tsx',
    'features/shops/V2DukanJodoScreen.tsx',
  ],
  today: ['features/home/WorkspaceBody.tsx', 'features/today/V2AajTab.tsx', 'features/day-queries/SawaalPravesh.tsx'],
}
const MAIN = at('app/main.tsx')
const ICONS = at('kit/icons.ts')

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

function cut(modules: Modules): Map<string, string> {
  const stages = Object.entries(STAGES).map(([name, files]) => [name, needed(files.map(at), modules)] as const)
  const cut = new Map<string, string>()
  for (const [name, files] of stages) {
    for (const file of files) {
      const earlier = cut.get(file)
      if (!earlier) cut.set(file, name)
      // What login and home share everybody needs; with the later steps of the login the home should have nothing to do.
      else if (name === 'home') cut.set(file, earlier === 'steps' ? 'common' : 'start')
    }
  }
  return cut
}

function needed(from: readonly string[], modules: Modules): Set<string> {
  const found = new Set(from)
  for (const id of found) {
    const { importedIds = [], code } = modules.getModuleInfo(id) ?? {}
    for (const imported of importedIds) {
      if (imported !== ICONS) found.add(imported)
      else for (const icon of iconsIn(code ?? '', modules)) found.add(icon)
    }
  }
  return found
}

/** One file names all icons. Whoever imports some of them should not bring the others. */
function iconsIn(code: string, modules: Modules): string[] {
  const { importedIds = [], code: list } = modules.getModuleInfo(ICONS) ?? {}
  const files = new Map(
    [...(list ?? '').matchAll(/default as (\w+) \} from ["']([^"']+)/g)].map(([, name, file]) => [name!, file!]),
  )
  const names = [...code.matchAll(/import \{([^}]+)\} from ["'][^"']*\/icons\.ts["']/g)].flatMap(([, all]) =>
    all!.split(',').map((name) => name.trim().split(' ')[0]!),
  )
  return names.flatMap((name) => importedIds.find((id) => id.startsWith(`${files.get(name)}.`)) ?? [])
}
