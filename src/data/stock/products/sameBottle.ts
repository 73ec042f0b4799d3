import { readSize, sizeKey, withoutSizeAndPack } from '#data/stock/stock/bottleSize.ts'
import type { Product } from './Product.ts'

/** What is left when the size is gone. Letters of every script count, or all Hindi names would be one. */
export const normaliseProductName = (name: string): string =>
  withoutSizeAndPack(name)
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N} ]/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim()

/** The same for rows that are one bottle: what differs here stays apart, since merging adds the stock up. */
export function bottleKey({ saasBrandId, displayName, name, size }: Product): string {
  const called = displayName || name
  const brand = saasBrandId ? `s:${saasBrandId}` : `n:${normaliseProductName(called) || called}`
  // Some tell only in their name that they are a can.
  const { pack } = readSize(`${size} ${name}`)
  return `${brand}#${sizeKey(size)}${pack}`
}
