import type { IsoDay } from '#core/time/businessDay.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface DayReportInput {
  readonly shopId: string
  readonly shopName: string
  /** The role of whoever writes. */
  readonly role: string
  readonly day: IsoDay
  /** The user's report so far, which the new one may replace. undefined: it isn't known whether there is one. */
  readonly existing: DeclReceipt | 'none' | undefined
  /** `existing` is the last one that this phone knows: the server may have a newer one. */
  readonly isKept?: boolean
}

/**
 * The form for a day's report. Answers the day of what was sent: the user may have chosen another one in the form. Even
 * if the answer was lost, the server may have a new version.
 */
export const dayReportForm = defineScreen<DayReportInput, IsoDay>(() => import(`./V2DinHisaabForm.tsx`))
