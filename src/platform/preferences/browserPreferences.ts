import type { Preferences } from './Preferences.ts'

/** Reads the store through, so that a value that it refused isn't there afterwards. */
export function browserPreferences(kind: 'localStorage' | 'sessionStorage' = 'localStorage'): Preferences {
  // Asked for each time: a browser that forbids storing throws at its very name.
  const store = () => globalThis[kind]
  const read = (key: string, fallback?: string) => store().getItem(key) ?? fallback
  return {
    getString: read as Preferences['getString'],
    containsKey: (key) => store().getItem(key) !== null,
    keys: () => Object.keys(store()),
    setString: (key, value) => succeeds(() => store().setItem(key, value)),
    remove: (key) => succeeds(() => store().removeItem(key)),
  }
}

function succeeds(step: () => void): boolean {
  try {
    step()
    return true
  } catch {
    return false
  }
}
