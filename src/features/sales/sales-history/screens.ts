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

export interface HistoryInput {
  /** The sale to open at once. */
  readonly focusRecordId?: string
}

/** The older list of past sales, in which they are also decided. */
export const salesHistoryScreen = defineScreen<HistoryInput>(
  () => import(`#classic/features/reports/sales-history/SalesHistoryScreen.tsx`),
)

/** A month of one shop's sales; '' for the first one that has any. */
export const salesCalendar = defineScreen<{ shopId: string }>(
  () => import(`#classic/features/reports/sales-history/SalesCalendarModal.tsx`),
  {
    as: 'sheet',
    look: 'older',
    heights: [0.5, 0.95],
    start: 1,
    maxHeight: 0.95,
  },
)
