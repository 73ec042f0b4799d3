import type { JsonFields } from '#core/json/JsonFields.ts'
import { readChatGroupWorkspace } from './ChatGroup.ts'

/** A group as its details page shows it. */
export type ChatGroupInfo = Readonly<ReturnType<typeof readChatGroupInfo>>

export function readChatGroupInfo(info: JsonFields) {
  const kind = info.text('kind') ?? 'shop'
  const avatar = readChatGroupAvatar(info)
  return {
    id: info.text('id') ?? '',
    name: info.text('name') ?? '',
    /** As in `ChatGroup`. */
    kind,
    shopName: info.text('shop_name') ?? '',
    createdBy: info.text('created_by') ?? '',
    createdAt: info.anyDateTime('created_at'),
    muted: info.flag('muted') ?? false,
    canManage: info.flag('can_manage') ?? false,
    members: info.list('members', readChatGroupMember, 'skip'),
    operationalProfile: info.text('operational_profile') ?? '',
    workspace: info.object('workspace', readChatGroupWorkspace, 'skip'),
    avatar,
    avatarRevision: info.wholeNumber('avatar_revision') ?? avatar?.revision ?? 0,
    canChangeAvatar: info.isTrue('can_change_avatar') && kind !== 'dm',
  }
}

export type ChatGroupAvatar = Readonly<{ url: string; revision: number }>

export function readChatGroupAvatar(info: JsonFields): ChatGroupAvatar | undefined {
  const avatar = info.object('avatar', ({ json }) => json, 'skip')
  const { url, revision } = avatar ?? {}
  if (typeof url !== 'string' || !url) return undefined
  return { url, revision: typeof revision === 'number' ? Math.trunc(revision) : 0 }
}

/** A member, as the details of a group list him. */
export type ChatGroupMember = Readonly<ReturnType<typeof readChatGroupMember>>

export const readChatGroupMember = (member: JsonFields) => ({
  userId: member.text('user_id') ?? '',
  name: (member.text('name') ?? '').trim(),
  role: member.text('role') ?? '',
  /** "auto": a member by the shop's own rule. Anything else: added by hand. */
  source: member.text('source') ?? 'auto',
  isMe: member.flag('is_me') ?? false,
})
