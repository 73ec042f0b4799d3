/*
 * Turns the server's JSON about a photographed register into plain typed objects.
 * readSmartStockResult is the way in for a whole answer: it takes the simple fields itself and
 * hands nested objects and lists to the small readers above it. The types are derived from what
 * the readers return, so a field added to a reader is in its type at once, and a changed default
 * can change the type. A missing field mostly becomes a neutral default, or stays undefined where
 * its absence has a meaning of its own. Cell doubts and page row counts of the wrong shape throw
 * WrongJson instead.
 */
import { asNumber, asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, type JsonFields } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'

/**
 * A missing number and a 0 that was sent come out alike. Where the difference counts, as for
 * currentStock or a row's quantity, the readers call json.anyWhole themselves and keep undefined.
 */
const whole = (json: JsonFields, key: string): number => json.anyWhole(key) ?? 0
const real = (json: JsonFields, key: string): number => json.anyNumber(key) ?? 0
/**
 * The '' for missing text is falsy, and readSkippedPage relies on that for its fallback.
 */
const text = (json: JsonFields, key: string): string => json.anyText(key) ?? ''

export type StockAlternativeMatch = ReturnType<typeof readAlternative>
const readAlternative = (json: JsonFields) => ({ productId: text(json, 'product_id'), size: text(json, 'size') })

export type MasterBrandSuggestion = ReturnType<typeof readSuggestion>
const readSuggestion = (json: JsonFields) => ({ size: json.anyText('size') })

export type StockSetupProductInfo = ReturnType<typeof readProduct>
const readProduct = (json: JsonFields) => ({
  productId: text(json, 'product_id'),
  name: text(json, 'name'),
  brandName: text(json, 'brand_name'),
  size: text(json, 'size'),
  mrp: real(json, 'mrp'),
  /** undefined when the server doesn't say it. */
  currentStock: json.anyWhole('current_stock'),
})

/** A page that was left out: its bottles have another size than was asked for. */
export type SizeMismatchSkippedPage = ReturnType<typeof readSkippedPage>
function readSkippedPage(json: JsonFields) {
  // Kept in a variable because the size may have to be made from it: without a detected_size, 750
  // gives "750ml". A 0, which also stands for a missing number, leaves the size '' instead of
  // "0ml".
  const detectedSizeMl = whole(json, 'detected_size_ml')
  return {
    pageNumber: whole(json, 'page_number'),
    detectedSizeMl,
    size: text(json, 'detected_size') || (detectedSizeMl >= 1 ? `${detectedSizeMl}ml` : ''),
    skippedCount: whole(json, 'skipped_count'),
  }
}

export type SmartStockValidation = ReturnType<typeof readValidation>
const readValidation = (json: JsonFields) => ({
  matchedItems: whole(json, 'matched_items'),
  autoCreatedItems: whole(json, 'auto_created_items'),
  warnings: json.texts('warnings'),
})

export type SmartStockProcessingDetails = ReturnType<typeof readDetails>
const readDetails = (json: JsonFields) => ({
  totalTimeMs: whole(json, 'total_time_ms'),
  aiModel: json.anyText('ai_model'),
})

export type StockSetupFilterContext = ReturnType<typeof readFilter>
const readFilter = (json: JsonFields) => ({ size: json.anyText('size') })

/** A product of the shop that no master brand covers. */
export type OrphanTenantProduct = ReturnType<typeof readOrphan>
/**
 * Unlike in readProduct, a missing size stays undefined here instead of becoming ''.
 */
const readOrphan = (json: JsonFields) => ({
  productId: text(json, 'product_id'),
  name: text(json, 'name'),
  size: json.anyText('size'),
  mrp: real(json, 'mrp'),
})

export type StockSetupAudit = ReturnType<typeof readStockSetupAudit>
export function readStockSetupAudit(json: JsonFields) {
  const orphanProducts = json.list('orphan_products', readOrphan)
  const missingMasterBrands = json.texts('missing_master_brands')
  // Worked out here, not sent by the server: one entry in either list is enough.
  const isNotEmpty = orphanProducts.length > 0 || missingMasterBrands.length > 0
  return { orphanProducts, missingMasterBrands, isNotEmpty }
}

/** One row of a photographed register, with what the server found for it. */
export type SmartStockItem = ReturnType<typeof readItem>
/**
 * Runs once for each row. A row without a status gets 'not_found', which ReviewProduct counts
 * neither as 'missing' nor among its unsure statuses, so its figures are still used.
 */
