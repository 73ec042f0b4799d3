/*
 * Keeps preferences in a Map filled from `stored`, and refuses writes while a test has `refuse`
 * set.
 */
import type { Preferences } from './Preferences.ts'

export function testPreferences(stored: Record<string, string> = {}): Preferences & { refuse: boolean } {
  const values = new Map(Object.entries(stored))
  // setString and remove look at `refuse` on this very object at each call, so setting it on a
  // copy would change nothing.
  const preferences = {
    refuse: false,
    getString: (key: string, fallback?: string) => values.get(key) ?? fallback,
    containsKey: (key: string) => values.has(key),
    keys: () => [...values.keys()],
    setString: (key: string, value: string) => {
      if (!preferences.refuse) values.set(key, value)
      return !preferences.refuse
    },
    remove: (key: string) => {
      if (!preferences.refuse) values.delete(key)
      return !preferences.refuse
    },
  }
  return preferences as ReturnType<typeof testPreferences>
}
