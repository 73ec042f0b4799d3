import type { LookName } from '#kit/theme/LookName.ts'

export interface SheetShape {
  /** Of all that stands on it. */
  readonly look?: LookName
  /** Shares of the screen's height, rising: 0.5, 0.85, 0.95. The sheet opens at `start` and moves between them. */
  readonly heights?: readonly number[]
  /** Which of `heights` it opens at: the first unless given. */
  readonly start?: number
  /** The most that it takes of the screen's height: 0.85 unless given. */
  readonly maxHeight?: number
  /** 640 unless given. */
  readonly maxWidth?: number
  /** As in CSS, in place of "14px 16px 18px". */
  readonly padding?: string
  /** False: neither the back gesture nor a tap outside closes it. "back": only the gesture does, not a stray tap. */
  readonly dismissable?: boolean | 'back'
  /** It dims what lies below by itself. */
  readonly hasOwnDimming?: boolean
  readonly testId?: string
  /** Read aloud when it opens; without it the sheet's first heading is. */
  readonly label?: string
}
