/*
 * Turns a day's closing record and sale entries into two lines, the closing first and the entries
 * second. Each has a text of its own when there is nothing to tell, so the list is never empty.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import { daysBetween, type IsoDay, phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { formatDate } from '#core/time/dateText.ts'
import { readDateTime } from '#core/time/readTime.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'

/**
 * The order is the preference: who closed the day comes before who created or updated the record.
 * TIMES works the same way.
 */
const NAMES = ['closed_by_name', 'created_by_name', 'updated_by_name', 'user_name']
const TIMES = ['closed_at', 'updated_at', 'created_at']

/** One thing that is known of a day, and perhaps more about it. */
export interface AuditLine {
  readonly text: string
  readonly more?: string | undefined
}

type Entry = Pick<DailySalesRecord, 'createdAt' | 'notes'>

/** Who closed a day, and which of its sales came late. */
export function dayAudit(day: IsoDay, entries: readonly Entry[], closing: JsonObject | undefined): AuditLine[] {
  const added = entries.length > 0 ? entryLine(day, entries) : { text: 'Koi sale entry nahi' }
  return [closing ? closingLine(day, closing) : NOT_CLOSED, added]
}

const NOT_CLOSED: AuditLine = { text: 'Din band nahi hua', more: 'day-closing record server par nahi' }

function closingLine(day: IsoDay, closing: JsonObject): AuditLine {
  // Keeps the order of the keys and drops what is missing, null or not a string.
  const texts = (keys: readonly string[]) =>
    keys.map((key) => closing[key]).filter((value) => typeof value === 'string')
  const name = texts(NAMES).find((text) => text.trim() !== '')
  // The first text that yields a time wins, so an unreadable closed_at gives way to updated_at.
  const at = texts(TIMES).map(readDateTime).find(Boolean)
  return {
    text: name ? `Closed by ${name.trim()}` : `Din band: ${formatDate(day, 'd MMM')}`,
    more: at && `${formatDate(at, 'dd MMM')}, ${formatClock12h(at)}`,
  }
}

function entryLine(day: IsoDay, entries: readonly Entry[]): AuditLine {
  // By the phone's midnights: whoever writes at one in the morning is a day late.
  const lateness = entries.map(({ createdAt }) => (createdAt ? daysBetween(day, phoneToday(createdAt)) : 0))
  // Needs at least one entry, which dayAudit sees to: Math.max of nothing is -Infinity. Entries
  // without a creation time count as 0 days late.
  const latest = Math.max(...lateness)
  // Only a note on a late entry counts. With lateness 0 and 2 and a note on the first alone, no
  // reason is reported.
  const isExplained = entries.some(({ notes }, at) => lateness[at]! >= 1 && notes !== '')
  const late = `Backdated ${latest} ${latest === 1 ? 'day' : 'days'}${isExplained ? ' · reason logged' : ''}`
  return {
    text: `${entries.length} sale ${entries.length === 1 ? 'entry' : 'entries'} added`,
    more: latest >= 1 ? late : undefined,
  }
}
