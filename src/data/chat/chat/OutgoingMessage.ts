import type { JsonObject } from '#core/json/JsonFields.ts'
import type { OutboxRow } from './OutboxRow.ts'
import { PAPER_PHOTO } from './OutboxRow.ts'

/** What somebody has just written or photographed. */
export interface OutgoingMessage {
  readonly groupId: string
  readonly body?: string
  readonly replyToId?: string
  /**
   * Picked files, or paths of files that lie on the phone already. Those go from the phone when the message has
   * arrived, unless `KeptFiles` knows somebody else who needs them.
   */
  readonly files?: readonly (File | string)[]
  /** The files are photographed pages: they stay legible, whatever they weigh. */
  readonly kaagaz?: boolean
  readonly metadata?: JsonObject
  /** For a caller that may ask again for the same message, as after a restart. Made here unless given. */
  readonly clientMsgId?: string
}

export const outboxRow = (
  message: OutgoingMessage,
  more: Pick<OutboxRow, 'clientMsgId' | 'owner' | 'localPaths' | 'createdAt'>,
): OutboxRow => ({
  ...more,
  groupId: message.groupId,
  body: message.body ?? '',
  replyToId: message.replyToId,
  mediaIds: [],
  state: more.localPaths.length ? 'uploading' : 'queued',
  attempts: 0,
  nextAttemptAt: 0,
  lastError: undefined,
  metadata: message.kaagaz ? { ...message.metadata, [PAPER_PHOTO]: true } : (message.metadata ?? {}),
})

/** Where a picked file is kept until it is sent. Its name stays: the server shows it, and its ending tells the kind. */
export function pathFor(clientMsgId: string, index: number, name: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: file systems refuse them
  const safe = name.replace(/[\u0000-\u001f\u007f/\\:*?"<>|]/g, '_').slice(-100)
  return `chat_outbox/${clientMsgId}/${index}/${/^\.*$/.test(safe) ? 'file' : safe}`
}
