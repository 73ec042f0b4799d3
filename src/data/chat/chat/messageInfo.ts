/*
 * Fetches who has received and read one message, and accepts the answer only when its list of
 * people agrees with its totals. `messageInfo` makes the call and hands over the reader, which
 * takes the totals first and then each person. A contradiction throws inside that reader; an
 * answer about something else is turned down after it.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readDateTime } from '#core/time/readTime.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import { type ChatMessageStatus, readChatMessageStatus } from './ChatMessageStatus.ts'

export interface ChatReceiptPerson {
  readonly userId: string
  readonly name: string
  readonly deliveredAt: Date | undefined
  readonly readAt: Date | undefined
}

/** Who has got one of the user's own messages, and who has read it. */
export interface ChatMessageInfo {
  readonly status: ChatMessageStatus
  readonly recipients: readonly ChatReceiptPerson[]
}

/** Throws when the list contradicts its own counts: nobody may be told that somebody has read what he hasn't. */
function readChatMessageInfo(info: JsonFields): ChatMessageInfo {
  const status = readChatMessageStatus(info)
  const list = info.value('recipients') ?? []
  if (!Array.isArray(list)) throw new Error('The recipients are no list')
  const recipients = list.length ? info.list('recipients', readPerson) : []
  // Without tracking no person may be listed, and the totals are not compared.
  if (!status.tracked) {
    if (recipients.length) throw new Error('Untracked receipt cannot have a roster')
    return { status, recipients }
  }
  const count = (has: (person: ChatReceiptPerson) => unknown) => recipients.filter(has).length
  // Two people with `deliveredAt`, one of them with `readAt`, fit only the totals 2, 2 and 1. The
  // set catches a person listed twice, which the counts alone would let through.
  const fits =
    recipients.length === status.recipientCount &&
    count(({ readAt }) => readAt) === status.readCount &&
    count(({ deliveredAt }) => deliveredAt) === status.deliveredCount &&
    new Set(recipients.map(({ userId }) => userId)).size === recipients.length
  if (!fits) throw new Error('Receipt roster and totals disagree')
  return { status, recipients }
}

function readPerson(person: JsonFields): ChatReceiptPerson {
  const [deliveredAt, readAt] = [time(person, 'delivered_at'), time(person, 'read_at')]
  // Equal times pass; a reading without a delivery, or before it, throws.
  if (readAt && (!deliveredAt || readAt < deliveredAt)) throw new Error('Read receipt has no preceding delivery')
  return { userId: person.required('text', 'user_id'), name: person.text('name') ?? '', deliveredAt, readAt }
}

/**
 * Absent and null mean that it hasn't happened yet. A value that can't be read throws, so that it
 * doesn't pass for "not yet".
 */
function time(person: JsonFields, key: string): Date | undefined {
  const value = person.value(key)
  if (value === undefined || value === null) return undefined
  const read = readDateTime(String(value))
  if (!read) throw new Error('Invalid receipt timestamp')
  return read
}

export async function messageInfo(
  api: ChatApi,
  groupId: string,
  messageId: string,
): Promise<ChatApiResult<ChatMessageInfo>> {
  const path = apiPath`/api/chat/groups/${groupId}/message-info/${messageId}`
  const result = await api.call({ method: 'GET', path, seconds: 10, once: true }, readChatMessageInfo)
  const { status } = result.value ?? {}
  // A failed result has no value and is passed on with its own code; only an answer that names
  // another group or message becomes status 0.
  return !status || (status.groupId === groupId && status.messageId === messageId) ? result : { status: 0 }
}
