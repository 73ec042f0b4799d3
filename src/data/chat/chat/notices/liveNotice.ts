import type { ChatMessage } from '../ChatMessage.ts'

/** Only the server posts these. What a person writes never passes for one, whatever it says about itself. */
export const isLiveNotice = (message: ChatMessage): boolean =>
  message.kind === 'system' && message.seq > 0 && !message.hidden && message.sendState === 'sent' && !message.senderId
