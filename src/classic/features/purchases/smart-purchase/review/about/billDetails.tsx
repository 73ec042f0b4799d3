/*
 * Opens a sheet with vendor, number and date of the bill, and lets the vendor be changed from it.
 * The sheet doesn't change anything itself: it closes with the result 'vendor', and the caller's
 * `chooseVendor` then runs. Afterwards the sheet opens anew.
 */
import { observer } from 'mobx-react-lite'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { reviewTexts } from '../texts/index.ts'
import { useBillDate } from '../useBillDate.ts'
import styles from './about.module.css'

/** Whose bill it is. A supplier who was read or chosen wrong is changed here. */
export async function showBillDetailsSheet(review: PurchaseReview, chooseVendor?: () => Promise<void>): Promise<void> {
  // `onVendor` exists only if there is a `chooseVendor`; otherwise the sheet can't end with
  // 'vendor'.
  const end = await showSheet<'vendor'>((close) => (
    <Details {...review.about} onVendor={chooseVendor && (() => close('vendor'))} />
  ))
  // Closed in any other way, the matter ends here. The review may also have left the screen while
  // the sheet stood open.
  if (end !== 'vendor' || !review.isShown) return
  await chooseVendor?.()
  // `Details` gets the fields of `review.about` as plain props, so a fresh sheet is what reads the
  // vendor again after the choice. The check is repeated because choosing takes time, too.
  if (review.isShown) await showBillDetailsSheet(review, chooseVendor)
}

type Props = PurchaseReview['about'] & { onVendor: (() => void) | undefined }

const Details = observer(function Details({ vendorName, billNumber, billDate, onVendor }: Props) {
  // `configText` finds its own words only once these are loaded.
  const { change } = useTexts(reviewTexts)
  useTexts(purchaseTexts)
  const dateText = useBillDate()
  const { configText } = useApp().get(Bhasha)
  // A missing number or date leaves an empty value in its pair, and the rendering below drops such
  // a line, label and all.
  const lines = [
    [configText('purchase.invoice'), billNumber && `#${billNumber}`],
    [configText('purchase.date'), billDate && dateText(billDate)],
  ] as const
  return (
    <div className={styles.details}>
      <SheetHead title={configText('purchase.bill_details')} />
      {vendorName && (
        <Tap className={styles.vendor} testId="bill-vendor" onTap={onVendor}>
          <KeyValue
            label={configText('purchase.vendor')}
            value={
              <span>
                {vendorName}
                {onVendor && <b>{change}</b>}
              </span>
            }
            strong
            labelWidth={90}
          />
        </Tap>
      )}
      {lines.map(
        ([label, value]) => value && <KeyValue key={label} label={label} value={value} strong labelWidth={90} />,
      )}
    </div>
  )
})
