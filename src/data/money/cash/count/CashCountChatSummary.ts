/*
 * Turns a chat message into the summary of a cash count, or into nothing. The message itself is
 * checked first, then the set of its keys, then each value, and last whether the notes add up to
 * the stated total. Since one failed check drops the whole summary, a reader of it needs no checks
 * of his own.
 */
import { isRealUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { readZonedTime } from '#core/time/readTime.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { type CashCountPurpose, type CountedNotes, isPurpose, readCountedNotes, rupeesOf } from './CountedNotes.ts'

/** A recorded count, as a message of its group tells it. */
export interface CashCountChatSummary {
  readonly messageId: string
  readonly businessDate: IsoDay
  readonly purpose: CashCountPurpose
  readonly totalRupees: number
  readonly notes: CountedNotes
}

const PARAMS = ['receipt_id', 'business_date', 'purpose', 'total_rupees', 'denominations', 'recorded_at', 'actor_id']

/**
 * Finds surplus keys only. Missing ones are caught by the checks of the values, except
 * `recorded_at` and `actor_id`, which may be absent.
 */
const hasOnly = (json: JsonObject, keys: readonly string[]) => Object.keys(json).every((key) => keys.includes(key))

/** undefined unless all of it is right: figures that somebody has made up may not look like a count from the server. */
export function cashCountSummary(message: ChatMessage): CashCountChatSummary | undefined {
  const { metadata, id: messageId } = message
  const { cash_count_receipt_id: receiptId, params } = metadata
  if (!isOfServer(message) || !isRealUuid(receiptId) || !isJsonObject(params)) return undefined
  if (!hasOnly(metadata, ['message_key', 'params', 'cash_count_receipt_id']) || !hasOnly(params, PARAMS))
    return undefined
  const { business_date: date, purpose, total_rupees: totalRupees, actor_id, recorded_at } = params
  const businessDate = readIsoDay(date)
  const notes = readCountedNotes(params.denominations)
  // The receipt id stands in the metadata and in the params, and both must agree. The day must
  // equal its raw text, so a date in another spelling doesn't pass.
  const isWhole =
    params.receipt_id === receiptId &&
    businessDate === date &&
    (actor_id === undefined || isRealUuid(actor_id)) &&
    (recorded_at === undefined || readZonedTime(recorded_at))
  if (!isWhole || !businessDate || !isPurpose(purpose) || !notes?.size) return undefined
  // Four notes of 500 and one of 10 need a total of exactly 2010. The strict comparison also drops
  // a total that is text.
  if (rupeesOf(notes) !== totalRupees || totalRupees > 999_999_999) return undefined
  return { messageId, businessDate, purpose, totalRupees, notes }
}

const isOfServer = (message: ChatMessage): boolean =>
  message.metadata.message_key === 'cash_count_recorded' &&
  message.kind === 'system' &&
  message.seq > 0 &&
  message.sendState === 'sent' &&
  message.id !== '' &&
  !message.hidden &&
  !message.senderId &&
  message.attachments.length === 0 &&
  message.localMediaPaths.length === 0
