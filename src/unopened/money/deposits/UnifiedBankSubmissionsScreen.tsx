/*
 * Shows the bank deposits of one shop under two tabs: the user's own, narrowed by a status filter,
 * and those of others that he may decide on. A `SubmissionsState` made once per shop holds both
 * lists and the filter, while the chosen tab lives in the component. An effect starts the state's
 * repeated loading and ends it on leaving. New deposits are made in a sheet over the page, whose
 * success closes it and loads the lists again.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import {
  AddIcon,
  AppsIcon,
  CancelledIcon,
  CheckCircleIcon,
  ChecklistIcon,
  ErrorMarkIcon,
  FilterIcon,
  ReceiptIcon,
  SendIcon,
  WaitingIcon,
} from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { SubmissionCard } from './SubmissionCard.tsx'
import { type SubmissionFilter, SubmissionsState } from './SubmissionsState.ts'
import SubmitCashFormWidget from './SubmitCashFormWidget.tsx'
import styles from './submissions.module.css'

const icon = (Icon: typeof AddIcon) => <Icon width={24} />

/**
 * The values are those of `SubmissionFilter`; 'all' is the one that `SubmissionsState` turns into
 * a query without a status.
 */
const FILTERS = [
  { value: 'all', label: 'All Submissions', icon: icon(AppsIcon) },
  { value: 'pending', label: 'Pending', icon: icon(WaitingIcon) },
  { value: 'approved', label: 'Approved', icon: icon(CheckCircleIcon) },
  { value: 'rejected', label: 'Rejected', icon: icon(CancelledIcon) },
] as const

type Props = ScreenProps<{ shopId: string }>

/**
 * The key remounts everything for another shop. Without it the state below, which is made only
 * once, would go on showing the deposits of the first shop.
 */
export default function UnifiedBankSubmissions({ shopId, close }: Props) {
  return <Submissions key={shopId} shopId={shopId} onBack={close} />
}

const Submissions = observer(function Submissions({ shopId, onBack }: { shopId: string; onBack: () => void }) {
  const app = useApp()
  const isOnTop = useIsOnTop()
  // The permission is read once, here. It decides whether the second tab is offered and whether
  // the waiting list is loaded at all.
  const [state] = useState(() => new SubmissionsState(app, shopId, app.get(AuthProvider).may('approveDeposits')))
  // `start` gives back its own ending, which React runs on unmount, so the timer and the shown
  // lists end with the page.
  useEffect(() => state.start(isOnTop), [state, isOnTop])
  const [tab, show] = useState<'mine' | 'approve'>('mine')
  const submit = () =>
    showSheet(
      (close) => {
        // The sheet closes first and doesn't wait for the lists; the promise of the refresh goes
        // back to the caller.
        const end = () => {
          close()
          return state.refresh()
        }
        return (
          <>
            <SheetHead title="Submit to Bank" />
            <SubmitCashFormWidget shopId={shopId} onSuccess={end} />
          </>
        )
      },
      { heights: [0.5, 0.9, 0.95], start: 1 },
    )
  // The filter belongs to the user's own deposits only, so a choice made on the approval tab also
  // switches to 'mine'. Leaving the sheet without a choice changes neither tab nor filter.
  const pickFilter = async () => {
    const filter = await choose<SubmissionFilter>({
      as: 'sheet',
      title: 'Status',
      selected: state.filter,
      options: FILTERS.map((one) => ({ ...one, testId: `submissions-${one.value}` })),
    })
    if (!filter) return
    show('mine')
    state.show(filter)
  }
  // The badge takes its number from the whole waiting list, while the tab shows only
  // `othersWaiting`. With 3 waiting, 2 of them his own, the badge gets 3 and the tab has one card.
  // Without the permission only the first entry is used.
  const tabs = [
    { value: 'mine', label: 'My Submissions', icon: icon(SendIcon), testId: 'submissions-mine' } as const,
    {
      value: 'approve',
      label: 'To Approve',
      icon: icon(ChecklistIcon),
      mark: <CountBadge n={state.waiting.value?.length ?? 0} testId="submissions-count" />,
      testId: 'submissions-approve',
    } as const,
  ]
  return (
    <Page
      pad="16px 16px 96px"
      title="Bank Submissions"
      onBack={onBack}
      actions={
        <IconButton label="Filter by status" icon={icon(FilterIcon)} testId="submissions-filter" onTap={pickFilter} />
      }
      below={<Tabs items={state.mayApprove ? tabs : tabs.slice(0, 1)} value={tab} onPick={show} />}
      onRefresh={state.refresh}
    >
      {tab === 'mine' ? (
        <List
          key={state.filter}
          of={state.mine}
          shown={state.mine.value}
          state={state}
          empty={
            <ModernEmptyState
              icon={<ReceiptIcon width={48} />}
              title={state.filter === 'all' ? 'No submissions yet' : `No ${state.filter} submissions`}
              text='Tap "New Deposit" to submit cash to bank'
              action={{ label: 'New Deposit', icon: <AddIcon />, onTap: submit }}
            />
          }
        />
      ) : (
        <List
          canApprove
          of={state.waiting}
          shown={state.othersWaiting}
          state={state}
          empty={
            <ModernEmptyState
              icon={<ChecklistIcon width={48} />}
              title="No pending approvals"
              text="All bank deposits have been reviewed"
            />
          }
        />
      )}
      <ModernFAB label="New Deposit" icon={icon(AddIcon)} testId="submissions-new" onTap={submit} />
    </Page>
  )
})

interface ListProps {
  /**
   * The load behind the list, which `LoadView` follows for its progress, failure and retry.
   */
  of: SubmissionsState['mine']
  /**
   * What is drawn, which may be less than the load holds: on the approval tab the user's own
   * deposits are already taken out.
   */
  shown: readonly CashSubmission[] | undefined
  state: SubmissionsState
  canApprove?: boolean
  empty: ReactNode
}

/**
 * Whether the list is empty is judged by `shown`, not by the load. If all waiting deposits are the
 * user's own, the load has entries and yet `empty` appears. A missing `shown` counts as an empty
 * list.
 */
const List = observer(function List({ of, shown = [], state, canApprove = false, empty }: ListProps) {
  return (
    <LoadView
      of={of}
      failed="Failed to load submissions"
      saysWhy
      isEmptyGood={canApprove}
      icon={<ErrorMarkIcon width={48} />}
      retry="Retry"
      retryTestId="submissions-retry"
    >
      {() =>
        shown.length === 0 ? (
          empty
        ) : (
          <div className={styles.cards}>
            {shown.map((submission) => (
              <SubmissionCard key={submission.id} submission={submission} canApprove={canApprove} state={state} />
            ))}
          </div>
        )
      }
    </LoadView>
  )
})
