import { asNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonFields } from '#core/json/JsonFields.ts'

/** Stands in for a name that the page doesn't give. */
export const UNREAD = '(unread — tap to set)'
/** Rupees; prices that differ by less are the same one. */
const SAME_PRICE = 0.01

/** A cell of which the server isn't sure. */
export type CellDoubt = ReturnType<typeof readDoubt>
const readDoubt = (json: JsonFields) => ({
  /** The column, for example "sale". */
  field: json.anyText('field') ?? '',
  /** The check that raised the doubt. */
  rule: json.anyText('rule') ?? '',
  aiValue: json.anyWhole('ai_value'),
  suggested: json.anyWhole('suggested'),
  humanText: json.anyText('human_text') ?? '',
  autoFixed: json.isTrue('auto_fixed'),
})

/** Another product that the row may name. */
export type AlternativeMatch = ReturnType<typeof readAlternative>
const readAlternative = (json: JsonFields) => ({
  productId: json.anyText('product_id') ?? '',
  brandName: json.anyText('brand_name', 'name') ?? '',
  price: json.anyNumber('selling_price', 'price', 'mrp') ?? 0,
  confidence: json.anyNumber('confidence', 'match_confidence') ?? 0,
})

/** One row of a photographed sale register. */
export type SmartSaleExtractedItem = ReturnType<typeof readExtractedRow>

/** The first key that is there counts, even when it can't be read: a later one would be another figure. */
export function readExtractedRow(json: JsonFields) {
  const quantity = json.anyWhole('quantity', 'sale_qty', 'qty') ?? 0
  const openingStock = json.anyWhole('opening_stock', 'available_stock', 'opening')
  const receipt = json.anyWhole('receipt') ?? 0
  const closing = json.anyWhole('closing_stock', 'closing')
  const totalStock = json.anyWhole('total') ?? (openingStock === undefined ? undefined : openingStock + receipt)
  return {
    /** undefined: no product of the shop is known for this row. */
    productId: json.anyText('product_id')?.trim() || undefined,
    brandName: json.nonEmptyText('brand_name', 'name', 'brand') ?? UNREAD,
    size: json.anyText('size')?.trim() || undefined,
    category: json.anyText('category') ?? 'non_beer',
    quantity,
    rate: json.anyNumber('image_rate') || (json.anyNumber('rate', 'price', 'mrp') ?? 0),
    amount: json.anyNumber('amount', 'sale_amount') ?? 0,
    /** The server has worked the amount out. */
    amountFilled: json.isTrue('amount_filled'),
    isValid: json.flag('is_valid', 'valid') ?? false,
    validationStatus: json.anyText('validation_status', 'status') ?? 'unknown',
    openingStock,
    receipt,
    totalStock,
    closingStock: closing ?? (totalStock === undefined ? undefined : totalStock - quantity),
    /** Else it is worked out from the quantity that was read, and says nothing against another one. */
    hasClosing: closing !== undefined,
    /** What the shop's books say. */
    dbStock: json.anyWhole(
      'system_opening',
      'db_stock',
      'system_stock',
      'inventory_stock',
      'database_stock',
      'current_stock',
      'db_opening',
      'actual_stock',
    ),
    suggestedSale: json.anyWhole('suggested_sale') ?? 0,
    expectedAmount: json.anyNumber('expected_amount'),
    inventoryRate: pickInventoryRate(json),
    confidence: json.anyNumber('confidence') ?? 0,
    warnings: json.anyTexts('warnings'),
    errors: json.anyTexts('errors'),
    serialNumber: json.anyWhole('serial_number', 'sno', 's_no'),
    /** What the page says, before a product was found for it. */
    ocrText: json.anyText('ocr_text', 'ocr_brand_name', 'raw_brand_name'),
    matchConfidence: json.anyNumber('match_confidence') ?? 0,
    matchStatus: json.anyText('match_status', 'status') ?? 'unknown',
    needsReview: json.flag('needs_review') ?? false,
    reviewReason: json.anyText('review_reason'),
    brandNotInCatalog: json.flag('brand_not_in_catalog') ?? false,
    fieldConfidence: readFieldConfidence(json.value('field_confidence')),
    votingDisagreement: json.isTrue('voting_disagreement'),
    alternativeMatches: json.anyList('alternative_matches', readAlternative).filter(({ productId }) => productId),
    pageNumber: json.anyWhole('page_number'),
    rowNumber: json.anyWhole('row_number'),
    /** How the server has come to the row. */
    source: json.anyText('source'),
    originalAiBrand: json.anyText('original_ai_brand'),
    originalProductId: json.anyText('original_product_id'),
    wasCorrected: json.isTrue('was_corrected'),
    lastMrpChangeAt: json.anyDateTime('last_mrp_change_at'),
    lastMrpChangeByName: json.anyText('last_mrp_change_by_name'),
    lastMrpChangePrevious: json.anyNumber('last_mrp_change_previous'),
    noStockBlock: json.isTrue('no_stock_block'),
    systemOpening: json.anyWhole('system_opening'),
    /** The most that this row may sell. */
    effectiveOpening: json.anyWhole('effective_opening'),
    purchaseMissing: json.isTrue('purchase_missing'),
    cellDoubts: json.anyList('cell_doubts', readDoubt),
  }
}

/** How sure the server is of each cell, by the column's name. */
export function readFieldConfidence(value: unknown): Readonly<Record<string, number>> {
  if (!isJsonObject(value)) return {}
  return Object.fromEntries(
    Object.entries(value).flatMap(([field, given]) => {
      const confidence = asNumber(given)
      return confidence === undefined ? [] : [[field, confidence]]
    }),
  )
}

/** The price that the shop's own books have for the product. */
export function pickInventoryRate(json: JsonFields): number | undefined {
  const above0 = (rate: number | undefined) => (rate !== undefined && rate > 0 ? rate : undefined)
  const priceAt = (key: string) => above0(json.anyNumber(key))
  const [read, rate, difference] = [priceAt('image_rate'), priceAt('rate'), json.anyNumber('rate_difference')]
  return (
    priceAt('system_rate') ??
    priceAt('db_rate') ??
    priceAt('inventory_rate') ??
    priceAt('database_rate') ??
    priceAt('actual_rate') ??
    (read && rate && Math.abs(read - rate) > SAME_PRICE ? rate : undefined) ??
    (read && difference !== undefined ? above0(read - difference) : undefined) ??
    priceAt('mrp') ??
    priceAt('selling_price')
  )
}
