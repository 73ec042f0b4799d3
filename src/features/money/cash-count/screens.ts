import type { CountedNotes } from '#data/money/cash/count/CountedNotes.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export { openCashCountForGroup } from './openCashCountForGroup.ts'

export interface CashDetailsInput {
  readonly initialDenominations?: CountedNotes
  /** A typed 0 says that there are none of a note, and stays in the answer. Too high a number can't be taken over. */
  readonly preserveExplicitZero?: boolean
  /** The label of the button that takes the count over. */
  readonly actionLabel?: string
  /** What is being counted, under the title. */
  readonly contextLabel?: string
}

export interface CashDetails {
  readonly denominations: CountedNotes
  /** In rupees. */
  readonly total: number
}

/** How many notes of each value make up an amount. */
export const cashDetailsSheet = defineScreen<CashDetailsInput, CashDetails>(() => import(`./CashDetailsSheet.tsx`), {
  as: 'sheet',
})
