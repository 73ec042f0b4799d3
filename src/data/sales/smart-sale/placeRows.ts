import type { PhotoPart, Size } from '#core/photos/photoPlace.ts'
import type { PageGrid } from './pageGrid.ts'
import type { SmartSaleExtractedItem } from './readExtractedRow.ts'
import { type RowFlag, rowFlag } from './rowRules.ts'

export interface PlacedRow {
  /** In the result. */
  readonly index: number
  readonly item: SmartSaleExtractedItem
  readonly flag: RowFlag
  /** Where it stands on the photo, in shares of it; undefined when the page has no grid. */
  readonly box: PhotoPart | undefined
  /** Only its rank among the rows of the page is known. */
  readonly isApproximate: boolean
}

interface SalePage {
  readonly grid: PageGrid | undefined
  /** In the pixels in which the grid tells its places. */
  readonly size: Size | undefined
}

/** The rows of each page, with their places on its photo. A row of an unknown page stands on the nearest that there is. */
export function placeRows(rows: readonly SmartSaleExtractedItem[], pages: readonly SalePage[]): PlacedRow[][] {
  const pageOf = ({ pageNumber = 1 }: SmartSaleExtractedItem) => Math.min(pages.length, Math.max(1, pageNumber))
  const flagged = rows.map((item, index) => ({ index, item, flag: rowFlag(item, index), page: pageOf(item) }))
  return pages.map((page, at) => {
    const own = flagged.filter((row) => row.page === at + 1)
    return own.map(({ index, item, flag }, rank) => {
      const exact = item.pageNumber === at + 1 ? boxIn(page, item.rowNumber) : undefined
      const band = page.grid?.isOk
        ? { left: 0, right: 1, top: rank / own.length, bottom: (rank + 1) / own.length }
        : undefined
      return { index, item, flag, box: exact ?? band, isApproximate: !exact }
    })
  })
}

function boxIn({ grid, size }: SalePage, rowNumber: number | undefined): PhotoPart | undefined {
  if (!grid?.isOk || !size || rowNumber === undefined) return undefined
  // Some grids count their lines from 0.
  const first = Math.min(1, ...grid.cells.map(({ row }) => row))
  const boxes = grid.cells.flatMap(({ row, box }) => (box && row - first + 1 === rowNumber ? [box] : []))
  if (boxes.length === 0) return undefined
  return {
    left: Math.min(...boxes.map(({ left }) => left)) / size.width,
    top: Math.min(...boxes.map(({ top }) => top)) / size.height,
    right: Math.max(...boxes.map(({ right }) => right)) / size.width,
    bottom: Math.max(...boxes.map(({ bottom }) => bottom)) / size.height,
  }
}
