import type { Clock } from '#platform/clock/Clock.ts'
import type { ApiResponse } from '../server/ApiResponse.ts'

/**
 * An entry that the server has already, mostly a colleague's, and that equals the one about to be saved. The user is
 * shown its fields, and says whether he means the same. An "ownDeposit" is his own, and still waits for approval.
 */
export interface EqualEntry {
  readonly id: string
  readonly kind: 'payment' | 'expense' | 'cashExpense' | 'deposit' | 'ownDeposit' | 'bankEntry' | 'bill'
  /** In rupees. */
  readonly amount: number
  readonly details?: readonly (string | undefined)[]
  readonly at?: Date | undefined
}

/** Asks the user whether his entry is another one: nobody else can know. undefined: he hasn't said. */
export type IsAnother = (equal: EqualEntry) => Promise<boolean | undefined>

const LOOK_MS = 5000

/** An entry without an author isn't taken for a colleague's: it may be the user's own. */
export const isColleagues = (by: string | undefined, me: string | undefined): boolean => Boolean(by) && by !== me

/**
 * For a list that is read only to find a colleague's equal entry. After `LOOK_MS` the user's entry goes out without it:
 * on a bad line it would wait too long.
 */
export const soonOrNever = <T>(clock: Clock, list: Promise<ApiResponse<T>>): Promise<T | undefined> =>
  Promise.race([list.then(({ data }) => data), clock.wait(LOOK_MS).then(() => undefined)])
