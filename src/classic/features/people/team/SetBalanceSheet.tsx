/*
 * Shows what somebody holds, lets the user type a new balance with a reason, and sets it. A
 * `BalanceCorrection` made once per sheet holds the typed values, the looked-up amounts and the
 * state of the save; the components here draw from it and write back through `change`. Opening the
 * sheet looks the balance up, and saving looks again, so `isMeant` can be asked in the middle of
 * `send` when the amount has changed or cash of other shops would go. The sheet closes itself
 * after a finished save; otherwise it stays with what was typed.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { BalanceFields } from '#classic/kit/cash/BalanceFields.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatSignedRupees } from '#core/money/amountText.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SureFields, SureRow } from '#kit/forms/SureForm.tsx'
import { WalletIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { BalanceCorrection, type Corrected } from './BalanceCorrection.ts'
import styles from './users.module.css'

/**
 * `value` goes into the field as if typed, so it is plain digits without the comma that `label`
 * has.
 */
const QUICK = [
  { value: '0', label: '₹0', testId: 'balance-0' },
  { value: '500', label: '₹500', testId: 'balance-500' },
  { value: '1000', label: '₹1,000', testId: 'balance-1000' },
  { value: '5000', label: '₹5,000', testId: 'balance-5000' },
]

interface Holder extends Corrected {
  /**
   * Just for the texts; the correction itself goes by `id` and `shopId`.
   */
  readonly name: string
}

/** The sheet stays until the server has the new balance. */
export const showSetBalance = (holder: Holder): Promise<void> =>
  showSheet((close) => <SetBalance holder={holder} onDone={() => close()} />, { maxHeight: 0.92 })

const SetBalance = observer(function SetBalance({ holder, onDone }: { holder: Holder; onDone: () => void }) {
  const t = useTexts(peopleTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Kept for the life of the sheet: a new one at every draw would lose the typed amount and the
  // save under way.
  const [correction] = useState(() => new BalanceCorrection(app, holder))
  // `held` is a copy from this draw, which matters in `isMeant`. The 0 for a missing `newBalance`
  // serves its texts; whether an amount is typed at all is told by `isWhole`.
  const { saving, isWhole, held, newBalance = 0, isOfSeveralShops, ofShops = [] } = correction
  // Nobody waits for it: until the answer comes, `held` is undefined and the row shows '…'.
  useEffect(() => void correction.look(), [correction])
  /** The first button looks again: tapped without reading, it takes no cash from anybody. */
  const isMeant = async (now: number, elsewhere?: number) => {
    // By now `correction.held` has been looked up anew, but `held` is still what the page showed
    // at the tap. Shown ₹500 and now ₹800, the title names 800 and the text 500.
    const wasBefore = held === undefined ? undefined : t.wasBefore(formatExactRupees(held))
    // With `elsewhere` the question is about other shops. Somebody holds ₹1,000, of which ₹700
    // elsewhere, and 300 is typed in this shop's accounts: that equals what lies here, so the
    // title names the ₹700 that would be gone.
    const looksAgain = await confirm({
      title:
        elsewhere === undefined
          ? t.holdsNow(holder.name, formatExactRupees(now))
          : t.holdsElsewhere(holder.name, formatExactRupees(elsewhere)),
      text: elsewhere === undefined ? wasBefore : t.inAllTogether(formatExactRupees(newBalance)),
      yes: t.lookAgain,
      no: t.setTo(formatExactRupees(newBalance)),
      yesTestId: 'balance-again',
      noTestId: 'balance-meant',
    })
    // Compared with false and not just negated: closed without a choice, the answer isn't false,
    // and nothing may be sent.
    return looksAgain === false
  }
  const save = async () => {
    // Answers undefined where it wasn't saved, be it refused, unknown or not meant; then the sheet
    // stays open.
    const done = await correction.send(isMeant)
    if (!done) return
    SnackbarHelper.showSuccess(t.balanceUpdated(formatExactRupees(done.previous), formatExactRupees(done.now)))
    onDone()
  }
  // Cancel has no tap while the save runs, nor between its end and the closing by `save`.
  const isFree = saving.state !== 'saving' && saving.state !== 'saved'
  return (
    <div className={shared.stack14}>
      <SheetHead
        title={
          <span className={styles.heading}>
            <WalletIcon width={24} />
            {t.setBalance}
          </span>
        }
      />
      <p>{holder.name}</p>
      <KeyValue
        strong
        label={isOfSeveralShops ? t.heldInAll : t.heldNow}
        value={held === undefined ? '…' : formatSignedRupees(held)}
        testId="balance-held"
      />
      {isOfSeveralShops &&
        ofShops.map(({ shopId, shopName, currentBalance }) => (
          <KeyValue
            key={shopId}
            label={shopName || common.shop}
            value={formatSignedRupees(currentBalance)}
            testId={`balance-held-${shopId}`}
          />
        ))}
      <SureFields of={correction.entry}>
        <BalanceFields
          typed={correction}
          amountLabel={isOfSeveralShops ? t.newBalanceInAll : t.newBalance}
          reasonLabel={t.reasonForChange}
          quick={QUICK}
          notesLines={2}
          testId="balance"
          onChange={correction.change}
        />
      </SureFields>
      <Strip tone="warn" icon={<WarningIcon />}>
        {t.balanceWarning}
      </Strip>
      <SureRow>
        <CustomButton kind="outlined" label={common.cancel} minHeight={54} onTap={isFree ? onDone : undefined} />
        <SureButton
          of={saving}
          label={t.saveBalance}
          testId="balance-save"
          errorTestId="balance-error"
          onSave={isWhole ? save : undefined}
        />
      </SureRow>
    </div>
  )
})
