import type { IsoDay } from '#core/time/businessDay.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface DayReportInput {
  readonly shopId: string
  readonly shopName: string
  /** Of whoever writes. */
  readonly role: string
  readonly day: IsoDay
  /** His report so far, which this one may replace. undefined: without a line nobody knows whether there is one. */
  readonly existing: DeclReceipt | 'none' | undefined
}

/**
 * Where a day's money is reported. Answers the day of what was sent, which may be another one by then. Whatever became of
 * it, the server may hold a new version.
 */
export const dayReportForm = defineScreen<DayReportInput, IsoDay>(() => import(`./V2DinHisaabForm.tsx`))
