/*
 * Tells the user that a purchase was saved without some of its rows. The title and first sentence
 * take their counts from the saved response, and one line per skipped item names the product and
 * the reason. The returned promise settles together with the message.
 */
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import type { SmartPurchaseApplyResponse } from '#data/stock/smart-purchase/applyOutcome.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { bookingTexts } from './texts/index.ts'

const REASONS = ['no_product', 'bad_product_id', 'zero_bottles'] as const

/** The purchase is booked, but for some rows. */
export const tellSkippedRows = async (app: App, saved: SmartPurchaseApplyResponse): Promise<void> => {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(bookingTexts)
  // A code outside REASONS is shown as it came, so a new reason from the server still appears,
  // though untranslated.
  const reasonText = (reason: string) => {
    const known = REASONS.find((one) => one === reason)
    return known ? t[known] : reason
  }
  const { purchaseNumber, itemsCreated, skippedCount, skippedItems } = saved
  await tell(
    t.savedAndSkipped(itemsCreated, skippedCount),
    <>
      <span>{t.notAllRecorded(purchaseNumber, bhasha.of(olderTexts).items(itemsCreated))}</span>
      {skippedItems.map(({ brandName, reason }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two rows may be called the same
        <b key={at} style={{ color: 'var(--amber-deep)' }}>
          {`• ${brandName || t.unnamed} — ${reasonText(reason)}`}
        </b>
      ))}
      <small>{t.howToRecordThem}</small>
    </>,
    { mustBeRead: true, testId: 'purchase-skipped' },
  )
}
