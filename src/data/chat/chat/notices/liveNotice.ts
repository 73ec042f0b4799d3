import type { ChatMessage } from '../ChatMessage.ts'

/** What a person writes has a sender, whatever else it says about itself. */
export const isByServer = ({ seq, hidden, sendState, senderId }: ChatMessage): boolean =>
  seq > 0 && !hidden && sendState === 'sent' && !senderId

/** Only the server posts these. */
export const isLiveNotice = (message: ChatMessage): boolean => message.kind === 'system' && isByServer(message)
