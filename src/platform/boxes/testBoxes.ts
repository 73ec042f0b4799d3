/*
 * Keeps boxes in memory for tests, one map of values per name, with nothing written to disk.
 * `deleteAll` goes through the same box objects that `open` has handed out.
 */
import type { Box, Boxes, BoxValue } from './Boxes.ts'

export function testBoxes(): Boxes {
  const boxes = new Map<string, Box>()
  return {
    open: (name) => {
      // A second `open` of a name gets the same box, and so sees what the first one wrote.
      const box = boxes.get(name) ?? testBox()
      boxes.set(name, box)
      return box
    },
    deleteAll: async (isMeant) => {
      // `keys` answers with a copy, so deleting during the loop skips no entry.
      for (const box of boxes.values()) for (const key of await box.keys()) if (isMeant(key)) await box.delete(key)
    },
  }
}

function testBox(): Box {
  const values = new Map<string, BoxValue>()
  const put = (key: string, value: BoxValue | undefined) => {
    if (value === undefined) values.delete(key)
    else values.set(key, value)
  }
  // Sorts by UTF-16 code units, as IndexedDB orders its string keys.
  const keys = () => [...values.keys()].sort()
  return {
    get: async (key) => values.get(key),
    put: async (key, value) => put(key, value),
    putAll: async (entries) => {
      for (const [key, value] of Object.entries(entries)) put(key, value)
    },
    delete: async (key) => put(key, undefined),
    keys: async () => keys(),
    withPrefix: async (prefix) =>
      keys()
        .filter((key) => key.startsWith(prefix))
        .map((key) => [key, values.get(key)!]),
    clear: async () => values.clear(),
  }
}
