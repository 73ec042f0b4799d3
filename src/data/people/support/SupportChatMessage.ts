import type { SupportAttachment } from './SupportAttachment.ts'

/** A line of the chat with an agent, or of what happens in the session. */
export interface SupportChatMessage {
  readonly id: number
  readonly fromAgent: boolean
  readonly sender: string
  readonly text: string
  readonly isSystem: boolean
  readonly attachments: readonly SupportAttachment[]
  /** The agent hasn't got it. It goes out when the line is back. */
  readonly isWaiting: boolean
}
