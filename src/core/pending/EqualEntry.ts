import type { Clock } from '#platform/clock/Clock.ts'
import { ApiResponse } from '../server/ApiResponse.ts'

/** What a colleague has entered, with whatever helps to tell it from another one. */
export interface EqualEntry {
  readonly id: string
  readonly kind: 'payment' | 'expense' | 'deposit' | 'bankEntry' | 'bill' | 'sale'
  /** In rupees. */
  readonly amount: number
  readonly details?: readonly (string | undefined)[]
  readonly at?: Date | undefined
}

/** Only the user knows whether his is another one. undefined: he hasn't said. */
export type IsAnother = (equal: EqualEntry) => Promise<boolean | undefined>

/** He means what a colleague has entered: nothing was sent, and nothing has failed. */
export const SAME_ENTRY = 'same_entry'

const LOOK_MS = 5000

/** Why an entry doesn't go out: it equals a colleague's, and he hasn't said that it is another one. */
export async function unlessAnother(equal: EqualEntry | undefined, isAnother: IsAnother | undefined) {
  const isWanted = !equal || !isAnother || (await isAnother(equal))
  return isWanted ? undefined : ApiResponse.notSent(SAME_ENTRY)
}

/** A list that is read for this question alone: on a bad line no entry waits for it. */
export const soonOrNever = <T>(clock: Clock, list: Promise<ApiResponse<T>>): Promise<T | undefined> =>
  Promise.race([list.then(({ data }) => data), clock.wait(LOOK_MS).then(() => undefined)])
