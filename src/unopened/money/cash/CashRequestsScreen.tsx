/*
 * Lists the cash requests a user has sent or received, narrowed by status, and lets him ask for
 * cash or answer what he received. The page holds the side and the status; List turns them into
 * one shared list of CashLists, and RequestCard draws an entry. A card works out its status anew
 * at each draw, since a pending request can run out while it is on the screen. When that happens
 * the card redraws itself first and then has the request lists reloaded.
 */
import { observer } from 'mobx-react-lite'
import { useReducer, useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatDate } from '#core/time/dateText.ts'
import { type CashRequest, effectiveStatus } from '#data/money/cash/CashRequest.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  AddIcon,
  AppsIcon,
  CancelledIcon,
  CheckCircleIcon,
  ClockIcon,
  FilterIcon,
  HelpIcon,
  InfoIcon,
  MailIcon,
  SendIcon,
  ShopIcon,
  SyncIcon,
  WaitingIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { AnswerButtons } from './AnswerButtons.tsx'
import { CashLists } from './CashLists.ts'
import { CashRequestCountdownWidget } from './CashRequestCountdownWidget.tsx'
import styles from './cash.module.css'
import { Letters } from './Letters.tsx'
import { RequestCashForm } from './RequestCashForm.tsx'
import { useReload } from './useReload.ts'
import { Expired } from './WaitingCard.tsx'

type Side = 'sent' | 'received'

const TABS = [
  { value: 'sent', label: 'Sent Requests', icon: <SendIcon />, testId: 'requests-sent' },
  { value: 'received', label: 'Received Requests', icon: <MailIcon />, testId: 'requests-received' },
] as const

const icon = (Icon: typeof AddIcon) => <Icon width={24} />

/**
 * 'all' exists on this screen alone: List turns it into undefined before it asks for the list. The
 * other values are passed on as they are and also appear in the text for an empty result.
 */
const FILTERS = [
  { value: 'all', label: 'All Requests', icon: icon(AppsIcon) },
  { value: 'pending', label: 'Pending', icon: icon(WaitingIcon) },
  { value: 'approved', label: 'Approved', icon: icon(CheckCircleIcon) },
  { value: 'rejected', label: 'Rejected', icon: icon(CancelledIcon) },
] as const

/**
 * What an empty list says without a filter. With one, List keeps the icon and title of the side
 * but replaces the text, for example by "No pending requests found."
 */
const NONE = {
  sent: {
    Icon: SendIcon,
    title: 'No Sent Requests',
    text: "You haven't sent any cash requests yet.\nTap the button below to request cash from your team.",
  },
  received: {
    Icon: MailIcon,
    title: 'No Received Requests',
    text: "You don't have any cash requests from your team yet.",
  },
}

/**
 * Made once outside the component, so that useReload gets the same array at each draw; a literal
 * inside would be a new one every time.
 */
const REQUESTS = ['requests'] as const

export default observer(function CashRequests({ close }: ScreenProps<object>) {
  const lists = useApp().get(CashLists)
  const [side, show] = useState<Side>('sent')
  const [status, filter] = useState<(typeof FILTERS)[number]['value']>('all')
  // The 10 is written out again in the "Live updates every 10s" line below, so the two have to be
  // changed together.
  useReload(10, REQUESTS)
  const pickFilter = async () => {
    const picked = await choose({
      as: 'sheet',
      title: 'Status',
      selected: status,
      options: FILTERS.map((one) => ({ ...one, testId: `requests-${one.value}` })),
    })
    // A sheet closed without a choice leaves the present filter as it is.
    if (picked) filter(picked)
  }
  const ask = () =>
    showSheet(
      (closeSheet) => (
        <>
          <SheetHead title="Request Cash" />
          <RequestCashForm onSent={() => closeSheet()} />
        </>
      ),
      { heights: [0.5, 0.85, 0.95], start: 1 },
    )
  const filterButton = (
    <IconButton label="Filter by status" icon={icon(FilterIcon)} testId="requests-filter" onTap={pickFilter} />
  )
  // The side is the key of List, so a change of tab mounts a new one, while a change of status
  // keeps it and lets it take another list. The status lives up here and therefore outlasts a
  // change of tab.
  return (
    <Page
      pad="0 0 96px"
      title="Cash Requests"
      onBack={close}
      actions={filterButton}
      below={<Tabs items={TABS} value={side} onPick={show} />}
      bottom={<ModernFAB label="New Request" icon={icon(AddIcon)} testId="requests-new" onTap={ask} />}
      onRefresh={() => lists.stale('requests')}
      testId="cash-requests"
    >
      <p className={styles.live}>
        <SyncIcon width={16} />
        Live updates every 10s
        <i />
      </p>
      <List key={side} side={side} status={status} />
    </Page>
  )
})

