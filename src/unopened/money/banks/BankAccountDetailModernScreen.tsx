/*
 * Shows one bank account with its summary and its recent entries, and leads on to recording a
 * transaction or editing the account. BankAccounts holds the data: reload fetches it, and
 * of(accountId) gives the page, whose account, summary and entries each have their own value and
 * loading state. The parts are observers of their own, so each follows what it reads. The sheets
 * at the end turn a choice into the next screen and hand it the account.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { type BankAccountPage, BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { availableIn } from '#data/money/banks/bankRules.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { Trouble } from '#features/money/banks/Trouble.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import {
  AddIcon,
  BackArrowIcon,
  BankIcon,
  CallMadeIcon,
  CallReceivedIcon,
  EditIcon,
  ErrorMarkIcon,
  MoreIcon,
  ReceiptIcon,
  RefreshIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { maskedNumber } from './accountFigures.ts'
import { BankAccountCard } from './BankAccountCard.tsx'
import { BankEntryRow } from './BankEntryRow.tsx'
import styles from './banks.module.css'
import { MonthSummaryCard } from './MonthSummaryCard.tsx'
import { bankAccountFormModernScreen, recordTransactionScreen } from './screens.ts'

/**
 * The most entries on screen: of 25 the first 10 appear, in the order in which the store holds
 * them, as nothing is sorted here.
 */
const SHOWN = 10

type Props = ScreenProps<{ accountId: string }>

export default observer(function BankAccountDetailModern({ accountId, close }: Props) {
  const app = useApp()
  const accounts = app.get(BankAccounts)
  // Runs on opening and again when the id changes. void makes the arrow return undefined, since
  // React would take a returned promise for a cleanup function.
  useEffect(() => void accounts.reload(accountId), [accounts, accountId])
  const page = accounts.of(accountId)
  const account = page.account.value
  // The options need an account to hand on, so there is no menu before it has arrived; the title
  // is empty until then.
  const menu = account && (
    <IconButton
      label="Account Options"
      icon={<MoreIcon width={24} />}
      testId="account-options"
      onTap={() => chooseOption(account)}
    />
  )
  // A value wins: if a later reload fails, the account stays on screen and Trouble gets the failed
  // load to deal with. Without a value the error shows only once no loading is under way, so a new
  // attempt brings back Waiting. Before the first load has begun neither flag is set, and that
  // counts as Waiting too.
  return (
    <Page pad="16px 16px 48px" title={account?.bankName ?? ''} onBack={close} actions={menu}>
      {account ? (
        <div className={styles.cards}>
          <Trouble of={[page.account, page.entries]} onRetry={() => accounts.reload(accountId)} />
          <Summary account={account} page={page} />
          <div className={styles.ends}>
            <h2 className={styles.large}>Recent Transactions</h2>
            <CustomButton
              kind="text"
              icon={<AddIcon />}
              label="Record"
              testId="account-record"
              onTap={() => record(account)}
            />
          </div>
          <Entries of={page} />
        </div>
      ) : page.account.hasFailed && !page.account.isLoading ? (
        <StateView
          kind="loadError"
          look="older"
          icon={<ErrorMarkIcon width={48} />}
          title="Error loading account"
          text={failureText(app.get(Bhasha), page.account.failure)}
          action={{ label: 'Go Back', icon: <BackArrowIcon />, onTap: () => close() }}
        />
      ) : (
        <Waiting />
      )}
    </Page>
  )
})

/**
 * The account is there already when this renders, but the summary has its own load. The card
 * therefore stands at once and the month follows below it; with neither a value nor a load under
 * way, its place stays empty.
 */
const Summary = observer(function Summary({ account, page }: { account: TenantBankAccount; page: BankAccountPage }) {
  const { value: summary, isLoading } = page.summary
  // Bears the two figures that matter most, the masked number and the available total, from the
  // same functions as the card inside.
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label="A/c" value={maskedNumber(account)} />
      <Stat as="inline" label="Available" value={formatRupees(availableIn(account))} tone="var(--green-deep)" />
    </span>
  )
  return (
    <CollapsibleSummary id="bank_account_detail" header={header}>
      <BankAccountCard account={account} />
      {summary ? <MonthSummaryCard account={account} summary={summary} /> : isLoading && <Waiting />}
    </CollapsibleSummary>
  )
})

