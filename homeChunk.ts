import { join } from 'node:path'

interface Modules {
  getModuleInfo(id: string): { readonly importedIds: readonly string[] } | null
}

const at = (path: string) => join(import.meta.dirname, 'src', path)
/** What is on the phone by then, or must come without the home. */
const BEFORE = [at('app/main.tsx'), at('features/login/V2LoginScreen.tsx')]
const HOME = [at('features/home/V2Shell.tsx'), at('app/Configuration.tsx'), at('data/chat/ChatGroupsController.ts')]

/** Everything that the list of chats needs comes in one file: fifty small ones are a tenth heavier, and slower. */
export function homeChunk(id: string, modules: Modules): string | null {
  known ??= needed(HOME, modules, needed(BEFORE, modules))
  return known.has(id) ? 'home' : null
}

let known: Set<string> | undefined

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
