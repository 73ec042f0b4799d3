import { addDays, type DayRange, daysBetween, firstOfMonth, type IsoDay, mondayOf } from '#core/time/businessDay.ts'

/** The days that a word means. Weeks begin on Monday. undefined: nobody knows the word. */
export function matrixDays(period: string, today: IsoDay): DayRange | undefined {
  const monday = mondayOf(today)
  const first = firstOfMonth(today)
  const monthBefore = addDays(first, -1)
  const periods: Readonly<Record<string, DayRange>> = {
    today: { from: today, to: today },
    yesterday: { from: addDays(today, -1), to: addDays(today, -1) },
    this_week: { from: monday, to: today },
    last_week: { from: addDays(monday, -7), to: addDays(monday, -1) },
    this_month: { from: first, to: today },
    last_month: { from: firstOfMonth(monthBefore), to: monthBefore },
  }
  return Object.hasOwn(periods, period) ? periods[period] : undefined
}

export const lengthOf = ({ from, to }: DayRange): number => daysBetween(from, to) + 1

/** As many days, just before them. */
export const daysBefore = (days: DayRange): DayRange => ({
  from: addDays(days.from, -lengthOf(days)),
  to: addDays(days.from, -1),
})
