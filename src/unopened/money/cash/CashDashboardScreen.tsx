/*
 * Draws the cash page with the user's holdings, a list of actions and, below them, either recent
 * entries or the balances of the team. The role decides how much is offered: the approvals, the
 * switch to the team and the reset each hang on a check of their own. The sections read their
 * lists from CashLists through useCashList; Holdings and Team use the same team list, so they show
 * the same reading. Pulling the page or bringing the app back to the front goes to CashLists, and
 * the observers redraw from there.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { may, runsTheShop } from '#core/access/permissions.ts'
import { readRole } from '#core/access/roles.ts'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import { formatAge } from '#core/time/elapsed.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import { byPerson, type TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { BankIcon, CheckCircleIcon, HistoryIcon, ReceiptIcon, SendIcon, SwapIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { unifiedBankSubmissionsScreen } from '#unopened/money/deposits/screens.ts'
import { showBulkReset } from './BulkResetSheet.tsx'
import { CashLists } from './CashLists.ts'
import styles from './cash.module.css'
import { isCredit, roleWords, typeLabel } from './entryLook.ts'
import { Letters } from './Letters.tsx'
import { openEntry } from './openEntry.tsx'
import {
  approvalsScreen,
  type CashDashboardInput,
  cashHistoryScreen,
  cashRequestsScreen,
  sendMoneyScreen,
} from './screens.ts'

/**
 * Recent asks for the first number and draws at most the second: of ten entries the first five
 * appear, of three all three.
 */
const [READ, SHOWN] = [10, 5]

const TEAM_ROLES = ['owner', 'executive', 'assistant_manager', 'manager', 'admin', 'salesman']
/**
 * A role that readRole gives nothing for becomes '', which isn't in the list, so it counts as
 * having no team.
 */
const hasTeam = (role: string): boolean => TEAM_ROLES.includes(readRole(role) ?? '')

/**
 * `as const` keeps the values as literals, and the type of the chosen view is taken from them. A
 * view added here is thereby allowed in that state, but the page still has to draw something for
 * it.
 */
const VIEWS = [
  { value: 'mine', label: 'My Transactions', testId: 'cash-mine' },
  { value: 'team', label: 'Team Cash', testId: 'cash-team' },
] as const

export default observer(function CashDashboard({ shopId, role, close }: ScreenProps<CashDashboardInput>) {
  const app = useApp()
  const lists = app.get(CashLists)
  // Starts with the user's own entries. The switch that changes it is drawn only for a role with a
  // team, so others stay on Recent.
  const [view, show] = useState<(typeof VIEWS)[number]['value']>('mine')
  // Asks anew when the app comes to the front; other states do nothing. `void` drops the promise,
  // so nobody waits for the refresh. What onChange returns is returned from the effect too, and
  // React takes it as the clean-up, which keeps listeners from piling up when the page goes.
  useEffect(
    () => app.platform.lifecycle.onChange((state) => void (state === 'front' && lists.refreshAll())),
    [app, lists],
  )
  const isManager = runsTheShop(role)
  const showHistory = () => open(cashHistoryScreen, { shopId })
  // The order here is the order on the page, and the first item of each is both the React key and
  // the end of the test id, so it has to be unique. The inner `as const` is needed because the
  // outer one doesn't reach into the branches of a condition; without it the approvals tuple would
  // widen to a plain array.
  const actions = [
    ['requests', SendIcon, 'Cash Requests', 'Request & track cash from team', () => open(cashRequestsScreen)],
    [
      'transfer',
      SwapIcon,
      'Cash Transfer',
      'Send / transfer cash to a team member',
      () => open(sendMoneyScreen, { shopId }),
    ],
    [
      'deposit',
      BankIcon,
      'Bank Deposit',
      'Submit cash to bank & view history',
      () => open(unifiedBankSubmissionsScreen, { shopId }),
    ],
    ...(isManager
      ? ([
          [
            'approvals',
            CheckCircleIcon,
            'Approvals',
            'Review pending cash & deposit requests',
            () => open(approvalsScreen, { shopId }),
          ],
        ] as const)
      : []),
    ['history', HistoryIcon, 'Cash History', 'Full transaction history & audit trail', showHistory],
  ] as const
  // hasTeam rules the heading, the switch and the team total, while the reset depends on the
  // separate right 'resetCash'. That is asked here, so Team receives a plain yes or no.
  return (
    <Page
      pad="16px 16px 24px"
      title="Cash Management"
      onBack={close}
      actions={
        <>
          {isManager && <ApprovalsButton shopId={shopId} />}
          <IconButton
            label="History"
            icon={<HistoryIcon width={24} />}
            testId="cash-history-open"
            onTap={showHistory}
          />
        </>
      }
      onRefresh={() => lists.stale('balance', 'team', 'history')}
      testId="cash-dashboard"
    >
      <Holdings hasTeam={hasTeam(role)} />
      <h2 className={styles.section}>Quick Actions</h2>
      <div className={styles.actions}>
        {actions.map(([id, Icon, title, sub, onTap]) => (
          <EntryTile key={id} Icon={Icon} title={title} sub={sub} testId={`cash-do-${id}`} onTap={onTap} />
        ))}
      </div>
      <h2 className={styles.section}>{hasTeam(role) ? 'Overview' : 'Recent Transactions'}</h2>
      {hasTeam(role) && (
        <div className={styles.view}>
          <Segment label="Overview" look="v2" items={VIEWS} value={view} onPick={show} />
        </div>
      )}
      {view === 'team' ? <Team mayReset={may(role, 'resetCash')} /> : <Recent />}
    </Page>
  )
})

