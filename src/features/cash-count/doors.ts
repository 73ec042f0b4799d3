import type { CashCountReceipt } from '#data/cash/count/CashCountReceipt.ts'
import type { CashCountScope } from '#data/cash/count/CashCountScope.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface CashCountInput {
  readonly scope: CashCountScope
  /** Of the group that will hear of it. */
  readonly title: string
}

/** A count as a page of its own. */
export const cashCountScreen = defineScreen<CashCountInput, CashCountReceipt>(() => import(`./CashCountScreen.tsx`))
