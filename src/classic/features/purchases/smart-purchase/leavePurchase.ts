import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'
import { smartPurchaseTexts } from './texts/index.ts'

/** The way back: asks before anything is lost, and does nothing while the end of a booking isn't kept. */
export async function leavePurchase(app: App, state: PurchaseEntryState, close: () => void): Promise<void> {
  if (state.isApplying) return
  if (state.review.unverifiedApply || state.review.isSent) return leaveUnsettled(app, state, close)
  const { phase } = state
  const question = questionOf(app, state)
  if (!question) return close()
  const no = app.get(Bhasha).configText('purchase.keep_editing')
  const answer = await confirm({ ...question, no, danger: true, mustAnswer: true, yesTestId: 'purchase-leave' })
  // The rows may have come meanwhile: he hasn't been asked about them.
  if (!answer || state.phase !== phase) return
  if (phase === 'processing') return state.stop()
  await state.discard().catch((error) => AppLogger.error('A thrown-away bill could not be deleted', error))
  close()
}

/** Its draft is the only trace of a purchase that may be booked. */
async function leaveUnsettled(app: App, state: PurchaseEntryState, close: () => void): Promise<void> {
  const { review, result } = state
  const { unverifiedApply } = review
  if (unverifiedApply && !state.isKept) return
  // He knows now whether it is there. Opened again, the bill can be sent once more: the server recognises it. Without
  // rows it is read anew first.
  if (state.hasSeenHistory) {
    state.changeReview({ unverifiedApply: undefined, isSent: review.isSent && result !== undefined })
  }
  try {
    await state.whileApplying(() => state.saveNow())
  } catch {
    if (unverifiedApply) return state.changeReview(review)
    const { notKnownYet, lookFirst } = app.get(Bhasha).of(formTexts)
    SnackbarHelper.showWarning(`${notKnownYet} ${lookFirst}`, 8000)
  }
  close()
}

function questionOf(app: App, { phase, pageCount, adding, result }: PurchaseEntryState) {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(smartPurchaseTexts)
  if (phase === 'processing') {
    return { title: t.askStop, text: t.askStopExplained, yes: t.stopAndDiscard }
  }
  if (phase === 'review' && result && result.items.length > 0) {
    return { title: t.askDiscard, text: t.askDiscardExplained, yes: bhasha.of(olderTexts).discard }
  }
  if (phase !== 'upload' || (pageCount === 0 && !adding)) return undefined
  return {
    title: bhasha.configText('purchase.discard_capture_title'),
    text: bhasha.configText('purchase.discard_capture_body'),
    yes: t.throwAway,
  }
}
