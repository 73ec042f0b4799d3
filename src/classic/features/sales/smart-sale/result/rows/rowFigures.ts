import { formatExactRupees } from '#core/money/rupees.ts'
import type { SmartSaleExtractedItem } from '#data/sales/smart-sale/readExtractedRow.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import type { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { saleResultTexts } from '../texts/index.ts'

type Row = SmartSaleExtractedItem
type Texts = TextsOf<typeof saleResultTexts>

/** Rupees; prices that differ by less are the same one. */
const SAME = 0.01

/** Bottles before the sale: the books first, then the page. */
export const baseOpening = ({ dbStock, openingStock }: Row): number => dbStock ?? openingStock ?? 0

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
  [sizeLabel(size), inventoryRate > 0 && formatExactRupees(inventoryRate)].filter(Boolean).join(' · ')

const labelOf = ({ brandName }: Row) => brandName.trim().toLowerCase()

/** Names that stand on rows of different products. */
export function conflictingLabels(rows: readonly Row[]): ReadonlySet<string> {
  const products = Map.groupBy(rows, labelOf)
  const isConflict = (sharing: readonly Row[]) => new Set(sharing.map(({ productId = '' }) => productId)).size > 1
  return new Set([...products].filter(([label, sharing]) => label && isConflict(sharing)).map(([label]) => label))
}

/** What tells a row from another one of the same name; undefined when no other has it. */
export function sameLabelHint(t: Texts, row: Row, conflicting: ReadonlySet<string>): string | undefined {
  if (!conflicting.has(labelOf(row))) return undefined
  const { inventoryRate = 0, productId = '' } = row
  if (inventoryRate > 0) return t.masterMrp(formatExactRupees(inventoryRate))
  return productId.length < 6 ? t.otherProduct : t.skuEndsIn(productId.slice(-6))
}

/** The number of the row that the server has bound to the same product. */
export function aliasConflictRow({ warnings }: Row): string | undefined {
  for (const warning of warnings) {
    const found = /alias_conflict_row_(\d*)/i.exec(warning)?.[1]
    if (found) return found
  }
  return undefined
}

/** A column as the server names it. */
export function fieldName(t: Texts, { quantity, rate, amount }: TextsOf<typeof olderTexts>, field: string): string {
  const names = { sale: t.sale, open: t.open, close: t.close, quantity, rate, amount }
  return new Map(Object.entries(names)).get(field)?.toLowerCase() ?? field
}
