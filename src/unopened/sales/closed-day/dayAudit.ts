/*
 * Turns the closing record and the sale entries of a day into two lines, the closing first. It
 * fetches nothing: texts and date formats are handed in, and the only outside influence is the
 * phone's time zone, which decides on which day an entry was written. The closing is raw JSON, so
 * its fields are tried one after another, while the entries are typed.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import { daysBetween, type IsoDay, phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { readDateTime } from '#core/time/readTime.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { Dates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { closedDayTexts } from './texts/index.ts'

/**
 * In order of preference: the first text that isn't blank wins.
 */
const NAMES = ['closed_by_name', 'created_by_name', 'updated_by_name', 'user_name']
/**
 * Tried in this order as well. A text that can't be read as a time is passed over, so a later
 * field can still give it.
 */
const TIMES = ['closed_at', 'updated_at', 'created_at']

/** One thing that is known of a day, and perhaps more about it. */
export interface AuditLine {
  readonly text: string
  readonly more?: string | undefined
}

interface Words {
  readonly t: TextsOf<typeof closedDayTexts>
  readonly dates: Dates
}

type Entry = Pick<DailySalesRecord, 'createdAt' | 'notes'>

/** Who closed a day, and which of its sales came late. */
export function dayAudit(
  words: Words,
  day: IsoDay,
  entries: readonly Entry[],
  closing: JsonObject | undefined,
): AuditLine[] {
  // A closing without fields would count as closed here; readClosedDay turns an empty record into
  // undefined before it gets this far.
  const { t } = words
  const notClosed = { text: t.notClosed, more: t.noClosingRecord }
  const added = entries.length > 0 ? entryLine(t, day, entries) : { text: t.noSaleEntry }
  return [closing ? closingLine(words, day, closing) : notClosed, added]
}

function closingLine({ t, dates: { date } }: Words, day: IsoDay, closing: JsonObject): AuditLine {
  // Null and numbers are dropped, so that trimming and reading times meet nothing but text.
  const texts = (keys: readonly string[]) =>
    keys.map((key) => closing[key]).filter((value) => typeof value === 'string')
  const name = texts(NAMES).find((text) => text.trim() !== '')
  const at = texts(TIMES).map(readDateTime).find(Boolean)
  return {
    text: name ? t.closedBy(name.trim()) : t.dayClosed(date(day, 'd MMM')),
    more: at && `${date(at, 'dd MMM')}, ${formatClock12h(at)}`,
  }
}

/**
 * Needs at least one entry, which dayAudit sees to: the maximum of an empty list would be
 * -Infinity.
 */
function entryLine(t: Words['t'], day: IsoDay, entries: readonly Entry[]): AuditLine {
  // By the phone's midnights: whoever writes at one in the morning is a day late.
  const lateness = entries.map(({ createdAt }) => (createdAt ? daysBetween(day, phoneToday(createdAt)) : 0))
  // An entry without a time counts as 0 days late, so it can't make the day look backdated.
  const latest = Math.max(...lateness)
  // The note must be on a late entry, though not necessarily on the latest one.
  const isExplained = entries.some(({ notes }, at) => lateness[at]! >= 1 && notes !== '')
  const late = isExplained ? t.backdatedExplained : t.backdated
  return { text: t.entriesAdded(entries.length), more: latest >= 1 ? late(latest) : undefined }
}
