import { join } from 'node:path'

interface Modules {
  getModuleInfo(id: string): { readonly importedIds: readonly string[] } | null
}

const at = (path: string) => join(import.meta.dirname, 'src', path)
const MAIN = at('app/main.tsx')
const LOGIN = at('features/login/V2LoginScreen.tsx')
const HOME = [at('features/home/V2Shell.tsx'), at('app/Configuration.tsx'), at('data/chat/ChatGroupsController.ts')]

let start: Set<string> | undefined
let home: Set<string> | undefined

/** What starts the app comes in one file, and what the list of chats needs in another: fifty small ones are a tenth heavier. */
export function homeChunk(id: string, modules: Modules): string | null {
  start ??= needed([MAIN], modules)
  home ??= needed(HOME, modules, needed([MAIN, LOGIN], modules))
  // The gallery shares these files, and must not start the app with them.
  if (id === MAIN) return null
  return start.has(id) ? 'start' : home.has(id) ? 'home' : null
}

function needed(from: readonly string[], modules: Modules, without = new Set<string>()): Set<string> {
  const found = new Set<string>()
  const waiting = [...from]
  for (let id = waiting.pop(); id !== undefined; id = waiting.pop()) {
    if (found.has(id) || without.has(id)) continue
    found.add(id)
    waiting.push(...(modules.getModuleInfo(id)?.importedIds ?? []))
  }
  return found
}
