import { isPurchaseSourceReview } from '#data/precheck/isPurchaseSourceReview.ts'
import { PurchaseSourceReviewStatus } from '#features/tray/screens.ts'
import type { BubbleSlots } from '#kit/chat/bubble/BubbleProps.ts'

/** Papers and questions that other subjects draw inside a message. */
export const slots: { readonly bubble: BubbleSlots } = {
  bubble: { HeldPurchase: PurchaseSourceReviewStatus, isHeldPurchase: isPurchaseSourceReview },
}
