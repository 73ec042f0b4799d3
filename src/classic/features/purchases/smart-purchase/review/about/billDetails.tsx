import { observer } from 'mobx-react-lite'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reviewTexts } from '../texts/index.ts'
import { useBillDate } from '../useBillDate.ts'
import styles from './about.module.css'

interface BillDetails {
  readonly vendorName: string | undefined
  readonly billNumber: string | undefined
  readonly billDate: string | undefined
}

/** Whose bill it is. */
export const showBillDetailsSheet = (details: BillDetails): Promise<void> => showSheet(() => <Details {...details} />)

const Details = observer(function Details({ vendorName, billNumber, billDate }: BillDetails) {
  // `configText` finds its own words only once these are loaded.
  useTexts(reviewTexts)
  useTexts(purchaseTexts)
  const dateText = useBillDate()
  const { configText } = useApp().get(Bhasha)
  const lines = [
    [configText('purchase.vendor'), vendorName],
    [configText('purchase.invoice'), billNumber && `#${billNumber}`],
    [configText('purchase.date'), billDate && dateText(billDate)],
  ] as const
  return (
    <div className={styles.details}>
      <SheetHead title={configText('purchase.bill_details')} />
      {lines.map(
        ([label, value]) => value && <KeyValue key={label} label={label} value={value} strong labelWidth={90} />,
      )}
    </div>
  )
})
