/*
 * Compares the server's answer to a sent count with what the phone sent, and makes a receipt of it
 * only if everything agrees. The scope supplies the ids, the draft the count itself; from the
 * answer come just the receipt's id, the message's id and the time. An undefined result means that
 * the answer proves nothing, not that the count was turned down.
 */
import { isRealUuid } from '#core/ids/uuid.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { readZonedTime } from '#core/time/readTime.ts'
import type { CashCountDraft } from './CashCountDraft.ts'
import type { CashCountScope } from './CashCountScope.ts'
import { readCountedNotes } from './CountedNotes.ts'

/** The server's proof that it has a count. */
export interface CashCountReceipt {
  readonly receiptId: string
  /** The id of the message that tells the group of the count. */
  readonly messageId: string
  readonly recordedAt: Date
  readonly businessDate: IsoDay
  readonly groupId: string
  readonly shopId: string
  readonly totalRupees: number
}

/** Only an answer about this very count proves that it has arrived. */
export function parseCashCountReceipt(
  answer: unknown,
  { tenantId, actorId, groupId, shopId }: CashCountScope,
  draft: CashCountDraft,
): CashCountReceipt | undefined {
  if (!isJsonObject(answer) || answer.state !== 'count_recorded_only' || !isJsonObject(answer.receipt)) return undefined
  const { receipt } = answer
  const { businessDate, totalRupees, notes } = draft
  const sent = {
    tenant_id: tenantId,
    client_count_id: draft.clientCountId,
    group_id: groupId,
    shop_id: shopId,
    actor_id: actorId,
    business_date: businessDate,
    purpose: draft.purpose,
    total_rupees: totalRupees,
  }
  // Strict equality, so a total given as text fails. Further fields in the receipt do no harm.
  if (Object.entries(sent).some(([key, value]) => receipt[key] !== value)) return undefined
  const counted = readCountedNotes(receipt.denominations)
  // The sizes must agree too: an added note with the count 0 would leave the total as it is.
  // Unreadable notes have no size and fail here as well.
  if (counted?.size !== notes.size || [...notes].some(([note, count]) => counted.get(note) !== count)) return undefined
  const { id: receiptId, message_id: messageId } = receipt
  const recordedAt = readZonedTime(receipt.recorded_at)
  if (!isRealUuid(receiptId) || !isRealUuid(messageId) || !recordedAt) return undefined
  return { receiptId, messageId, recordedAt, businessDate, groupId, shopId, totalRupees }
}
