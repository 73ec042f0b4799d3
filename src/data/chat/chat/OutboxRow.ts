import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { ServerClock } from '#core/server/ServerClock.ts'
import type { SqlStatement, SqlValue } from '#platform/database/Databases.ts'
import type { ChatMessage, SendState } from './ChatMessage.ts'
import { sharedMetadata } from './paperReview.ts'

/** A message that waits to be sent. */
export interface OutboxRow {
  readonly clientMsgId: string
  /** "tenant/user": nobody else sees or sends it. */
  readonly owner: string
  readonly groupId: string
  readonly body: string
  readonly replyToId: string | undefined
  /** Its files, as paths of `platform.files`. */
  readonly localPaths: readonly string[]
  /** Of the files that the server has already, in the same order. */
  readonly mediaIds: readonly string[]
  readonly state: Exclude<SendState, 'sent'>
  /** How often it has failed. */
  readonly attempts: number
  /** Milliseconds since 1970, as `createdAt`. */
  readonly nextAttemptAt: number
  readonly lastError: string | undefined
  readonly createdAt: number
  /** Keys that begin with "_" stay on the phone. */
  readonly metadata: JsonObject
}

/** Turns on the careful treatment that a photographed page needs. */
export const PAPER_PHOTO = '_kaagaz'

/** How a waiting message stands among the others, whose times are the server's. */
export const messageOfRow = (row: OutboxRow, clock: ServerClock): ChatMessage => ({
  id: '',
  groupId: row.groupId,
  seq: 0,
  clientMsgId: row.clientMsgId,
  body: row.body,
  kind: row.localPaths.length ? 'image' : 'text',
  attachments: [],
  createdAt: clock.at(new Date(row.createdAt)),
  senderId: undefined,
  senderName: '',
  actorName: '',
  replyToId: row.replyToId,
  hidden: false,
  sendState: row.state,
  lastError: row.lastError,
  localMediaPaths: row.localPaths,
  metadata: sharedMetadata(row.metadata),
})

const COLUMNS = [
  'client_msg_id',
  'owner',
  'group_id',
  'body',
  'reply_to_id',
  'media_local_paths',
  'media_ids',
  'state',
  'attempts',
  'next_attempt_at',
  'last_error',
  'created_at',
  'metadata',
]
const CHANGING = ['media_ids', 'state', 'attempts', 'next_attempt_at', 'last_error']

/** Writes a new row, or what has changed of a known one. */
export const storeRow = (row: OutboxRow): SqlStatement => [
  `INSERT INTO chat_outbox (${COLUMNS.join(', ')}) VALUES (${COLUMNS.map(() => '?').join(', ')})
   ON CONFLICT (client_msg_id) DO UPDATE SET ${CHANGING.map((name) => `${name} = excluded.${name}`).join(', ')}`,
  [
    row.clientMsgId,
    row.owner,
    row.groupId,
    row.body,
    row.replyToId ?? null,
    JSON.stringify(row.localPaths),
    JSON.stringify(row.mediaIds),
    row.state,
    row.attempts,
    row.nextAttemptAt,
    row.lastError ?? null,
    row.createdAt,
    JSON.stringify(row.metadata),
  ],
]

export const readStoredRow = (stored: Record<string, SqlValue>): OutboxRow => ({
  clientMsgId: String(stored.client_msg_id),
  owner: String(stored.owner),
  groupId: String(stored.group_id),
  body: String(stored.body),
  replyToId: stored.reply_to_id === null ? undefined : String(stored.reply_to_id),
  localPaths: readTexts(stored.media_local_paths),
  mediaIds: readTexts(stored.media_ids),
  state: readState(stored.state),
  attempts: Number(stored.attempts),
  nextAttemptAt: Number(stored.next_attempt_at),
  lastError: stored.last_error === null ? undefined : String(stored.last_error),
  createdAt: Number(stored.created_at),
  metadata: readObject(stored.metadata),
})

const readState = (state: unknown): OutboxRow['state'] =>
  state === 'uploading' || state === 'sending' || state === 'failed' ? state : 'queued'

function readJson(text: unknown): unknown {
  try {
    return JSON.parse(String(text))
  } catch {
    return undefined
  }
}

function readTexts(text: unknown): string[] {
  const list = readJson(text)
  return Array.isArray(list) ? list.filter((member) => typeof member === 'string') : []
}

function readObject(text: unknown): JsonObject {
  const json = readJson(text)
  return isJsonObject(json) ? json : {}
}