const List = observer(function List({ side, status }: { side: Side; status: string }) {
  // Side and status together pick the list: 'sent' with 'all' is kept in CashLists under
  // ["requests","sent",""], with 'pending' under ["requests","sent","pending"]. Going back to an
  // earlier filter finds the same Load again.
  const list = useCashList((lists) => lists.requests(side, status === 'all' ? undefined : status))
  const { Icon, title, text } = NONE[side]
  const empty = (
    <ModernEmptyState
      icon={<Icon width={48} />}
      title={title}
      text={status === 'all' ? text : `No ${status} requests found.`}
    />
  )
  return (
    <div className={styles.inset}>
      <LoadView of={list} empty={empty} failed="Error Loading Requests" saysWhy retry="Retry">
        {(all) => (
          <div className={styles.cards}>
            {all.map((one) => (
              <RequestCard key={one.id} request={one} side={side} />
            ))}
          </div>
        )}
      </LoadView>
    </div>
  )
})

const LOOKS: Readonly<Record<string, readonly [ink: string, Icon: typeof AddIcon]>> = {
  pending: ['var(--warn)', WaitingIcon],
  approved: ['var(--green-live)', CheckCircleIcon],
  rejected: ['var(--red-live)', CancelledIcon],
  expired: ['var(--ink-soft)', ClockIcon],
}

function StatusChip({ status }: { status: string }) {
  // The status is any string. Without hasOwn a word such as "constructor" would find an inherited
  // member of the object, which can't be taken apart as a pair. Unknown words get the soft ink and
  // the help icon.
  const [ink, Icon] = (Object.hasOwn(LOOKS, status) && LOOKS[status]) || (['var(--ink-soft)', HelpIcon] as const)
  return (
    <Tag shape="pill" label={status.toUpperCase()} icon={<Icon color={ink} />} ink={inkOf(ink)} fill={fillOf(ink)} />
  )
}

const When = ({ label, at }: { label: string; at: Date | undefined }) =>
  at && (
    <p className={styles.fact}>
      <ClockIcon width={16} />
      <span>
        {label}: {formatDate(at, 'MMM dd, yyyy • hh:mm a')}
      </span>
    </p>
  )

/**
 * One request as seen from the chosen side: the name shown is that of the other person, whom the
 * money is asked from or who asks for it. Answer buttons appear just for a received request that
 * is still pending, so a sender can't answer here.
 */
const RequestCard = observer(function RequestCard({ request, side }: { request: CashRequest; side: Side }) {
  const app = useApp()
  const { id, amount, reason, createdAt, expiresAt, approvedAt, rejectedAt, rejectReason } = request
  const person = side === 'sent' ? request.requestedFrom : request.requester
  // Everything below goes by this status and not by the stored one, which may still say pending
  // after the time has run out.
  const status = effectiveStatus(request, app.get(ServerClock).now())
  // The count itself is unused. Raising it forces a draw, in which the status is worked out again
  // with the present time.
  const [, draw] = useReducer((count: number) => count + 1, 0)
  const expire = () => {
    // Also without a network its buttons go.
    draw()
    // Reloads the shown request lists of both sides and all filters, since 'requests' is the name
    // they share in CashLists.
    return app.get(CashLists).stale('requests')
  }
  return (
    <Card testId={`request-${id}`}>
      <div className={styles.request}>
        <div className={styles.head}>
          <Letters name={person.name} />
          <span className={styles.words}>
            <b>
              {side === 'sent' ? 'To: ' : 'From: '}
              {person.name || 'Unknown'}
            </b>
            <small>
              <ShopIcon width={14} /> Shop Request
            </small>
          </span>
          <StatusChip status={status} />
        </div>
        <KeyValue strong label="Amount:" value={formatRupees(amount)} tone="var(--accent)" />
        {reason && <p className={styles.reason}>{reason}</p>}
        <When label="Created" at={createdAt} />
        {status === 'pending' && expiresAt && <CashRequestCountdownWidget request={request} onExpired={expire} />}
        {status === 'approved' && <When label="Approved" at={approvedAt} />}
        {status === 'rejected' && rejectedAt && (
          <>
            <When label="Rejected" at={rejectedAt} />
            {rejectReason && (
              <Strip tone="bad" icon={<InfoIcon />}>
                Reason: {rejectReason}
              </Strip>
            )}
          </>
        )}
        {side === 'received' && status === 'pending' && <Answers request={request} />}
        {side === 'received' && status === 'expired' && <Expired />}
      </div>
    </Card>
  )
})

/**
 * Supplies the two dialogs and leaves it to AnswerButtons when to open them; nothing is saved
 * here.
 */
function Answers({ request }: { request: CashRequest }) {
  // The question mark belongs to this part because both dialog texts end with it.
  const about = `${formatRupees(request.amount)} from ${request.requester.name || 'Unknown'}?`
  const isSure = () =>
    confirm({
      title: 'Approve Cash Request',
      text: `Are you sure you want to approve this request for ${about}`,
      yes: 'Approve',
      no: 'Cancel',
      yesTestId: 'approve-yes',
    })
  const askWhy = () =>
    askReason({
      title: 'Reject Cash Request',
      text: `Reject request for ${about}`,
      label: 'Rejection Reason',
      hint: 'Please provide a reason for rejection',
      missing: 'Please provide a reason',
      yes: 'Reject',
      no: 'Cancel',
      danger: true,
      fieldTestId: 'reject-reason',
      yesTestId: 'reject-yes',
    })
  return <AnswerButtons about={request} kind="request" isSure={isSure} askWhy={askWhy} isEven />
}
