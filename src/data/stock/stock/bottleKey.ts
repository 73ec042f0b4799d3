import { readSize, sizeInName, sizeKey, sizeMl, withoutSize, withoutSizeAndPack } from './bottleSize.ts'

const PACK_WORD = /(?<!\p{L})(can|pet|tetra)(?!\p{L})/gu

/** What is left of a name without size and pack. Letters of every script count, or all Hindi names would be one. */
function brandIn(name: string): string {
  const bare = withoutSizeAndPack(name)
    .toLowerCase()
    .replace(PACK_WORD, ' ')
    .replace(/[^\p{L}\p{M}\p{N} ]/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  return bare || name
}

/** A product of the shop, or what is to become one. */
interface Bottle {
  readonly name: string
  readonly displayName?: string | undefined
  readonly size: string
  /** Of the catalogue, where it is known. */
  readonly saasBrandId?: string | undefined
}

/** Readers of a photo write "Unknown" where they could read no name. */
export const isUnread = (name: string): boolean => /^\s*(unknown\s*)?$/i.test(name)

/**
 * The same for rows that are one bottle, however their names and sizes are written. What differs here stays apart: merging
 * adds the stock up, and an opening stock replaces it. undefined for a name that nobody could read: that is like no other.
 */
export function bottleKey({ name, displayName, size, saasBrandId }: Bottle): string | undefined {
  const called = brandIn(withoutSize(displayName || name, size))
  if (!saasBrandId && isUnread(called)) return undefined
  const brand = saasBrandId ? `s:${saasBrandId}` : `n:${called}`
  // Some tell only in one of their names how large they are, or that they are a can.
  const names = [displayName ?? '', name]
  const inName = sizeMl(size) ? '' : names.map(sizeInName).find(Boolean)
  const pack = [size, ...names].map((text) => readSize(text).pack).find(Boolean) ?? ''
  return `${brand}#${sizeKey(inName || size.trim())}${pack}`
}

/** Finds the one of some goods that a row means, however either is written. */
export class GoodsByBottle<One extends Bottle> {
  readonly #goods = new Map<string, One[]>()

  constructor(goods: readonly One[]) {
    // A shop knows its bottle by the name that it shows: only then does the one behind it count.
    for (const one of goods) this.#add(one, one)
    for (const one of goods) if (one.displayName) this.#add({ name: one.name, size: one.size }, one)
  }

  /** Of two that are one bottle it is `own`, if that is one of them. */
  find({ name, size }: Pick<Bottle, 'name' | 'size'>, own?: One): One | undefined {
    const key = bottleKey({ name, size })
    const found = key === undefined ? [] : (this.#goods.get(key) ?? [])
    return found.find((one) => one === own) ?? found[0]
  }

  #add({ name, displayName, size }: Bottle, one: One) {
    const key = bottleKey({ name, displayName, size })
    if (key === undefined) return
    const same = this.#goods.get(key)
    if (same) same.push(one)
    else this.#goods.set(key, [one])
  }
}
