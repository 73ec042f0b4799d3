import { isUuid } from '#core/ids/uuid.ts'
import type { ChatMessage } from '../ChatMessage.ts'

/** Only the server posts these. What a person writes never passes for one, whatever it says about itself. */
export const isLiveNotice = (message: ChatMessage): boolean =>
  message.kind === 'system' && message.seq > 0 && !message.hidden && message.sendState === 'sent' && !message.senderId

export const isSha256 = (value: unknown): value is string => typeof value === 'string' && /^[0-9a-f]{64}$/.test(value)

export const areUuids = (...values: readonly unknown[]): boolean => values.every(isUuid)
