import type { SaleDateReplyBinding } from '#data/chat/saleDateBinding.ts'
import type { SaleCorrectionBinding } from '#data/corrections/bindings.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface Reviewed<Binding> {
  readonly binding: Binding
  /** Whether the group still shows this very answer. It is observable. */
  readonly stillCurrent: () => boolean
}

/** What the server has understood of an amount that somebody has answered. */
export const amountReview = defineScreen<Reviewed<SaleCorrectionBinding>>(
  () => import(`./reply/CorrectionReplyReviewScreen.tsx`),
)

/** A date that somebody has answered and confirmed in the chat, before it counts. */
export const saleDateReview = defineScreen<Reviewed<SaleDateReplyBinding>>(
  () => import(`./sale-date/SaleDateConfirmationReview.tsx`),
)
