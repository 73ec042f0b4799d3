import type { KeptPeriod } from '#kit/sales-period/periodLabel.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface SalesHistoryInput extends KeptPeriod {
  readonly shopId: string
  readonly shopName: string
  /** "start_date" and "end_date"; empty for all days. */
  readonly window: Readonly<Record<string, string>>
}

/** A shop's sale sheets of some days, page after page. */
export const salesHistorySheet = defineScreen<SalesHistoryInput>(() => import(`./V2BikriItihaas.tsx`), {
  as: 'sheet',
  heights: [0.85, 0.95],
})
