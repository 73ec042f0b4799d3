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

/** What may have arrived stays until its end is known, unless its user has called it the same as what is there. */
function isExpired({ savedAt, before, isInDoubt, tries, there }: JsonObject, now: Date): boolean {
  const wasSent = isInDoubt || before !== undefined || (!there && Array.isArray(tries) && tries.length > 0)
  return !wasSent && wholeHoursSince(new Date(String(savedAt)), now) >= HOURS_KEPT
}
