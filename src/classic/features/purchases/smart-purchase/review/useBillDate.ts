import { readIsoDay } from '#core/time/businessDay.ts'
import { useDates } from '#l10n/dates/dates.ts'

/** "05 Sep 2025". What was read off a bill may be no date: that stays as it is. */
export function useBillDate(): (text: string) => string {
  const { date } = useDates()
  return (text) => {
    const day = readIsoDay(text)
    return day ? date(day, 'dd MMM yyyy') : text
  }
}
