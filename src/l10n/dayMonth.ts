/*
 * Writes an ISO day as day and month name, adding the year only where it differs from today's.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import type { dateTexts } from './dates/texts/index.ts'
import { monthNames } from './dayLabel.ts'
import type { TextsOf } from './texts.ts'

type DateTexts = TextsOf<typeof dateTexts>

/** "5 March" */
export function formatDayMonth(t: DateTexts, day: IsoDay): string {
  // "2026-03-05" splits into year, "03" and "05"; Number drops the leading zeros, and index 3 - 1
  // gives March.
  const [, month, date] = day.split('-')
  return `${Number(date)} ${monthNames(t)[Number(month) - 1]}`
}

/** "5 March 2026" */
export const formatDayMonthYear = (t: DateTexts, day: IsoDay): string =>
  `${formatDayMonth(t, day)} ${Number(day.split('-')[0])}`

/** The year only when it is another one than today's. */
export const formatDayLabel = (t: DateTexts, day: IsoDay, today: IsoDay): string =>
  day.slice(0, 4) === today.slice(0, 4) ? formatDayMonth(t, day) : formatDayMonthYear(t, day)
