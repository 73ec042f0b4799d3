import type { App } from '../App.ts'
import { JsonFields, type JsonObject } from '../json/JsonFields.ts'
import { DraftBox, wholeHoursSince } from './DraftBox.ts'

const HOURS_KEPT = 24

/** What is entered in forms. Whichever is opened clears the box of all, with their photos. */
export const typedForms = (app: App) =>
  new DraftBox<JsonObject>(app, 'typed_forms', {
    read: ({ json }) => json,
    expired: isExpired,
    files: (record) => new JsonFields(record).texts('photos'),
  })

/**
 * What may have arrived stays until its end is known. What was being corrected goes like all that is half typed: the next
 * one would be typed over it, and get its day.
 */
const isExpired = ({ savedAt, before, isInDoubt }: JsonObject, now: Date): boolean =>
  !isInDoubt && before === undefined && wholeHoursSince(new Date(String(savedAt)), now) >= HOURS_KEPT
