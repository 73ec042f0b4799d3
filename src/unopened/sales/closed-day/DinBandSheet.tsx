/*
 * Asks once more before a day is closed, and closes it. The figures come from whoever opened the
 * sheet and aren't read again here; the same object is shown and passed to closeDay, which takes
 * the shop, the day, cash and UPI from it. The sheet answers true after a save and false when the
 * user goes to the purchases instead.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { closeDay } from '#unopened/sales/day-close/closeDay.ts'
import type { DinBandInput } from './screens.ts'
import { closedDayTexts } from './texts/index.ts'

/**
 * In rupees, so half a paisa: the tiny remainder of 0.1 + 0.2 - 0.3 still counts as balanced,
 * while a difference of one paisa, 0.01, doesn't.
 */
const BALANCED = 0.005

export default observer(function DinBandSheet({ close, openPurchases, ...day }: ScreenProps<DinBandInput, boolean>) {
  const app = useApp()
  const t = useTexts(closedDayTexts)
  const { date } = useDates()
  // Kept in state so that one save lasts through every render: the head, the button and the link
  // all follow it.
  const [saving] = useState(() => new SureSave(app))
  const { entries, zeroPurchases, variance } = day
  const isBalanced = Math.abs(variance) < BALANCED

  // Any other outcome leaves the sheet open, with the button to tell of the failure. A day that
  // somebody else has closed meanwhile counts as saved too, as closeDay then sends nothing.
  const bandKaro = async () => {
    if ((await closeDay(app, saving, day)) === 'saved') close(true)
  }
  // Answers false before the purchases open, so the caller doesn't go on as if the day were
  // closed.
  const fixPurchases = () => {
    close(false)
    openPurchases?.()
  }
  // Purchases at zero only warn and don't hold back the closing. The link also needs a way to get
  // there: with 2 such purchases and no openPurchases, the note stands alone.
  return (
    <div className={shared.stack12} data-look="bv">
      <SheetHead title={t.askClose(date(day.day, 'd MMMM'))} busy={saving.state === 'saving'} />
      <BvHint text={t.closeExplained} />
      <BvCard>
        <BvKV label={t.salesOf(entries)} value={formatPaiseRupees(day.sales)} />
        <BvKV label={t.purchases} value={formatPaiseRupees(day.purchases)} line />
        <BvKV
          label={t.variance}
          value={formatSignedRupees(variance)}
          strong
          line
          tone={isBalanced ? 'var(--good)' : 'var(--bad)'}
          fill={isBalanced ? 'var(--good-fill)' : 'var(--bad-fill)'}
          testId="din-band-variance"
        />
      </BvCard>
      {zeroPurchases > 0 && (
        <BvNote kind="amber" size={12} text={t.freePurchases(zeroPurchases)} testId="din-band-zero" />
      )}
      <SureButton
        of={saving}
        label={t.closeIt}
        onSave={bandKaro}
        failed={t.serverRefused}
        testId="din-band-haan"
        errorTestId="din-band-error"
      />
      {zeroPurchases > 0 && openPurchases && (
        <SureFields of={saving} work="none">
          <BvLink text={t.mendPurchases} fontSize={13} testId="din-band-purchase" onTap={fixPurchases} />
        </SureFields>
      )}
    </div>
  )
})
