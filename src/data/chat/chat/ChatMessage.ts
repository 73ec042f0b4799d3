import { isJsonObject, type JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { isBlank } from '#core/text/plainText.ts'
import { type ChatAttachment, chatAttachmentJson, readChatAttachment } from './ChatAttachment.ts'

/** Only a message of this phone is ever anything but "sent". */
export type SendState = 'queued' | 'uploading' | 'sending' | 'sent' | 'failed'

/** A message of a group: from the server, or still waiting on this phone. Never changed, only replaced. */
export interface ChatMessage {
  /** "" until the server knows the message. */
  readonly id: string
  readonly groupId: string
  /** Its number in the group; 0 until the server has given one. */
  readonly seq: number
  /** Made on the phone that wrote it, and kept through every try. */
  readonly clientMsgId: string
  readonly body: string
  /** "text", "image", "file", "system" … */
  readonly kind: string
  readonly attachments: readonly ChatAttachment[]
  readonly createdAt: Date
  readonly senderId: string | undefined
  readonly senderName: string
  readonly actorName: string
  readonly replyToId: string | undefined
  readonly hidden: boolean
  readonly sendState: SendState
  readonly lastError: string | undefined
  /** Files of this phone that it will bring, as paths of `platform.files`. */
  readonly localMediaPaths: readonly string[]
  /** With "message_key" and "params" of a server's own message. */
  readonly metadata: JsonObject
}

/**
 * In whose name a notice speaks; "" for the program's own. What somebody has sent is his word, whoever else it names: he
 * could announce money that nobody has handed over.
 */
export const speakerOf = ({ senderId, senderName, actorName }: ChatMessage): string =>
  senderId ? (isBlank(senderName) ? '—' : senderName.trim()) : actorName

const NO_METADATA: JsonObject = Object.freeze({})
const NONE: readonly never[] = Object.freeze([])

/** Reads whatever is there: one odd message must not cost the others. */
export function readChatMessage(message: JsonFields): ChatMessage {
  return {
    id: message.anyText('id') ?? '',
    groupId: message.anyText('group_id') ?? '',
    seq: message.anyWhole('seq') ?? 0,
    clientMsgId: message.anyText('client_msg_id') ?? '',
    body: message.anyText('body') ?? '',
    kind: message.anyText('kind') ?? 'text',
    attachments: message.anyList('attachments', readChatAttachment),
    createdAt: message.anyDateTime('created_at') ?? new Date(),
    senderId: message.anyText('sender_id'),
    senderName: message.anyText('sender_name') ?? '',
    actorName: (message.anyText('actor_name') ?? '').trim(),
    replyToId: message.anyText('reply_to_id'),
    hidden: message.isTrue('hidden'),
    sendState: 'sent',
    lastError: undefined,
    localMediaPaths: NONE,
    metadata: readMetadata(message.json),
  }
}

function readMetadata({ metadata, message_key: key, params }: JsonObject): JsonObject {
  const read: Record<string, unknown> = isJsonObject(metadata) ? { ...metadata } : {}
  if (typeof key === 'string' && key.trim()) read.message_key = key.trim()
  if (isJsonObject(params)) read.params = params
  return Object.keys(read).length ? read : NO_METADATA
}

/** As the server writes it. What only this phone knows is left out. */
export const chatMessageJson = (message: ChatMessage): JsonObject => ({
  id: message.id,
  group_id: message.groupId,
  seq: message.seq,
  client_msg_id: message.clientMsgId,
  body: message.body,
  kind: message.kind,
  attachments: message.attachments.map(chatAttachmentJson),
  created_at: message.createdAt.toISOString(),
  sender_id: message.senderId ?? null,
  sender_name: message.senderName,
  ...(message.actorName && { actor_name: message.actorName }),
  reply_to_id: message.replyToId ?? null,
  hidden: message.hidden,
  ...(Object.keys(message.metadata).length > 0 && { metadata: message.metadata }),
})

/** What stays of a message that was deleted or hidden: its place, and nothing that it said. */
export const tombstone = (message: ChatMessage): ChatMessage => ({
  ...message,
  body: '',
  attachments: NONE,
  actorName: '',
  hidden: true,
  sendState: 'sent',
  lastError: undefined,
  localMediaPaths: NONE,
  metadata: NO_METADATA,
})
