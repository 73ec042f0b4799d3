/*
 * Sends the changes that people make to chat groups, and fetches the templates and shops that a
 * new group can start from. Each request goes through `api.call` with a small reader that picks
 * the result out of the answer. Creating, renaming and changing the workspace put an `EntryId`
 * from the caller into the body, while leaving makes its own. `groupMadeSince` asks no server: it
 * compares a list of groups with the ids known before.
 */
import { type EntryId, idNeverSentAgain } from '#core/pending/EntryId.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import type { ChatGroup, ChatGroupWorkspace } from './ChatGroup.ts'
import {
  type ChatShopLite,
  type ChatTemplate,
  type ChatTemplatePreview,
  readChatShopLite,
  readChatTemplate,
  readChatTemplatePreview,
} from './people.ts'

export const listTemplates = (api: ChatApi): Promise<ChatApiResult<readonly ChatTemplate[]>> =>
  api.call({ method: 'GET', path: '/api/chat/templates' }, (answer) =>
    answer.list('templates', readChatTemplate, 'skip'),
  )

export const templatePreview = (
  api: ChatApi,
  key: string,
  shopId?: string,
): Promise<ChatApiResult<ChatTemplatePreview>> => {
  // With no shop, or an empty id, the spread adds nothing, so `shop_id` is left out of the query
  // instead of going empty.
  const query = { key, ...(shopId && { shop_id: shopId }) }
  return api.call({ method: 'GET', path: '/api/chat/templates/preview', query }, readChatTemplatePreview)
}

/** The shops that a group can be made for. */
export const listShops = (api: ChatApi): Promise<ChatApiResult<readonly ChatShopLite[]>> =>
  api.call({ method: 'GET', path: '/api/chat/shops' }, (answer) => answer.list('shops', readChatShopLite, 'skip'))

export interface NewGroup {
  readonly name?: string
  readonly memberIds?: readonly string[]
  readonly shopId?: string
  /** Empty for a group made by hand. */
  readonly templateKey?: string
  readonly workspace?: WorkspaceChoice | undefined
}

/**
 * The revision stays out because it isn't part of the choice: `updateWorkspace` sends it beside
 * the workspace, and a new group has none to expect.
 */
export type WorkspaceChoice = Omit<ChatGroupWorkspace, 'revision'>

const workspaceJson = ({ scope, label, template, shopIds }: WorkspaceChoice) => ({
  scope,
  label,
  template,
  shop_ids: shopIds,
})

/** Answers the group's id. */
export function createGroup(api: ChatApi, group: NewGroup, id: EntryId): Promise<ChatApiResult<string>> {
  const { name = '', memberIds = [], shopId, templateKey = '', workspace } = group
  // Name, members and template go even when empty, shop and workspace only when given: `{ name:
  // 'Bank' }` becomes name 'Bank', kind 'ops', `member_ids` [] and `template_key` ''.
  const json = {
    name,
    kind: 'ops',
    ...(shopId && { shop_id: shopId }),
    member_ids: memberIds,
    template_key: templateKey,
    ...(workspace && { workspace: workspaceJson(workspace) }),
  }
  // An answer without `group_id` gives '' as the id, not a failure.
  return api.call(
    { method: 'POST', path: '/api/chat/groups', json: withRequestId(json, id) },
    (answer) => answer.text('group_id') ?? '',
  )
}

/** The group that somebody has made under this name since the others were listed. */
export const groupMadeSince = (
  before: ReadonlySet<string>,
  groups: readonly ChatGroup[],
  name: string,
): string | undefined =>
  groups.find((group) => group.kind === 'ops' && group.name === name && !before.has(group.id))?.id

/** Refused with 409 when somebody else has changed it since that revision. */
export const updateWorkspace = (
  api: ChatApi,
  groupId: string,
  workspace: WorkspaceChoice,
  expectedRevision: number,
  id: EntryId,
): Promise<ChatApiResult<true>> => {
  const json = withRequestId({ workspace: workspaceJson(workspace), expected_revision: expectedRevision }, id)
  return api.call({ method: 'PUT', path: apiPath`/api/chat/groups/${groupId}/workspace`, json }, isDone)
}

export const addMembers = (api: ChatApi, groupId: string, userIds: readonly string[]): Promise<ChatApiResult<true>> => {
  const json = { user_ids: userIds }
  return api.call({ method: 'POST', path: apiPath`/api/chat/groups/${groupId}/members`, json }, isDone)
}

export const removeMember = (api: ChatApi, groupId: string, userId: string): Promise<ChatApiResult<true>> =>
  api.call({ method: 'DELETE', path: apiPath`/api/chat/groups/${groupId}/members/${userId}` }, isDone)

/** Answers the name as the server keeps it. */
export const renameGroup = (api: ChatApi, groupId: string, name: string, id: EntryId): Promise<ChatApiResult<string>> =>
  api.call(
    { method: 'PATCH', path: apiPath`/api/chat/groups/${groupId}`, json: withRequestId({ name }, id) },
    (answer) => answer.text('name') ?? name,
  )

/**
 * A new id is made at each call, so a second attempt to leave isn't tied to the first.
 */
export const leaveGroup = (api: ChatApi, groupId: string): Promise<ChatApiResult<true>> =>
  api.call(
    { method: 'POST', path: apiPath`/api/chat/groups/${groupId}/leave`, json: withRequestId({}, idNeverSentAgain()) },
    isDone,
  )

/**
 * The answer's body isn't read: success gives back the value that was asked for.
 */
export const setMuted = (api: ChatApi, groupId: string, muted: boolean): Promise<ChatApiResult<boolean>> =>
  api.call({ method: 'POST', path: apiPath`/api/chat/groups/${groupId}/mute`, json: { muted } }, () => muted)

/**
 * For calls of which only the success matters. The functions above may name it before it is set,
 * as long as none of them runs while the module loads.
 */
const isDone = (): true => true
