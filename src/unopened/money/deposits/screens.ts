import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older page of a shop's bank deposits: one's own, and those that wait for an approval. */
export const unifiedBankSubmissionsScreen = defineScreen<{ shopId: string }>(
  () => import(`./UnifiedBankSubmissionsScreen.tsx`),
)

export interface SubmitCashInput {
  readonly shopId: string
  /** One that was rejected: it begins with what was typed then. */
  readonly submission?: CashSubmission
}

/** The older form that takes counted cash to the bank. Answers true when the deposit is there. */
export const submitCashScreen = defineScreen<SubmitCashInput, true>(() => import(`./SubmitCashScreen.tsx`))
