import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import type { GroupRosterData } from '#data/chat/chat/groupRoster.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface GroupDetailsInput {
  readonly group: ChatGroup
  /** What the opener calls the group; may be empty. */
  readonly title: string
  /** Writes to a member. Without it, as in a direct chat, nobody can be written to from here. */
  readonly onMessage?: (member: ChatGroupMember) => unknown
}

/** Who belongs to a group, what it is for, and how it looks. Answers whether something was changed. */
export const groupDetailsScreen = defineScreen<GroupDetailsInput, boolean>(() => import(`./V2GroupDetailsScreen.tsx`))

/** Lets assistant managers into a group, or out of it. Answers whether somebody was. */
export const groupAccessScreen = defineScreen<{ roster: GroupRosterData }, boolean>(
  () => import(`./V2GroupAccessScreen.tsx`),
)
