/*
 * Shows one bank account with its balance, the sums of the month and the latest entries, and leads
 * to the forms that edit it or book money. All of it comes from the page that `BankAccounts` holds
 * for the id: the account, the summary and the entries are separate loads, so one can fail while
 * the others are shown. Coming back from a form reloads that page, and the observers redraw from
 * it. Nothing fetched is copied into local state.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { type BankAccountPage, BankAccounts } from '#data/money/banks/BankAccounts.ts'
import type { BankTransaction } from '#data/money/banks/BankTransaction.ts'
import { availableIn, isMoneyIn, isOverdraft, maskedAccountNumber } from '#data/money/banks/bankRules.ts'
import type { BankAccountSummary, TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { EditIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { V2FormSection } from '#kit/layout/FormText.tsx'
import { KeyValue, V2FormRow } from '#kit/layout/KeyValue.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './banks.module.css'
import { useBankWords } from './bankWords.ts'
import { bankEntryScreen, bankFormScreen } from './doors.ts'
import { Trouble } from './Trouble.tsx'
import { bankScreenTexts } from './texts/index.ts'

type Props = ScreenProps<{ id: string }>

export default function V2BankDetail({ id, close }: Props) {
  // The key mounts a fresh Detail when the id changes, so that nothing which the parts below keep
  // for one account is carried over to another.
  return <Detail key={id} id={id} onBack={close} />
}

/** What lies in one account, this month's sums, and its latest entries. */
const Detail = observer(function Detail({ id, onBack }: { id: string; onBack: () => void }) {
  const app = useApp()
  const t = useTexts(bankTexts)
  const { kindLabel } = useBankWords()
  const accounts = app.get(BankAccounts)
  const page = accounts.of(id)
  // One way to load the page anew, shared by the pull to refresh, the retry button and the return
  // from either form.
  const refresh = () => accounts.reload(id)
  // `void` drops the promise, since an effect may return only a cleanup function or nothing.
  useEffect(() => void accounts.reload(id), [accounts, id])
  // Undefined as long as the account has no value; title, subtitle and body each have their own
  // answer to that.
  const account = page.account.value
  // The account is tested first, so the edit button and the foot appear only when there is an
  // account to hand on. The `account!` in `edit` and the prop of `Actions` rest on this.
  const mayAct = account !== undefined && app.get(AuthProvider).may('enterBankMovements')
  const edit = async () => {
    await open(bankFormScreen, { account: account! })
    // Runs however the form ended, as its answer isn't looked at.
    await refresh()
  }
  // filter(Boolean) drops an empty part, so no lone " · " is left when, say, the masked number is
  // an empty string.
  const subtitle =
    account && [maskedAccountNumber(account.accountNumber), kindLabel(account.accountType)].filter(Boolean).join(' · ')
  // A known account is drawn even when its latest load failed; Trouble then stands above the older
  // figures. Only without an account does a failure take the whole body, and only once no load is
  // running, so a retry shows the waiting sign again.
  return (
    <V2Page
      pad="12px 16px 24px"
      title={account?.bankName || t.bank}
      subtitle={subtitle}
      onBack={onBack}
      actions={mayAct && <IconButton label={t.editAccount} icon={<EditIcon />} testId="v2-bankd-badlo" onTap={edit} />}
      bottom={mayAct && <Actions account={account} onDone={refresh} />}
      onRefresh={refresh}
    >
      <Trouble of={[page.account, page.summary, page.entries]} onRetry={refresh} />
      {account ? (
        <>
          <BalanceCard account={account} />
          {page.summary.value ? (
            <MonthCard summary={page.summary.value} />
          ) : (
            page.summary.hasFailed && <ListNote text={t.entriesDidNotLoad} isBad />
          )}
          <V2FormSection title={t.recentEntries} />
          <Entries of={page} />
        </>
      ) : page.account.hasFailed && !page.account.isLoading ? (
        <ListNote text={t.entriesDidNotLoad} isBad />
      ) : (
        <Waiting />
      )}
    </V2Page>
  )
})

/**
 * The overdraft rows need both an overdraft kind and a limit above zero. An overdraft account with
 * limit 0 shows just its balance, IFSC and branch, and so does a savings account that carries a
 * limit.
 */
function BalanceCard({ account }: { account: TenantBankAccount }) {
  const t = useTexts(bankTexts)
  const { currentBalance, odLimit, usedOdAmount, ifscCode, branchName } = account
  // A branch of blanks only becomes an empty string, which counts as false below and leaves the
  // separator out too.
  const branch = branchName?.trim()
  return (
    <TotalCard
      label={t.balance}
      amount={formatSignedRupees(currentBalance)}
      tone={currentBalance < 0 ? 'bad' : undefined}
      testId="v2-bankd-baaki"
    >
      {isOverdraft(account.accountType) && odLimit > 0 && (
        <>
          <V2FormRow label={t.odAvailable} value={formatSignedRupees(account.availableOd)} />
          <V2FormRow label={t.totalAvailable} value={formatSignedRupees(availableIn(account))} />
          <span className={styles.soft}>
            {t.odLimitAndUsed(formatPaiseRupees(odLimit), formatPaiseRupees(usedOdAmount))}
          </span>
        </>
      )}
      <span className={styles.soft}>
        IFSC {ifscCode}
        {branch && ` · ${branch}`}
      </span>
    </TotalCard>
  )
}

