/*
 * Brings goods from a register reading, typed entries, the shelf and stored sheets into one shape
 * of row, each built through `summaryItem`. `confirmedItems` goes the other way and turns
 * confirmed rows back into draft items. The two directions meet in the row's key: `typedRows`
 * writes the position of the item into it, and `confirmedItems` reads that position to find the
 * item again. Nothing is kept between calls; products and stock are handed in by the caller.
 */
import { JsonFields } from '#core/json/JsonFields.ts'
import { exactRate } from '#data/sales/sale-entry/enteredItems.ts'
import type { DraftProductItem } from '#data/sales/sale-entry/SaleDraft.ts'
import type { DailySalesItem, DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import type { SmartSaleExtractedItem } from '#data/sales/smart-sale/readExtractedRow.ts'
import { isGuessed } from '#data/sales/smart-sale/rowRules.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { shownPrice } from '#data/stock/products/prices.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { withSize } from '#data/stock/stock/bottleSize.ts'
import { amountOf, type SalesSummaryItem, type SkippedItem, summaryItem } from './SalesSummaryItem.ts'
import { soldRange } from './saleSizes.ts'

type Products = ReadonlyMap<string, Product>

/**
 * The product may be missing from the map, and then all four are undefined. An empty size or name
 * counts as none, but an emphasis that starts at 0 is kept.
 */
const labelOf = (product: Product | undefined) => ({
  size: product?.size || undefined,
  displayName: product?.displayName || undefined,
  displayEmphasisStart: product?.boldStart,
  displayEmphasisLength: product?.boldLength,
})

/**
 * Each row that was read lands in exactly one of the two lists, in the order of reading.
 */
interface ReadRows {
  readonly items: readonly SalesSummaryItem[]
  /** Only told: a row without a product can't be booked, and what nobody has read may not have been sold. */
  readonly skipped: readonly SkippedItem[]
}

/** What was read from a register. `stockOf`: what stands on the shelf now, where that is known. */
export function readRows(
  rows: readonly SmartSaleExtractedItem[],
  products: Products,
  stockOf: (productId: string) => number | undefined = () => undefined,
): ReadRows {
  // Both lists ask this one test, so no row can be lost or told twice. An empty product id counts
  // as none.
  const isSkipped = (row: SmartSaleExtractedItem) => !row.productId || isGuessed(row)
  return {
    items: rows.flatMap((row, at) => {
      // A skipped row still uses up its position: of three rows with the middle one skipped, the
      // keys are "0" and "2".
      if (isSkipped(row)) return []
      const { productId = '' } = row
      // Stock known now goes before what the row brought, even when it is 0. With 0 known and 12
      // in the row, 0 is shown; with nothing known, 12.
      return [readRow({ ...row, dbStock: stockOf(productId) ?? row.dbStock }, `${at}`, products.get(productId))]
    }),
    skipped: rows
      .filter(isSkipped)
      .map(({ productId, brandName: name, quantity, rate }) => ({ productId, name, quantity, rate })),
  }
}

/**
 * What was read stays beside what is shown: a quantity read as -3 is shown as 0, while
 * `originalAiQuantity` keeps -3. In the same way `inventoryRate` goes before the rate that was
 * read, which stays in `originalAiRate`.
 */
const readRow = (row: SmartSaleExtractedItem, key: string, product: Product | undefined): SalesSummaryItem =>
  summaryItem({
    key,
    productId: row.productId ?? '',
    brandName: row.brandName,
    rate: row.inventoryRate ?? row.rate,
    // The stroke before a number may have been read as a minus.
    quantity: Math.max(0, row.quantity),
    openingStock: row.dbStock ?? row.openingStock ?? 0,
    ocrText: row.ocrText && row.ocrText !== row.brandName ? row.ocrText : undefined,
    needsReview: row.needsReview,
    reviewReason: row.reviewReason,
    alternativeMatches: row.alternativeMatches,
    ...labelOf(product),
    fieldConfidence: row.fieldConfidence,
    votingDisagreement: row.votingDisagreement,
    source: row.source,
    warnings: row.warnings,
    originalAiQuantity: row.quantity,
    originalAiRate: row.rate,
    originalAiAmount: row.amount,
    originalAiOpening: row.openingStock,
    originalAiClosing: row.closingStock,
    cellDoubts: row.cellDoubts,
  })

/** What somebody has typed, bottle by bottle. `unknown`: the reader's word for goods without a name. */
export const typedRows = (
  items: readonly DraftProductItem[],
  products: Products,
  stockOf: (productId: string) => number,
  unknown: string,
): readonly SalesSummaryItem[] =>
  items.map((item, at) =>
    summaryItem({
      key: `${at}`,
      productId: item.productId,
      brandName: withSize(item.productName || item.brandName || unknown, item.size),
      rate: exactRate(item),
      quantity: item.quantity,
      openingStock: stockOf(item.productId),
      soldBefore: item.quantity,
      ...labelOf(products.get(item.productId)),
    }),
  )

/** The typed sale as it was confirmed. What nobody has touched goes back as it came. */
export const confirmedItems = (
  rows: readonly SalesSummaryItem[],
  typed: readonly DraftProductItem[],
  products: Products,
): readonly DraftProductItem[] =>
  rows.map((row) => {
    const { productId, brandName, quantity, rate, mrp } = row
    // `typed` must be the list that `typedRows` was given, in the same order, since the key is a
    // position in it. An added row is not looked up, as a key like "+7" would be read as the
    // number 7 and hit a stranger's item.
    const before = row.isAdded ? undefined : typed[Number(row.key)]
    // False as well when no item was found, so a true answer also means that `before` is there.
    const isSame = before?.productId === productId
    // The rate is worked out by `exactRate` as in `typedRows`, so an untouched row compares equal
    // and its very object goes back.
    if (isSame && before.quantity === quantity && exactRate(before) === rate) return before
    const product = products.get(productId)
    // With the same product, the item keeps whatever else it holds. With another one, or an added
    // row, it is described anew, and the row fills in what the product can't tell.
    const about = (isSame && before) || {
      productId,
      productName: product ? productDisplayName(product) : brandName,
      brandName: product?.brand?.name ?? '',
      categoryName: product?.category?.name ?? '',
      size: product?.size ?? row.size ?? '',
      mrp,
    }
    // These come after the spread, so that they replace the old quantity, price and total.
    return { ...about, quantity, unitPrice: rate, totalAmount: amountOf(row) }
  })

/** Goods on the shelf that may have been sold, too. */
export const candidateRows = (
  products: readonly Product[],
  stockOf: (product: Product) => number,
  rateOf = shownPrice,
): readonly SalesSummaryItem[] =>
  products
    .filter((product) => stockOf(product) >= 1)
    .map((product) => candidateRow(product, stockOf(product), rateOf(product)))

/**
 * The plus sign keeps its key apart from the bare positions of read and typed rows. It starts with
 * nothing sold.
 */
export const candidateRow = (product: Product, openingStock: number, rate = shownPrice(product)): SalesSummaryItem =>
  summaryItem({
    key: `+${product.id}`,
    productId: product.id,
    brandName: withSize(product.name, product.size),
    rate,
    quantity: 0,
    openingStock,
    ...labelOf(product),
  })

/** What was sent already of one kind and range of sizes. */
export const storedRows = (
  records: readonly DailySalesRecord[],
  kind: SaleKind,
  range: string,
  unknown: string,
): readonly SalesSummaryItem[] =>
  records
    .filter(isInBooks)
    .flatMap(({ id, items }) =>
      items
        .filter((line) => soldRange(kind, line)?.label === range)
        .map((line, at) => storedRow(line, id, at, unknown)),
    )

function storedRow(line: DailySalesItem, recordId: string, at: number, unknown: string): SalesSummaryItem {
  const json = new JsonFields(line.json)
  // Stays undefined when not told, since a closing stock of 0 is an answer of its own.
  const closing = json.anyWhole('closing_stock')
  // With 4 sold, 6 left and no opening stock told, the opening is 10; without a closing stock
  // either, it is 4. `at` counts only the lines left by the range filter, so it isn't the position
  // on the sheet.
  return summaryItem({
    key: `${recordId} ${at}`,
    itemId: json.anyText('id'),
    recordId,
    productId: line.productId,
    brandName: withSize(line.productName || line.brandName || unknown, line.size),
    rate: exactRate(line),
    quantity: line.quantity,
    // Where no stock is told, no row may look as if too much was sold.
    openingStock: json.anyWhole('opening_stock') ?? line.quantity + (closing ?? 0),
    ...(closing !== undefined && { closingStock: closing }),
    displayName: json.anyText('display_name') || undefined,
    displayEmphasisStart: json.anyWhole('display_name_bold_start'),
    displayEmphasisLength: json.anyWhole('display_name_bold_length'),
  })
}
