/*
 * Secrets held in memory for tests, with every call going through one step that can be made to
 * fail.
 */
import type { Secrets } from './Secrets.ts'

/** `failing` makes every call reject, as a phone with a locked key store does. */
export function testSecrets(stored: Record<string, string> = {}): Secrets & { failing: boolean } {
  // A copy: later writes don't reach the record that was passed in.
  const values = new Map(Object.entries(stored))
  const step = async <T>(work: () => T): Promise<T> => {
    // Looked up at each call, so a test can switch it midway. Thrown within an async function, it
    // becomes a rejection.
    if (secrets.failing) throw new Error('The secrets can’t be opened')
    return work()
  }
  const secrets = {
    failing: false,
    read: (name: string) => step(() => values.get(name)),
    write: (name: string, value: string) => step(() => void values.set(name, value)),
    delete: (name: string) => step(() => void values.delete(name)),
    readAll: () => step(() => Object.fromEntries(values)),
    deleteAll: () => step(() => values.clear()),
  }
  return secrets
}
