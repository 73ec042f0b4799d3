/*
 * Draws the cash home page from independent sections: balance, shortcuts, the user's own deposits
 * and the latest entries. Balance, Deposits and Recent each read a list of CashLists through
 * useCashList and redraw by themselves as observers, so the page passes down little more than
 * shopId, the pull counter and tap handlers. Pulling the page goes to CashLists first and then
 * raises the counter, which is part of a key in Balance. Whoever runs the shop also gets a tile
 * with what waits for approval, fed by useWaitingCash. Taps lead to other screens through open.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatDate } from '#core/time/dateText.ts'
import { formatAge } from '#core/time/elapsed.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  BankIcon,
  CallMadeIcon,
  CallReceivedIcon,
  CancelledIcon,
  CartIcon,
  CheckCircleIcon,
  CheckedSealIcon,
  HelpIcon,
  HistoryIcon,
  HourglassIcon,
  ReceiptIcon,
  SwapIcon,
} from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { BackButton } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { useWaitingCash } from '#unopened/kit/cash/useWaitingCash.ts'
import { submitCashScreen } from '#unopened/money/deposits/screens.ts'
import { amountIn } from './BalanceCard.tsx'
import { CashLists } from './CashLists.ts'
import styles from './cash.module.css'
import { entryTitle } from './entryLook.ts'
import {
  approvalsScreen,
  type CashDashboardInput,
  cashHistoryScreen,
  requestCashScreen,
  sendMoneyScreen,
} from './screens.ts'

/**
 * `now` is passed in and not read here, so rows drawn together can count from the same moment. The
 * date pattern 'dd MMM' goes along for times that formatAge treats as older.
 */
const age = (since: Date, now: Date) => formatAge(since, 'long', { now, older: { date: 'dd MMM' } })

export default observer(function CashDashboard({ shopId, role, close }: ScreenProps<CashDashboardInput>) {
  const app = useApp()
  const { haptics } = app.platform
  // A counter and not a flag: each finished refresh has to give Balance a key it hasn't just had.
  const [pulls, pull] = useState(0)
  const refresh = async () => {
    haptics.medium()
    await app.get(CashLists).stale('balance', 'history')
    // Comes after the await, so the amount springs up once CashLists is done. If stale rejects,
    // this line isn't reached and the counter keeps its number.
    pull(pulls + 1)
  }
  const showHistory = () => open(cashHistoryScreen, { shopId })
  // Builds a handler and runs nothing yet: the haptic comes at the tap, just before the work. The
  // result of the work is returned, so a promise it gives still reaches whoever calls the handler.
  const lightly = (work: () => unknown) => () => {
    haptics.light()
    return work()
  }
  return (
    <Page
      top={
        <header className={styles.band}>
          <BackButton onBack={close} />
          <IconButton label="History" icon={<HistoryIcon width={24} />} testId="modern-history" onTap={showHistory} />
        </header>
      }
      onRefresh={refresh}
      testId="cash-modern"
    >
      <Balance pulls={pulls} />
      <div className={styles.inset}>
        <SideBySide>
          <Card pad={14} testId="modern-request" onTap={lightly(() => open(requestCashScreen))}>
            <Row
              inCard
              lead={<IconBox icon={<CallReceivedIcon />} tone="var(--green-deep)" fill="var(--good-fill)" />}
              title="Request"
              sub="Money"
            />
          </Card>
          <Card pad={14} testId="modern-send" onTap={lightly(() => open(sendMoneyScreen, { shopId }))}>
            <Row
              inCard
              lead={<IconBox icon={<CallMadeIcon />} tone="var(--indigo)" fill="var(--info-fill)" />}
              title="Send"
              sub="Money"
            />
          </Card>
        </SideBySide>
        {runsTheShop(role) && <Waiting shopId={shopId} onTap={lightly(() => open(approvalsScreen, { shopId }))} />}
        <Head
          title="My Bank Deposits"
          action="New"
          testId="modern-new-deposit"
          onTap={lightly(() => open(submitCashScreen, { shopId }))}
        />
        <Deposits shopId={shopId} />
        <Head title="Recent Transactions" action="View All" testId="modern-all" onTap={lightly(showHistory)} />
        <Recent />
      </div>
    </Page>
  )
})

