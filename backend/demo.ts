/** Chance that falls the same way at every start: each name has its own row of numbers from 0 up to 1. */
export function chance(name: string): () => number {
  let state = 2166136261
  for (const letter of name) state = Math.imul(state ^ letter.codePointAt(0)!, 16777619)
  return () => {
    state = (state + 0x9e3779b9) | 0
    let mixed = Math.imul(state ^ (state >>> 16), 0x21f0aaad)
    mixed = Math.imul(mixed ^ (mixed >>> 15), 0x735a2d97)
    return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32
  }
}

/** The id of something in the demo world: the same UUID for the same name. What comes later gets `crypto.randomUUID()`. */
export function demoId(name: string): string {
  const next = chance(name)
  const digits = Array.from({ length: 32 }, () => Math.floor(next() * 16))
  digits[12] = 4
  digits[16] = 8 + (digits[16]! % 4)
  const hex = digits.map((digit) => digit.toString(16)).join('')
  return [hex.slice(0, 8), hex.slice(8, 12), hex.slice(12, 16), hex.slice(16, 20), hex.slice(20)].join('-')
}
