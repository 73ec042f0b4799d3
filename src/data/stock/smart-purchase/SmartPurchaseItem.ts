import { makeObservable, observableRef, runInAction } from 'mobx'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { writtenForm } from './writtenForm.ts'

export type PurchaseAlternative = ReturnType<typeof readAlternative>
const readAlternative = (json: JsonFields) => ({
  productId: json.anyText('product_id') ?? '',
  brandName: json.anyText('brand_name') ?? '',
  displayName: json.anyText('display_name'),
  size: json.anyText('size') ?? '',
  costPrice: json.anyNumber('cost_price') ?? 0,
  /** From 0 to 1. */
  confidence: json.anyNumber('confidence') ?? 0,
  currentStock: json.anyWhole('current_stock'),
})

/** Bill and gate pass disagree about a row. */
export type CrossValFlag = ReturnType<typeof readCrossValFlag>
const readCrossValFlag = (json: JsonFields) => ({
  kind: json.anyText('kind') ?? 'unknown',
  /** "warn", or "block": nothing is booked until somebody has confirmed it. */
  severity: json.anyText('severity') ?? 'warn',
  billValue: json.anyText('bill_value') ?? '',
  gatePassValue: json.anyText('gate_pass_value') ?? '',
  detail: json.anyText('detail') ?? '',
})

/** What the server needs to put a new product into the shop. It gets this back as it came. */
export type OnboardingPayload = ReturnType<typeof readPayload>
const readPayload = (json: JsonFields) => ({
  existingProductId: json.anyText('existing_product_id'),
  masterSaasBrandId: json.anyText('master_saas_brand_id'),
  masterDisplayName: json.anyText('master_display_name'),
  masterMrp: json.anyNumber('master_mrp'),
  masterCategory: json.anyText('master_category'),
  suggestedBrandName: json.anyText('suggested_brand_name'),
  suggestedSizeMl: json.anyWhole('suggested_size_ml'),
  billCostPrice: json.anyNumber('bill_cost_price'),
})

/** What the server has read of a row. Fields are named like their keys: `writtenForm` counts on it. */
export type ReadPurchaseRow = Readonly<ReturnType<typeof readPurchaseRow>>
export const readPurchaseRow = (json: JsonFields) => ({
  rowNumber: json.anyWhole('row_number') ?? 0,
  /** From 0. */
  pageIndex: json.anyWhole('page_index') ?? 0,
  brandName: json.anyText('brand_name') ?? 'Unknown',
  size: json.anyText('size') ?? '',
  sizeMl: json.anyWhole('size_ml') ?? 0,
  category: json.anyText('category') ?? '',
  quantityRaw: json.anyWhole('quantity_raw') ?? 0,
  /** "bottles" or "cases": what `quantityRaw` counts. */
  quantityUnit: json.anyText('quantity_unit') ?? 'bottles',
  bottlesPerCase: json.anyWhole('bottles_per_case') ?? 1,
  /** undefined when they weren't read: a 0 stands on no bill. */
  quantityBottles: (json.anyWhole('quantity_bottles') ?? json.anyWhole('quantity')) || undefined,
  ratePerBottle: json.anyNumber('rate_per_bottle') ?? 0,
  ratePerCase: json.anyNumber('rate_per_case') ?? 0,
  amount: json.anyNumber('amount') ?? 0,
  batchNumber: json.anyText('batch_number'),
  productId: json.anyText('product_id'),
  matchedBrandName: json.anyText('matched_brand_name'),
  matchedDisplayName: json.anyText('matched_display_name'),
  matchedDisplayNameBoldStart: json.anyWhole('matched_display_name_bold_start'),
  matchedDisplayNameBoldLength: json.anyWhole('matched_display_name_bold_length'),
  /** From 0 to 1. */
  matchConfidence: json.anyNumber('match_confidence') ?? 0,
  /** "matched", "low_confidence", "ambiguous" or "not_found" */
  status: json.anyText('status') ?? 'not_found',
  alternativeMatches: json.list('alternative_matches', readAlternative) as readonly PurchaseAlternative[],
  warnings: json.texts('warnings') as readonly string[],
  needsImage: json.isTrue('needs_image'),
  dbCostPrice: json.anyNumber('db_cost_price'),
  currentStock: json.anyWhole('current_stock'),
  dutyFee: json.anyNumber('duty_fee') ?? 0,
  dutyPerBottle: json.anyNumber('duty_per_bottle') ?? 0,
  crossValFlags: json.list('cross_val_flags', readCrossValFlag) as readonly CrossValFlag[],
  resolutionSource: json.anyText('resolution_source'),
  /** "matched_other_shop", "master_create_shop_product" or "fully_new"; any other: the shop has the product. */
  onboardingTier: json.anyText('onboarding_tier'),
  onboardingPayload: json.object('onboarding_payload', readPayload),
  masterMrp: json.anyNumber('mrp') ?? json.anyNumber('master_mrp'),
  ocrText: json.anyText('ocr_text'),
})

