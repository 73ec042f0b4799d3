import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface NewChatInput {
  /** People are added to this group, and no chat is begun. */
  readonly addToGroupId?: string
  readonly addToGroupName?: string
}

/** Begins a chat with somebody, or makes a group. Answers the group's id. */
export const newChatSheet = defineScreen<NewChatInput, string>(() => import(`./NewChatSheet.tsx`))

export interface OlderGroupInfo {
  readonly group: ChatGroup
  /** What the opener calls it. */
  readonly title: string
}

/**
 * Who belongs to a group, and the way out of it. Answers whether something was changed; "left": whoever has opened it
 * closes the chat, which isn't the user's any more.
 */
export const chatGroupInfoScreen = defineScreen<OlderGroupInfo, boolean | 'left'>(
  () => import(`./ChatGroupInfoScreen.tsx`),
)
