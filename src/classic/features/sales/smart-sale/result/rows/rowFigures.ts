import type { SmartSaleExtractedItem } from '#classic/data/sales/smart-sale/readExtractedRow.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'

type Row = SmartSaleExtractedItem

/** Rupees; prices that differ by less are the same one. */
const SAME = 0.01

/** Bottles before the sale: the books first, then the page. */
export const baseOpening = ({ systemOpening, dbStock, openingStock }: Row): number =>
  systemOpening ?? dbStock ?? openingStock ?? 0

export const signed = (difference: number): string => `${difference > 0 ? '+' : ''}${difference}`

export const hasRateMismatch = ({ inventoryRate, rate }: Row): boolean =>
  inventoryRate !== undefined && Math.abs(inventoryRate - rate) > SAME

export const hasAmountMismatch = ({ amountFilled, expectedAmount, amount }: Row): boolean =>
  !amountFilled && expectedAmount !== undefined && Math.abs(expectedAmount - amount) > SAME

/** The books and the page know of different openings. */
export const hasOpeningMismatch = ({ dbStock, openingStock }: Row): boolean =>
  dbStock !== undefined && openingStock !== undefined && dbStock !== openingStock

/** "750 ML · ₹620" */
export const sizePriceText = ({ size = '', inventoryRate = 0 }: Row): string =>
  [size.trim(), inventoryRate > 0 && formatWholeRupees(inventoryRate)].filter(Boolean).join(' · ')

const labelOf = ({ brandName }: Row) => brandName.trim().toLowerCase()

/** Names that stand on rows of different products. */
export function conflictingLabels(rows: readonly Row[]): ReadonlySet<string> {
  const products = Map.groupBy(rows, labelOf)
  const isConflict = (sharing: readonly Row[]) => new Set(sharing.map(({ productId = '' }) => productId)).size > 1
  return new Set([...products].filter(([label, sharing]) => label && isConflict(sharing)).map(([label]) => label))
}

/** What tells a row from another one of the same name; undefined when no other has it. */
export function sameLabelHint(row: Row, conflicting: ReadonlySet<string>): string | undefined {
  if (!conflicting.has(labelOf(row))) return undefined
  const { inventoryRate = 0, productId = '' } = row
  if (inventoryRate > 0) return `Master MRP ${formatWholeRupees(inventoryRate)}`
  return productId.length < 6 ? 'different SKU' : `SKU …${productId.slice(-6)}`
}

/** The number of the row that the server has bound to the same product. */
export function aliasConflictRow({ warnings }: Row): string | undefined {
  for (const warning of warnings) {
    const found = /alias_conflict_row_(\d*)/i.exec(warning)?.[1]
    if (found) return found
  }
  return undefined
}

const DAY_MS = 86_400_000
const DAYS_TOLD = 7

/** Who has changed the price within the last week. */
export function priceChangeNote(row: Row, now: Date): string | undefined {
  const { lastMrpChangeAt, lastMrpChangeByName = 'someone', lastMrpChangePrevious } = row
  if (!lastMrpChangeAt) return undefined
  const days = Math.trunc((now.getTime() - lastMrpChangeAt.getTime()) / DAY_MS)
  if (days < 0 || days > DAYS_TOLD) return undefined
  const when = days === 0 ? 'today' : days === 1 ? '1 day ago' : `${days} days ago`
  const told = `Price changed by ${lastMrpChangeByName} ${when}`
  if (lastMrpChangePrevious === undefined) return told
  return `${told}: ${formatWholeRupees(lastMrpChangePrevious)} → ${formatWholeRupees(row.inventoryRate ?? row.rate)}`
}
