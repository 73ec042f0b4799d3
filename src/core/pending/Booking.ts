import type { JsonFields } from '../json/JsonFields.ts'
import type { ApiResponse } from '../server/ApiResponse.ts'
import type { Around } from './AlreadyWritten.ts'
import type { EntryId } from './EntryId.ts'

/** What is known of a try that has left the phone, and may still arrive. */
export interface SentTry<Before = readonly string[]> {
  readonly id: EntryId
  /** What `Booking.before` answered. Missing only in what an older version has left. */
  readonly before: Before | undefined
  /** By the server's time. */
  readonly since: Date
  /** The user id of whoever enters it. */
  readonly me: string | undefined
}

/**
 * How one kind of entry gets into the books, and is known there. What is sent, and what was there before, lie on the phone
 * as JSON: a `Map` would come back empty.
 */
export interface Booking<E, Before = readonly string[]> {
  /**
   * What the server has already that equals it: by that the entry is known later. undefined: nobody can say. Then nothing
   * is sent.
   */
  before(request: E): Promise<Before | undefined>
  /**
   * Whether it is there. undefined: nobody can say now. A text: only its user can tell, by this. To be left out where no
   * list shows it: then it can only go out again as it was, and counts by its id.
   */
  look?(request: E, sent: SentTry<Before>): Promise<boolean | string | undefined>
  /**
   * What the books have around its day, before each try: `AlreadyWritten` judges which of it may be the same, and asks. An
   * answer, or undefined: nobody can say, and nothing is sent. `first`: of what may have arrived already.
   */
  around?(request: E, first?: SentTry<Before>): Promise<Around | ApiResponse | undefined>
  /** Another question before each try, after `around`. An answer says why nothing is sent: `NOT_SAID`. */
  ask?(request: E, first?: SentTry<Before>): Promise<ApiResponse | undefined>
  send(request: E, id: EntryId, first: SentTry<Before>): Promise<ApiResponse>
  /** Of a request that was kept, where it is more than texts, numbers and lists of them. */
  read?(json: JsonFields): E
  /** It is there, whichever way that became known. */
  onSaved?(): void
}
