/*
 * The form that books one movement of money on one account: a deposit, a withdrawal or an
 * overdraft repayment. What is typed and the saving of it live in a `BankEntryState`; the fields
 * write to it and redraw from it, and this component itself keeps only the message about a wrong
 * input. A tap on save checks the right and the amount, unless an earlier attempt is still locked,
 * then saves, announces the booked amount and closes with true.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { maskedAccountNumber } from '#data/money/banks/bankRules.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { V2AmountField, V2Field } from '#kit/controls/Field.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { BankEntryState } from './BankEntryState.ts'
import type { EntryInput } from './doors.ts'
import { bankScreenTexts } from './texts/index.ts'

/**
 * Account and type come from the opener and aren't changed here; the answer is true.
 */
type Props = ScreenProps<EntryInput, true>

const Entry = observer(function Entry({ account, transactionType, close }: Props) {
  const app = useApp()
  const t = useTexts(bankTexts)
  const screen = useTexts(bankScreenTexts)
  const { optional, recorded } = useTexts(workTexts)
  // Made once for each mounted form. A second one would start with empty fields and know nothing
  // of an attempt already sent.
  const [form] = useState(() => new BankEntryState(app, { account, transactionType }))
  const [wrong, setWrong] = useState('')
  // Deposit has no line of its own: it falls to the default below, and so would a type not named
  // here.
  const titles: Readonly<Record<string, string>> = {
    withdrawal: t.recordWithdrawal,
    od_repayment: t.recordOdRepayment,
  }
  const title = titles[transactionType] ?? t.recordDeposit

  const save = async () => {
    // What may have arrived is looked for whatever he may do by now.
    if (!form.saving.locked) {
      // Asked at the moment of the tap, so the right that counts is the present one.
      const isAllowed = app.get(AuthProvider).may('enterBankMovements')
      // The right goes before the amount, so someone who may not book isn't first sent to correct
      // a number. An amount of 0 or an empty one counts as not valid.
      const text = !isAllowed ? screen.notAllowed : form.rupees ? '' : screen.validAmount
      setWrong(text)
      if (text) return
    }
    // The message and the closing hang on the amount answered by the save, not on the field.
    // Without one the form stays open and says nothing of success.
    const amount = await form.save()
    if (!amount) return
    snack(recorded(formatPaiseRupees(amount)), { tone: 'success' })
    close(true)
  }
  return (
    <V2Page
      pad="16px"
      title={title}
      subtitle={[account.bankName, maskedAccountNumber(account.accountNumber)].filter(Boolean).join(' · ')}
      onBack={close}
      bottom={
        <PageFoot>
          <SureButton
            of={form.saving}
            label={title}
            wrong={wrong}
            refused={({ mayHaveArrived, statusCode }) => {
              // A 403 wins over `mayHaveArrived`, since the server has refused; otherwise there
              // are words only for an attempt that may have arrived.
              if (statusCode === 403) return screen.notAllowed
              return mayHaveArrived ? t.notSaved : undefined
            }}
            testId="v2-bankd-likho"
            errorTestId="v2-bankd-galti"
            onSave={save}
          />
        </PageFoot>
      }
    >
      <SureFields of={form.entry}>
        <V2AmountField
          isBig
          autoFocus
          label={screen.amount}
          value={form.amount}
          enterKey="done"
          testId="v2-bankd-rakam"
          onChange={(amount) => form.change({ amount })}
        />
        <DayField
          label={screen.date}
          value={form.entry.day.day}
          daysBack={365}
          testId="v2-bankd-tareekh"
          onChange={(day) => form.entry.day.choose(day)}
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
    </V2Page>
  )
})

export default Entry
