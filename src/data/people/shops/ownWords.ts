import type { Shop } from './Shop.ts'

const wordsOf = (text: string) => text.trim().split(/\s+/)
const isSame = (one: string | undefined, other: string | undefined) => one?.toLowerCase() === other?.toLowerCase()
const sharedStart = (some: readonly string[], others: readonly string[]) => {
  const end = some.findIndex((word, at) => !isSame(word, others[at]))
  return end < 0 ? some.length : end
}

/**
 * What tells a shop, or a group that begins with its name, from the others: "Main Road" of "Balaji Wines Main Road" beside
 * "Balaji Wines Lake View". The whole name where nothing would be left.
 */
export function ownWords(name: string, shops: readonly Pick<Shop, 'name'>[]): string {
  const words = wordsOf(name)
  const names = shops.map((shop) => wordsOf(shop.name))
  // Its own shop is the one of which all words stand here.
  const own = names
    .filter((other) => sharedStart(other, words) === other.length)
    .reduce<readonly string[]>((longest, other) => (other.length > longest.length ? other : longest), [])
  const shared = Math.max(0, ...names.filter((other) => other !== own).map((other) => sharedStart(words, other)))
  return words.slice(shared).join(' ') || name
}
