import { sizeRangeOf, sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import { isEligible } from '#data/stock/smart-purchase/applyRequest.ts'
import { isNotFound } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { failsMath, isDone, isSettled, isUncertain, netBottles } from './rowChecks.ts'

type Rows = readonly SmartPurchaseItem[]

export type StatusFilter = 'resolved' | 'warnings' | 'math_fails' | 'not_found' | 'disputed'
export type SortMode = 'bill' | 'parcha' | 'status' | 'image'

/** Behind everything that has a place. */
const NOWHERE = 2 ** 28

const PASSES: Readonly<Record<StatusFilter, (row: SmartPurchaseItem) => boolean>> = {
  resolved: isDone,
  warnings: ({ warnings, crossValFlags }) =>
    warnings.length > 0 || crossValFlags.some(({ severity }) => severity === 'warn'),
  math_fails: failsMath,
  not_found: (row) => isNotFound(row) && !isSettled(row),
  disputed: ({ crossValFlags }) => crossValFlags.some(({ kind }) => kind === 'quantity_disputed'),
}

export const reviewCounts = (rows: Rows): Readonly<Record<StatusFilter, number>> => ({
  resolved: rows.filter(PASSES.resolved).length,
  warnings: rows.filter(PASSES.warnings).length,
  math_fails: rows.filter(PASSES.math_fails).length,
  not_found: rows.filter(PASSES.not_found).length,
  disputed: rows.filter(PASSES.disputed).length,
})

/** How far the whole bill is, whatever filter is on. `added`: by hand. */
export function progressOf(rows: Rows, added: Rows = []) {
  const open = rows.filter((row) => !isSettled(row))
  return {
    toPick: open.filter(isUncertain).length,
    toMap: open.filter(isNotFound).length,
    added: [...rows, ...added].filter(isEligible).length,
    skipped: rows.filter(({ userSkipped }) => userSkipped).length,
  }
}

/** The label of the range in which a row's bottles are; undefined when nobody knows. */
export function sizeBucketOf({ size, sizeMl }: SmartPurchaseItem, category: string): string | undefined {
  const text = size || (sizeMl >= 1 ? `${sizeMl}ml` : '')
  return text ? sizeRangeOf(category, text)?.label : undefined
}

interface SizeBucket {
  readonly label: string
  readonly count: number
  readonly bottles: number
  readonly stock: number
}

/** Of the rows that aren't skipped, the smallest bottles first. `stockOf`: what the shop has of a row's product. */
export function sizeBuckets(
  rows: Rows,
  category: string,
  stockOf: (row: SmartPurchaseItem) => number | undefined,
): readonly SizeBucket[] {
  const byLabel = Map.groupBy(
    rows.filter(({ userSkipped }) => !userSkipped),
    (row) => sizeBucketOf(row, category),
  )
  return sizeRangesFor(category).flatMap(({ label }) => {
    const own = byLabel.get(label) ?? []
    if (own.length === 0) return []
    const bottles = own.reduce((sum, row) => sum + netBottles(row), 0)
    const stock = own.reduce((sum, row) => sum + (stockOf(row) ?? 0), 0)
    return [{ label, count: own.length, bottles, stock }]
  })
}

export interface Filters {
  readonly status: StatusFilter | undefined
  readonly size: string | undefined
}

export const filtered = (rows: Rows, { status, size }: Filters, category: string): Rows =>
  rows.filter((row) => (!size || sizeBucketOf(row, category) === size) && (!status || PASSES[status](row)))

export const billOrder = (rows: Rows): Rows => rows.toSorted((a, b) => a.rowNumber - b.rowNumber)

/** `rows` in the order of the bill, which stays among those that the sheet lacks. */
export function latestSaleOrder(rows: Rows, positions: ReadonlyMap<string, number>): Rows {
  const placeOf = ({ userAddedProductId, productId }: SmartPurchaseItem) =>
    positions.get(userAddedProductId ?? productId ?? '') ?? NOWHERE
  return rows.toSorted((a, b) => placeOf(a) - placeOf(b))
}

/** The pages in their order, each with its rows. */
export const pagesOf = (rows: Rows): readonly (readonly [page: number, rows: Rows])[] =>
  [...Map.groupBy(rows, ({ pageIndex }) => pageIndex)].sort(([a], [b]) => a - b)

const ROWS_ON_A_PAGE = 30

/**
 * On which of the bill's photos a row stands. Where all say "the first page" the server has named none, and a bill's
 * usual length has to do.
 */
export function pageOfRow({ pageIndex, rowNumber }: SmartPurchaseItem, rows: Rows, pages: number): number {
  const isNamed = rows.some((row) => row.pageIndex > 0)
  if (isNamed) return Math.min(Math.max(0, pageIndex), pages - 1)
  return Math.max(0, Math.trunc(rowNumber / ROWS_ON_A_PAGE)) % pages
}
