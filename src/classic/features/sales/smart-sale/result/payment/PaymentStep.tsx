/*
 * Takes in how the sale was paid and shows how far that is from what is due. Each PaidField turns
 * typed text into an amount and sends it to state.pay; the state works out the balance, which
 * Balance puts into words. Text that can't be read travels as NaN along the same path, so that it
 * blocks the balance instead of counting as zero. Filling up with cash changes the state, and the
 * fields follow it.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { formatExactRupees, rupeesToType } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { AmountField, CustomTextField } from '#kit/controls/Field.tsx'
import {
  BanknotesIcon,
  CardIcon,
  CheckCircleIcon,
  ErrorMarkIcon,
  PersonIcon,
  PhoneIcon,
  WalletIcon,
} from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'
import { Expenses } from './Expenses.tsx'
import styles from './payment.module.css'

/**
 * The first of each pair is at once the key in the payment, the key of the patch given to
 * state.pay and the end of the test id. Except for cash it is also the key of the label.
 */
const WAYS = [
  ['cash', BanknotesIcon],
  ['card', CardIcon],
  ['upi', PhoneIcon],
  ['credit', PersonIcon],
] as const

/** How the sale was paid. It has to make up exactly what is booked. */
export const PaymentStep = observer(function PaymentStep({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const older = useTexts(olderTexts)
  const { cash } = useTexts(commonTexts)
  // Expenses come off what is due: a total of 900 with 100 of expenses leaves 800 to be paid.
  const { total, expenses, payment } = state
  const { haptics } = useApp().platform
  return (
    <div className={styles.step}>
      <TotalCard
        label={expenses > 0 ? t.netAmount : older.totalAmount}
        amount={formatExactRupees(total - expenses)}
        testId="payment-due"
      >
        <span>{t.itemCount(state.sold.length)}</span>
        {expenses > 0 && <span>{t.salesLessExpenses(formatExactRupees(total), formatExactRupees(expenses))}</span>}
      </TotalCard>
      <h2>{t.paymentBreakdown}</h2>
      <SideBySide>
        {WAYS.map(([way, Icon]) => (
          <PaidField
            key={way}
            label={way === 'cash' ? cash : older[way]}
            icon={<Icon width={18} />}
            amount={payment[way]}
            testId={`pay-${way}`}
            onPaid={(amount) => state.pay({ [way]: amount })}
          />
        ))}
      </SideBySide>
      <Balance state={state} />
      <CustomButton
        kind="outlined"
        icon={<WalletIcon />}
        label={t.fillCash}
        testId="pay-fill"
        onTap={() => {
          haptics.medium()
          // This changes only the state. The cash field shows the new amount because it no longer
          // matches what was typed there.
          state.fillCash()
        }}
      />
      <Expenses state={state} />
      <CustomTextField
        label={older.notesOptional}
        hint={t.notesHint}
        lines={3}
        value={payment.notes}
        testId="pay-notes"
        onChange={(notes) => state.pay({ notes })}
      />
    </div>
  )
})

interface PaidProps {
  label: string
  icon: ReactNode
  /**
   * NaN stands for text that couldn't be read.
   */
  amount: number
  testId: string
  onPaid: (amount: number) => void
}

/** As somebody types it; else to the paisa, as it is booked. */
function PaidField({ label, icon, amount, testId, onPaid }: PaidProps) {
  const { wrongAmount } = useTexts(saleResultTexts)
  // The raw text together with the amount it was read as, so that it isn't reshaped while somebody
  // is still typing.
  const [typed, setTyped] = useState({ text: '', amount: 0 })
  const booked = amount > 0 ? rupeesToType(amount) : ''
  // The typed text holds only as long as the amount is still the one it gave. If 200 was typed and
  // filling makes it 699.50, the booked amount is shown. Object.is is needed because NaN isn't
  // equal to itself under ===, and unreadable text would vanish before it could be corrected.
  const text = typed.text && Object.is(typed.amount, amount) ? typed.text : booked
  const change = (next: string) => {
    // What can't be read mustn't pass for nothing: the sale would be booked as paid in another way.
    const value = readTypedRupees(next) ?? Number.NaN
    // The field and the state must get the same value, or the comparison above would drop the text
    // on the next render.
    setTyped({ text: next, amount: value })
    onPaid(value)
  }
  // Taken from the amount and not from the typed text, so the error lasts as long as the state
  // holds NaN, even if the field is mounted anew.
  const error = Number.isNaN(amount) ? wrongAmount : undefined
  return <AmountField label={label} icon={icon} hint="0" value={text} error={error} testId={testId} onChange={change} />
}

const Balance = observer(function Balance({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { balance, isBalanced, paid, total, expenses } = state
  // NaN has to be asked about first: it fails every comparison and would end up as an amount
  // remaining. After that the sign decides, so -50 reads as overpaid by 50 and 50 as still
  // remaining.
  const [tone, said] = Number.isNaN(balance)
    ? (['bad', t.wrongAmount] as const)
    : isBalanced
      ? (['good', t.balanced] as const)
      : balance <= 0
        ? (['bad', t.overpaid(formatExactRupees(-balance))] as const)
        : (['warn', t.remaining(formatExactRupees(balance))] as const)
  return (
    <Strip tone={tone} icon={isBalanced ? <CheckCircleIcon /> : <ErrorMarkIcon />} testId="pay-balance">
      {said}
      <small>
        {formatExactRupees(paid)} / {formatExactRupees(total - expenses)}
      </small>
      {expenses > 0 && <small>{t.totalLessExpenses(formatExactRupees(total), formatExactRupees(expenses))}</small>}
    </Strip>
  )
})
