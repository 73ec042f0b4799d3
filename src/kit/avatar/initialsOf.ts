import { characters } from '../names/avatarOf.ts'

/** The first letters of the first two words, or two of a single one; "" for a name of blanks. A lone "·" is no word. */
export function initialsOf(name: string, { keepCase = false } = {}): string {
  const words = name
    .split(/\s+/)
    .filter((word) => /\P{P}/u.test(word))
    .map(characters)
  const [first = [], second] = words
  const letters = (second ? [first[0], second[0]] : first.slice(0, 2)).join('')
  return keepCase ? letters : letters.toUpperCase()
}
