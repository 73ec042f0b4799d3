/*
 * Shows what waits for a decision in three tabs, of which only the picked one has its list on the
 * page. One generic queue loads a list, handles its empty and failed states and leaves the drawing
 * of each entry to the function it is given. Which cards are open is held above the tabs, so it
 * outlasts a switch between them. The users are loaded apart from the lists and only add what
 * tells two people's names apart.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import type { Load } from '#core/async/Load.ts'
import { tellUsersApart } from '#data/money/cash/tellApart.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { BankIcon, CallReceivedIcon, CheckCircleIcon, PaperIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { CashLists } from './CashLists.ts'
import styles from './cash.module.css'
import { DepositCard } from './DepositCard.tsx'
import { useReload, useServerNow } from './useReload.ts'
import { WaitingCard } from './WaitingCard.tsx'

/**
 * Each value is also the name of a list in CashLists: pulling down passes it to stale, and the
 * reload gets all three.
 */
const TABS = [
  { value: 'collections', label: 'Collections', icon: <CallReceivedIcon />, testId: 'approvals-collections' },
  { value: 'pendingSubmissions', label: 'Bank Deposits', icon: <BankIcon />, testId: 'approvals-deposits' },
  { value: 'pendingRequests', label: 'Cash Requests', icon: <PaperIcon />, testId: 'approvals-requests' },
] as const

/**
 * Made once outside the component, so the hook gets the same array at each render.
 */
const ALL = TABS.map(({ value }) => value)

/** Hand-overs and requests of one shop, deposits of all. Who may decide is the server's word. */
export default observer(function Approvals({ shopId, close }: ScreenProps<{ shopId: string }>) {
  const lists = useApp().get(CashLists)
  const [tab, show] = useState<(typeof TABS)[number]['value']>('collections')
  const [opened, setOpened] = useState<ReadonlySet<string>>(new Set())
  // All three lists are named, not just the one in view.
  useReload(30, ALL)
  // Until the users are there, or if they can't be loaded, the map is made from an empty list and
  // the cards appear without details.
  const { value: users } = useCashList((lists) => lists.users())
  const details = tellUsersApart(users ?? [])
  // A new set each time, because React skips the render when it gets the same one back. With a and
  // b open, toggling a leaves b, and toggling it again gives b and a.
  const toggle = (id: string) =>
    setOpened((before) =>
      before.has(id) ? new Set([...before].filter((one) => one !== id)) : new Set([...before, id]),
    )
  // The open state and the toggle in one piece, to be spread into either kind of card.
  const card = (id: string) => ({ isOpen: opened.has(id), onToggle: toggle })
  return (
    <Page
      pad="16px 16px 24px"
      title="Pending Approvals"
      onBack={close}
      below={<Tabs items={TABS} value={tab} onPick={show} />}
      onRefresh={() => lists.stale(tab)}
      testId="approvals"
    >
      {tab === 'collections' && (
        <Queue
          isTimed
          of={(lists) => lists.collections(shopId)}
          detailsOf={({ fromUserId }) => details.get(fromUserId)}
          none="No Pending Collections"
          text="All cash collection requests have been reviewed."
        >
          {(one, now, details) => (
            <WaitingCard key={one.id} about={one} details={details} now={now} {...card(one.id)} />
          )}
        </Queue>
      )}
      {tab === 'pendingSubmissions' && (
        <Queue
          of={(lists) => lists.pendingSubmissions()}
          none="No Pending Bank Deposits"
          text="All bank deposit submissions have been reviewed."
        >
          {(one) => <DepositCard key={one.id} about={one} {...card(one.id)} />}
        </Queue>
      )}
      {tab === 'pendingRequests' && (
        <Queue
          isTimed
          of={(lists) => lists.pendingRequests(shopId)}
          detailsOf={({ requester }) => details.get(requester.id)}
          none="No Pending Cash Requests"
          text="All cash requests have been reviewed."
        >
          {(one, now, details) => (
            <WaitingCard key={one.id} about={one} details={details} now={now} {...card(one.id)} />
          )}
        </Queue>
      )}
    </Page>
  )
})

interface QueueProps<T> {
  /** Its entries tell how long they still wait. */
  isTimed?: boolean
  /**
   * Picks the list to load, so the queue itself needs to know neither the shop nor the kind.
   */
  of: (lists: CashLists) => Load<T[]>
  /** What tells his name from a colleague's. It may come later than the entry, and move the buttons below it. */
  detailsOf?: (one: T) => string | undefined
  none: string
  text: string
  children: (one: T, now: Date, details: string | undefined) => ReactNode
}

/**
 * The id is all that the queue asks of an entry; the rest is up to the functions in its props.
 */
function Queue<T extends { readonly id: string }>(props: QueueProps<T>) {
  const { isTimed, of, detailsOf = () => undefined, none, text, children } = props
  const list = useCashList(of)
  // Hooks must run at each render, so a list without times calls it too and says so by the flag.
  const now = useServerNow(!isTimed)
  const empty = <ModernEmptyState icon={<CheckCircleIcon width={48} />} title={none} text={text} />
  // The details are part of each row's id: when the users arrive, "7 undefined" becomes "7 " and
  // the details, so a card that grows counts as a changed row.
  return (
    <LoadView of={list} empty={empty} isEmptyGood failed="Error:" saysWhy>
      {(all) => (
        <div className={styles.cards}>
          <StillRows ids={all.map((one) => `${one.id} ${detailsOf(one)}`)}>
            {all.map((one) => children(one, now, detailsOf(one)))}
          </StillRows>
        </div>
      )}
    </LoadView>
  )
}
