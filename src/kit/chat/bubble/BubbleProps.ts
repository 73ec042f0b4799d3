import type { FunctionComponent, ReactNode } from 'react'
import type { AppConfig } from '#core/config/AppConfig.ts'
import type { ChatAttachment } from '#data/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import type { ChatMessageStatus } from '#data/chat/ChatMessageStatus.ts'

/** What other subjects draw in messages of theirs. What is missing takes no room. */
export interface BubbleSlots {
  /** Under a paper whose money is held. */
  readonly HeldPurchase?: FunctionComponent<{ message: ChatMessage }>
  readonly isHeldPurchase?: (message: ChatMessage, config: AppConfig) => boolean
  /** A question of the desk; it takes the place of the text. */
  readonly SourceQuestion?: FunctionComponent<{ message: ChatMessage }>
  readonly isSourceQuestion?: (message: ChatMessage) => boolean
  readonly CashCountCard?: FunctionComponent<{ message: ChatMessage }>
  readonly isCashCount?: (message: ChatMessage) => boolean
  readonly ReportAction?: FunctionComponent<{ message: ChatMessage }>
}

export interface V2BubbleProps {
  message: ChatMessage
  /** Whoever reads; "" for nobody. */
  myUserId: string
  /** How many have got and read it. */
  receipt?: ChatMessageStatus | undefined
  /** What it answers: a `BubbleQuote`. */
  quote?: ReactNode
  /** They stand elsewhere, in an album. */
  hideAttachments?: boolean
  slots?: BubbleSlots
  /** The role of whoever reads, in lower case. */
  role?: string
  /** The photo's place among the message's photos, from 0. */
  onPhotoTap?: (message: ChatMessage, at: number) => void
  /** Unless given, the phone opens the file. */
  onOpenFile?: ((attachment: ChatAttachment) => void) | undefined
  onRetry?: (message: ChatMessage) => void
  onRemove?: (message: ChatMessage) => void
  onTickTap?: (() => void) | undefined
  onSorterAction?: ((message: ChatMessage, action: string, mediaId: string) => void) | undefined
  /** There is somewhere to send a page of the register. */
  canRegister?: boolean
  /** What was to be sorted has been. */
  actionTaken?: boolean
  onEnterBill?: ((message: ChatMessage, date: string | undefined) => void) | undefined
  onOpenApproval?: ((recordId: string) => void) | undefined
}

/** Written here, or not yet known to the server, which alone says who the sender is. */
export function isMine({ sendState, seq, senderId }: ChatMessage, myUserId: string): boolean {
  return (sendState !== 'sent' && seq === 0) || (myUserId !== '' && (senderId ?? '') === myUserId)
}

/** Posted by the server or the desk, without a person behind it. */
export function isSystemCard({ sendState, seq, kind, senderId }: ChatMessage): boolean {
  return (sendState === 'sent' || seq !== 0) && (kind === 'system' || !senderId)
}
