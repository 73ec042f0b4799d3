/*
 * Takes down one transaction for a given account, with amount, day, reference and description.
 * BankEntryState holds what is typed and does the saving; the component itself keeps only the
 * message below the amount. The transaction type comes from whoever opens the screen and sets
 * title, icon and accent. After a successful save the screen closes with true, which tells the
 * opener that something was booked.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { BankEntryState } from '#features/money/banks/BankEntryState.ts'
import styles from '#features/money/banks/banks.module.css'
import type { EntryInput } from '#features/money/banks/doors.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { CallMadeIcon, CallReceivedIcon, ReceiptIcon, RefreshIcon, RupeeIcon } from '#kit/icons.ts'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'

type Props = ScreenProps<EntryInput, true>

const KINDS = {
  deposit: { title: 'Record Deposit', Icon: CallReceivedIcon, accent: 'var(--green-live)' },
  withdrawal: { title: 'Record Withdrawal', Icon: CallMadeIcon, accent: 'var(--red-live)' },
  od_repayment: { title: 'Record OD Repayment', Icon: RefreshIcon, accent: 'var(--amber-deep)' },
}
/**
 * Stands in for a transaction type that KINDS doesn't list, and its shape is the type for all the
 * kinds.
 */
const OTHER = { title: 'Record Transaction', Icon: ReceiptIcon, accent: 'var(--blue)' }

const SHOWN_MS = 4000

const RecordForm = observer(function RecordForm({ account, transactionType, close }: Props) {
  const app = useApp()
  // Made once, on the first render, so typed text survives later renders. It keeps the account and
  // type it was made with, even if the props change.
  const [form] = useState(() => new BankEntryState(app, { account, transactionType }))
  const [wrong, setWrong] = useState('')
  // The wider type allows a lookup with any string and so leaves room for the fallback to OTHER.
  const kinds: Readonly<Record<string, typeof OTHER>> = KINDS
  const { title, Icon, accent } = kinds[transactionType] ?? OTHER
  const save = async () => {
    // An untouched field and an unusable entry get different messages. An amount that comes out as
    // 0 counts as unusable, because the next line tests for a falsy value.
    const problem = form.amount === '' ? 'Please enter amount' : 'Please enter a valid amount'
    // Set before the save, so an old message goes away as soon as a usable amount is sent. Typing
    // alone doesn't clear it.
    setWrong(form.rupees ? '' : problem)
    // A wrong amount doesn't end this function by itself; what form.save() answers decides. On a
    // falsy answer the screen stays open with everything typed.
    if (!(await form.save())) return
    SnackbarHelper.showSuccess('Transaction recorded successfully', SHOWN_MS)
    close(true)
  }
  // The text fields each pass a patch with one field to form.change, while the day is chosen
  // directly on form.entry.day.
  return (
    <Page
      pad="16px"
      title={title}
      onBack={close}
      bottom={
        <PageFoot>
          <SureButton
            of={form.saving}
            label="Record Transaction"
            accent={accent}
            failed="Failed to record transaction"
            testId="bank-record-save"
            errorTestId="bank-record-error"
            onSave={save}
          />
        </PageFoot>
      }
    >
      <div className={styles.record}>
        <Icon width={40} color={accent} />
        <b>{account.bankName}</b>
        <span className={styles.soft}>{account.accountNumber}</span>
      </div>
      <SureFields of={form.entry}>
        <CustomTextField
          label="Amount"
          hint="0.00"
          icon={<RupeeIcon />}
          keyboard="decimal"
          filter="decimal2"
          error={wrong}
          value={form.amount}
          testId="bank-record-amount"
          onChange={(amount) => form.change({ amount })}
        />
        <DayField
          older="dd MMM yyyy"
          label="Transaction Date"
          value={form.entry.day.day}
          daysBack={365}
          testId="bank-record-date"
          onChange={(day) => form.entry.day.choose(day)}
        />
        <CustomTextField
          label="Bank Reference No. (Optional)"
          hint="e.g., TXN123456"
          value={form.reference}
          testId="bank-record-reference"
          onChange={(reference) => form.change({ reference })}
        />
        <CustomTextField
          label="Description (Optional)"
          hint="Add notes or description..."
          lines={3}
          value={form.description}
          testId="bank-record-description"
          onChange={(description) => form.change({ description })}
        />
      </SureFields>
    </Page>
  )
})

export default RecordForm
