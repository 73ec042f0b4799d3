/** Numbers below 2 ** 32 that are the same at every start: each name has its own row of them. */
function numbers(name: string): () => number {
  let state = 2166136261
  for (const letter of name) state = Math.imul(state ^ letter.codePointAt(0)!, 16777619)
  return () => {
    state = (state + 0x9e3779b9) | 0
    let mixed = Math.imul(state ^ (state >>> 16), 0x21f0aaad)
    mixed = Math.imul(mixed ^ (mixed >>> 15), 0x735a2d97)
    return (mixed ^ (mixed >>> 15)) >>> 0
  }
}

/** Chance that falls the same way at every start, from 0 up to 1. */
export function chance(name: string): () => number {
  const next = numbers(name)
  return () => next() / 2 ** 32
}

// A world has thousands of ids, and each test makes a world: writing the numbers out took a fifth of its time.
const BYTES = Array.from({ length: 256 }, (_, byte) => byte.toString(16).padStart(2, '0'))

/** Made when somebody first asks for it. Most tests look at a small part of the world, and each makes one. */
export function whenAsked<T extends object>(make: () => T): () => T {
  let made: T | undefined
  return () => {
    made ??= make()
    return made
  }
}

/** The same answer to the same text, worked out once for all worlds. */
export function remembered(answerTo: (text: string) => string): (text: string) => string {
  const known = new Map<string, string>()
  return (text) => {
    const before = known.get(text)
    if (before !== undefined) return before
    const answer = answerTo(text)
    known.set(text, answer)
    return answer
  }
}

/** The id of something in the demo world: the same UUID for the same name. What comes later gets `crypto.randomUUID()`. */
export const demoId = remembered((name) => {
  const next = numbers(name)
  let hex = ''
  for (let byte = 0; byte < 16; byte++) hex += BYTES[((next() >>> 28) << 4) | (next() >>> 28)]
  const variant = '89ab'[Number.parseInt(hex[16]!, 16) % 4]
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-4${hex.slice(13, 16)}-${variant}${hex.slice(17, 20)}-${hex.slice(20)}`
})
