import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { GroupState } from './GroupState.ts'

/** Who has got and read one of the user's own messages. */
export const messageInfoScreen = defineScreen<{ message: ChatMessage; group: GroupState }>(
  () => import(`./MessageInfoScreen.tsx`),
)
