import type { ReactNode } from 'react'

/** What the subject of a message draws in it. */
export interface BubblePieces {
  /** In place of the text. */
  readonly card?: ReactNode
  /** Above the card of a notice that names nobody: what it is. */
  readonly title?: string
  /** The card asks something, as a person does: it stands in a bubble, also when the desk has posted it. */
  readonly isQuestion?: boolean
  /** Above the text: what becomes of a paper. */
  readonly paper?: ReactNode
  /** In small letters below the text. */
  readonly note?: string | undefined
  /** Below a notice: what can be done about it. `CardButtons` puts them in a row. */
  readonly buttons?: ReactNode
  /** Under the bubble, in a group: what can be done about an answer. */
  readonly under?: ReactNode
}
