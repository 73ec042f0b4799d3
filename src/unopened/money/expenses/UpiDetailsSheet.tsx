/*
 * Asks how much UPI money came through each app, using AmountSheet for the fields and the sum. The
 * app name serves as the row id, so amounts go in and come out under the same names without
 * translation. On closing, the amounts above 0 are returned together with their total.
 */
import { observer } from 'mobx-react-lite'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { UpiDetails, UpiInput } from '#unopened/money/expenses/screens.ts'
import { AmountSheet } from './AmountSheet.tsx'

/** The last one stands for all others: the day's figures know it by this name in every language. */
const OTHER = 'Other UPI'
/**
 * These rows come first, in this order, followed by further names found in the given amounts. The
 * Set removes repeats: amounts for Paytm and for one unlisted app give five rows, not six.
 */
const APPS = ['Google Pay', 'PhonePe', 'Paytm', OTHER]

export default observer(function UpiDetailsSheet({ amounts = {}, close }: ScreenProps<UpiInput, UpiDetails>) {
  const { configText } = useApp().get(Bhasha)
  const { add } = useTexts(commonTexts)
  return (
    <AmountSheet
      title={configText('cash.upi_details_title')}
      start={amounts}
      rows={[...new Set([...APPS, ...Object.keys(amounts)])].map((app) => ({
        id: app,
        label: app === OTHER ? configText('cash.other_upi') : app,
      }))}
      hint={configText('cash.enter_amount')}
      totalLabel={configText('cash.total_upi')}
      total={(rupees) => formatRupees(rupees, { paise: 'whenNeeded', grouped: false, sign: '₹ ' })}
      button={add}
      onDone={(amounts) => close({ amounts, total: sumRupees([...amounts.values()]) })}
    />
  )
})
