/*
 * Chooses the sentence by the attempt's state; of the texts only the two for a pending payment
 * name the amount.
 */
import { formatPaise } from '#core/money/amountText.ts'
import type { Unfinished } from '#data/money/suppliers/SupplierPayment.ts'
import type { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'

/** What the user reads about an unfinished payment that the phone keeps. */
export function attemptNoticeText(
  t: TextsOf<typeof supplierTexts>,
  fields: Unfinished,
  isOnDetailScreen = false,
): string {
  const amount = formatPaise(fields.amountPaise)
  if (fields.state === 'unverified') return t.answeredWithoutConfirming
  if (fields.state === 'pending') {
    return isOnDetailScreen ? t.waitingForConfirmation(amount) : t.mayBeRecorded(amount)
  }
  // What is left is a conflict. Any code but client_request_removed, even a missing one, reads as
  // a number used for another payment.
  return fields.conflictCode === 'client_request_removed' ? t.recordedThenRemoved : t.numberUsedForOther
}
