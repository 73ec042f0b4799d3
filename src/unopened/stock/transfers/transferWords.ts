/*
 * Takes the size out of a product's name and gives its short form as a separate suffix.
 */
import { shortSize, withoutSize } from '#data/stock/stock/bottleSize.ts'

/** "Old Fort · 750", in two parts. */
export const brandAndSize = (name: string, size: string) => {
  const short = shortSize(size)
  return { name: withoutSize(name, size), suffix: short && ` · ${short}` }
}
