/*
 * Writes a day as the heading over its questions, with a word before it for today and yesterday.
 */
import { businessToday, daysBetween } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayMonth } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'

/** "Today · 5 March", "4 March"; a text that is no date as it stands. */
export function queryDate(bhasha: Bhasha, date: string, now: Date): string {
  const day = dayOf(date)
  if (!day) return date
  const dayMonth = formatDayMonth(bhasha.of(dateTexts), day)
  // The distance is the index: 0 is today, 1 yesterday. With 5 or -1 there is no name.
  const name = ['dq.today', 'dq.yesterday'][daysBetween(day, businessToday(now))]
  return name ? `${bhasha.configText(name)} · ${dayMonth}` : dayMonth
}
