import type { Preferences } from './Preferences.ts'

export function testPreferences(
  stored: Record<string, string> = {},
): Preferences & { changeElsewhere(key: string, value?: string): void; refuse: boolean } {
  const values = new Map(Object.entries(stored))
  const listeners = new Set<(key: string) => void>()
  const set = (key: string, value: string | undefined) => {
    if (value === undefined) values.delete(key)
    else values.set(key, value)
  }
  const preferences = {
    refuse: false,
    getString: (key: string, fallback?: string) => values.get(key) ?? fallback,
    containsKey: (key: string) => values.has(key),
    keys: () => [...values.keys()],
    setString: (key: string, value: string) => {
      if (!preferences.refuse) set(key, value)
      return !preferences.refuse
    },
    remove: (key: string) => {
      if (!preferences.refuse) set(key, undefined)
      return !preferences.refuse
    },
    onChange: (listener: (key: string) => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    changeElsewhere: (key: string, value?: string) => {
      set(key, value)
      for (const listener of listeners) listener(key)
    },
  }
  return preferences as ReturnType<typeof testPreferences>
}
