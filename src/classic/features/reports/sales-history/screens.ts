import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface HistoryInput {
  /** The sale to open at once. */
  readonly focusRecordId?: string
}

/** The older list of past sales, in which they are also decided. */
export const salesHistoryScreen = defineScreen<HistoryInput>(() => import(`./SalesHistoryScreen.tsx`))

/** A month of one shop's sales; '' for the first one that has any. */
export const salesCalendar = defineSheet<{ shopId: string }>(() => import(`./SalesCalendarModal.tsx`), {
  heights: [0.5, 0.95],
  start: 1,
  maxHeight: 0.95,
})
