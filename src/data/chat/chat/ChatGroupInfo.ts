/*
 * Turns the JSON of a group's details into the plain values that its page shows, its members and
 * picture among them. Both exported record types of the group and its members are the return types
 * of their readers, so a field added to a reader is in the type too. Absent texts fall back to a
 * fixed value instead of failing.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { readChatGroupWorkspace } from './ChatGroup.ts'

/** A group as its details page shows it. */
export type ChatGroupInfo = Readonly<ReturnType<typeof readChatGroupInfo>>

export function readChatGroupInfo(info: JsonFields) {
  // Read ahead of the rest because it also decides `canChangeAvatar`: a "dm" never has it, even
  // with `can_change_avatar` set.
  const kind = info.anyText('kind') ?? 'shop'
  // Its revision is only the second choice for `avatarRevision`: `avatar_revision` 7 beats a 3 in
  // here, and without either it is 0.
  const avatar = readChatGroupAvatar(info)
  return {
    id: info.anyText('id') ?? '',
    name: info.anyText('name') ?? '',
    /** As in `ChatGroup`. */
    kind,
    shopName: info.anyText('shop_name') ?? '',
    createdBy: info.anyText('created_by') ?? '',
    createdAt: info.anyDateTime('created_at'),
    muted: info.isTrue('muted'),
    canManage: info.isTrue('can_manage'),
    members: info.list('members', readChatGroupMember, 'skip'),
    operationalProfile: info.anyText('operational_profile') ?? '',
    workspace: info.object('workspace', readChatGroupWorkspace, 'skip'),
    avatar,
    avatarRevision: info.anyWhole('avatar_revision') ?? avatar?.revision ?? 0,
    canChangeAvatar: info.isTrue('can_change_avatar') && kind !== 'dm',
  }
}

export type ChatGroupAvatar = Readonly<{ url: string; revision: number }>

export function readChatGroupAvatar(info: JsonFields): ChatGroupAvatar | undefined {
  const avatar = info.object('avatar', ({ json }) => json, 'skip')
  const { url, revision } = avatar ?? {}
  if (typeof url !== 'string' || !url) return undefined
  // 3.7 becomes 3, and the text "3" becomes 0.
  return { url, revision: typeof revision === 'number' ? Math.trunc(revision) : 0 }
}

/** A member, as the details of a group list him. */
export type ChatGroupMember = Readonly<ReturnType<typeof readChatGroupMember>>

export const readChatGroupMember = (member: JsonFields) => ({
  userId: member.anyText('user_id') ?? '',
  name: (member.anyText('name') ?? '').trim(),
  role: member.anyText('role') ?? '',
  /** "auto": a member by the shop's own rule. Anything else: added by hand. */
  source: member.anyText('source') ?? 'auto',
  isMe: member.isTrue('is_me'),
})
