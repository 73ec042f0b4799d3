import type { Files } from '#platform/files/Files.ts'
import { testFiles } from '#platform/files/testFiles.ts'

/** The disk of a phone that is full now and then. What is deleted then leaves room for texts, and for no photo. */
export function fullFiles(now: () => number): Files & { fill(isFull: boolean): void } {
  const files = testFiles(now)
  let isFull = false
  let hasRoomForText = false
  return {
    ...files,
    fill: (next) => {
      isFull = next
      hasRoomForText = false
    },
    write: async (path, content) => {
      if (isFull && !(hasRoomForText && typeof content === 'string'))
        throw new DOMException('No room left', 'QuotaExceededError')
      await files.write(path, content)
    },
    delete: async (path) => {
      hasRoomForText ||= (await files.read(path)) !== undefined
      await files.delete(path)
    },
  }
}
