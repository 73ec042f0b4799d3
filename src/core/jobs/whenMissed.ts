interface Miss {
  /** Counts from 0, successful polls too. */
  readonly poll: number
  readonly isNotFound: boolean
  readonly failuresInRow: number
  /** How often the server has not known the job, in all. */
  readonly notFound: number
}

/** Says after each failed poll whether to go on. */
export type WhenMissed = (miss: Miss) => boolean

/** Sales: a job that is unknown in its first seconds may not be written yet. */
export const unlessLostFromSixthPoll: WhenMissed = ({ poll, isNotFound }) => !(poll >= 5 && isNotFound)

/** Purchases: only the time ends the wait. */
export const always: WhenMissed = () => true

/** Stock registers. */
export const unlessLostAfterFiveFailures: WhenMissed = ({ failuresInRow, isNotFound }) =>
  !(failuresInRow > 5 && isNotFound)

/** Stock scans. */
export const untilSixthNotFound: WhenMissed = ({ notFound }) => notFound < 6
