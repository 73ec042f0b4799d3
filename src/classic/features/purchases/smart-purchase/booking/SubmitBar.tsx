/*
 * Forms the foot of the review page: strips that tell how an earlier try to book ended, the main
 * button, and the way to enter the bill by hand. It keeps nothing itself. It reads the entry state
 * and the booking, and as an observer it renders again when what it has read there changes.
 * mainAction chooses the button's label, colour and action, while the button is shown busy as long
 * as a booking runs.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { WarningIcon } from '#kit/icons.ts'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { useBillDate } from '../review/useBillDate.ts'
import type { Booking } from './Booking.ts'
import { bookingTexts } from './texts/index.ts'

interface Props {
  state: PurchaseEntryState
  booking: Booking
}

/** Below the rows: books them, and says what isn't known of an earlier try. */
export const SubmitBar = observer(function SubmitBar({ state, booking }: Props) {
  const { notKnownYet, lookFirst } = useTexts(formTexts)
  const t = useTexts(bookingTexts)
  const dateText = useBillDate()
  const { configText } = useApp().get(Bhasha)
  const { isApplying, isKept, review } = state
  // Decides between the strips. While it is set, the receipt strip stays, even during a new try,
  // and the general 'not known' strip is held back, so that one try isn't told of in two ways. The
  // strip about the checkpoint is added only when the state isn't kept and nothing is being
  // applied.
  const { unverifiedApply: unverified } = review
  const sign = <WarningIcon />
  return (
    <PageFoot>
      {unverified && !isKept && !isApplying && (
        <Strip tone="bad" icon={sign} testId="purchase-checkpoint-failed">
          {configText('purchase.checkpoint_failed')}
        </Strip>
      )}
      {unverified && (
        <Strip tone="warn" icon={sign} testId="purchase-unverified-receipt">
          {configText('purchase.receipt_unverified', { shop: unverified.shopName, date: dateText(unverified.date) })}
        </Strip>
      )}
      {review.isSent && !unverified && !isApplying && (
        <Strip tone="warn" icon={sign} testId="purchase-not-known">
          {`${notKnownYet} ${booking.isGone ? lookFirst : t.submitAgain}`}
        </Strip>
      )}
      <CustomButton
        {...mainAction(state, booking, t, configText)}
        minHeight={52}
        radius={14}
        busy={isApplying}
        testId="ai-purchase-submit"
      />
      <CustomButton
        kind="text"
        label={t.manualInstead}
        testId="purchase-manual-instead"
        onTap={state.isLocked ? undefined : booking.enterByHand}
      />
    </PageFoot>
  )
})

/**
 * The order of the cases matters, as the first that fits wins: the checkpoint comes before the
 * history, and both before a new booking. Otherwise he could be offered to submit while an earlier
 * try is still open.
 */
function mainAction(
  state: PurchaseEntryState,
  booking: Booking,
  t: TextsOf<typeof bookingTexts>,
  configText: (key: string) => string,
) {
  const muted = 'var(--ink-soft)'
  if (state.review.unverifiedApply && !state.isKept && !state.isApplying) {
    // Handed over as a bare function, like seeHistory and enterByHand, so these must work without
    // being called on the booking object.
    return { label: configText('purchase.retry_checkpoint'), accent: muted, onTap: booking.retryCheckpoint }
  }
  if (booking.mustSeeHistory) {
    return { label: configText('purchase.check_history'), accent: muted, onTap: booking.seeHistory }
  }
  // Without an action the button only says what is left to do: the rows have to be settled first.
  if (!booking.canSubmit) return { label: t.resolveAll, onTap: undefined }
  return { label: t.submitPurchase, accent: 'var(--green-deep)', onTap: () => booking.submit() }
}
