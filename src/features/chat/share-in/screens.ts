import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { SharedPayload } from '#data/chat/share-in/SharedPayload.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** To which group? `given up`: the user has closed the list himself. */
export const shareToScreen = defineScreen<{ payload: SharedPayload }, ChatGroup | 'given up'>(
  () => import(`./ShareToScreen.tsx`),
)
