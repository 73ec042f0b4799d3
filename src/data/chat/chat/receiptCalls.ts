/*
 * Tells the server how far a group's messages have come, and asks it who has them. Two calls
 * write, one by a position in the group and one by message ids; two read, one the members and one
 * the statuses of given messages. Nothing is kept between calls.
 */
import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import { type ChatMember, readChatMember } from './ChatGroup.ts'
import { type ChatMessageStatus, readChatMessageStatus } from './ChatMessageStatus.ts'

/** How many messages one call may name. */
export const RECEIPTS_AT_ONCE = 100

const SECONDS = 10

export const markRead = (api: ChatApi, groupId: string, upToSeq: number): Promise<ChatApiResult<true>> =>
  api.call(
    {
      method: 'POST',
      path: apiPath`/api/chat/groups/${groupId}/read`,
      json: { up_to_seq: upToSeq },
      seconds: SECONDS,
    },
    () => true,
  )

/**
 * Only the first 100 ids go out: of 250, those at 0 to 99 are sent, and a value of true says
 * nothing about the other 150. A caller with more has to split them up.
 */
export async function reportReceipts(
  api: ChatApi,
  groupId: string,
  messageIds: readonly string[],
  state: 'delivered' | 'read',
): Promise<ChatApiResult<true>> {
  // Nothing to report counts as done, without a call.
  if (!messageIds.length) return { status: 200, value: true }
  const path = apiPath`/api/chat/groups/${groupId}/message-receipts`
  const json = { message_ids: messageIds.slice(0, RECEIPTS_AT_ONCE), state }
  return api.call({ method: 'POST', path, json, seconds: SECONDS }, () => true)
}

export const receiptsRoster = (api: ChatApi, groupId: string): Promise<ChatApiResult<readonly ChatMember[]>> =>
  api.call(
    { method: 'GET', path: apiPath`/api/chat/groups/${groupId}/receipts`, seconds: SECONDS, once: true },
    (answer) => answer.list('members', readChatMember, 'skip'),
  )

/** An answer about anything else than what was asked is dropped whole. */
export async function messageStatuses(
  api: ChatApi,
  groupId: string,
  messageIds: readonly string[],
): Promise<ChatApiResult<readonly ChatMessageStatus[]>> {
  const asked = messageIds.slice(0, RECEIPTS_AT_ONCE)
  if (!asked.length) return { status: 200, value: [] }
  const path = apiPath`/api/chat/groups/${groupId}/message-status`
  const query = { ids: asked.join(',') }
  const result = await api.call({ method: 'GET', path, query, seconds: SECONDS, once: true }, (answer) => {
    const statuses = answer.list('statuses', readChatMessageStatus)
    // `asked` is the shortened list, so an id cut off above counts as foreign, too. A status that
    // is absent passes: asked for a and b, an answer with a alone is accepted, one with a and c is
    // not.
    if (statuses.some((status) => status.groupId !== groupId || !asked.includes(status.messageId))) {
      throw new Error('Receipts of other messages')
    }
    return statuses
  })
  // Status 0 makes `responseOf` leave out the status code; whatever else came with the 502 is
  // dropped here.
  return result.status === 502 ? { status: 0 } : result
}
