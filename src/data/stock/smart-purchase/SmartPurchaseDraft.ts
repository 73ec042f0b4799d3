import { isJsonObject, type JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { type BookingDay, readBookingDay } from '#core/pending/FormDay.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { localMidnight } from '#core/time/wireTime.ts'

export type PurchasePhase = 'upload' | 'processing' | 'review' | 'error'

/** A booking of which nobody knows whether the server has it. */
interface UnverifiedApply {
  readonly shopId: string
  readonly shopName: string
  readonly date: string
}

/** What the user has said about the bill as a whole. His words about a row stand on the row. */
export interface PurchaseReviewData {
  readonly unverifiedApply: UnverifiedApply | undefined
  /** A booking has left the phone, and no clear answer has come. Until then nothing of the bill may change. */
  readonly isSent: boolean
  /** Kinds of `ReconciliationFlag`. */
  readonly confirmedReconciliations: readonly string[]
  /** In place of what the server has read. */
  readonly vendorId: string | undefined
  readonly vendorName: string | undefined
  readonly billNumber: string | undefined
  /** Whatever else the review needs to go on, under keys of its own. Only the review reads it. */
  readonly more: JsonObject
}

export const NOTHING_REVIEWED: PurchaseReviewData = {
  unverifiedApply: undefined,
  isSent: false,
  confirmedReconciliations: [],
  vendorId: undefined,
  vendorName: undefined,
  billNumber: undefined,
  more: {},
}

/** The screen as a draft keeps it. */
interface PurchaseSnapshot {
  readonly phase: PurchasePhase
  readonly review: PurchaseReviewData
  /** One for each row of the result; see `decisionRecord`. */
  readonly itemsState: readonly unknown[]
  /** Places of pages that were kept although they are hard to read. */
  readonly keptBills: readonly number[]
  readonly keptGatePasses: readonly number[]
}

export const writeSnapshot = (snapshot: PurchaseSnapshot): JsonObject => {
  const {
    unverifiedApply: apply,
    isSent,
    confirmedReconciliations,
    vendorId,
    vendorName,
    billNumber,
    more,
  } = snapshot.review
  return {
    ...more,
    phase: snapshot.phase,
    ...(apply && { unverified_apply: { shop_id: apply.shopId, shop_name: apply.shopName, date: apply.date } }),
    ...(isSent && { apply_sent: true }),
    confirmed_reconciliations: confirmedReconciliations,
    ...(vendorId !== undefined && { vendor_id_override: vendorId }),
    ...(vendorName !== undefined && { vendor_name_override: vendorName }),
    ...(billNumber !== undefined && { bill_number_badla: billNumber }),
    ...(snapshot.itemsState.length > 0 && { items_state: snapshot.itemsState }),
    kept_bills: snapshot.keptBills,
    kept_gate_passes: snapshot.keptGatePasses,
  }
}

/** Never fails: with one wrong value all would be lost, also that the bill may be booked already. */
export function readSnapshot(json: JsonFields): PurchaseSnapshot {
  const phases: readonly PurchasePhase[] = ['processing', 'review', 'error']
  const {
    phase: _phase,
    unverified_apply: _apply,
    apply_sent: _sent,
    confirmed_reconciliations: _confirmed,
    vendor_id_override: _vendor,
    vendor_name_override: _name,
    bill_number_badla: _number,
    items_state: itemsState,
    kept_bills: _bills,
    kept_gate_passes: _passes,
    ...more
  } = json.json
  return {
    phase: phases.find((phase) => phase === json.value('phase')) ?? 'upload',
    review: {
      unverifiedApply: json.object('unverified_apply', readUnverified, 'skip'),
      isSent: json.isTrue('apply_sent'),
      confirmedReconciliations: json.anyTexts('confirmed_reconciliations'),
      vendorId: json.anyText('vendor_id_override'),
      vendorName: json.anyText('vendor_name_override'),
      billNumber: json.anyText('bill_number_badla'),
      more,
    },
    itemsState: Array.isArray(itemsState) ? itemsState : [],
    keptBills: json.anyTexts('kept_bills').map(Number),
    keptGatePasses: json.anyTexts('kept_gate_passes').map(Number),
  }
}

const readUnverified = (json: JsonFields): UnverifiedApply => ({
  shopId: json.anyText('shop_id') ?? '',
  shopName: json.anyText('shop_name') ?? '',
  date: json.anyText('date') ?? '',
})

/** One bill that isn't booked yet, as it lies on the phone. */
export interface SmartPurchaseDraft {
  readonly key: string
  readonly userId: string
  readonly shopId: string
  readonly shopName: string
  readonly day: BookingDay
  /** "Beer", or any other. */
  readonly category: string
  /** See `writtenResult`. */
  readonly resultJson: JsonObject | undefined
  /** See `readSnapshot`. */
  readonly snapshot: JsonObject | undefined
  readonly snapshotVersion: number
  readonly billPaths: readonly string[]
  readonly gatePassPaths: readonly string[]
  readonly jobId: string | undefined
  /** "ready" with rows to check, "submitted" once they are booked, else the phase. */
  readonly status: string
  readonly createdAt: Date
  readonly updatedAt: Date
}

/** Without the bill's number all bills of a day would have the same: `SmartPurchaseDraftService` tells them apart. */
export function purchaseDraftKey(
  { userId, shopId, day }: Pick<SmartPurchaseDraft, 'userId' | 'shopId' | 'day'>,
  invoiceNumber = '',
): string {
  const slug = invoiceNumber.trim() && `:${invoiceNumber.toLowerCase().replace(/[^a-z0-9]+/g, '_')}`
  return `${userId}:${shopId}:${day}${slug}`
}

export const hasUnverifiedApply = ({ snapshot }: Pick<SmartPurchaseDraft, 'snapshot'>): boolean =>
  isJsonObject(snapshot?.unverified_apply)

/** Such a draft never expires: it is the only trace of a purchase that may be in the books. */
export const mayBeBooked = (draft: Pick<SmartPurchaseDraft, 'snapshot' | 'status'>): boolean =>
  draft.status !== 'submitted' && (hasUnverifiedApply(draft) || draft.snapshot?.apply_sent === true)

/** `now` stands in for times that are missing. */
export const readSmartPurchaseDraft = (json: JsonFields, now: Date): SmartPurchaseDraft => {
  const objectAt = (key: string) => json.object(key, (fields) => fields.json, 'skip')
  return {
    key: json.text('key') ?? '',
    userId: json.text('user_id') ?? '',
    shopId: json.text('shop_id') ?? '',
    shopName: json.text('shop_name') ?? '',
    day: readBookingDay(json.text('sale_date')?.slice(0, 10)) ?? readBookingDay(phoneToday(now))!,
    category: json.text('category') ?? '',
    resultJson: objectAt('result_json'),
    snapshot: objectAt('screen_state_snapshot'),
    snapshotVersion: json.integer('snapshot_version') ?? 1,
    billPaths: json.texts('bill_image_paths'),
    gatePassPaths: json.texts('gate_pass_image_paths'),
    jobId: json.anyText('job_id'),
    status: json.text('status') ?? 'draft',
    createdAt: json.anyDateTime('created_at') ?? now,
    updatedAt: json.anyDateTime('updated_at') ?? now,
  }
}

/** As it is written to the disk. */
export const storedPurchaseDraft = (draft: SmartPurchaseDraft): JsonObject => ({
  key: draft.key,
  user_id: draft.userId,
  shop_id: draft.shopId,
  shop_name: draft.shopName,
  sale_date: localMidnight(draft.day),
  category: draft.category,
  ...(draft.resultJson && { result_json: draft.resultJson }),
  ...(draft.snapshot && { screen_state_snapshot: draft.snapshot }),
  snapshot_version: draft.snapshotVersion,
  bill_image_paths: draft.billPaths,
  gate_pass_image_paths: draft.gatePassPaths,
  ...(draft.jobId && { job_id: draft.jobId }),
  status: draft.status,
  created_at: draft.createdAt.toISOString(),
  updated_at: draft.updatedAt.toISOString(),
})
