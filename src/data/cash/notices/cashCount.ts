/*
 * Turns the parameters of a cash count into a notice of two parts, a sentence and a line of notes.
 * Each parameter is checked first, and one that doesn't fit means no text at all.
 */
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { dotted, isWholeFrom, linesOf, type NoticeWords } from '#data/chat/notices/NoticeWords.ts'

/**
 * Both the notes that are accepted and the order in which they are listed.
 */
const NOTES = [500, 200, 100, 50, 20, 10]

/** Counted cash, note by note. Nothing unless the notes add up to the total. */
export function cashCountText(params: JsonObject, { configText }: NoticeWords): string | undefined {
  const { purpose, business_date: date, total_rupees: total, denominations } = params
  const what = purpose === 'day' ? configText('count.day') : purpose === 'night' && configText('count.night')
  // The date must equal its own parsed form, so other spellings of a day are refused.
  if (!what || !readIsoDay(date) || date !== readIsoDay(date) || !isWholeFrom(total, 0)) return undefined
  const sum = isJsonObject(denominations) ? sumOfNotes(denominations) : undefined
  if (sum !== total) return undefined
  // Follows the order of NOTES, whatever the order of the keys. A note counted as 0 is listed too.
  const counts = NOTES.filter((note) => note in (denominations as JsonObject))
  return linesOf(
    configText('count.message', { purpose: what, date: String(date), total }),
    dotted(...counts.map((note) => `₹${note} × ${(denominations as JsonObject)[note]}`)),
  )
}

function sumOfNotes(denominations: JsonObject): number | undefined {
  const notes = Object.entries(denominations)
  const isKnown = ([note, count]: [string, unknown]) =>
    NOTES.some((one) => `${one}` === note) && isWholeFrom(count, 0, 999_999)
  // One unknown note or bad count voids the whole sum instead of being left out. {"500": 2, "100":
  // 3} gives 1300.
  if (!notes.length || !notes.every(isKnown)) return undefined
  return notes.reduce((sum, [note, count]) => sum + Number(note) * (count as number), 0)
}
