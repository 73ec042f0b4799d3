import type { App } from '#core/App.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { BubblePieces } from '#kit/chat/bubble/BubblePieces.ts'
import type { OpenGroup } from './OpenGroup.ts'

/**
 * What a subject draws in a message of this group; nothing when the message isn't whole, and its text stands alone. It
 * is called while the message is drawn, and again when what it read of the group has changed.
 */
export type DrawInMessage = (message: ChatMessage, group: OpenGroup, app: App) => BubblePieces | false | undefined

/**
 * The default export of a file `features/money/cash/cash.cards.tsx`, which the chat finds by its name: by the keys of notices.
 * These files load with every group. A card that few groups need is a piece (`definePiece`), and loads when it is seen.
 */
export type MessageCards = Readonly<Record<string, DrawInMessage>>

export interface CardsFile {
  readonly default?: MessageCards
  /** For messages without a key. Each one that is drawn is asked, so the cheap tests come first. */
  readonly inAnyMessage?: DrawInMessage
}
