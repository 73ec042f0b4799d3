import { daysBetween, phoneToday } from '#core/time/businessDay.ts'
import type { dateTexts } from './dates/texts/index.ts'
import type { TextsOf } from './texts.ts'

type DateTexts = TextsOf<typeof dateTexts>

/** Monday first. */
export const weekdayNames = (t: DateTexts) =>
  [t.monday, t.tuesday, t.wednesday, t.thursday, t.friday, t.saturday, t.sunday] as const

export const monthNames = (t: DateTexts) =>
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

/** Today, yesterday, or weekday and date, by the phone's own calendar; the year only when it is another one. */
export function dayLabel(t: DateTexts, moment: Date, now: Date): string {
  const daysAgo = daysBetween(phoneToday(moment), phoneToday(now))
  if (daysAgo === 0) return t.today
  if (daysAgo === 1) return t.yesterday
  const day = `${weekdayNames(t)[(moment.getDay() + 6) % 7]}, ${moment.getDate()} ${monthNames(t)[moment.getMonth()]}`
  return moment.getFullYear() === now.getFullYear() ? day : `${day} ${moment.getFullYear()}`
}
