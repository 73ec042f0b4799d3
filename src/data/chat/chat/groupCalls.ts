import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import { type ChatGroupInfo, readChatGroupInfo } from './ChatGroupInfo.ts'
import { type ChatPerson, readChatPerson } from './people.ts'

// In a file of its own, because the home waits for it.
export { listGroups } from './listGroups.ts'

export const groupInfo = (api: ChatApi, groupId: string): Promise<ChatApiResult<ChatGroupInfo>> =>
  api.call({ method: 'GET', path: apiPath`/api/chat/groups/${groupId}/info` }, readChatGroupInfo)

/** Everybody whom the user may write to or add to a group. */
export const directory = (api: ChatApi): Promise<ChatApiResult<readonly ChatPerson[]>> =>
  api.call({ method: 'GET', path: '/api/chat/directory' }, (answer) => answer.list('users', readChatPerson, 'skip'))

/** The id of the direct chat with this person, which is made when there is none yet. */
export const openDm = (api: ChatApi, userId: string): Promise<ChatApiResult<string>> =>
  api.call(
    { method: 'POST', path: '/api/chat/dm', json: { user_id: userId } },
    (answer) => answer.text('group_id') ?? '',
  )
