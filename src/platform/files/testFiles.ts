/*
 * Keeps files in a map in memory, for tests, with a clock that the test can set. `full` is looked
 * up at each write, so a test can switch it at any time.
 */
import type { Files } from './Files.ts'

/** `full` refuses every write, as a phone without room does. */
export function testFiles(now: () => number = Date.now): Files & { full: boolean } {
  const contents = new Map<string, { blob: Blob; changedAt: number }>()
  const files: Files & { full: boolean } = {
    full: false,
    write: async (path, content) => {
      if (files.full) throw new DOMException('No room left', 'QuotaExceededError')
      const blob = new Blob([content])
      // Empty content removes the entry, so here too an empty file counts as none.
      if (blob.size) contents.set(path, { blob, changedAt: now() })
      else contents.delete(path)
    },
    read: async (path) => contents.get(path)?.blob,
    // The added slash keeps 'tests' from matching 'tests2/a'; without a folder everything is
    // listed.
    list: async (folder) =>
      [...contents]
        .filter(([path]) => !folder || path.startsWith(`${folder}/`))
        .map(([path, { blob, changedAt }]) => ({ path, size: blob.size, changedAt })),
    delete: async (path) => void contents.delete(path),
  }
  return files
}
