import type { IsoDay } from '#core/time/businessDay.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ExpenseInput {
  /** The user chooses it when it is "". */
  readonly shopId: string
  readonly shopName: string
  /** What is still to be written of an earlier day, in cash. */
  readonly rest?: { readonly amount: number; readonly day: IsoDay }
}

/**
 * Writes an expense down. Answers how many rupees are in the books by it; 'unsure': it was left before anybody knew, so look
 * there.
 */
export const expenseSheet = defineScreen<ExpenseInput, number | 'unsure'>(() => import(`./V2KharchSheet.tsx`), {
  as: 'sheet',
  maxHeight: 1,
})
