import { inSizeOrder, shortSize, sizeKey } from '#data/stock/stock/bottleSize.ts'

const FIRST = ['90', '180', '375', '750', 'Beer']

/** Each size once: the usual ones, then numbers, then words. */
export function sizesInOrder(sizes: readonly string[]): readonly string[] {
  const names = new Map(sizes.map((size) => [sizeKey(size), shortSize(size)]))
  names.delete('')
  const usual = FIRST.filter((size) => names.delete(sizeKey(size)))
  return [...usual, ...[...names.values()].sort(inSizeOrder)]
}
