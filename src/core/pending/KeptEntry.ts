import { isJsonObject, type JsonFields, type JsonObject, type Read } from '../json/JsonFields.ts'
import { eveningOf, readIsoDay } from '../time/businessDay.ts'
import type { SentTry } from './Booking.ts'
import { type EntryId, keptEntryId } from './EntryId.ts'
import type { KeptDay } from './FormDay.ts'

/** One try, with what stood in the form. */
export interface EntryTry<E, Before> extends Omit<SentTry<Before>, 'id' | 'me'> {
  readonly typed: JsonObject
  readonly day: KeptDay
  /** Missing only in what an older version has left: it is made of the fields then. */
  readonly request: E | undefined
}

/** An entry as it lies on the phone. As JSON it is read by `readKeptEntry`. */
export interface KeptEntry<E, Before> {
  readonly id: EntryId
  readonly typed: JsonObject
  readonly day: KeptDay
  /** All that may still arrive, the oldest first. */
  readonly tries: readonly EntryTry<E, Before>[]
  /** Its fields are locked. Else it is half typed, or being corrected. */
  readonly isInDoubt: boolean
  /** Ids of what he has called the same. It lies here for a day, and comes back only when he wants it written after all. */
  readonly there?: readonly string[] | undefined
  /** By the phone's clock. */
  readonly savedAt: Date
}

/** What a form with a `place` hands over of it. */
export type LyingEntry<E, Before> = Pick<KeptEntry<E, Before>, 'id' | 'isInDoubt' | 'tries'> &
  Partial<Pick<KeptEntry<E, Before>, 'day' | 'savedAt'>>

/** Where an entry lies. A form that keeps its own drafts has one of its own. */
export interface EntryPlace<E, Before> {
  /** Names the lock, too: what has the same key is sent one after the other. */
  readonly key: string
  /** undefined: the entry with that id is over. Half-typed ones aren't written here: that is the form's own work. */
  write(kept: KeptEntry<E, Before> | undefined, id: EntryId): Promise<void>
  /** Of what lies there: another window may have ended it. */
  idThere(): Promise<EntryId | undefined>
  /** He says that the books have it already, as these ids. Without this it is over. */
  putAside?(there: readonly string[]): Promise<void>
}

export function readKeptEntry<E, Before>(json: JsonFields, read: Read<E> = asItIs): KeptEntry<E, Before> {
  const typed = json.object('typed', asItIs<JsonObject>) ?? {}
  const savedAt = json.required('dateTime', 'savedAt')
  const id = keptEntryId(json.required('text', 'id'))
  const before = json.value('before')
  // The version before kept one try at most, and of that no request.
  if (json.value('tries') === undefined) {
    const day = olderDay(typed, savedAt)
    const sent = { typed, day, request: undefined, before: idsIn(before) as Before, since: savedAt }
    return { id, typed, day, tries: before === undefined ? [] : [sent], isInDoubt: before !== undefined, savedAt }
  }
  const readTry = (one: JsonFields): EntryTry<E, Before> => ({
    typed: one.object('typed', asItIs<JsonObject>) ?? {},
    day: one.object('day', readKeptDay) ?? {},
    request: one.object('request', read),
    before: one.value('before') as Before | undefined,
    since: one.required('dateTime', 'since'),
  })
  return {
    id,
    typed,
    day: json.object('day', readKeptDay) ?? {},
    tries: json.list('tries', readTry),
    isInDoubt: json.isTrue('isInDoubt'),
    there: json.value('there') === undefined ? undefined : json.texts('there'),
    savedAt,
  }
}

function asItIs<T>({ json }: JsonFields): T {
  return json as T
}

const readKeptDay = (json: JsonFields): KeptDay => ({
  begun: json.dateTime('begun'),
  chosen: readIsoDay(json.value('chosen')),
  daysBack: json.integer('daysBack'),
})

/** Older versions kept the day among what was typed, whether it was chosen or that of the opening. */
export function olderDay({ day }: JsonObject, savedAt: Date): KeptDay {
  const kept = readIsoDay(day)
  return { begun: savedAt, chosen: kept === eveningOf(savedAt) ? undefined : kept }
}

/** Older versions kept whole lists of what the server had. */
export function idsIn(before: unknown): unknown {
  const ids = Array.isArray(before) ? before.map((one) => (isJsonObject(one) ? one.id : undefined)) : []
  return ids.length > 0 && ids.every((id) => typeof id === 'string') ? ids : before
}