/** Deposits aren't counted: another page has them. */
const ApprovalsButton = observer(function ApprovalsButton({ shopId }: { shopId: string }) {
  const handovers = useCashList((lists) => lists.collections(shopId))
  const requests = useCashList((lists) => lists.pendingRequests(shopId))
  // A list without a value counts as 0, so the badge can be too low until both are there: two
  // handovers and unread requests give 2.
  const count = (handovers.value?.length ?? 0) + (requests.value?.length ?? 0)
  return (
    <IconButton
      label="Approvals"
      icon={
        <span className={styles.badged}>
          <CheckCircleIcon width={24} />
          <CountBadge n={count} cap={9} testId="cash-approvals-count" />
        </span>
      }
      testId="cash-approvals"
      onTap={() => open(approvalsScreen, { shopId })}
    />
  )
})

const Holdings = observer(function Holdings({ hasTeam }: { hasTeam: boolean }) {
  // Tells the user's own balance from the others, which the team list holds together.
  const me = useApp().session.getUserId()
  const team = useCashList((lists) => lists.team())
  return (
    <LoadView of={team} skeleton={<CardSkeleton height={100} />} failed="Failed to load balances. Pull to refresh.">
      {(all) => {
        const people = byPerson(all)
        // The team total leaves the user out. If he holds 100 and two others 200 and 300, the card
        // says 100, the total 500 and the tag '2 members'. With nobody else in the list the line
        // isn't drawn.
        const others = people.filter(({ userId }) => userId !== me)
        const total = sumRupees(others.map(({ currentBalance }) => currentBalance))
        // Somebody who isn't in the list is shown with 0. This runs once the list has a value, so
        // a failed reading doesn't pass for an empty pocket.
        const own = people.find(({ userId }) => userId === me)?.currentBalance ?? 0
        return (
          <TotalCard label="My Cash Holdings" amount={formatRupees(own)} testId="cash-holdings">
            {hasTeam && others.length > 0 && (
              <p className={styles.total} data-testid="cash-team-total">
                Team Total <b>{formatRupees(total)}</b>
                <Tag label={`${others.length} member${others.length === 1 ? '' : 's'}`} />
              </p>
            )}
          </TotalCard>
        )
      }}
    </LoadView>
  )
})

const Recent = observer(function Recent() {
  const history = useCashList((lists) => lists.history(READ))
  const empty = <StateView icon={<ReceiptIcon width={48} />} text="No transactions yet" />
  return (
    <LoadView of={history} empty={empty} saysWhy>
      {(all) => (
        <Card pad="0 14px" testId="cash-recent">
          <div className={styles.rows}>
            {all.slice(0, SHOWN).map((entry) => (
              <EntryRow key={entry.id} entry={entry} />
            ))}
          </div>
        </Card>
      )}
    </LoadView>
  )
})

function EntryRow({ entry }: { entry: CashTransaction }) {
  const app = useApp()
  const now = useNow()
  const { id, transactionType, amount, counterpartyName, description, transactionDate } = entry
  // The direction comes from isCredit and not from the sign of the amount. So the amount below is
  // drawn without its sign and gets one from here: -300 that isn't a credit reads '-' and the text
  // for 300.
  const isIn = isCredit(entry)
  // `||` and not `??`, so an empty name also gives way to the description. The letter in front is
  // taken from the same text.
  const title = counterpartyName || description
  return (
    <Row
      line
      lead={<Letters name={title} count={1} none="?" />}
      title={title}
      sub={typeLabel(transactionType)}
      side={
        <Amount
          text={(isIn ? '+' : '-') + formatRupees(Math.abs(amount))}
          tone={isIn ? 'var(--green-deep)' : 'var(--red-deep)'}
        >
          <small>{formatAge(transactionDate ?? now, 'short', { now })}</small>
        </Amount>
      }
      testId={`cash-entry-${id}`}
      onTap={() => openEntry(app, entry)}
    />
  )
}

const Team = observer(function Team({ mayReset }: { mayReset: boolean }) {
  const team = useCashList((lists) => lists.team())
  const empty = <StateView icon={<ReceiptIcon width={48} />} text="No team members found" />
  return (
    <LoadView of={team} empty={empty} saysWhy>
      {(all) => {
        // The same people are drawn, counted in the tag and handed to the reset sheet, so the
        // sheet starts from what is on the screen.
        const people = byPerson(all)
        // The reset button has a handler only while team.fresh holds. Without that check a reset
        // could be started from balances that are out of date.
        return (
          <>
            <div className={styles.total}>
              <h3>Team Cash Holdings</h3>
              <Tag label={String(people.length)} />
              {mayReset && (
                <CustomButton
                  kind="text"
                  label="Reset"
                  testId="cash-reset"
                  onTap={team.fresh && (() => showBulkReset(people))}
                />
              )}
            </div>
            <Card pad="0 14px" testId="cash-team-list">
              <div className={styles.rows}>
                {people.map((one) => (
                  <MemberRow key={one.userId} member={one} />
                ))}
              </div>
            </Card>
          </>
        )
      }}
    </LoadView>
  )
})

function MemberRow({ member }: { member: TeamCashBalance }) {
  const now = useNow()
  const { userId, fullName, userName, role, currentBalance, lastUpdatedAt } = member
  // An empty full name gives way to the user name, for the title and the letter alike.
  const name = fullName || userName
  // No time of change is said as 'Never'. Falling back to `now`, as the entries above do, would
  // make an untouched balance look brand new.
  return (
    <Row
      line
      lead={<Letters name={name} count={1} none="?" />}
      title={name}
      sub={roleWords(role)}
      side={
        <Amount text={formatRupees(currentBalance)}>
          <small>{lastUpdatedAt ? formatAge(lastUpdatedAt, 'short', { now }) : 'Never'}</small>
        </Amount>
      }
      testId={`cash-member-${userId}`}
    />
  )
}
