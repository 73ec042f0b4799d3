import { characters } from '../names/avatarOf.ts'

/** The first letters of the first two words, or two of a single one; "" for a name of blanks. */
export function initialsOf(name: string, { keepCase = false } = {}): string {
  const words = name.split(/\s+/).filter(Boolean).map(characters)
  const [first = [], second] = words
  const letters = (second ? [first[0], second[0]] : first.slice(0, 2)).join('')
  return keepCase ? letters : letters.toUpperCase()
}
