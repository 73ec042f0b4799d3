import type { ReactNode } from 'react'
import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { ChatMessageStatus } from '#data/chat/chat/ChatMessageStatus.ts'
import type { BubblePieces } from './BubblePieces.ts'

export interface V2BubbleProps {
  message: ChatMessage
  /** Whoever reads; "" for nobody. */
  myUserId: string
  /** How many have got and read it. */
  receipt?: ChatMessageStatus | undefined
  /** What it answers: a `BubbleQuote`. */
  quote?: ReactNode
  /** They stand in an album, which also tells how far all of it has come. */
  hideAttachments?: boolean
  /** What its subject draws in it. */
  pieces?: BubblePieces
  /** The photo's place among the message's photos, from 0. */
  onPhotoTap?: (message: ChatMessage, at: number) => void
  /** Unless given, the phone opens the file. */
  onOpenFile?: ((attachment: ChatAttachment) => void) | undefined
  onRetry?: (message: ChatMessage) => void
  onRemove?: (message: ChatMessage) => void
  onTickTap?: (() => void) | undefined
}

/** Written here, or not yet known to the server, which alone says who the sender is. */
export function isMine({ sendState, seq, senderId }: ChatMessage, myUserId: string): boolean {
  return (sendState !== 'sent' && seq === 0) || (myUserId !== '' && (senderId ?? '') === myUserId)
}

/** Posted by the server or the desk, without a person behind it. */
export function isSystemCard({ sendState, seq, kind, senderId }: ChatMessage): boolean {
  return (sendState === 'sent' || seq !== 0) && (kind === 'system' || !senderId)
}