interface HeadProps {
  title: string
  action: string
  testId: string
  onTap: () => unknown
}

/**
 * Gives no haptic of its own; the page hands it handlers that are already wrapped in lightly.
 */
const Head = ({ title, action, testId, onTap }: HeadProps) => (
  <div className={styles.total}>
    <h2>{title}</h2>
    <CustomButton kind="text" label={action} testId={testId} onTap={onTap} />
  </div>
)

/** Each new amount springs up, and each pull lets it do so again. */
const Balance = observer(function Balance({ pulls }: { pulls: number }) {
  // readAt goes through this clock before its age is taken, so it isn't compared with `now` as it
  // stands.
  const clock = useApp().get(ServerClock)
  const now = useNow()
  const balance = useCashList((lists) => lists.balance())
  const { value, readAt } = balance
  // The key joins amount and counter: with 500 on show, a pull turns '500 0' into '500 1', and
  // React mounts a new element, which starts its animation over. A redraw with neither changed
  // keeps the element. data-unknown is left out once there is a value, as React drops an attribute
  // that is undefined. A balance of 0 counts as known, so it still gets its time of reading.
  return (
    <section className={styles.balance} data-testid="cash-balance">
      <p>Available Balance</p>
      <strong key={`${value} ${pulls}`} data-unknown={value === undefined || undefined}>
        {amountIn(balance)}
      </strong>
      {value !== undefined && readAt && (
        <p className={styles.updated}>
          <CheckedSealIcon width={16} />
          Updated {age(clock.at(readAt), now).toLowerCase()}
        </p>
      )}
    </section>
  )
})

const Waiting = observer(function Waiting({ shopId, onTap }: { shopId: string; onTap: () => unknown }) {
  const { deposits, count, isWhole, hasFailed } = useWaitingCash(shopId)
  // Used when count is 0. That nothing waits is said only if the count is whole; otherwise a dash
  // stands for a failure and dots for an answer still to come.
  const nothing = isWhole ? 'All caught up!' : hasFailed ? '—' : '…'
  // Covers the deposits alone, while count comes ready from the hook. That is why the text says
  // 'in deposits' after the amount.
  const rupees = sumRupees(deposits.map(({ amount }) => amount))
  return (
    <EntryTile
      Icon={CheckCircleIcon}
      title="Pending Approvals"
      sub={count > 0 ? `${count} items · ${formatRupees(rupees)} in deposits` : nothing}
      testId="modern-approvals"
      onTap={onTap}
    />
  )
})

const Deposits = observer(function Deposits({ shopId }: { shopId: string }) {
  // The list is narrowed by person, not by shop: shopId isn't part of the question below and is
  // just passed on for sending a deposit again.
  const userId = useApp().session.getUserId()
  // Also a rejected one, which he can send again from here.
  const deposits = useCashList((lists) => lists.submissions({ userId, limit: 3 }))
  const empty = (
    <ModernEmptyState icon={<BankIcon width={48} />} title="No Deposits" text="Submit cash to bank when ready" />
  )
  return (
    <LoadView of={deposits} empty={empty}>
      {(all) => all.map((one) => <OwnDeposit key={one.id} shopId={shopId} deposit={one} />)}
    </LoadView>
  )
})

/**
 * Keys are in lower case, so a status has to be lowered before it is looked up. The ink also gives
 * the tag its text and fill colours, through inkOf and fillOf.
 */
const LOOKS: ReadonlyMap<string, readonly [ink: string, Icon: typeof BankIcon, label: string]> = new Map([
  ['pending', ['var(--orange)', HourglassIcon, 'Pending']],
  ['approved', ['var(--green-live)', CheckCircleIcon, 'Approved']],
  ['rejected', ['var(--red-live)', CancelledIcon, 'Rejected']],
])

