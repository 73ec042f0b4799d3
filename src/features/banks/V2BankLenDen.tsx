/*
 * Records a deposit, a withdrawal or an overdraft repayment for one bank account. The fields write
 * into one EntryState, which also does the saving; the page itself checks the role and the amount
 * first. A saved entry is confirmed in a snack and closes the page with true, while going back
 * closes it without a value. Anything else leaves the page open with what was typed.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { may } from '#core/access/permissions.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { maskedAccountNumber } from '#data/banks/bankRules.ts'
import { bankTexts } from '#data/banks/texts/index.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { V2SessionView } from '#kit/V2SessionView.tsx'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import styles from './banks.module.css'
import type { EntryInput } from './doors.ts'
import { EntryState } from './EntryState.ts'
import { bankScreenTexts } from './texts/index.ts'

type Props = ScreenProps<EntryInput, true>

export default function V2BankLenDen(props: Props) {
  return (
    <V2SessionView>
      <Entry {...props} />
    </V2SessionView>
  )
}

const Entry = observer(function Entry({ account, transactionType, close }: Props) {
  const app = useApp()
  const t = useTexts(bankTexts)
  const screen = useTexts(bankScreenTexts)
  const dates = useTexts(dateTexts)
  const { optional, recorded } = useTexts(workTexts)
  // Made once for each opening: the initializer runs on the first render only, so a later change
  // of the props wouldn't reach the form.
  const [form] = useState(() => new EntryState(app, { account, transactionType }))
  // The count serves as the key of FormError. Each try mounts it anew, even when the same text
  // comes twice in a row.
  const [trouble, setTrouble] = useState({ text: '', tries: 0 })
  const titles: Readonly<Record<string, string>> = {
    withdrawal: t.recordWithdrawal,
    od_repayment: t.recordOdRepayment,
  }
  // A type that isn't in the table gets the title for a deposit, so a new kind of entry needs its
  // own line above.
  const title = titles[transactionType] ?? t.recordDeposit
  const today = phoneToday(app.platform.clock.now())

  const save = async () => {
    const isAllowed = may(app.get(AuthProvider).user?.role, 'enterBankMovements')
    // The role is checked before the amount: whoever may not enter anything is told so, even with
    // an empty field. An amount that is missing or zero counts as not valid.
    const text = !isAllowed ? screen.notAllowed : form.rupees ? '' : screen.validAmount
    // Set on a good try as well, since the empty text clears the message of the last one before
    // the saving starts.
    setTrouble(({ tries }) => ({ text, tries: tries + 1 }))
    if (text) return
    const amount = await form.save()
    // Without an amount nothing was confirmed as saved, so the page stays; what went wrong is
    // shown by the button from form.saving.
    if (!amount) return
    snack(recorded(formatPaiseRupees(amount)), { tone: 'success' })
    close(true)
  }
  // The day can lie between 365 days ago and today, not in the future. Closing the picker keeps
  // the day that was set.
  const pickDay = async () => {
    const picked = await pickDate({ title: screen.date, min: addDays(today, -365), max: today, initial: form.day })
    if (picked) form.change({ picked })
  }
  // While the page shows its own message, the button is given an empty one for the refusal, so the
  // two don't stand there together. The subtitle drops an empty bank name or number along with its
  // dot. The amount filter keeps digits, comma, dot, ₹ and spaces: "₹1,200abc" becomes "₹1,200".
  // It doesn't check the form of the number, so "1..2" passes and is left to the check on saving.
  return (
    <Page
      look="v2"
      pad="16px"
      top={
        <V2Header
          title={title}
          subtitle={[account.bankName, maskedAccountNumber(account.accountNumber)].filter(Boolean).join(' · ')}
          onBack={() => close()}
        />
      }
      bottom={
        <div className={styles.foot}>
          <FormError key={trouble.tries} text={trouble.text} testId="v2-bankd-galti" />
          <SureButton
            of={form.saving}
            label={title}
            refused={({ mayHaveArrived }) => (trouble.text ? '' : mayHaveArrived ? t.notSaved : undefined)}
            testId="v2-bankd-likho"
            errorTestId="v2-bankd-galti"
            onSave={save}
          />
        </div>
      }
    >
      <SureFields of={form.saving}>
        <div className={styles.bigField}>
          <V2Field
            autoFocus
            label={screen.amount}
            hint="₹0"
            value={form.amount}
            keyboard="decimal"
            enterKey="done"
            filter={(text) => text.replace(/[^0-9.,₹\s]/g, '')}
            testId="v2-bankd-rakam"
            onChange={(amount) => form.change({ amount })}
          />
        </div>
        <PickField
          label={screen.date}
          hint={screen.date}
          value={formatDayLabel(dates, form.day, today)}
          testId="v2-bankd-tareekh"
          onTap={pickDay}
        />
        <V2Field
          label={screen.referenceNo}
          note={optional}
          value={form.reference}
          filter={(text) => text.toUpperCase()}
          testId="v2-bankd-ref"
          onChange={(reference) => form.change({ reference })}
        />
        <V2Field
          label={screen.note}
          note={optional}
          value={form.description}
          lines={4}
          testId="v2-bankd-note"
          onChange={(description) => form.change({ description })}
        />
      </SureFields>
    </Page>
  )
})
