import type { IsoDay } from '#core/time/businessDay.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { DayToClose } from '#unopened/sales/day-close/closeDay.ts'

/** The day's figures, as whoever asks has added them up; amounts in rupees. */
export interface DinBandInput extends DayToClose {
  readonly entries: number
  /** Purchases that were written down without an amount. */
  readonly zeroPurchases: number
  readonly sales: number
  readonly purchases: number
  /** What was collected, less what should have been. */
  readonly variance: number
  /** Leads to the purchases; missing while there is no such page. */
  readonly openPurchases?: (() => unknown) | undefined
}

/** Closes a day. true: it is closed; false: the purchases come first. */
export const dinBandSheet = defineScreen<DinBandInput, boolean>(() => import(`./DinBandSheet.tsx`), { as: 'sheet' })

export interface ClosedDayInput {
  readonly shopId: string
  readonly shopName: string
  readonly day: IsoDay
}

export const closedDayScreen = defineScreen<ClosedDayInput>(() => import(`./ClosedDayScreen.tsx`))
