import { addDays, type DayRange, type IsoDay } from '#core/time/businessDay.ts'
import { dayOfMonth, partsOfDay } from '#core/time/months.ts'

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
      const [year, month] = partsOfDay(today)
      return dayOfMonth(year, month - ((month - 1) % 3), 1)
    },
    halfYear: () => monthsBefore(today, 6),
    oneYear: () => monthsBefore(today, 12),
  }
  return { from: starts[period](), to: period === 'yesterday' ? yesterday : today }
}

function monthsBefore(day: IsoDay, months: number): IsoDay {
  const [year, month, date] = partsOfDay(day)
  return dayOfMonth(year, month - months, date)
}
