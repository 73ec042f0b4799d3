/*
 * Keeps the number of bottles and the sum in a bar, and opens a sheet with the fuller totals on a
 * tap. Both read the same state, so quantity and total agree between them. The wish to compare
 * with the photo travels back as the sheet's result, and the bar then calls the handler it was
 * given.
 */
import { observer } from 'mobx-react-lite'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { stockOfRows } from '#data/sales/sale-entry/stockOfRows.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { GalleryIcon, NextIcon, ReceiptIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { useTexts } from '#l10n/useTexts.ts'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import styles from '../summary.module.css'
import { salesSummaryTexts } from '../texts/index.ts'

interface Props {
  state: SalesSummaryState
  /**
   * Undefined where there is nothing to compare with; the sheet then leaves out its button.
   */
  onVerify: (() => unknown) | undefined
}

/** What the sale comes to, always in view. */
export const TotalsBar = observer(function TotalsBar({ state, onVerify }: Props) {
  const { bottlesInBar } = useTexts(salesSummaryTexts)
  const show = async () => {
    // The handler is wrapped only if there is one. A wrapper made in any case would be truthy, and
    // the button would appear with nothing behind it.
    const wants = await showSheet<'photos'>((close) => (
      <Totals state={state} onVerify={onVerify && (() => close('photos'))} />
    ))
    // Called after the sheet has given its result, not from within the button's own tap. A sheet
    // closed without a result calls nothing.
    if (wants) onVerify?.()
  }
  return (
    <Tap className={styles.totals} testId="summary-totals" onTap={show}>
      <ReceiptIcon width={20} />
      {bottlesInBar(state.quantity)}
      <b>{spacedRupees(state.total)}</b>
      <NextIcon width={22} />
    </Tap>
  )
})

/**
 * Used by the bar and the sheet alike, so that the same total is written the same way in both.
 */
const spacedRupees = (rupees: number) => formatRupees(rupees, { paise: 'whenNeeded', sign: '₹ ' })

const Totals = observer(function Totals({ state, onVerify }: Props) {
  const t = useTexts(salesSummaryTexts)
  // Quantity and total come ready from the state; opening and closing stock are worked out from
  // the rows by stockOfRows.
  const { items, quantity, total } = state
  return (
    <div className={shared.stack14}>
      <SheetHead title={t.totals} />
      <KeyValue label={t.totalOpening} value={stockOfRows(items, 'openingStock')} />
      <KeyValue label={t.totalSold} value={quantity} />
      <KeyValue label={t.totalClosing} value={stockOfRows(items, 'closingStock')} />
      <KeyValue line strong big label={t.grandTotal} value={spacedRupees(total)} />
      {onVerify && (
        <CustomButton
          label={t.compareWithPhoto}
          accent="var(--indigo)"
          icon={<GalleryIcon />}
          testId="totals-verify"
          onTap={onVerify}
        />
      )}
    </div>
  )
})
