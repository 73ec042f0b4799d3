import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { SharedIntoGroup } from '#features/chat/chat/screens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface OlderChat {
  readonly group: ChatGroup
  readonly shared?: SharedIntoGroup
}

/** A group in its oldest look. "left": the user doesn't belong to it any more. */
export const chatGroupScreen = defineScreen<OlderChat, 'left'>(() => import(`./ChatGroupScreen.tsx`))

/** A group in which photos of slips are sent, and the accounts answer with cards. */
export const recordGroupScreen = defineScreen<{ readonly group: ChatGroup }>(() => import(`./RecordGroupScreen.tsx`))

export interface OlderChats {
  /** Opened as soon as the list has it. */
  readonly openGroupId?: string
}

/** The oldest list of chats, as a page. */
export const chatGroupsScreen = defineScreen<OlderChats>(() => import(`./ChatGroupsScreen.tsx`))

/** The same inside a navigation. Whoever has one chat only sees that in its place. */
export const ChatGroups = definePiece<OlderChats>(() => import(`./ChatGroups.tsx`))

export interface SearchedGroup {
  readonly groupId: string
  readonly groupName: string
}

/** Answers the message that was chosen. */
export const chatSearchScreen = defineScreen<SearchedGroup, ChatMessage>(() => import(`./ChatSearchScreen.tsx`))