/** One that was rejected can be sent again. */
function OwnDeposit({ shopId, deposit }: { shopId: string; deposit: CashSubmission }) {
  const app = useApp()
  const now = useNow()
  const { id, amount, depositDay, createdAt } = deposit
  // Lowered once for both uses, the look and the comparisons with 'rejected', so 'Rejected' and
  // 'rejected' act alike.
  const status = deposit.status.toLowerCase()
  const [ink, Icon, label] = LOOKS.get(status) ?? ['var(--ink-soft)', HelpIcon, 'Rejected']
  // Opens the same screen as the 'New' button, but takes the deposit along. The card gets this
  // handler just when the status is 'rejected'; otherwise its onTap is undefined.
  const again = () => {
    app.platform.haptics.light()
    return open(submitCashScreen, { shopId, submission: deposit })
  }
  // The day of the deposit wins and is written as a date. Without one the age since createdAt is
  // told, and if that is missing too, `now` stands in, which makes the age zero.
  const when = depositDay
    ? `Deposit: ${formatDate(depositDay, 'dd MMM yyyy')}`
    : `Submitted ${age(createdAt ?? now, now)}`
  return (
    <Card pad={14} testId={`modern-deposit-${id}`} onTap={status === 'rejected' ? again : undefined}>
      <Row
        inCard
        lead={<IconBox icon={<Icon />} tone={ink} />}
        title={<b className={styles.large}>{formatRupees(amount)}</b>}
        sub={when}
        side={
          <span className={styles.side}>
            <Tag label={label} ink={inkOf(ink)} fill={fillOf(ink)} />
            {status === 'rejected' && <small>Tap to re-submit</small>}
          </span>
        }
      />
    </Card>
  )
}

/**
 * Looked up by the exact transaction type; a type that isn't listed gets SwapIcon.
 */
const ICONS: ReadonlyMap<string, typeof BankIcon> = new Map([
  ['request_received', CallReceivedIcon],
  ['request_given', CallMadeIcon],
  ['sale', CartIcon],
])

const Recent = observer(function Recent() {
  // Read once here and handed to the rows, so their ages are all counted from the same moment.
  const now = useNow()
  const history = useCashList((lists) => lists.history(5))
  const empty = (
    <ModernEmptyState
      icon={<ReceiptIcon width={48} />}
      title="No Transactions Yet"
      text="Your transactions will appear here"
    />
  )
  return (
    <LoadView of={history} empty={empty} failed="Unable to load transactions">
      {(all) => (
        <Card pad="0 14px">
          <div className={styles.rows}>
            {all.map((entry) => (
              <EntryRow key={entry.id} entry={entry} now={now} />
            ))}
          </div>
        </Card>
      )}
    </LoadView>
  )
})

function EntryRow({ entry, now }: { entry: CashTransaction; now: Date }) {
  const { id, transactionType, amount, transactionDate } = entry
  const Icon = ICONS.get(transactionType) ?? SwapIcon
  // The sign of the amount decides sign, colour and fill together. Zero isn't above 0, so it is
  // drawn as money going out.
  const isIn = amount > 0
  const tone = isIn ? 'var(--green-deep)' : 'var(--orange-deep)'
  // The sign is written by hand, so the amount goes in without its own: -250 becomes '- ' and the
  // text for 250. The tag looks for 'pending' anywhere in the type, so it also appears for a
  // longer type that contains the word.
  return (
    <Row
      line
      lead={<IconBox icon={<Icon />} tone={tone} fill={isIn ? 'var(--good-fill)' : 'var(--orange-wash)'} />}
      title={entryTitle(entry)}
      sub={age(transactionDate ?? now, now)}
      side={
        <Amount text={`${isIn ? '+' : '-'} ${formatRupees(Math.abs(amount))}`} tone={tone}>
          {transactionType.includes('pending') && <Tag tone="warn" label="Pending" />}
        </Amount>
      }
      testId={`modern-entry-${id}`}
    />
  )
}
