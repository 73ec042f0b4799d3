import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { CashCountReceipt } from './CashCountReceipt.ts'

const HOURS_KEPT = 7 * 24

export interface RecordedCount extends CashCountReceipt {
  /** The ids of this phone's counts before it: whoever names one of them, also in a later report, means an older count. */
  readonly before: readonly string[]
}

/** Counts that the server has, for the report of their day: the server itself lists none. */
export const recordedCounts = (app: App) =>
  new DraftBox<RecordedCount>(app, 'cash_count_receipts', {
    read: (json) => ({
      receiptId: json.required('text', 'receiptId'),
      messageId: json.required('text', 'messageId'),
      recordedAt: json.required('dateTime', 'recordedAt'),
      businessDate: json.required('text', 'businessDate') as IsoDay,
      groupId: json.required('text', 'groupId'),
      shopId: json.required('text', 'shopId'),
      totalRupees: json.required('wholeNumber', 'totalRupees'),
      before: json.texts('before'),
    }),
    expired: ({ recordedAt }, now) => wholeHoursSince(recordedAt, now) >= HOURS_KEPT,
  })

/** Of all counts that somebody has made for a shop on one day, in whichever group. */
export const countsOfDay = (userId: string, shopId: string, day: string): string => `${userId}:${shopId}/${day}/`

/** A later count of the same day takes its place. */
export async function keepCount(
  counts: ReturnType<typeof recordedCounts>,
  userId: string,
  receipt: CashCountReceipt,
): Promise<void> {
  const key = countKey(userId, receipt)
  const last = await counts.get(key)
  await counts.save(key, { ...receipt, before: last ? [...last.before, last.receiptId] : [] })
}

export const countKey = (userId: string, of: Pick<CashCountReceipt, 'shopId' | 'groupId'> & { businessDate: string }) =>
  countsOfDay(userId, of.shopId, of.businessDate) + of.groupId
