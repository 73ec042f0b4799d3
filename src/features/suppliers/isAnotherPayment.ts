import type { App } from '#core/App.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { supplierTexts } from '#data/suppliers/texts/index.ts'
import type { VendorTransaction } from '#data/suppliers/VendorTransaction.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { momentWithinSentence } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'

/** A colleague has written down an equal one: only the user knows whether it is his. undefined: he hasn't said. */
export function isAnotherPayment(app: App, { amount, createdByName, createdAt }: VendorTransaction) {
  const words = app.get(Bhasha)
  const t = words.of(supplierTexts)
  const when = momentWithinSentence(words.of(dateTexts), createdAt, app.get(ServerClock).now())
  const details = [createdByName, when].filter(Boolean).join(', ')
  return confirm({
    title: t.isAnother,
    text: t.equalRecorded(formatPaiseRupees(amount), details),
    yes: t.recordToo,
    no: t.isTheSame,
    yesTestId: 'v2-supd-alag',
    noTestId: 'v2-supd-wahi',
  })
}
