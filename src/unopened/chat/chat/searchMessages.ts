/*
 * Asks the server for messages of one group that match a text, and reads the `messages` list of
 * its answer.
 */
import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from '#data/chat/chat/ChatApi.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'

/**
 * Sent as `limit`; no further page is asked for.
 */
const MOST = 30

/** Newest first, also what this phone has never seen. */
export const searchMessages = (
  api: ChatApi,
  groupId: string,
  text: string,
): Promise<ChatApiResult<readonly ChatMessage[]>> => {
  const query = { q: text, limit: String(MOST) }
  return api.call({ method: 'GET', path: apiPath`/api/chat/groups/${groupId}/search`, query }, (answer) =>
    answer.list('messages', readChatMessage, 'skip'),
  )
}
