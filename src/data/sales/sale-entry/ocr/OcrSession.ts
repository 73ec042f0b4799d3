import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readDateTime } from '#core/time/readTime.ts'

const LIFE_MS = 3_600_000

/** One photographed receipt that the server reads. Its fields stand in the order in which logs show them. */
export type OCRSession = Readonly<ReturnType<typeof readOcrSession>>

export function readOcrSession(session: JsonFields, { id, now }: { id: string; now: Date }) {
  const text = (key: string) => session.anyText(key) ?? ''
  const time = (key: string) => readDateTime(text(key))
  return {
    id: session.anyText('id', 'session_id') ?? id,
    tenantId: text('tenant_id'),
    userId: text('user_id'),
    shopId: text('shop_id'),
    /** Where the server keeps the photo. */
    imageUrl: text('image_url'),
    imageSize: session.integer('image_size') ?? 0,
    imageType: session.anyText('image_type') ?? 'jpeg',
    /** "completed" and "failed" end it. */
    status: session.anyText('status') ?? 'pending',
    ocrProvider: 'google_vision',
    rawText: session.anyText('raw_text'),
    processedAt: undefined,
    errorMessage: undefined,
    confidenceScore: undefined,
    processingTimeMs: undefined,
    receiptDate: undefined,
    receiptNumber: undefined,
    vendorName: undefined,
    totalAmount: undefined,
    sessionType: 'quick_sale',
    expiresAt: time('expires_at') ?? new Date(now.getTime() + LIFE_MS),
    createdAt: time('created_at') ?? now,
    updatedAt: time('updated_at') ?? now,
    extractedItems: [],
  }
}

/** One line of the receipt, and the product that the server takes it for. */
export type OCRExtractedItem = Readonly<ReturnType<typeof readOcrItem>>

export const readOcrItem = (line: JsonFields, { sessionId, now }: { sessionId: string; now: Date }) => ({
  id: line.anyText('id') ?? '',
  sessionId,
  extractedText: line.anyText('extracted_text', 'brand_text') ?? '',
  brandText: line.anyText('brand_text'),
  sizeText: line.anyText('size_text'),
  quantityText: line.anyText('quantity_text'),
  priceText: undefined,
  parsedQuantity: line.anyWhole('quantity') ?? line.anyWhole('parsed_quantity'),
  parsedPrice: line.anyNumber('selling_price') ?? line.anyNumber('parsed_price'),
  parsedSize: line.anyText('parsed_size', 'size_text'),
  ratePerUnit: line.anyNumber('selling_price') ?? line.anyNumber('rate_per_unit'),
  openingStock: line.anyWhole('opening_stock'),
  closingStock: line.anyWhole('quantity') ?? line.anyWhole('closing_stock'),
  rowNumber: line.anyWhole('row_number'),
  matchedProductId: line.anyText('matched_product_id'),
  matchedBrandId: line.anyText('matched_brand_id'),
  matchedVariantId: line.anyText('matched_variant_id'),
  /** In percent. */
  matchConfidence: line.number('match_confidence') ?? 0,
  /** "exact", "fuzzy", "alias", "pattern" */
  matchMethod: line.anyText('match_method', 'match_strategy'),
  matchDetails: undefined,
  isConfirmed: line.flag('is_confirmed') ?? line.anyText('verification_status') === 'verified',
  isRejected: false,
  userCorrectedProductId: undefined,
  userCorrectedQuantity: undefined,
  correctionReason: undefined,
  lineNumber: undefined,
  boundingBox: undefined,
  createdAt: now,
  updatedAt: now,
  matchedProduct: undefined,
  matchedBrand: undefined,
  matchedVariant: undefined,
})

/** What can be said of all lines together. */
export type OCRProcessingSummary = Readonly<ReturnType<typeof summaryOf>>

function summaryOf(items: readonly OCRExtractedItem[], session: JsonFields) {
  const matchedItems = items.filter(({ matchedProductId }) => matchedProductId !== undefined).length
  const confidence = items.reduce((sum, { matchConfidence }) => sum + matchConfidence, 0)
  return {
    totalItems: items.length,
    matchedItems,
    unmatchedItems: items.length - matchedItems,
    confidenceAvg: items.length ? confidence / items.length : 0,
    processingTimeMs: session.integer('processing_time_ms') ?? 0,
    requiresReview: matchedItems < items.length,
  }
}

export interface OCRSessionResponse {
  readonly session: OCRSession
  readonly extractedItems: readonly OCRExtractedItem[]
  readonly summary: OCRProcessingSummary
}

/** The server has had several shapes for it. */
export function readOcrAnswer(answer: JsonFields, { id, now }: { id: string; now: Date }): OCRSessionResponse {
  const fields = sessionIn(answer)
  const session = readOcrSession(fields, { id, now })
  const of = { sessionId: session.id, now }
  const [from, key] = linesIn(answer, fields)
  const extractedItems = from.list(key, (line) => readOcrItem(line, of))
  return { session, extractedItems, summary: summaryOf(extractedItems, fields) }
}

function sessionIn(answer: JsonFields): JsonFields {
  const { data, session, id, session_id } = answer.json
  if (isJsonObject(data)) return new JsonFields(data)
  if (session !== undefined && session !== null) return new JsonFields(session, 'session')
  if ((id ?? session_id ?? undefined) !== undefined) return answer
  throw new Error(`Invalid response: missing session data. Keys: [${Object.keys(answer.json).join(', ')}]`)
}

function linesIn(answer: JsonFields, session: JsonFields): readonly [JsonFields, string] {
  if (Array.isArray(answer.value('items'))) return [answer, 'items']
  if (answer.value('extracted_items') !== undefined) return [answer, 'extracted_items']
  return [session, session.value('extracted_items') === undefined ? 'items' : 'extracted_items']
}

/** A line that the user has accepted. */
export interface OCRItemConfirmation {
  readonly itemId: string
  readonly isConfirmed: boolean
  readonly productId: string | undefined
  readonly quantity: number
}

const NEVER_WRITTEN = ['matchedProduct', 'matchedBrand', 'matchedVariant']

/** Any of these records as the server writes it: `itemId` is "item_id", and what is missing is null. */
export const ocrJson = (record: object): JsonObject =>
  Object.fromEntries(
    Object.entries(record)
      .filter(([name]) => !NEVER_WRITTEN.includes(name))
      .map(([name, value]) => [name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`), written(value)]),
  )

function written(value: unknown): unknown {
  if (value instanceof Date) return value.toISOString()
  if (Array.isArray(value)) return value.map(written)
  return isJsonObject(value) ? ocrJson(value) : (value ?? null)
}
