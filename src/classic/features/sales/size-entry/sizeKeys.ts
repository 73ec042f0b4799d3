import { sizeShort } from '#classic/kit/names/sizeShort.ts'
import { compareText } from '#core/text/compareText.ts'

const FIRST = ['90', '180', '375', '750', 'Beer']

/** Lists of sizes write "1LTR" for a bottle of "1 Ltr". */
const nameOf = (size: string): string => sizeShort(size.replace(/\s/g, ''))

/** What sizes are compared by. */
export const sizeKey = (size: string): string => nameOf(size).toLowerCase()

/** Each size once: the usual ones, then numbers, then words. */
export function sizesInOrder(sizes: readonly string[]): readonly string[] {
  const names = new Map(sizes.map((size) => [sizeKey(size), nameOf(size)]))
  names.delete('')
  const usual = FIRST.filter((size) => names.delete(size.toLowerCase()))
  const isWord = (size: string) => Number(!/^\d+$/.test(size))
  const others = [...names.values()].sort(
    (a, b) =>
      isWord(a) - isWord(b) || (isWord(a) ? compareText(a.toLowerCase(), b.toLowerCase()) : Number(a) - Number(b)),
  )
  return [...usual, ...others]
}

export const sizeLabel = (size: string): string => (/^\d+$/.test(size) ? `${size}ml` : size)
