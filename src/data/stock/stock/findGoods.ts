import { searchable, searchFor } from '#core/text/isFound.ts'
import { sizeInName, sizeMl } from './bottleSize.ts'

const sizeWord = (size: string) => `=${sizeMl(size)}ml`

/**
 * What a search for goods looks through. One shop writes their size as "750", "750ML" and "750 ml", or only into their
 * name.
 */
export function goodsText(size: string, ...names: readonly (string | undefined)[]): string {
  const told = sizeMl(size) ? size : names.map((name = '') => sizeInName(name)).find(Boolean)
  return searchable(...names, size, told ? sizeWord(told) : '')
}

/** Tells of a `goodsText` whether "old fort 750ml" means it. */
export function searchGoods(typed: string): (text: string) => boolean {
  const size = sizeInName(typed)
  return searchFor(size ? typed.replace(size, ` ${sizeWord(size)} `) : typed)
}
