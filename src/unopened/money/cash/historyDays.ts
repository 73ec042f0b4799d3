/*
 * Sorts ledger entries into days and words the heading of a day, measured against the `today` that
 * the caller passes in.
 */
import { daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'

/** In the server's order: a day stands where its first entry does. */
export function groupByDay(entries: readonly CashTransaction[], today: IsoDay): Map<IsoDay, CashTransaction[]> {
  const days = new Map<IsoDay, CashTransaction[]>()
  for (const entry of entries) {
    const day = entry.day ?? today
    days.set(day, [...(days.get(day) ?? []), entry])
  }
  return days
}

export function dayTitle(day: IsoDay, today: IsoDay): string {
  const ago = daysBetween(day, today)
  if (ago === 0) return 'Today'
  if (ago === 1) return 'Yesterday'
  // From 2 to 6 days back a weekday names one day only; at 7 it would repeat, so the full date
  // takes over.
  return formatDate(day, ago <= 6 ? 'EEEE' : 'MMMM d, yyyy')
}