/**
 * The signs are written here in front of the formatted sums, so both totals are taken as plain
 * amounts without a sign of their own. The plus or minus comes from the row, not from the number.
 */
function MonthCard({ summary }: { summary: BankAccountSummary }) {
  const t = useTexts(bankTexts)
  const { thisMonth } = useTexts(bankScreenTexts)
  return (
    <V2FormCard testId="v2-bankd-mahina">
      <p className={styles.month}>
        <b>{thisMonth}</b>
        <span className={styles.soft}>{t.entryCount(summary.transactionCount)}</span>
      </p>
      <KeyValue
        look="v2"
        label={t.moneyIn}
        tone="var(--good)"
        value={`+${formatPaiseRupees(summary.totalDepositsThisMonth)}`}
      />
      <KeyValue
        look="v2"
        label={t.moneyOut}
        tone="var(--bad)"
        value={`−${formatPaiseRupees(summary.totalWithdrawalsThisMonth)}`}
      />
    </V2FormCard>
  )
}

/**
 * Redraws on its own when the entries arrive, as it is an observer that reads the load itself.
 */
const Entries = observer(function Entries({ of: { entries } }: { of: BankAccountPage }) {
  const t = useTexts(bankTexts)
  const { value, hasFailed, isLoading } = entries
  // Without a value there are three cases: loading waits, not yet started waits as well, and only
  // a load that failed and isn't running again shows the error.
  if (!value) return isLoading || !hasFailed ? <Waiting /> : <ListNote text={t.entriesDidNotLoad} isBad />
  // An empty list after a failed load gets no note: "no entries yet" would claim more than is
  // known. The map below then draws nothing, and Trouble on the page tells of the failure.
  if (value.length === 0 && !hasFailed) return <ListNote text={t.noEntriesYet} />
  return value.map((entry) => <EntryRow key={entry.id} entry={entry} />)
})

function EntryRow({ entry }: { entry: BankTransaction }) {
  const dates = useTexts(dateTexts)
  const { balanceAfter } = useTexts(bankScreenTexts)
  const { typeLabel } = useBankWords()
  const clock = useApp().get(ServerClock)
  const { transactionType, amount, description } = entry
  // The direction comes from the type alone and decides both sign and colour, so `amount` is shown
  // as a size: a withdrawal of 50000 paise is a minus in front of the formatted 500 rupees.
  const isIn = isMoneyIn(transactionType)
  // The day of the movement itself goes first; the time of booking stands in when it is missing.
  // With neither, `day` stays empty and the line shows just the description.
  const time = entry.transactionDate ?? entry.createdAt
  // Both sides are business days, and today comes from the server's clock, so a wrong clock on the
  // phone doesn't shift the label.
  const day = time && formatDayLabel(dates, businessToday(time), clock.today)
  return (
    <Row
      line
      title={typeLabel(transactionType)}
      sub={[day, description?.trim()].filter(Boolean).join(' · ')}
      side={
        <Amount text={(isIn ? '+' : '−') + formatPaiseRupees(amount)} tone={isIn ? 'var(--good)' : 'var(--bad)'}>
          {balanceAfter(formatSignedRupees(entry.balanceAfter))}
        </Amount>
      }
      testId={`v2-bankd-entry-${entry.id}`}
    />
  )
}

/**
 * Deposit and withdrawal are offered for each kind of account, the repayment only for an overdraft
 * kind. Unlike in BalanceCard, the limit plays no part here.
 */
function Actions({ account, onDone }: { account: TenantBankAccount; onDone: () => unknown }) {
  const { typeLabel } = useBankWords()
  // The type string does triple duty: it picks the label, names the test id and tells the entry
  // screen what to book. Only the deposit is filled, the others are outlined.
  const button = (transactionType: string) => (
    <V2Button
      label={typeLabel(transactionType)}
      outlined={transactionType !== 'deposit'}
      minHeight={54}
      fontSize={17}
      testId={`v2-bankd-${transactionType}`}
      onTap={async () => {
        await open(bankEntryScreen, { account, transactionType })
        // Also after a form that was left before its answer came: a user who doesn't see his entry here books it again.
        // Not awaited: on a bad line the button would take no other tap until then.
        void onDone()
      }}
    />
  )
  return (
    <PageFoot>
      <SideBySide min={140}>
        {button('deposit')}
        {button('withdrawal')}
      </SideBySide>
      {isOverdraft(account.accountType) && button('od_repayment')}
    </PageFoot>
  )
}