/** What the user has said about a row, as a draft keeps it. What he hasn't said has its first value. */
export type RowDecisions = ReturnType<typeof readDecisions>
const readDecisions = (json: JsonFields) => ({
  /** Place in `alternativeMatches`; -1 for none. */
  userSelectedIndex: json.integer('user_selected_index') ?? -1,
  userSkipped: json.flag('user_skipped') ?? false,
  userAddedProductId: json.anyText('user_added_product_id'),
  userAddedBrandName: json.anyText('user_added_brand_name'),
  ...readPrice(json),
  /** Of one bottle. */
  userDutyFee: json.anyNumber('user_duty_fee'),
  /** In bottles. */
  userQuantity: json.anyWhole('user_quantity'),
  userLeakageQty: json.anyWhole('user_leakage_qty') ?? 0,
  userShortReceivedQty: json.anyWhole('user_short_received_qty') ?? 0,
  userShortageReason: json.anyText('user_shortage_reason'),
  userShortageNote: json.anyText('user_shortage_note'),
  confirmedWarnings: new Set(json.texts('confirmed_warnings')) as ReadonlySet<string>,
  promotedGatePassBrand: json.flag('promoted_gate_pass_brand') ?? false,
})

/** See `saidPrice`. Older drafts hold both prices, and the amount is what the row comes to. */
function readPrice(json: JsonFields) {
  const [cost, userAmount] = [json.anyNumber('user_cost_price'), json.anyNumber('user_amount')]
  return { /** Of one bottle. */ userCostPrice: userAmount ? undefined : cost, userAmount }
}

const NO_DECISIONS = readDecisions(new JsonFields({}))
const NEW_ITEM = { ...readPurchaseRow(new JsonFields({})), ...NO_DECISIONS, isFree: false, photoAttached: false }

/** One row of a bill. Only what the user says of it changes, and views observe that. */
export type SmartPurchaseItem = ReadPurchaseRow &
  RowDecisions & {
    /** As the whole bill shows: see `freeRows`. Never kept, as the next one. */
    readonly isFree: boolean
    photoAttached: boolean
  }

/** What changes of a row: see `PurchaseReview.change`. */
export type RowChange = Partial<RowDecisions & Pick<SmartPurchaseItem, 'photoAttached'>>

const OBSERVED = Object.fromEntries(
  [...Object.keys(NO_DECISIONS), 'photoAttached'].map((key) => [key, observableRef]),
) as Record<keyof RowDecisions, typeof observableRef>

/** A row that the user adds says only what it knows. */
export const purchaseItem = (given: Partial<SmartPurchaseItem>): SmartPurchaseItem =>
  makeObservable({ ...NEW_ITEM, ...given }, OBSERVED)

/** The decisions that a written row holds are not read: they come back by `restoreDecisions`. */
export const readPurchaseItem = (json: JsonFields): SmartPurchaseItem => purchaseItem(readPurchaseRow(json))

/** What a draft keeps of the decisions about one row. */
export function decisionRecord(item: SmartPurchaseItem): JsonObject {
  const decisions = Object.keys(NO_DECISIONS).map((key) => [key, item[key as keyof RowDecisions]])
  return writtenForm({ rowNumber: item.rowNumber, ...Object.fromEntries(decisions) })
}

const NO_DECISION_KEYS = Object.fromEntries(Object.keys(NO_DECISIONS).map((key) => [key, undefined]))
const writtenRows = new WeakMap<SmartPurchaseItem, JsonObject>()

/** What was read of a row never changes, and hundreds of them are written whenever somebody types. */
export function writtenItem(item: SmartPurchaseItem): JsonObject {
  const written = writtenRows.get(item) ?? writtenForm({ ...item, ...NO_DECISION_KEYS })
  writtenRows.set(item, written)
  return { ...written, ...decisionRecord(item) }
}

/**
 * Gives each row the decisions that were kept for it. Two pages may both begin at row 1: such rows are told apart by
 * their order. Throws when a record is none.
 */
export function restoreDecisions(items: readonly SmartPurchaseItem[], kept: readonly unknown[]): void {
  const records = Map.groupBy(
    kept.filter((record) => typeof record === 'object' && record !== null && !Array.isArray(record)),
    (record) => new JsonFields(record).anyWhole('row_number') ?? -1,
  )
  for (const [number, rows] of Map.groupBy(items, ({ rowNumber }) => rowNumber)) {
    const own = records.get(number) ?? []
    for (const [at, row] of rows.entries()) {
      const record = rows.length === 1 ? own.at(-1) : own[at]
      if (record) runInAction(() => Object.assign(row, readDecisions(new JsonFields(record))))
    }
  }
}
