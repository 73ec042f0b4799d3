/*
 * Describes one figure of a business day and the photo meant to prove it, and reads such a target
 * out of loose JSON. dayTargetFrom checks each part and throws, so the rest can rely on a complete
 * target. dayTargetPath turns it into the server's path, and comparing two targets means comparing
 * their paths. The last two functions tell whether a chat message is the photo that a target
 * names.
 */
import { isSha256 } from '#core/ids/sha256.ts'
import { areUuids, isUuid } from '#core/ids/uuid.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { failUnless } from './CorrectionReplyFailure.ts'

/**
 * Which figures exist for each kind of record. The types below are drawn from it, so a new field
 * is added here.
 */
const FIELDS = { night: ['cash_total', 'upi_total', 'expense_total'], expense: ['amount'] } as const

/** One figure of a business day, and the photo that shall prove it. */
export interface CorrectionDayTarget {
  readonly groupId: string
  readonly businessDay: IsoDay
  readonly sourceMessageId: string
  readonly recordKind: keyof typeof FIELDS
  readonly recordId: string
  readonly field: (typeof FIELDS)[keyof typeof FIELDS][number]
  /** One entry among the expenses of a night, and its fingerprint. */
  readonly nightEntry: { readonly itemId: string; readonly entryId: string } | undefined
}

/** Throws "changed" unless the whole of it fits this day and group. */
export function dayTargetFrom(target: JsonObject, day: unknown, groupId: unknown): CorrectionDayTarget {
  const businessDay = readIsoDay(day)
  // The day must come back from readIsoDay just as it went in; one that is merely similar is
  // refused.
  failUnless(isUuid(groupId) && businessDay !== undefined && businessDay === day, 'changed')
  failUnless(target.group_id === groupId && target.business_day === day, 'changed')
  const { source_message_id: sourceMessageId, record_id: recordId, record_kind: recordKind, field } = target
  failUnless(isUuid(sourceMessageId) && isUuid(recordId), 'changed')
  failUnless(recordKind === 'night' || recordKind === 'expense', 'changed')
  // A field counts only with its own kind of record: "amount" fits an expense, but with "night"
  // nothing is found and it throws.
  const known = FIELDS[recordKind].find((name) => name === field)
  failUnless(known !== undefined, 'changed')
  return {
    groupId,
    businessDay,
    sourceMessageId,
    recordKind,
    recordId,
    field: known,
    nightEntry: nightEntryIn(target, known),
  }
}

function nightEntryIn(target: JsonObject, field: string): CorrectionDayTarget['nightEntry'] {
  // A missing id is treated like null. With both absent there is no entry; with just one of them,
  // the check further down throws.
  const { night_item_id: itemId = null, night_entry_id: entryId = null } = target
  if (itemId === null && entryId === null) return undefined
  // An entry is one expense, so it can't go with a total of cash or UPI.
  failUnless(field === 'expense_total' || field === 'amount', 'changed')
  failUnless(isUuid(itemId) && typeof entryId === 'string' && isSha256(entryId), 'changed')
  return { itemId, entryId }
}

/** Where the server keeps it; also what tells one target from another. */
export function dayTargetPath(target: CorrectionDayTarget): string {
  // Each part of the target is in the path. A part added to the type must be added here too, or
  // sameDayTarget would take two different targets for the same.
  const { groupId, businessDay, recordKind, recordId, field, sourceMessageId, nightEntry } = target
  const day = apiPath`/api/sales/smart-sale/correction-day-sources/${groupId}/${businessDay}`
  const path = day + apiPath`/${recordKind}/${recordId}/${field}/${sourceMessageId}`
  return nightEntry ? path + apiPath`/night-entry/${nightEntry.itemId}/${nightEntry.entryId}` : path
}

export const sameDayTarget = (a: CorrectionDayTarget, b: CorrectionDayTarget): boolean =>
  dayTargetPath(a) === dayTargetPath(b)

/** Whether this is the user's own photo that the target names. */
export function messageMatchesDayTarget(
  message: ChatMessage,
  target: CorrectionDayTarget,
  userId: string,
  mediaId: string,
): boolean {
  // Exactly one attachment is required, so that there is no doubt which photo is meant.
  const [photo, ...others] = message.attachments
  return (
    areUuids(userId, mediaId) &&
    message.senderId === userId &&
    message.groupId === target.groupId &&
    message.id === target.sourceMessageId &&
    isLive(message) &&
    message.kind === 'image' &&
    others.length === 0 &&
    photo?.kind === 'image' &&
    photo.mediaId === mediaId
  )
}

/**
 * Shown, sent, and with a place in the chat's order: a message still being sent doesn't count.
 */
export const isLive = ({ hidden, sendState, seq }: ChatMessage): boolean => !hidden && sendState === 'sent' && seq > 0
