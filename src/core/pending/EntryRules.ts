import type { JsonFields, JsonObject } from '../json/JsonFields.ts'
import type { ApiResponse } from '../server/ApiResponse.ts'
import type { WrittenEntry } from './AlreadyWritten.ts'
import type { Booking } from './Booking.ts'
import type { DayRules, FormDay } from './FormDay.ts'
import type { EntryPlace } from './KeptEntry.ts'
import type { KeptPhoto } from './KeptPhoto.ts'
import type { OlderEntry } from './olderEntries.ts'

/** What is entered in a form. `typedIn` makes it of plain fields. */
export interface TypedFields {
  /** Observed. It is called at once, so it may ask nothing of the entry. */
  read(): JsonObject
  /** `photos`: those of `photosIn` that the phone still has. `isInDoubt`: it must come back word for word. */
  bringBack(typed: JsonFields, photos: readonly KeptPhoto[], isInDoubt: boolean): void
  /** The paths of its photos: they stay on the phone as long as it does. */
  photosIn?(typed: JsonFields): readonly string[]
  /** Whether `bringBack` can bring back all of it. Else it can't be corrected, and its user is asked before he leaves. */
  isWhole?(): boolean
}

export interface EntryRules<E, Before = readonly string[]> extends Booking<E, Before> {
  /** Its name on the phone; parts are joined by "|". 'none': it ends with the app. */
  readonly form: string
  readonly typed: TypedFields
  /**
   * Whether what is half typed is there again for a day. A function: whether this form may begin with that one. What no form
   * would begin with, such as the choice of a supplier alone, doesn't fix the day of the entry.
   */
  readonly waits: boolean | ((typed: JsonFields) => boolean)
  /**
   * Its user is offered the same again, such as what was read from a page: whoever gives up a correction of it finds it in
   * doubt. Else it is forgotten with its form.
   */
  readonly isOffered?: boolean
  readonly day: 'none' | DayRules
  /** Whether the day is fixed by what is entered, where `waits` doesn't say it: a form may be left open with choices alone. */
  begins?(typed: JsonFields): boolean
  /**
   * What to send. An answer says why nothing can be sent. `wasSent`: it is made anew for an entry that has left already,
   * and nobody may be asked.
   */
  request(day: FormDay, wasSent: boolean): E | ApiResponse | Promise<E | ApiResponse>
  /**
   * Where the books may have a part of it: takes that out of the fields, and its user goes on with the rest. Without it
   * they have all or nothing.
   */
  takeOut?(same: readonly WrittenEntry[]): void
  /** Where versions before have left it. */
  readonly older?: readonly OlderEntry<E>[]
  /** For a form that keeps its own drafts. It hands over what lay there by `goOn`. */
  readonly place?: EntryPlace<E, Before>
}
