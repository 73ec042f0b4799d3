/*
 * Writes a chat notice about counted cash from the server's params, and gives undefined rather
 * than a text with a purpose, day or sum that doesn't hold.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import { groupIndian } from '#core/money/rupees.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { dotted, linesOf, type NoticeWords } from '#data/chat/chat/notices/NoticeWords.ts'
import { readCountedNotes, rupeesOf } from '../count/CountedNotes.ts'

/** Counted cash, note by note; undefined unless the notes add up to the total. */
export function cashCountText(params: JsonObject, { configText, dayOf }: NoticeWords): string | undefined {
  const { purpose, business_date: date, total_rupees: total, denominations } = params
  const what = purpose === 'day' ? configText('count.day') : purpose === 'night' && configText('count.night')
  const day = readIsoDay(date) === date && dayOf(date)
  if (!what || !day) return undefined
  const notes = readCountedNotes(denominations)
  // Compared with `===`, so the total must be a number: two notes of 500 and three of 100 match
  // 1300, but not '1300'.
  if (!notes?.size || rupeesOf(notes) !== total) return undefined
  return linesOf(
    configText('count.message', { purpose: what, date: day, total: groupIndian(String(total)) }),
    dotted(...[...notes].map(([note, count]) => `₹${note} × ${count}`)),
  )
}
