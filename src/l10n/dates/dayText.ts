import { daysBetween, type IsoDay, mondayOf, phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { TextsOf } from '../texts.ts'
import type { dateTexts } from './texts/index.ts'

type DateTexts = TextsOf<typeof dateTexts>

/** How a day is told: "5 March". A clock is told by `formatClock12h`. */
export function formatDayMonth(t: DateTexts, day: IsoDay): string {
  const [, month, date] = day.split('-')
  return `${Number(date)} ${monthName(t, Number(month))}`
}

/** "5 March 2026" */
export const formatDayMonthYear = (t: DateTexts, day: IsoDay): string =>
  `${formatDayMonth(t, day)} ${Number(day.split('-')[0])}`

/** The year only when it is another one than today's. */
export const formatDayLabel = (t: DateTexts, day: IsoDay, today: IsoDay): string =>
  day.slice(0, 4) === today.slice(0, 4) ? formatDayMonth(t, day) : formatDayMonthYear(t, day)

/** Today, yesterday, or weekday and date, by the phone's own calendar. */
export function dayLabel(t: DateTexts, moment: Date, now: Date): string {
  const [day, today] = [phoneToday(moment), phoneToday(now)]
  const weekday = weekdayNames(t)[(moment.getDay() + 6) % 7]
  return nearDay(t, day, today) ?? `${weekday}, ${formatDayLabel(t, day, today)}`
}

/** "Friday, 1 January" */
export function formatWeekday(t: DateTexts, day: IsoDay): string {
  const weekday = weekdayNames(t)[daysBetween(mondayOf(day), day)]
  return `${weekday}, ${formatDayMonth(t, day)}`
}

/** "5/3/2026": where a page writes its days as papers do. */
export const formatPaperDay = (day: Date | IsoDay): string => formatDate(day, 'd/M/yyyy')

/** "Today" and "Yesterday"; nothing for any other day. */
export const nearDay = (t: DateTexts, day: IsoDay, today: IsoDay): string | undefined =>
  [t.today, t.yesterday][daysBetween(day, today)]

/** "6:38 PM" of today, "yesterday 6:38 PM", "Monday, 5 January 6:38 PM". */
export function momentWithinSentence(t: DateTexts, moment: Date, now: Date): string {
  const daysAgo = daysBetween(phoneToday(moment), phoneToday(now))
  const day = ['', t.yesterdayWithinSentence][daysAgo] ?? dayLabel(t, moment, now)
  return `${day} ${formatClock12h(moment)}`.trim()
}

/** Monday first. */
const weekdayNames = (t: DateTexts) =>
  [t.monday, t.tuesday, t.wednesday, t.thursday, t.friday, t.saturday, t.sunday] as const

/** January is 1. */
export const monthName = (t: DateTexts, month: number): string => monthNames(t)[month - 1]!

const monthNames = (t: DateTexts) =>
  [
    t.january,
    t.february,
    t.march,
    t.april,
    t.may,
    t.june,
    t.july,
    t.august,
    t.september,
    t.october,
    t.november,
    t.december,
  ] as const

/** "Today", "Yesterday", "3 days ago", by the phone's own calendar. */
export function relativeDayText(t: DateTexts, moment: Date, now: Date): string {
  const days = Math.max(0, daysBetween(phoneToday(moment), phoneToday(now)))
  return [t.today, t.yesterday][days] ?? t.daysAgo(days)
}
