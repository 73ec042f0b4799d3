/*
 * Lists purchases in two ways: those that wait for a decision, and the whole history with chips to
 * filter it by status. Both draw the pages of the `PurchaseList` they are given, and as observers
 * they follow it when it changes. They keep no state: refreshing, deciding and the chosen status
 * all belong to the parent, which gets a pick through `onFilter` and hands it back as `status`.
 */
import { observer } from 'mobx-react-lite'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { purchaseStatuses, type StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import type { PurchaseList } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CheckCircleIcon, HistoryIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type Decide, PendingCard, PurchaseCard } from './PurchaseCards.tsx'
import { approvalTexts } from './texts/index.ts'

/**
 * `decideOn` is asked for each purchase at each drawing, so the answer may differ from card to
 * card. Undefined means a card without buttons.
 */
interface ListProps {
  of: PurchaseList
  onRefresh: () => Promise<unknown>
  decideOn: (purchase: StockPurchase) => Decide | undefined
}

/** All that waits for somebody's decision. */
export const Pending = observer(function Pending({ of: { pages }, onRefresh, decideOn }: ListProps) {
  const t = useTexts(approvalTexts)
  const { loadMore } = useTexts(olderTexts)
  const { refresh } = useTexts(commonTexts)
  // Held back while pages are loading. Otherwise deciding the last card on screen would claim that
  // nothing waits, although more may be on the way.
  const empty = (
    <ModernEmptyState
      icon={<CheckCircleIcon width={48} color="var(--green-deep)" />}
      title={t.nonePending}
      text={t.allReviewed}
      action={{ label: refresh, icon: <RefreshIcon />, onTap: onRefresh }}
    />
  )
  return (
    <>
      {/* What is decided last may make room for others that wait. */}
      <LoadView
        isEmptyGood
        of={pages}
        skeleton={<Skeletons />}
        empty={pages.isLoading ? <Skeletons /> : empty}
        failed={t.pendingNotLoaded}
      >
        {(all) =>
          all.map((purchase) => <PendingCard key={purchase.id} purchase={purchase} decide={decideOn(purchase)} />)
        }
      </LoadView>
      <MoreButton of={pages} label={loadMore} testId="purchases-pending-more" />
    </>
  )
})

const Skeletons = () => <SkeletonList count={6} row={<CardSkeleton height={110} />} />

/**
 * Taken from the purchase itself, so that the filter can't drift from the statuses there are.
 */
type Status = StockPurchase['status']

interface Props extends ListProps {
  /** Every status unless one is chosen. */
  status: Status | undefined
  /**
   * Undefined asks for all of them.
   */
  onFilter: (status: Status | undefined) => void
}

/** All that was bought, page after page. */
export const History = observer(function History({ of: { pages }, status, onFilter, onRefresh, decideOn }: Props) {
  const { haptics } = useApp().platform
  const t = useTexts(approvalTexts)
  const { historyNotLoaded } = useTexts(boughtTexts)
  const older = useTexts(olderTexts)
  const { all: everything, refresh } = useTexts(commonTexts)
  // The empty string stands for "all" and comes first. Being falsy it gets the common label and
  // the test id `purchases-status-all`. `as const` keeps its type narrow, so that any other value
  // can be used as a key of `older`.
  const chips = ['' as const, ...purchaseStatuses].map((value) => ({
    value,
    label: value ? older[value] : everything,
    testId: `purchases-status-${value || 'all'}`,
  }))
  // With 'pending' chosen, a tap on 'pending' or on "all" gives undefined, and one on another
  // status gives that status.
  const pick = (value: Status | '') => {
    haptics.selection()
    // The chosen one is given up by another tap.
    onFilter(value && value !== status ? value : undefined)
  }
  // With a filter the key is built from it, such as `no_pending`, so each status needs a text of
  // its own under that name.
  const empty = (
    <ModernEmptyState
      icon={<HistoryIcon width={48} />}
      title={t.none}
      text={status ? t[`no_${status}`] : t.noneYet}
      action={{ label: refresh, icon: <RefreshIcon />, onTap: onRefresh }}
    />
  )
  // The chips stand outside the `LoadView`, so another status can be picked even when the list is
  // empty or has failed. Rows are drawn as they come; nothing is filtered here.
  return (
    <>
      <ChoiceChips scroll items={chips} value={status ?? ''} onPick={pick} label={older.status} />
      <LoadView of={pages} skeleton={<Skeletons />} empty={empty} failed={historyNotLoaded}>
        {(all) =>
          all.map((purchase) => <PurchaseCard key={purchase.id} purchase={purchase} decide={decideOn(purchase)} />)
        }
      </LoadView>
      <MoreButton isEager of={pages} label={older.loadMore} testId="purchases-more" />
    </>
  )
})
