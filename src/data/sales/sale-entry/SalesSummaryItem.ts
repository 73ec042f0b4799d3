import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { AlternativeMatch, CellDoubt } from '#data/sales/smart-sale/readExtractedRow.ts'

const SURE = 0.7
/** Rupees; prices that differ by less are the same one. */
const SAME_PRICE = 0.01

/** One product in the summary of a sale. Whatever is corrected makes another row, with the same key. */
export interface SalesSummaryItem {
  /** Only this row's, wherever it stands. */
  readonly key: string
  /** The stored line, and the sheet that it belongs to. */
  readonly itemId?: string | undefined
  readonly recordId?: string | undefined
  readonly productId: string
  readonly brandName: string
  /** The product's own: many names tell none. */
  readonly size?: string | undefined
  /** In rupees, of one bottle, as all that follow. */
  readonly rate: number
  readonly quantity: number
  readonly mrp: number
  readonly openingStock: number
  readonly closingStock: number
  readonly leakage: number
  /** So many may be sold whatever the shelf says: a sheet that is corrected had them already. */
  readonly soldBefore?: number | undefined
  /** What the page says, where that is another name. */
  readonly ocrText?: string | undefined
  /** Somebody has missed it in the summary. */
  readonly isAdded: boolean
  readonly needsReview: boolean
  readonly reviewReason?: string | undefined
  readonly alternativeMatches: readonly AlternativeMatch[]
  readonly displayName?: string | undefined
  readonly displayEmphasisStart?: number | undefined
  readonly displayEmphasisLength?: number | undefined
  /** How sure the server is of a cell: "sale", "rate", "amount", "opening", "closing". */
  readonly fieldConfidence: Readonly<Record<string, number>>
  readonly votingDisagreement: boolean
  readonly source?: string | undefined
  readonly warnings: readonly string[]
  /** As the server has read them; 0 for none. */
  readonly originalAiQuantity: number
  readonly originalAiRate: number
  readonly originalAiAmount: number
  readonly originalAiOpening?: number | undefined
  readonly originalAiClosing?: number | undefined
  readonly cellDoubts: readonly CellDoubt[]
}

/** A row of a reading that isn't booked. */
export interface SkippedItem {
  /** undefined: the shop has no such product. */
  readonly productId: string | undefined
  readonly name: string
  readonly quantity: number
  readonly rate: number
}

type Needed = 'key' | 'productId' | 'brandName' | 'rate' | 'quantity' | 'openingStock'

export const summaryItem = (
  row: Pick<SalesSummaryItem, Needed> & Partial<Omit<SalesSummaryItem, Needed>>,
): SalesSummaryItem => ({
  mrp: row.rate,
  closingStock: row.openingStock - row.quantity - (row.leakage ?? 0),
  leakage: 0,
  isAdded: false,
  needsReview: false,
  alternativeMatches: [],
  fieldConfidence: {},
  votingDisagreement: false,
  warnings: [],
  originalAiQuantity: 0,
  originalAiRate: 0,
  originalAiAmount: 0,
  cellDoubts: [],
  ...row,
})

/** As this phone has kept it. */
export const keptSummaryItem = (json: JsonFields): SalesSummaryItem =>
  summaryItem({
    ...(json.json as Partial<SalesSummaryItem>),
    key: json.required('text', 'key'),
    productId: json.required('text', 'productId'),
    brandName: json.required('text', 'brandName'),
    rate: json.required('number', 'rate'),
    quantity: json.required('number', 'quantity'),
    openingStock: json.required('number', 'openingStock'),
  })

/** In whole paise: 100 × 19.99 is a hair less than 1999. */
export const amountOf = ({ rate, quantity }: Pick<SalesSummaryItem, 'rate' | 'quantity'>): number =>
  toPaise(rate * quantity) / 100

export const withCounts = (
  row: SalesSummaryItem,
  { quantity = row.quantity, leakage = row.leakage }: { quantity?: number; leakage?: number },
): SalesSummaryItem => ({ ...row, quantity, leakage, closingStock: row.openingStock - quantity - leakage })

