/*
 * Turns the server's check of a sale into typed records, and those records back into JSON.
 * parseAiValidationResult hands each nested object or list to its own reader, and the exported
 * types are derived from what these readers return. validationOf is the way in from a sale record,
 * and validationToJson walks any such record back out. The readers are constants, so they have to
 * stand above the pending check, which is parsed from an empty object while the module loads.
 */
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'
import { readDateTime } from '#core/time/readTime.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'

/** What the server found when it compared a sale with its photographed pages. */
export type AIValidationResult = Readonly<ReturnType<typeof parseAiValidationResult>>
/**
 * Taken from the reader's return value, so a field added there appears here too. Readonly covers
 * the record's own fields, not what lies inside them.
 */
export type AISummary = Readonly<ReturnType<typeof readSummary>>
/** One product of the sale as the check saw it. */
export type ItemInsight = Readonly<ReturnType<typeof readItemInsight>>
export type AIIssue = Readonly<ReturnType<typeof readIssue>>
export type MissingItemGroup = Readonly<ReturnType<typeof readMissingGroup>>
export type MissingItem = Readonly<ReturnType<typeof readMissingItem>>
export type AIValidationMismatch = Readonly<ReturnType<typeof readMismatch>>

/**
 * The second names "status" and "mismatch_count" are also what validationToJson writes for these
 * fields; without them a check written by it would lose both values when read again.
 */
export const parseAiValidationResult = (check: JsonFields) => ({
  status: check.anyText('overall_status', 'status') ?? 'pending',
  totalItems: check.integer('total_items') ?? 0,
  matchedCount: check.integer('matched_count') ?? 0,
  mismatchCount: check.integer('mismatches_count', 'mismatch_count') ?? 0,
  mismatches: check.list('mismatches', readMismatch),
  confidenceScore: check.number('confidence_score') ?? 0,
  ocrSessionId: check.anyText('ocr_session_id'),
  validatedAt: readDateTime(check.text('validated_at') ?? ''),
  aiSummary: check.object('ai_summary', readSummary),
  perItemInsights: check.list('per_item_insights', readItemInsight),
  missingItemsGrouped: check.list('missing_items_grouped', readMissingGroup),
})

/**
 * Every field has a default, so a summary that is there never has an undefined count.
 * criticalCount and warningCount build on that.
 */
const readSummary = (summary: JsonFields) => ({
  /** In percent. */
  overallAccuracy: summary.number('overall_accuracy') ?? 0,
  criticalCount: summary.integer('critical_count') ?? 0,
  warningCount: summary.integer('warning_count') ?? 0,
  matchedCount: summary.integer('matched_count') ?? 0,
  missingCount: summary.integer('missing_count') ?? 0,
  recommendation: summary.anyText('recommendation') ?? '',
  confidenceLevel: summary.anyText('confidence_level') ?? 'low',
  /** "approve", "reject"; anything else means "review". */
  recommendedAction: summary.anyText('recommended_action') ?? 'review',
  missingEntryCount: summary.integer('missing_entry_count') ?? 0,
  quantityMismatchCount: summary.integer('quantity_mismatch_count') ?? 0,
  priceMismatchCount: summary.integer('price_mismatch_count') ?? 0,
  stockMismatchCount: summary.integer('stock_mismatch_count') ?? 0,
  notInReceiptCount: summary.integer('not_in_receipt_count') ?? 0,
})

/**
 * An item without status or confidence counts as matched at 100 percent, whereas a mismatch
 * without confidence gets 0.
 */
const readItemInsight = (item: JsonFields) => ({
  productId: item.anyText('product_id') ?? '',
  productName: item.anyText('product_name') ?? '',
  /** Which stretch of the name may stand in bold. */
  displayNameBoldStart: item.anyWhole('display_name_bold_start'),
  displayNameBoldLength: item.anyWhole('display_name_bold_length'),
  /** "critical", "warning", "matched" */
  status: item.anyText('status') ?? 'matched',
  issueCount: item.integer('issue_count') ?? 0,
  issues: item.list('issues', readIssue),
  /** In percent. */
  matchConfidence: item.number('match_confidence') ?? 100,
})

