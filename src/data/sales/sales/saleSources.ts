import type { DailySalesRecord } from './DailySalesRecord.ts'
import type { V2SaleLine } from './V2SaleLine.ts'

/** Where sale lines were read: a day's sheet with its photographed pages. */
export interface V2SaleSource {
  readonly record: DailySalesRecord
  readonly photos: readonly string[]
  /** Only the pages on which the lines stand; else nobody knows which, and all of them are here. */
  readonly pagesMatched: boolean
}

/** In the order in which the sheets come among the lines. */
export const groupLinesBySource = (lines: readonly V2SaleLine[]): readonly V2SaleSource[] =>
  [...Map.groupBy(lines, ({ record }) => record.id).values()].map(saleSourceFor)

/** Of lines that all stand on one sheet. */
export function saleSourceFor(lines: readonly V2SaleLine[]): V2SaleSource {
  const { record } = lines[0]!
  const pages = new Set(lines.map((line) => pageOf(line)))
  return pages.has(undefined)
    ? { record, photos: record.imageUrls, pagesMatched: false }
    : { record, photos: record.imageUrls.filter((_url, at) => pages.has(at + 1)), pagesMatched: true }
}

/** A line whose figures don't fit may have been read on another page than it says. */
function pageOf({ record, item }: V2SaleLine): number | undefined {
  const { photo_page: page, photo_math_ok: fits } = item.json
  const isThere = Number.isInteger(page) && (page as number) >= 1 && (page as number) <= record.imageUrls.length
  return fits === true && isThere ? (page as number) : undefined
}
