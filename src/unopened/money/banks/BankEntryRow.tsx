/*
 * Draws one bank transaction as a row with its kind, description, day, signed amount and the
 * balance after it. The direction of the money, asked of isMoneyIn once, decides the icon, the
 * colours and the sign together, so they can't contradict each other.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { BankTransaction } from '#data/money/banks/BankTransaction.ts'
import { entryType, isMoneyIn } from '#data/money/banks/bankRules.ts'
import { CallMadeIcon, CallReceivedIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Row } from '#kit/layout/Row.tsx'

/**
 * Looked up with the result of entryType, not with the raw type. A kind that has no label here is
 * shown by its raw transactionType.
 */
const LABELS: Readonly<Record<string, string>> = {
  deposit: 'Deposit',
  withdrawal: 'Withdrawal',
  od_usage: 'OD Usage',
  od_repayment: 'OD Repayment',
  interest_charge: 'Interest Charge',
  bank_charges: 'Bank Charges',
  adjustment: 'Adjustment',
}

export function BankEntryRow({ entry }: { entry: BankTransaction }) {
  const { transactionType, amount, balanceAfter, description } = entry
  const isIn = isMoneyIn(transactionType)
  const Icon = isIn ? CallReceivedIcon : CallMadeIcon
  const [tone, fill] = isIn ? ['var(--green-deep)', 'var(--good-fill)'] : ['var(--red-deep)', 'var(--bad-fill)']
  // Who wrote it down without a day did so then, and not today.
  const time = entry.transactionDate ?? entry.createdAt
  // Without a transaction date and a creation time, the second part of the sub line is just the
  // missing value, and formatDate isn't called.
  return (
    <Row
      line
      lead={<IconBox icon={<Icon />} tone={tone} fill={fill} />}
      title={LABELS[entryType(transactionType)] ?? transactionType}
      sub={[description, time && formatDate(businessToday(time), 'dd MMM yyyy')]}
      side={
        <Amount text={(isIn ? '+' : '-') + formatRupees(amount)} tone={tone}>
          Bal: {formatRupees(balanceAfter)}
        </Amount>
      }
      testId={`account-entry-${entry.id}`}
    />
  )
}
