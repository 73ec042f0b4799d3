/*
 * Draws the note under a chat message whose paper still waits for review. Messages that aren't
 * pending get nothing; a purchase source review gets its own status piece, and the rest a plain
 * note.
 */
import { AppConfig } from '#core/config/AppConfig.ts'
import { isPendingPaperReview } from '#data/chat/chat/paperReview.ts'
import { isPurchaseSourceReview } from '#data/papers/precheck/isPurchaseSourceReview.ts'
import type { DrawInMessage } from '#features/chat/chat/screens.ts'
import { BubbleNote } from '#kit/chat/bubble/BubbleNote.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { PurchaseSourceReviewStatus } from './screens.ts'

/** A paper whose money is held until the desk has looked at it. */
export const inAnyMessage: DrawInMessage = (message, _, app) => {
  if (!isPendingPaperReview(message.metadata)) return undefined
  // Asked before the general note, which would otherwise cover these messages too.
  if (isPurchaseSourceReview(message, app.get(AppConfig)))
    return { paper: <PurchaseSourceReviewStatus message={message} /> }
  const text = app.get(Bhasha).configText('tray.review_delivery_pending')
  return { paper: <BubbleNote text={text} testId="paper-review-pending" /> }
}
