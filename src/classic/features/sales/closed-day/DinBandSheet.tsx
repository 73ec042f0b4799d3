/*
 * Asks for a last confirmation before a day is closed. The figures arrive as input and are only
 * displayed, apart from the check whether the variance is balanced. One SureSave goes to closeDay
 * and also drives the head, the button and the link, so they agree on whether a save is running.
 * The sheet closes with true after a save, and with false when the user goes to mend purchases
 * first.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { closeDay } from '#classic/data/sales/day-close/closeDay.ts'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { formatDate } from '#core/time/dateText.ts'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './closedDay.module.css'
import type { DinBandInput } from './screens.ts'

/**
 * Half a paisa, in rupees. Sums of decimals leave tiny remainders: 0.1 + 0.2 - 0.3 isn't quite
 * zero but counts as balanced, while a real difference of 0.01 does not.
 */
const BALANCED = 0.005

export default observer(function DinBandSheet({ close, openPurchases, ...day }: ScreenProps<DinBandInput, boolean>) {
  const app = useApp()
  // Made once and kept for as long as the sheet is open. A new one on each render would lose the
  // state of a running save.
  const [saving] = useState(() => new SureSave(app, undefined))
  const { entries, zeroPurchases, variance } = day
  const isBalanced = Math.abs(variance) < BALANCED

  // Any outcome but 'saved' leaves the sheet open, so that the button can show what went wrong.
  const bandKaro = async () => {
    if ((await closeDay(app, saving, day)) === 'saved') close(true)
  }
  // The sheet goes first, so that the purchases don't open while it is still there. false tells
  // the opener that the day wasn't closed.
  const fixPurchases = () => {
    close(false)
    openPurchases?.()
  }
  return (
    <div className={styles.sheet} data-look="bv">
      <SheetHead title={`Close ${formatDate(day.day, 'd MMMM')}?`} busy={saving.state === 'saving'} />
      <BvHint text="Band hone ke baad ye din read-only ho jaayega. Badalne ke liye reason likhna padega." />
      <BvCard>
        <BvKV label={`Sales · ${entries} ${entryWord(entries)}`} value={formatPaiseRupees(day.sales)} />
        <BvKV label="Purchases" value={formatPaiseRupees(day.purchases)} line />
        <BvKV
          label="Variance"
          value={formatSignedRupees(variance)}
          strong
          line
          tone={isBalanced ? 'var(--good)' : 'var(--bad)'}
          fill={isBalanced ? 'var(--good-fill)' : 'var(--bad-fill)'}
          testId="din-band-variance"
        />
      </BvCard>
      {zeroPurchases > 0 && <BvNote kind="amber" size={12} text={zeroNote(zeroPurchases)} testId="din-band-zero" />}
      <SureButton
        of={saving}
        label="Haan, band karo"
        onSave={bandKaro}
        refused={whyNot}
        testId="din-band-haan"
        errorTestId="din-band-error"
      />
      {zeroPurchases > 0 && openPurchases && (
        <SureFields of={saving}>
          <BvLink text="Pehle purchase theek karo" fontSize={13} testId="din-band-purchase" onTap={fixPurchases} />
        </SureFields>
      )}
    </div>
  )
})

const entryWord = (count: number) => (count === 1 ? 'entry' : 'entries')

/**
 * The verb follows the number: 1 gives 'hai', 3 gives 'hain'.
 */
const zeroNote = (count: number) =>
  `${count} purchase ₹0 value pe ${count === 1 ? 'hai' : 'hain'}. ` +
  'Isko theek kiye bina band karenge to stock aur cash dono mein farak rahega.'

/** Without an answer, the button itself says what is known. */
const whyNot = ({ statusCode, message }: ApiResponse) =>
  statusCode === undefined ? undefined : (statusCode < 500 && message) || 'Server ne band nahi kiya'
