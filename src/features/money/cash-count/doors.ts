import type { IsoDay } from '#core/time/businessDay.ts'
import type { CashCountReceipt } from '#data/money/cash/count/CashCountReceipt.ts'
import type { CashCountScope } from '#data/money/cash/count/CashCountScope.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface CashCountInput {
  readonly scope: CashCountScope
  /** The name of the group that will be told of the count. */
  readonly title: string
  /** The day whose cash is counted; today unless said. */
  readonly day?: IsoDay | undefined
}

/** A count as a page of its own. */
export const cashCountScreen = defineScreen<CashCountInput, CashCountReceipt>(() => import(`./CashCountScreen.tsx`))
