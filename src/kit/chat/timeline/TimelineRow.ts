import type { ReactNode } from 'react'

/** One thing in the list. Its key finds it again, wherever it stands by then. */
export interface V2SuchiTukda {
  readonly key: string
  readonly child: ReactNode
  /** By which it is put in order among the messages. */
  readonly samay?: Date
}

/**
 * A message or an album, with all that stands before it. They move together: cards put between messages as rows of
 * their own would push the page away under the finger.
 */
export interface TimelineRow {
  readonly key: string
  readonly before: readonly V2SuchiTukda[]
  readonly main: V2SuchiTukda
  /** The day that the chip at the top names. */
  readonly at?: Date
}

export const holdsPiece = (row: TimelineRow, key: string): boolean =>
  row.key === key || row.main.key === key || row.before.some((piece) => piece.key === key)

/** The list keeps its place only when rows come purely in front or purely behind, so both take two steps. */
export function nextStep(shown: readonly TimelineRow[], wanted: readonly TimelineRow[]) {
  const first = shown[0]
  const inFront = first ? wanted.findIndex(({ key }) => key === first.key) : -1
  if (inFront <= 0) return { rows: wanted, shift: false }
  const isSameBehind = wanted.length - inFront === shown.length && wanted.at(-1)?.key === shown.at(-1)?.key
  return { rows: isSameBehind ? wanted : [...wanted.slice(0, inFront), ...shown], shift: true }
}
