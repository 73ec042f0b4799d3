/*
 * Shows the bank accounts that aren't deleted as cards below a summary of their totals. The list
 * belongs to BankAccounts; it is loaded when the screen mounts and again on each refresh, and
 * LoadView hands the loaded accounts to the function that filters and draws them. The summary and
 * the cards get the same filtered array, so the totals, the count and the cards agree.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { availableIn } from '#data/money/banks/bankRules.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { AddIcon, BankIcon, ErrorMarkIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { AccountRow } from './AccountRow.tsx'
import styles from './banks.module.css'
import { bankAccountFormModernScreen } from './screens.ts'

/**
 * The shortest time a refresh takes, so that its sign doesn't just flash by when the list loads
 * quickly.
 */
const LEAST_MS = 1000

export default observer(function BankAccountsModern({ close }: ScreenProps<object>) {
  const app = useApp()
  const { haptics, clock } = app.platform
  const { list } = app.get(BankAccounts)
  /** The cards come in anew with each refresh. */
  const [round, setRound] = useState(0)
  // The void makes the effect return undefined. React would otherwise get the promise where it
  // expects a cleanup function or nothing.
  useEffect(() => void list.load(), [list])
  const refresh = async () => {
    haptics.medium()
    // The round is part of each card's key: account "a" goes from "0 a" to "1 a", so React drops
    // the old card with its local state and mounts a new one.
    setRound(round + 1)
    // Both have to finish: a load of 300 ms still takes 1000 ms here, and one of 2500 ms takes
    // 2500 ms.
    await Promise.all([list.load(), clock.wait(LEAST_MS)])
  }
  // Opened without an account, the form adds one instead of changing one.
  const add = () => open(bankAccountFormModernScreen)
  const empty = (
    <ModernEmptyState
      icon={<BankIcon width={48} />}
      title="No Bank Accounts"
      text={
        <>
          Add your first bank account to start
          <br />
          managing your finances
        </>
      }
      action={{ label: 'Add Bank Account', icon: <AddIcon />, testId: 'accounts-first', onTap: add }}
    />
  )
  return (
    <Page
      pad="16px"
      title="Bank Accounts"
      onBack={close}
      actions={<IconButton label="Add Bank Account" icon={<AddIcon width={26} />} testId="accounts-add" onTap={add} />}
      onRefresh={refresh}
    >
      <LoadView of={list} failed="Error Loading Accounts" saysWhy icon={<ErrorMarkIcon width={48} />} retry="Try Again">
        {(all) => {
          // A deleted one can't be opened any more.
          const accounts = all.filter(({ deletedAt }) => !deletedAt)
          // Checked after the filter, so a list that holds nothing but deleted accounts gets the
          // empty state, too.
          if (accounts.length === 0) return empty
          return (
            <div className={styles.cards}>
              <Summary accounts={accounts} />
              {accounts.map((account, at) => (
                <AccountRow key={`${round} ${account.id}`} account={account} place={at + 1} />
              ))}
            </div>
          )
        }}
      </LoadView>
    </Page>
  )
})

/**
 * Adds up the plain numbers first and formats only the sum. The result is text and can't be used
 * for further sums.
 */
const sumOf = (accounts: readonly TenantBankAccount[], rupees: (one: TenantBankAccount) => number) =>
  formatRupees(sumRupees(accounts.map(rupees)))

/** Of all accounts, also of those that aren't in use. */
function Summary({ accounts }: { accounts: readonly TenantBankAccount[] }) {
  // Worked out once for the header and the body, so both show the same text. An account with a
  // balance of 1000 and 500 of available overdraft counts as 1500.
  const available = sumOf(accounts, availableIn)
  const { length } = accounts
  const header = (
    <span className={styles.stats}>
      <Stat
        as="inline"
        label="Balance"
        value={sumOf(accounts, ({ currentBalance }) => currentBalance)}
        testId="accounts-balance"
      />
      <Stat as="inline" label="Available" value={available} />
      <Stat as="inline" label="Accounts" value={String(length)} />
    </span>
  )
  return (
    <CollapsibleSummary id="bank_accounts" header={header}>
      <div className={styles.total}>
        <BankIcon width={28} color="var(--accent)" />
        <div className={styles.words}>
          <p className={shared.soft13}>Total Available</p>
          <b className={styles.large}>{available}</b>
        </div>
        <Tag label={`${length} ${length === 1 ? 'Account' : 'Accounts'}`} />
      </div>
    </CollapsibleSummary>
  )
}
