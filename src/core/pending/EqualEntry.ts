import type { Clock } from '#platform/clock/Clock.ts'
import type { ApiResponse } from '../server/ApiResponse.ts'

/** What is entered already, mostly by a colleague, with whatever helps to tell it from another one. */
export interface EqualEntry {
  readonly id: string
  readonly kind: 'payment' | 'expense' | 'cashExpense' | 'deposit' | 'bankEntry' | 'bill' | 'sale'
  /** In rupees. */
  readonly amount: number
  readonly details?: readonly (string | undefined)[]
  readonly at?: Date | undefined
}

/** Only the user knows whether his is another one. undefined: he hasn't said. */
export type IsAnother = (equal: EqualEntry) => Promise<boolean | undefined>

const LOOK_MS = 5000

/** Where the server doesn't tell by whom an entry is, it may be one's own. */
export const isColleagues = (by: string | undefined, me: string | undefined): boolean => Boolean(by) && by !== me

/** A list that is read for this question alone: on a bad line no entry waits for it. */
export const soonOrNever = <T>(clock: Clock, list: Promise<ApiResponse<T>>): Promise<T | undefined> =>
  Promise.race([list.then(({ data }) => data), clock.wait(LOOK_MS).then(() => undefined)])
