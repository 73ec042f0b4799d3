/*
 * Shows one bank account in the list as a card that leads to its details. The bank, the masked
 * number and the balance are there for each account, while the total and the overdraft block
 * depend on a limit above 0. The total and the masked number come from the same functions as on
 * the detail screen, so both places agree.
 */
import type { CSSProperties } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { availableIn } from '#data/money/banks/bankRules.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BankIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { maskedNumber, overdraftTone, overdraftUse } from './accountFigures.ts'
import styles from './banks.module.css'
import { bankAccountDetailModernScreen } from './screens.ts'

interface Props {
  account: TenantBankAccount
  /** In the list: the later ones come from further below. */
  place: number
}

/**
 * Only the id goes to the detail screen, which reloads the account by it and so doesn't depend on
 * the state of this row. place sets where the row comes from: 0% for the first, 30% for the one at
 * place 3.
 */
export function AccountRow({ account, place }: Props) {
  // odLimit decides twice below: at 0 both the total and the overdraft block are left out, and the
  // current balance stands alone.
  const { id: accountId, bankName, currentBalance, odLimit, isDefault } = account
  return (
    <div className={styles.coming} style={{ '--from': `${place * 10}%` } as CSSProperties}>
      <Card pad={14} testId={`account-${accountId}`} onTap={() => open(bankAccountDetailModernScreen, { accountId })}>
        <span className={styles.card}>
          <span className={styles.head}>
            <IconBox icon={<BankIcon />} tone="var(--accent)" fill="var(--accent-wash)" />
            <span className={styles.words}>
              <b>{bankName}</b>
              <span className={shared.soft13}>{maskedNumber(account)}</span>
            </span>
            {isDefault && <Tag tone="good" ink="var(--green-deep)" label="DEFAULT" />}
          </span>
          <span className={styles.box}>
            <KeyValue label="Current Balance" value={formatRupees(currentBalance)} />
            {odLimit > 0 && (
              <KeyValue
                line
                strong
                label="Total Available"
                value={formatRupees(availableIn(account))}
                tone="var(--green-deep)"
              />
            )}
          </span>
          {odLimit > 0 && <Overdraft account={account} />}
        </span>
      </Card>
    </div>
  )
}

/**
 * Expects an account with a limit above 0, which AccountRow has checked before rendering it.
 */
function Overdraft({ account }: { account: TenantBankAccount }) {
  // In percent, not a share from 0 to 1, as the bar measures it against 100. Only the text is
  // rounded: 42.46 reads 42.5%, while the bar gets the exact figure.
  const use = overdraftUse(account)
  // Taken from the same figure as the bar and the text, and handed on twice: to the bar as its
  // color, to the style sheet as --tone.
  const tone = overdraftTone(use)
  return (
    <span className={styles.overdraft} style={{ '--tone': tone } as CSSProperties}>
      <span className={styles.ends}>
        Overdraft Utilization
        <b className={styles.use}>{use.toFixed(1)}%</b>
      </span>
      <ProgressBar done={use} total={100} label="Overdraft Utilization" height={8} color={tone} />
      <span className={`${styles.ends} ${shared.soft13}`}>
        <span>Used: {formatRupees(account.usedOdAmount)}</span>
        <span>Limit: {formatRupees(account.odLimit)}</span>
      </span>
    </span>
  )
}
