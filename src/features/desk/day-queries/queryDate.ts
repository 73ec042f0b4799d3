/*
 * Puts a question's date into words, with today and yesterday named before the day itself.
 */
import { businessToday, daysBetween } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'

/** "Today · 5 March", "4 March"; a text that is no date as it stands. */
export function queryDate(bhasha: Bhasha, date: string, now: Date): string {
  const day = dayOf(date)
  if (!day) return date
  const today = businessToday(now)
  const label = formatDayLabel(bhasha.of(dateTexts), day, today)
  // The distance in days is the index: 0 is today, 1 yesterday. Other distances find no name and
  // leave the label alone.
  const name = ['dq.today', 'dq.yesterday'][daysBetween(day, today)]
  return name ? `${bhasha.configText(name)} · ${label}` : label
}
