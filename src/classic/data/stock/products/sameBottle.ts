import type { Product } from './Product.ts'
import { productDisplayName } from './productDisplayName.ts'
import { sizeMl } from './sizeMl.ts'

const EXACT: ReadonlyMap<string, number> = new Map([
  ...[90, 180, 375, 750, 1000].flatMap((ml) => [[`${ml}ml`, ml] as const, [String(ml), ml] as const]),
  ...['1l', '1ltr', '1litre', '1liter', 'liter', 'litre', 'ltr'].map((word) => [word, 1000] as const),
  ...['nip', 'np', 'nips'].map((word) => [word, 90] as const),
  ...['quarter', 'qr', 'qrt', 'quart'].map((word) => [word, 180] as const),
  ...['half', 'hf', 'halfbottle'].map((word) => [word, 375] as const),
  ...['full', 'fl', 'bottle', 'btl'].map((word) => [word, 750] as const),
])

const sizeWord = (size: string): string => size.toLowerCase().replace(/[\s,]/g, '')

/** 0 when nobody can tell. */
export function sizeToMl(size: string): number {
  const word = sizeWord(size)
  const known = EXACT.get(word)
  if (known) return known
  // "1.5L" and "1.75L" begin with the same digit.
  if (/\dl/.test(word)) return sizeMl(word)
  const [number = '', ...others] = word.match(/\d+(?:\.\d+)?/g) ?? []
  const ml = Math.trunc(Number(number))
  // "2x375ml" and "2x180ml" begin with the same number, too.
  return others.length === 0 && ml <= 5000 ? ml : 0
}

/** What is left when the size is gone. Letters of every script count, or all Hindi names would be one. */
export const normaliseProductName = (name: string): string =>
  name
    .toLowerCase()
    .replace(/\s*-?\s*\d+(?:\.\d+)?\s*(?:ml|ltr|l|mi)\b.*$/, '')
    .replace(/[^\p{L}\p{M}\p{N} ]/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim()

/** The same for rows that are one bottle: what differs here stays apart, since merging adds the stock up. */
export function bottleKey(product: Product): string {
  const { saasBrandId, size } = product
  const name = productDisplayName(product)
  const brand = saasBrandId ? `s:${saasBrandId}` : `n:${normaliseProductName(name) || name}`
  return `${brand}#${sizeToMl(size) || sizeWord(size)}`
}
