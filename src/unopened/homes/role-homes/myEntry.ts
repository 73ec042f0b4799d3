import type { IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { EntryStatus } from '#unopened/kit/home/HomeStatusCard.tsx'

const STATES: readonly EntryStatus[] = ['pending', 'approved', 'rejected', 'draft']

interface MyEntry {
  readonly status: EntryStatus
  /** In rupees; missing without a sheet. */
  readonly amount?: number
}

/** The first sheet of this day that is the user's own, or nobody's. */
export function myEntry(sheets: readonly DailySalesRecord[], day: IsoDay, userId: string | undefined): MyEntry {
  const mine = sheets.find(
    ({ recordDate, enteredById }) => recordDate === day && (!userId || !enteredById || enteredById === userId),
  )
  if (!mine) return { status: 'notSubmitted' }
  return { status: STATES.find((status) => status === mine.status) ?? 'notSubmitted', amount: mine.totalSales }
}
