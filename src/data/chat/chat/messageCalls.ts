import type { JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import type { ChatReviewMediaKind } from './ChatAttachment.ts'
import { type ChatMessage, readChatMessage } from './ChatMessage.ts'
import { acknowledgesReview, isPaperReview, isValidPaperReview, sharedMetadata } from './paperReview.ts'

export interface MessagePage {
  /** Oldest first. */
  readonly messages: readonly ChatMessage[]
  /** Whether the server has more: older ones, or for `messagesSince` newer ones. */
  readonly hasMore: boolean
}

const FIRST_PAGE = 50
const OLDER_PAGE = 40
/** The server gives no more at once. */
export const LARGEST_PAGE = 200
/** A full page of these is followed by another. */
export const NEWER_PAGE = LARGEST_PAGE

/** The newest messages of a group. `wanted`: as many, when one answer can hold them. */
export const newestMessages = (api: ChatApi, groupId: string, wanted = 0): Promise<ChatApiResult<MessagePage>> =>
  messages(api, groupId, { since_seq: 0, limit: wanted > LARGEST_PAGE ? FIRST_PAGE : Math.max(wanted, FIRST_PAGE) })

/** Only the last one, for a list that shows it. */
export const newestMessage = (api: ChatApi, groupId: string): Promise<ChatApiResult<MessagePage>> =>
  messages(api, groupId, { since_seq: 0, limit: 1 })

/** What came after a message. Ask `newestMessages` when none is known: 0 means the newest there, not the first. */
export const messagesSince = (api: ChatApi, groupId: string, seq: number): Promise<ChatApiResult<MessagePage>> =>
  messages(api, groupId, { since_seq: seq, limit: NEWER_PAGE })

export const messagesBefore = (api: ChatApi, groupId: string, seq: number): Promise<ChatApiResult<MessagePage>> =>
  messages(api, groupId, { before_seq: seq, limit: OLDER_PAGE })

function messages(api: ChatApi, groupId: string, asked: Record<string, number>) {
  const query = Object.fromEntries(Object.entries(asked).map(([name, value]) => [name, String(value)]))
  // Whoever follows a group asks again by himself, and would otherwise wait behind old repeats.
  const path = apiPath`/api/chat/groups/${groupId}/messages`
  return api.call({ method: 'GET', path, query, seconds: 10, once: true }, (answer) => ({
    messages: answer.list('messages', readChatMessage, 'skip'),
    hasMore: answer.flag('has_older', 'has_more') ?? false,
  }))
}

interface MessageToSend {
  readonly clientMsgId: string
  readonly groupId: string
  readonly body: string
  readonly replyToId: string | undefined
  readonly mediaIds: readonly string[]
  readonly metadata: JsonObject
  readonly reviewKind?: ChatReviewMediaKind
  readonly generation: number
}

/** The server knows a repeat by `clientMsgId` and answers the message that it has. */
export async function sendMessage(
  api: ChatApi,
  message: MessageToSend,
  mayReview: boolean,
): Promise<ChatApiResult<ChatMessage>> {
  const { clientMsgId, groupId, body, replyToId, mediaIds, generation } = message
  const isReview = isPaperReview(message.metadata)
  if (isReview) {
    if (!isValidPaperReview(message.metadata)) return { status: 400, code: 'invalid_paper_review' }
    if (!mayReview) return { status: 409, code: 'paper_review_delivery_unavailable' }
    if (!message.reviewKind) return { status: 400, code: 'invalid_paper_review' }
  }
  const metadata = sharedMetadata(message.metadata)
  const kind = isReview ? message.reviewKind : metadata.chat_intent === 'normal_photo' ? 'image' : undefined
  const json = {
    client_msg_id: clientMsgId,
    ...(kind && { kind }),
    body,
    ...(replyToId && { reply_to_id: replyToId }),
    ...(mediaIds.length > 0 && { media_ids: mediaIds }),
    ...(Object.keys(metadata).length > 0 && { metadata }),
  }
  const path = apiPath`/api/chat/groups/${groupId}/messages`
  const result = await api.call({ method: 'POST', path, json, generation, once: true }, (answer) => {
    const stored = answer.object('message', readChatMessage)
    if (!stored?.id) throw new Error('No message in the answer')
    return { ...stored, groupId: stored.groupId || groupId }
  })
  if (result.value && isReview && !acknowledgesReview(result.value, message)) {
    return { status: 409, code: 'paper_review_ack_missing' }
  }
  return result
}

/** Deletes one's own message for everybody. */
export const hideMessage = (api: ChatApi, messageId: string): Promise<ChatApiResult<true>> =>
  api.call({ method: 'POST', path: apiPath`/api/chat/messages/${messageId}/hide` }, () => true)

export const hideMessageForMe = (api: ChatApi, messageId: string): Promise<ChatApiResult<true>> =>
  api.call({ method: 'POST', path: apiPath`/api/chat/messages/${messageId}/hide-for-me` }, () => true)