function readItem(json: JsonFields) {
  // Nobody here uses them, but a row whose doubts can't be read isn't to be trusted.
  const doubts = json.value('cell_doubts')
  // An absent value passes, and so does an empty list; the entries themselves aren't looked at.
  if (doubts !== undefined && !Array.isArray(doubts)) throw new WrongJson('cell_doubts', 'a list', doubts)
  // ReviewProduct.isDoubtful compares these values with the register's threshold. Without an
  // object there are none to compare, so they raise no doubt; a single value that can't be
  // converted becomes 0 and falls below any threshold above 0.
  const confidence = json.value('field_confidence')
  // countIn prefers quantity to the column's own figure, but only in the column that was read
  // first. With a quantity of 12 and a closing stock of 10, a register read by "closing" counts
  // 12; switched to "opening", the row counts its opening figure. An undefined quantity or a 0
  // falls back to the column's figure.
  return {
    rowNumber: whole(json, 'row_number'),
    pageNumber: whole(json, 'page_number'),
    originalPrintedBrand: json.anyText('original_printed_brand'),
    source: json.anyText('source'),
    brandName: json.anyText('brand_name') ?? 'Unknown',
    originalAiBrand: json.anyText('original_ai_brand'),
    size: text(json, 'size'),
    sizeMl: whole(json, 'size_ml'),
    opening: whole(json, 'opening'),
    receipt: whole(json, 'receipt'),
    total: whole(json, 'total'),
    sale: whole(json, 'sale'),
    closingStock: whole(json, 'closing_stock'),
    /** In the column that counts; undefined when the server leaves that to the reader. */
    quantity: json.anyWhole('stock_quantity', 'quantity_bottles', 'quantity'),
    rate: real(json, 'rate'),
    productId: json.anyText('product_id'),
    matchedBrandName: json.anyText('matched_brand_name'),
    matchedDisplayName: json.anyText('matched_display_name'),
    /** The part of the display name that is to be bold. */
    matchedDisplayNameBoldStart: json.anyWhole('matched_display_name_bold_start'),
    matchedDisplayNameBoldLength: json.anyWhole('matched_display_name_bold_length'),
    matchedFullName: json.anyText('matched_full_name'),
    matchedExciseBrandName: json.anyText('matched_excise_brand_name'),
    matchedExciseDisplayName: json.anyText('matched_excise_display_name'),
    matchConfidence: real(json, 'match_confidence'),
    status: json.anyText('status') ?? 'not_found',
    masterMrp: real(json, 'master_mrp'),
    masterVariantId: json.anyText('master_variant_id'),
    /** Another row whose figures may belong to this one. */
    swapCandidateRow: whole(json, 'swap_candidate_row'),
    suggestedSale: whole(json, 'suggested_sale'),
    alternativeMatches: json.list('alternative_matches', readAlternative),
    masterBrandSuggestions: json.list('master_brand_suggestions', readSuggestion),
    warnings: json.texts('warnings'),
    officialBrandName: json.anyText('official_brand_name'),
    autoCreated: json.isTrue('auto_created'),
    needsReview: json.isTrue('needs_review'),
    reviewReason: json.anyText('review_reason'),
    fieldConfidence: isJsonObject(confidence)
      ? Object.fromEntries(Object.entries(confidence).map(([field, value]) => [field, asNumber(value) ?? 0]))
      : {},
    votingDisagreement: json.isTrue('voting_disagreement'),
    learnedShopRate: real(json, 'learned_shop_rate'),
    learnedShopRateOccurrences: whole(json, 'learned_shop_rate_occurrences'),
  }
}

/** What the server has read from the pages of a register. */
export type SmartStockResult = ReturnType<typeof readSmartStockResult>
export function readSmartStockResult(json: JsonFields) {
  // Read ahead because isSuccess depends on it: a missing status becomes 'unknown' and so is no
  // success.
  const status = json.anyText('status') ?? 'unknown'
  return {
    status,
    isSuccess: status === 'success',
    message: text(json, 'message'),
    sessionId: json.anyText('session_id'),
    imageUrls: json.texts('image_urls'),
    pageRowCounts: rowCounts(json.value('page_row_counts')),
    items: json.list('items', readItem),
    processingDetails: json.object('processing_details', readDetails),
    validation: json.object('validation', readValidation),
    detectedShopName: json.anyText('detected_shop_name'),
    /** The register's column that was read: "opening", "total" or "closing". */
    stockColumn: json.anyText('stock_column'),
    suggestedStockColumn: json.anyText('suggested_stock_column'),
    filterContext: json.object('filter_context', readFilter),
    allProducts: json.list('all_products', readProduct),
    audit: json.object('audit', readStockSetupAudit),
    sizeMismatchSkippedPages: json.list('size_mismatch_skipped_pages', readSkippedPage),
  }
}

/** Each stands for a page, so none may be left out. */
function rowCounts(value: unknown): number[] {
  // Absent counts are allowed and look the same as an empty list.
  if (value === undefined) return []
  if (!Array.isArray(value)) throw new WrongJson('page_row_counts', 'a list', value)
  // The position in the list tells the page. A count that can't be read becomes 0 in its place: if
  // the second of three fails, 12 and 9 around it give [12, 0, 9], and the 9 still belongs to the
  // third page.
  return value.map((count) => asWhole(asText(count)) ?? 0)
}
