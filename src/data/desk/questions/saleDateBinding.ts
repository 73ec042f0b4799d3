import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'

/** A date for a sale sheet that somebody has answered and confirmed in the chat. */
export interface SaleDateReplyBinding {
  readonly groupId: string
  readonly userId: string
  readonly jobId: string
  readonly sourceMessageId: string
  readonly dateReplyId: string
  readonly confirmMessageId: string
  readonly date: IsoDay
}

/** What tells one confirmed date from another. */
export const saleDateBindingKey = (binding: SaleDateReplyBinding): string => {
  const { groupId, userId, jobId, sourceMessageId, dateReplyId, confirmMessageId, date } = binding
  return [groupId, userId, jobId, sourceMessageId, dateReplyId, confirmMessageId, date].join('/')
}

/** The messages of one group, as whoever shows it holds them. */
export interface HeldMessages {
  readonly messages: readonly ChatMessage[]
  /** Without a search through the list. */
  messageWithId(id: string): ChatMessage | undefined
}

const CONFIRM_WORDS = ['confirm', 'confirmed', 'sahi hai', 'पुष्टि', 'सही है']
const REASONS = ['date_business_day_mismatch', 'date_unread', 'date_set_mismatch']

/** Cheap: most messages are no such word, and nothing else needs to be looked for then. */
const isConfirmWord = ({ kind, body }: Pick<ChatMessage, 'kind' | 'body'>): boolean =>
  kind === 'text' && CONFIRM_WORDS.includes(body.trim().toLowerCase())

/** undefined unless question, date and confirmation belong together by their ids and came in this order. */
export function saleDateBinding(
  confirmation: ChatMessage,
  group: HeldMessages,
  userId: string,
): SaleDateReplyBinding | undefined {
  if (!isConfirmWord(confirmation) || !isSaid(confirmation, userId)) return undefined
  const withId = (id: string | undefined) => (id ? group.messageWithId(id) : undefined)
  const answered = withId(confirmation.replyToId)
  // The server may have asked once more whether the date is meant.
  const asked = answered?.kind === 'system' ? answered : undefined
  const reply = asked ? withId(asked.replyToId) : answered
  const date = reply && readDate(reply.body)
  if (!date || !isSaid(reply, userId) || reply.id === confirmation.id || reply.seq >= confirmation.seq) return undefined
  const toReply = withId(reply.replyToId)
  // Only who has answered the page itself leaves the question to be looked for.
  for (const question of toReply?.kind === 'system' ? [toReply] : group.messages) {
    const { jobId, sourceId } = readQuestion(question) ?? {}
    const { groupId } = question
    const isAnswered = reply.replyToId === question.id || reply.replyToId === sourceId
    const isOneGroup = [reply, confirmation, asked ?? reply].every((message) => message.groupId === groupId)
    if (!jobId || !sourceId || !isAnswered || !isOneGroup || (asked && !asksAgain(asked, jobId))) continue
    return {
      groupId,
      userId,
      jobId,
      sourceMessageId: sourceId,
      dateReplyId: reply.id,
      confirmMessageId: confirmation.id,
      date,
    }
  }
  return undefined
}

const isLive = ({ hidden, sendState, seq, id }: ChatMessage) =>
  !hidden && sendState === 'sent' && seq >= 1 && isUuid(id)
const isFromServer = (message: ChatMessage) => isLive(message) && message.kind === 'system' && !message.senderId
const isSaid = (message: ChatMessage, userId: string) =>
  isLive(message) && message.kind === 'text' && isUuid(userId) && message.senderId === userId

function readQuestion(message: ChatMessage): { jobId: string; sourceId: string } | undefined {
  const { message_key: key, params, job_id: job } = message.metadata
  if (key !== 'sale_date_needs_review' || !isFromServer(message) || !isUuid(message.groupId)) return undefined
  if (!isJsonObject(params) || !REASONS.includes(String(params.reason))) return undefined
  const { job_id: jobId, source_message_id: sourceId } = params
  const fits = isUuid(jobId) && isUuid(sourceId) && job === jobId && message.replyToId === sourceId
  return fits ? { jobId, sourceId } : undefined
}

const asksAgain = (message: ChatMessage, jobId: string) =>
  isFromServer(message) &&
  message.metadata.message_key === 'sale_date_confirmation_requested' &&
  message.metadata.job_id === jobId

function readDate(body: string): IsoDay | undefined {
  const date = readIsoDay(body.trim().replace(/^(\d\d)\/(\d\d)\/(\d{4})$/, '$3-$2-$1'))
  return date && date >= '1900-01-01' && date <= '2100-12-31' ? date : undefined
}
