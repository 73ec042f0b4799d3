/*
 * Shows an account's figures for the month as a group of small cards. The numbers come ready-made
 * from the summary; the account only decides whether the overdraft has a card.
 */
import { SummaryCard } from '#classic/kit/layout/SummaryCard.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import type { BankAccountSummary, TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { CallMadeIcon, CallReceivedIcon, ChartIcon, ReceiptIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { overdraftTone } from './accountFigures.ts'
import styles from './banks.module.css'

interface Props {
  account: TenantBankAccount
  summary: BankAccountSummary
}

/**
 * With an odLimit of 0 there are three cards, otherwise four. The colour goes by the exact
 * percentage and the text by the rounded one: 50 is still green and 80 still the warning colour,
 * but 80.04 reads "80.0%" and is already red.
 */
export const MonthSummaryCard = ({ account, summary }: Props) => (
  <section className={styles.month}>
    <h2>This Month Summary</h2>
    <SideBySide>
      <SummaryCard
        label="Deposits"
        value={formatRupees(summary.totalDepositsThisMonth)}
        icon={<CallReceivedIcon />}
        color="var(--green-live)"
      />
      <SummaryCard
        label="Withdrawals"
        value={formatRupees(summary.totalWithdrawalsThisMonth)}
        icon={<CallMadeIcon />}
        color="var(--red-live)"
      />
      <SummaryCard
        label="Transactions"
        value={String(summary.transactionCount)}
        icon={<ReceiptIcon />}
        color="var(--blue)"
      />
      {account.odLimit > 0 && (
        <SummaryCard
          label="OD Usage"
          value={`${summary.odUtilizationPercent.toFixed(1)}%`}
          icon={<ChartIcon />}
          color={overdraftTone(summary.odUtilizationPercent)}
        />
      )}
    </SideBySide>
  </section>
)
