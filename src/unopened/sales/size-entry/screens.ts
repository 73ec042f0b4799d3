import type { IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface SizeEntryInput {
  readonly shopId: string
  readonly shopName: string
  readonly day: IsoDay
}

/** A day's sale, typed one size of bottles after the other. Answers the sheet once it is there. */
export const saleEntryScreen = defineScreen<SizeEntryInput, DailySalesRecord>(() => import(`./SaleEntryScreen.tsx`))
