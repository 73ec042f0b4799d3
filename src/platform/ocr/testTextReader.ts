/*
 * Both calls reject unless the test hands in its own, which win by being spread last.
 */
import type { TextReader } from './TextReader.ts'

/** A phone that can't read. */
export const testTextReader = (given: Partial<TextReader> = {}): TextReader => ({
  load: () => Promise.reject(new Error('This test reads nothing')),
  readText: () => Promise.reject(new Error('This test reads nothing')),
  ...given,
})
