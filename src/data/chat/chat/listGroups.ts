import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import { type ChatGroup, readChatGroup } from './ChatGroup.ts'

/** Every group that the user belongs to. */
export const listGroups = (api: ChatApi): Promise<ChatApiResult<readonly ChatGroup[]>> =>
  api.call({ method: 'GET', path: '/api/chat/groups' }, (answer) => answer.list('groups', readChatGroup, 'skip'))