/**
 * Reads value, hasFailed and isLoading here rather than in the screen, so that a change in the
 * entries needn't render the whole page.
 */
const Entries = observer(function Entries({ of: { entries } }: { of: BankAccountPage }) {
  const { value, hasFailed, isLoading } = entries
  if (!value) {
    // No value isn't yet a failure: it takes a failed load and none running now. The card has no
    // button of its own, as onRetry sits with Trouble at the top, which gets the entries as well.
    if (isLoading || !hasFailed) return <Waiting />
    return (
      <Card pad={16}>
        <StateView kind="loadError" icon={<ErrorMarkIcon width={40} />} text="Error Loading Transactions" />
      </Card>
    )
  }
  // An empty list is an answer from a finished load, unlike the missing value above, and so gets
  // its own words.
  if (value.length === 0) {
    return (
      <Card pad={16}>
        <StateView icon={<ReceiptIcon width={40} />} title="No Transactions Yet" text="Transactions will appear here" />
      </Card>
    )
  }
  return (
    <div data-testid="account-entries">
      {value.slice(0, SHOWN).map((entry) => (
        <BankEntryRow key={entry.id} entry={entry} />
      ))}
    </div>
  )
})

/**
 * Called while the module loads for the three kinds of transaction, and at each opening for the
 * account options.
 */
const icon = (Icon: typeof AddIcon, tone = 'var(--accent)') => <Icon width={24} color={tone} />

/**
 * value goes on to recordTransactionScreen as the transactionType, so it can't be renamed here
 * alone. In all three kinds the testId is 'record-' and that value.
 */
const DEPOSIT = {
  value: 'deposit',
  label: 'Deposit',
  sub: 'Add money to account',
  icon: icon(CallReceivedIcon, 'var(--green-live)'),
  testId: 'record-deposit',
}
const WITHDRAWAL = {
  value: 'withdrawal',
  label: 'Withdrawal',
  sub: 'Remove money from account',
  icon: icon(CallMadeIcon, 'var(--red-live)'),
  testId: 'record-withdrawal',
}
const REPAYMENT = {
  value: 'od_repayment',
  label: 'OD Repayment',
  sub: 'Repay overdraft amount',
  icon: icon(RefreshIcon, 'var(--warn)'),
  testId: 'record-od_repayment',
}

/**
 * Asks for the kind first, because the next screen needs it along with the account. Closing the
 * sheet yields no kind, and then nothing opens.
 */
async function record(account: TenantBankAccount): Promise<void> {
  // Repayment needs an overdraft: a limit of 50000 gives three options, a limit of 0 the first
  // two.
  const options = [DEPOSIT, WITHDRAWAL, ...(account.odLimit > 0 ? [REPAYMENT] : [])]
  const transactionType = await choose({ as: 'sheet', title: 'Record Transaction', options })
  if (transactionType) await open(recordTransactionScreen, { account, transactionType })
}

/**
 * Works with the account as it was at the tap. Closing the sheet matches none of the cases below
 * and changes nothing.
 */
async function chooseOption(account: TenantBankAccount): Promise<void> {
  const chosen = await choose({
    as: 'sheet',
    title: 'Account Options',
    options: [
      { value: 'record', label: 'Record Transaction', icon: icon(AddIcon), testId: 'option-record' },
      { value: 'edit', label: 'Edit Account', icon: icon(EditIcon), testId: 'option-edit' },
      // Nothing stands behind it yet.
      { value: 'compare', label: 'Bank Reconciliation', icon: icon(BankIcon) },
    ],
  })
  // The first sheet has given its answer by now, so the one for the kind of transaction follows
  // it. The button beside 'Recent Transactions' calls the same function.
  if (chosen === 'record') await record(account)
  // Handing over the account is what makes the form edit; without one it would create.
  if (chosen === 'edit') await open(bankAccountFormModernScreen, { account })
}
