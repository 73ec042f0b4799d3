import type { JsonFields } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import { type ChatGroupAvatar, readChatGroupAvatar } from './ChatGroupInfo.ts'
import { mediaTypeOf } from './mediaCalls.ts'

export interface ChatGroupAvatarChange {
  /** Missing after a removal. */
  readonly avatar: ChatGroupAvatar | undefined
  readonly revision: number | undefined
}

const readChange = (answer: JsonFields): ChatGroupAvatarChange => ({
  avatar: readChatGroupAvatar(answer),
  revision: answer.number('revision'),
})

interface Change {
  readonly groupId: string
  /** That of the picture which the user has seen: another one is not to be lost. */
  readonly revision: number | undefined
  /** The session in which he has chosen. */
  readonly generation: number
}

export async function uploadGroupPicture(
  api: ChatApi,
  { groupId, revision, generation, photo, name }: Change & { photo: Blob; name: string },
): Promise<ChatApiResult<ChatGroupAvatarChange>> {
  const form = new FormData()
  form.append('file', new File([photo], name, { type: await mediaTypeOf(photo, name) }))
  if (revision !== undefined) form.append('expected_revision', String(revision))
  const path = apiPath`/api/chat/groups/${groupId}/avatar`
  // Never sent twice by itself: the first one would have moved the revision, and look like somebody else's change.
  const call = {
    method: 'POST',
    path,
    form,
    generation,
    once: true,
    seconds: 60,
    timeoutCode: 'upload_timeout',
  } as const
  return api.call(call, readChange)
}

export function removeGroupPicture(
  api: ChatApi,
  { groupId, revision, generation }: Change,
): Promise<ChatApiResult<ChatGroupAvatarChange>> {
  const query = revision === undefined ? undefined : { expected_revision: String(revision) }
  const path = apiPath`/api/chat/groups/${groupId}/avatar`
  return api.call({ method: 'DELETE', path, ...(query && { query }), generation, once: true }, readChange)
}
