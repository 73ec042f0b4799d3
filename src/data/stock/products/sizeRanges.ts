import { sizeKey, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'

export interface SizeRange {
  readonly label: string
  /** In millilitres, both included. */
  readonly lowest: number
  readonly highest: number
  /** From 1 on. */
  readonly order: number
}

const ranges = (...ends: (readonly [label: string, highest: number])[]): readonly SizeRange[] =>
  ends.map(([label, highest], at) => ({ label, lowest: at ? ends[at - 1]![1] + 1 : 0, highest, order: at + 1 }))

const LARGEST = 999_999

const SPIRITS = ranges(
  ['90ml (Nip)', 100],
  ['180ml (Quarter)', 250],
  ['375ml (Half)', 400],
  ['750ml (Full)', 999],
  ['1L+ (Large)', LARGEST],
)

const BEER = ranges(['330ml & Below', 400], ['500ml', 550], ['650ml', 999], ['Keg/Bulk', LARGEST])

/** The sizes by which goods of this category are grouped, the smallest first. */
export const sizeRangesFor = (category: string): readonly SizeRange[] => (isBeer(category) ? BEER : SPIRITS)

/** undefined for a size that no range holds. */
export const sizeRangeOf = (category: string, size: string): SizeRange | undefined =>
  rangeIn(sizeRangesFor(category), sizeMl(size))

const rangeIn = (ranges: readonly SizeRange[], ml: number) =>
  ranges.find(({ lowest, highest }) => lowest <= ml && ml <= highest)

/** Whether a bottle belongs to what was chosen: a size, or the name of a range. One without a size belongs to any. */
export const isOfSize = (size: string, chosen: string): boolean =>
  !size.trim() ||
  !chosen.trim() ||
  sizeKey(size) === sizeKey(chosen) ||
  (sizeMl(size) > 0 && [SPIRITS, BEER].some((ranges) => rangeIn(ranges, sizeMl(size))?.label === chosen))