export const withRate = (row: SalesSummaryItem, rate: number): SalesSummaryItem =>
  rate > 0 && Math.abs(rate - row.mrp) > SAME_PRICE ? { ...row, rate, mrp: rate } : row

/**
 * Another product than the server has found. `known` is what the shop has of it: without its name and its stock, the row
 * would show one bottle and book another.
 */
export const asProduct = (
  row: SalesSummaryItem,
  { productId, brandName, price }: Pick<AlternativeMatch, 'productId' | 'brandName' | 'price'>,
  known: SalesSummaryItem | undefined,
): SalesSummaryItem => {
  const rate = price || known?.rate || row.rate
  const openingStock = known?.openingStock ?? row.openingStock
  const { size, displayName, displayEmphasisStart, displayEmphasisLength } = known ?? {}
  const names = { productId, brandName, size, displayName, displayEmphasisStart, displayEmphasisLength }
  // Its sheet had these bottles of the other one.
  const soldBefore = row.productId === productId ? row.soldBefore : undefined
  return withCounts({ ...row, ...names, rate, mrp: rate, openingStock, soldBefore }, {})
}

/** Stock below zero is a fault of the books; nobody sells less than nothing. */
export const bottlesThere = ({ openingStock }: SalesSummaryItem): number => Math.max(0, openingStock)

/** So many can be sold at most. */
export const wholeBottles = (row: SalesSummaryItem): number => Math.max(0, bottlesThere(row) - row.leakage)

export const isOversold = ({ openingStock, soldBefore = 0, quantity, leakage }: SalesSummaryItem): boolean =>
  Math.max(openingStock, soldBefore) < quantity + leakage

/** Only such rows are booked. */
export const hasSaleOrLeakage = ({ quantity, leakage }: SalesSummaryItem): boolean => quantity >= 1 || leakage >= 1

export const isLowConfidence = ({ fieldConfidence }: SalesSummaryItem, cell: string): boolean =>
  (fieldConfidence[cell] ?? 1) < SURE

/** The server's readings differ, or one of its cells can hardly be read. */
export const needsVerification = ({ fieldConfidence, votingDisagreement }: SalesSummaryItem): boolean =>
  votingDisagreement || Object.values(fieldConfidence).some((confidence) => confidence < SURE)

export const hasOpenDoubt = ({ cellDoubts }: SalesSummaryItem): boolean =>
  cellDoubts.some(({ autoFixed }) => !autoFixed)

export const openDoubtFor = ({ cellDoubts }: SalesSummaryItem, cell: string): CellDoubt | undefined =>
  cellDoubts.find(({ field, autoFixed }) => !autoFixed && field === cell)

/** As it is booked. The order is part of the text by which the server knows a sale again. */
export function toApplyMap(row: SalesSummaryItem): JsonObject {
  const { quantity, rate, leakage, ocrText, closingStock } = row
  const { originalAiQuantity, originalAiRate, originalAiOpening, originalAiClosing } = row
  const wasCorrected =
    (originalAiQuantity !== 0 && originalAiQuantity !== quantity) ||
    (originalAiRate > 0 && Math.abs(originalAiRate - rate) > SAME_PRICE) ||
    (originalAiClosing !== undefined && originalAiClosing !== closingStock)
  return {
    product_id: row.productId,
    brand_name: row.brandName,
    quantity,
    rate,
    amount: amountOf(row),
    ...(leakage > 0 && { leakage }),
    ...(ocrText !== undefined && { ocr_text: ocrText }),
    ...(originalAiQuantity !== 0 && { original_ai_quantity: originalAiQuantity }),
    ...(originalAiRate > 0 && { original_ai_rate: originalAiRate }),
    ...(originalAiOpening && { original_ai_opening: originalAiOpening }),
    ...(originalAiClosing && { original_ai_closing: originalAiClosing, closing_stock: closingStock }),
    ...(wasCorrected && { was_corrected: true }),
  }
}
