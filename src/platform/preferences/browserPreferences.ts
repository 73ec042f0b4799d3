import type { Preferences } from './Preferences.ts'

/** Reads `localStorage` through, so that a value that the store refused isn't there afterwards. */
export function browserPreferences(): Preferences {
  const read = (key: string, fallback?: string) => localStorage.getItem(key) ?? fallback
  return {
    getString: read as Preferences['getString'],
    containsKey: (key) => localStorage.getItem(key) !== null,
    keys: () => Object.keys(localStorage),
    setString: (key, value) => succeeds(() => localStorage.setItem(key, value)),
    remove: (key) => succeeds(() => localStorage.removeItem(key)),
    onChange: (listener) => {
      const hear = (event: StorageEvent) => {
        if (event.storageArea === localStorage && event.key !== null) listener(event.key)
      }
      addEventListener('storage', hear)
      return () => removeEventListener('storage', hear)
    },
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
