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

/**
 * The same for rows that are one bottle, however their names and sizes are written. What differs here stays apart: merging
 * adds the stock up, and an opening stock replaces it.
 */
export function bottleKey({ name, displayName, size, saasBrandId }: Bottle): string {
  const brand = saasBrandId ? `s:${saasBrandId}` : `n:${brandIn(withoutSize(displayName || name, size))}`
  // Some tell only in one of their names how large they are, or that they are a can.
  const names = [displayName ?? '', name]
  const inName = sizeMl(size) ? '' : names.map(sizeInName).find(Boolean)
  const pack = [size, ...names].map((text) => readSize(text).pack).find(Boolean) ?? ''
  return `${brand}#${sizeKey(inName || size.trim())}${pack}`
}
