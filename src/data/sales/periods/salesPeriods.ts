import { addDays, type DayRange, type IsoDay } from '#core/time/businessDay.ts'

/** The periods of the older sales report, in their order. */
export const TIME_PERIODS = [
  'yesterday',
  'sevenDays',
  'fifteenDays',
  'oneMonth',
  'quarterly',
  'halfYear',
  'oneYear',
] as const

export type TimePeriod = (typeof TIME_PERIODS)[number]

/** All but "yesterday" end today, and count it: else "7 Days" would be more than the last seven days in Today. */
export function daysOf(period: TimePeriod, today: IsoDay): DayRange {
  const yesterday = addDays(today, -1)
  const starts: Readonly<Record<TimePeriod, () => IsoDay>> = {
    yesterday: () => yesterday,
    sevenDays: () => addDays(today, -6),
    fifteenDays: () => addDays(today, -14),
    oneMonth: () => monthsBefore(today, 1),
    quarterly: () => {
      const [year, month] = partsOf(today)
      return dayOfMonth(year, month - ((month - 1) % 3), 1)
    },
    halfYear: () => monthsBefore(today, 6),
    oneYear: () => monthsBefore(today, 12),
  }
  return { from: starts[period](), to: period === 'yesterday' ? yesterday : today }
}

function monthsBefore(day: IsoDay, months: number): IsoDay {
  const [year, month, date] = partsOf(day)
  return dayOfMonth(year, month - months, date)
}

const partsOf = (day: IsoDay) => day.split('-').map(Number) as [year: number, month: number, date: number]

/** A day that the month doesn't have lies in the next one: one month before 31 March is 3 March. */
const dayOfMonth = (year: number, month: number, date: number): IsoDay =>
  new Date(Date.UTC(year, month - 1, date)).toISOString().slice(0, 10) as IsoDay
