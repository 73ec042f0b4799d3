/*
 * Shows an account in the manner of a bank card. It loads nothing and takes no taps: whoever
 * renders it hands in the account and sees to its being current. The large figure is worked out by
 * availableIn, while the tiles below show amounts as the account carries them.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { availableIn } from '#data/money/banks/bankRules.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { maskedNumber } from './accountFigures.ts'
import styles from './banks.module.css'

/** One account as a bank's own card. */
export function BankAccountCard({ account }: { account: TenantBankAccount }) {
  // availableOd is taken as it comes, not derived from the limit. odLimit just decides whether its
  // tile appears: at 0 the balance stands alone. An empty ifscCode reads 'N/A'.
  const { bankName, accountHolderName, ifscCode, isDefault, currentBalance, availableOd, odLimit } = account
  return (
    <div className={styles.bankCard}>
      <div className={styles.head}>
        <div className={styles.words}>
          <b className={styles.large}>{bankName}</b>
          <p>{accountHolderName}</p>
        </div>
        {isDefault && <span className={styles.badge}>DEFAULT</span>}
      </div>
      <p className={styles.number}>{maskedNumber(account)}</p>
      <p>IFSC: {ifscCode || 'N/A'}</p>
      <p className={styles.sum}>
        Total Available
        <b className={styles.figure} data-testid="account-available">
          {formatRupees(availableIn(account))}
        </b>
      </p>
      <div className={styles.tiles}>
        <Tile label="Balance" rupees={currentBalance} />
        {odLimit > 0 && <Tile label="OD Available" rupees={availableOd} />}
      </div>
    </div>
  )
}

/**
 * Takes the plain amount and formats it itself, so hand in a number, not a text from formatRupees.
 */
const Tile = ({ label, rupees }: { label: string; rupees: number }) => (
  <p>
    {label}
    <b>{formatRupees(rupees)}</b>
  </p>
)
