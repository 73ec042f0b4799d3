import type { App } from '../App.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import type { Booking } from './Booking.ts'
import { Entry } from './Entry.ts'
import type { EntryPlace } from './KeptEntry.ts'

/** An entry that no form holds. Without a `place` it ends with the app. */
export function entryOf<E, Before = readonly string[]>(
  app: App,
  booking: Booking<E, Before>,
  place?: EntryPlace<E, Before>,
) {
  let request: E | undefined
  const entry = new Entry<E, Before>(app, {
    ...booking,
    form: 'none',
    // What is sent stands in no fields, so there is nothing to correct.
    typed: { read: () => ({}), bringBack: () => {}, isWhole: () => false },
    waits: false,
    day: 'none',
    request: () => request ?? ApiResponse.notSent(),
    ...(place && { place }),
  })
  const save = (next: E) => {
    request = next
    return entry.save()
  }
  return { entry, saving: entry.saving, save }
}