const readIssue = (issue: JsonFields) => ({
  type: issue.anyText('type') ?? 'unknown',
  severity: issue.anyText('severity') ?? 'warning',
  field: issue.anyText('field') ?? '',
  enteredValue: issue.anyText('entered_value') ?? '',
  ocrValue: issue.anyText('ocr_value') ?? '',
  message: issue.anyText('message') ?? '',
  suggestion: issue.anyText('suggestion') ?? '',
  autoFixable: issue.flag('auto_fixable') ?? false,
})

const readMissingGroup = (group: JsonFields) => ({
  severity: group.anyText('severity') ?? 'warning',
  /** The server's own figure: it may know of more than it names. */
  count: group.integer('count') ?? 0,
  items: group.list('items', readMissingItem),
})

const readMissingItem = (item: JsonFields) => ({
  brand: item.anyText('brand') ?? '',
  size: item.anyText('size') ?? '',
  ocrQuantity: item.integer('ocr_quantity', 'quantity') ?? 0,
  ocrPrice: item.number('ocr_price', 'price') ?? 0,
})

/**
 * Quantities stay undefined when they are missing, so that they differ from a real 0; prices don't
 * make that difference.
 */
const readMismatch = (row: JsonFields) => ({
  mismatchType: row.anyText('mismatch_type', 'type') ?? 'unknown',
  enteredBrand: row.anyText('entered_brand'),
  enteredQuantity: row.integer('entered_quantity', 'entered_qty'),
  enteredPrice: row.number('entered_price') ?? 0,
  ocrBrand: row.anyText('ocr_brand'),
  ocrQuantity: row.integer('ocr_quantity', 'ocr_qty'),
  ocrPrice: row.number('ocr_price') ?? 0,
  productId: row.anyText('product_id'),
  size: row.anyText('size'),
  matchConfidence: row.number('match_confidence') ?? 0,
  notes: row.anyText('notes'),
})

/** The check of a sale that hasn't been looked at yet. */
export const PENDING_VALIDATION: AIValidationResult = parseAiValidationResult(new JsonFields({}))

/**
 * Compared before the names are rewritten, and at every depth. Other undefined fields are written
 * as null: without a session the result has ocr_session_id: null, but without a summary no
 * ai_summary at all.
 */
const LEFT_OUT_WHEN_MISSING = ['aiSummary', 'displayNameBoldStart', 'displayNameBoldLength']

/** Any of these records as JSON: the fields are named after the server's keys. */
export const validationToJson = (record: object): JsonObject =>
  Object.fromEntries(
    Object.entries(record)
      .filter(([name, value]) => value !== undefined || !LEFT_OUT_WHEN_MISSING.includes(name))
      .map(([name, value]) => [name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`), jsonOf(value)]),
  )

function jsonOf(value: unknown): unknown {
  // Has to come before the object branch: a Date has no entries of its own and would end as {}.
  if (value instanceof Date) return value.toISOString()
  // An array would otherwise become an object with the keys "0", "1" and so on.
  if (Array.isArray(value)) return value.map(jsonOf)
  return typeof value === 'object' && value !== null ? validationToJson(value) : (value ?? null)
}

/** The check that came with a sale. One that can't be read counts as none: its sale is money all the same. */
export function validationOf({ validationJson }: Pick<DailySalesRecord, 'validationJson'>) {
  if (!validationJson) return undefined
  try {
    return parseAiValidationResult(new JsonFields(validationJson))
  } catch (error) {
    // Only unreadable JSON counts as no check; any other error goes on to the caller.
    if (error instanceof WrongJson) return undefined
    throw error
  }
}

/**
 * Counts products, not issues: a critical product with three issues adds 1.
 */
const having = (check: AIValidationResult, status: string) =>
  check.perItemInsights.filter((item) => item.status === status).length

/**
 * A summary wins even with 0: if it lacks critical_count while two products are critical, the
 * result is 0. Products are counted only when there is no summary.
 */
export const criticalCount = (check: AIValidationResult): number =>
  check.aiSummary?.criticalCount ?? having(check, 'critical')

export const warningCount = (check: AIValidationResult): number =>
  check.aiSummary?.warningCount ?? having(check, 'warning')

/**
 * Either sign is enough, as the count and the list are read separately: a count of 2 with an empty
 * list is true.
 */
export const hasIssues = ({ issueCount, issues }: ItemInsight): boolean => issueCount > 0 || issues.length > 0
