import { sumRupees } from '#core/money/rupees.ts'
import { isOfSize } from '#data/stock/products/sizeRanges.ts'
import { ReviewEdits } from './ReviewEdits.ts'
import type { SmartSaleExtractedItem } from './readExtractedRow.ts'
import { isGuessed, type Stocked } from './rowRules.ts'
import type { SaleWork } from './SaleWork.ts'
import { timesRate } from './saleMoney.ts'

/** The rows of a result, and what the user has made of them. */
export interface ReviewedRows {
  readonly rows: readonly SmartSaleExtractedItem[]
  readonly edits: ReviewEdits
  /** The size that was chosen, else the one that was read; '' for all. */
  readonly size: string
  /** Bottles in the shop now, by product id; undefined until they are known. */
  readonly shelf?: ReadonlyMap<string, number> | undefined
}

/** A row as it is booked. */
export interface SoldRow {
  /** Its place in the result; undefined when the user has added it. */
  readonly at: number | undefined
  readonly rowId: string
  readonly productId: string | undefined
  readonly brandName: string
  readonly quantity: number
  /** In rupees, as the amount. */
  readonly rate: number
  readonly amount: number
  readonly opening: number
  readonly receipt: number
  readonly total: number
  readonly closing: number
}

/** unconfirmed: the server has only guessed that it was sold. */
type RowFate = 'sold' | 'otherSize' | 'unconfirmed' | 'none'

/** Whether a row is booked, and if not, why. */
export function fateOf({ rows, edits, size }: ReviewedRows, at: number): RowFate {
  const row = rows[at]!
  if (!isOfSize(row.size ?? '', size)) return 'otherSize'
  if (isGuessed(row) && !edits.rescued.has(at)) return 'unconfirmed'
  return quantityOf(edits, at) > 0 ? 'sold' : 'none'
}

const quantityOf = (edits: ReviewEdits, at: number) => edits.quantities.get(at) ?? 0

type RowOnShelf = SmartSaleExtractedItem & Pick<Stocked, 'shelf' | 'come'>

/**
 * A row with what the shop knows of the product as which it is booked. A picked one has its own price, else that on the
 * page, or a cheap bottle goes for a dear one's; and its own stock, or the row is held back because there is none of the
 * other.
 */
export function rowOf({ rows, edits, shelf }: ReviewedRows, at: number): RowOnShelf {
  const [row, picked] = [rows[at]!, edits.products.get(at)]
  const stock = shelf?.get(picked?.productId ?? row.productId ?? '') ?? picked?.stock
  if (!picked) {
    const { dbStock, effectiveOpening, openingStock, noStockBlock, purchaseMissing } = row
    // A row that was barred without a word about its stock had none: the bar would hold whatever is entered.
    const then = effectiveOpening ?? (noStockBlock ? 0 : stock)
    const come = stock === undefined ? 0 : stock - (dbStock ?? Math.min(stock, then ?? stock))
    return {
      ...row,
      ...{ shelf: stock, come },
      // A delivery that was entered since may be what the register began with, or stand beside it: then its opening stays.
      dbStock: stock !== undefined && stock === openingStock ? stock : dbStock,
      // What the server has missed has come, or a part of it: a colleague may have sold the rest.
      noStockBlock: noStockBlock && come <= 0,
      purchaseMissing: purchaseMissing && come <= 0,
    }
  }
  const { price, size } = picked
  return {
    ...row,
    shelf: stock,
    dbStock: stock,
    effectiveOpening: undefined,
    noStockBlock: false,
    size,
    inventoryRate: price || undefined,
    systemOpening: stock,
    // These were told of the product that was read, not of the picked one.
    purchaseMissing: false,
    expectedAmount: undefined,
    lastMrpChangeAt: undefined,
  }
}

/** A row as it is booked. What was doubtful about it is settled once somebody has corrected it. */
export function correctedRow(review: ReviewedRows, at: number): RowOnShelf {
  const [row, picked, quantity] = [rowOf(review, at), review.edits.products.get(at), quantityOf(review.edits, at)]
  if (!picked && quantity === row.quantity) return row
  return {
    ...row,
    quantity,
    ...(picked && { productId: picked.productId, brandName: picked.brandName, matchStatus: 'matched' }),
    ...(picked && { matchConfidence: 1, alternativeMatches: [] }),
    confidence: 0,
    needsReview: false,
    votingDisagreement: false,
  }
}

/** The price unless somebody types one. */
export function listedRateOf(review: ReviewedRows, at: number): number {
  const { inventoryRate, rate } = rowOf(review, at)
  return inventoryRate ?? rate
}

/** What one bottle of the row is sold for. */
export const rateOf = (review: ReviewedRows, at: number): number =>
  review.edits.prices.get(at) ?? listedRateOf(review, at)

/** Exactly what is booked. Every amount of money is a sum of these rows, or somebody pays what isn't sold. */
export function soldRows(review: ReviewedRows): readonly SoldRow[] {
  const { rows, edits } = review
  const read = rows.flatMap((_row, at) => (fateOf(review, at) === 'sold' ? [soldRow(review, at)] : []))
  const added = edits.added.map((item) => ({
    at: undefined,
    rowId: item.client_row_id,
    productId: item.product_id || undefined,
    brandName: item.brand_name,
    quantity: item.quantity,
    rate: item.rate,
    amount: item.amount,
    opening: item.opening_stock,
    receipt: item.receipt,
    total: item.total_stock,
    closing: item.closing_stock,
  }))
  return [...read, ...added]
}

function soldRow(review: ReviewedRows, at: number): SoldRow {
  const { rows, edits } = review
  const { productId, brandName, openingStock: opening = 0, receipt, totalStock: total = opening + receipt } = rows[at]!
  const picked = edits.products.get(at)
  const [quantity, rate] = [quantityOf(edits, at), rateOf(review, at)]
  return {
    at,
    rowId: edits.rowIds.get(at) ?? '',
    productId: picked?.productId ?? productId,
    brandName: picked?.brandName || brandName,
    quantity,
    rate,
    amount: timesRate(quantity, rate),
    opening,
    receipt,
    total,
    closing: total - quantity - (edits.leakage.get(at) ?? 0),
  }
}

/** What a begun sale comes to so far. */
export function soldSoFar({ result, review, size }: Pick<SaleWork, 'result' | 'review' | 'size'>): readonly SoldRow[] {
  const { extractedItems: rows = [], detectedSize = '' } = result ?? {}
  return soldRows({
    rows,
    edits: new ReviewEdits(rows, review.quantities, review.snapshot),
    size: size ?? detectedSize,
  })
}

export const totalOf = (sold: readonly SoldRow[]): number => sumRupees(sold.map(({ amount }) => amount))
