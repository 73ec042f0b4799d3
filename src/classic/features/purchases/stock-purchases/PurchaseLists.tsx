import { observer } from 'mobx-react-lite'
import type { StockPurchase } from '#classic/data/purchases/purchases/StockPurchase.ts'
import type { PurchaseList } from '#classic/data/purchases/purchases/StockPurchaseProvider.ts'
import { statusLabel } from '#classic/kit/goods/purchaseWords.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CheckCircleIcon, HistoryIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { useApp } from '#l10n/useApp.ts'
import { type Decide, PendingCard, PurchaseCard } from './PurchaseCards.tsx'

interface ListProps {
  of: PurchaseList
  onRefresh: () => Promise<unknown>
  decideOn: (purchase: StockPurchase) => Decide | undefined
}

/** All that waits for somebody's decision. */
export const Pending = observer(function Pending({ of: { pages }, onRefresh, decideOn }: ListProps) {
  const empty = (
    <ModernEmptyState
      icon={<CheckCircleIcon width={48} height={48} color="var(--green-deep)" />}
      title="No Pending Approvals"
      text="All stock purchases have been reviewed"
      action={{ label: 'Refresh', icon: <RefreshIcon />, onTap: onRefresh }}
    />
  )
  return (
    <>
      <LoadView of={pages} skeleton={<Skeletons />} empty={empty} failed="Failed to load pending approvals">
        {(all) =>
          all.map((purchase) => <PendingCard key={purchase.id} purchase={purchase} decide={decideOn(purchase)} />)
        }
      </LoadView>
      <MoreButton of={pages} label="Load more" testId="purchases-pending-more" />
    </>
  )
})

const Skeletons = () => <SkeletonList count={6} row={<CardSkeleton height={110} />} />

type Status = StockPurchase['status']

interface Props extends ListProps {
  /** Every status unless one is chosen. */
  status: Status | undefined
  onFilter: (status: Status | undefined) => void
}

const CHIPS = (['', 'approved', 'pending', 'rejected'] satisfies (Status | '')[]).map((value: Status | '') => ({
  value,
  label: value ? statusLabel[value] : 'All',
  testId: `purchases-status-${value || 'all'}`,
}))

/** All that was bought, page after page. */
export const History = observer(function History({ of: { pages }, status, onFilter, onRefresh, decideOn }: Props) {
  const { haptics } = useApp().platform
  const pick = (value: Status | '') => {
    haptics.selection()
    // The chosen one is given up by another tap.
    onFilter(value && value !== status ? value : undefined)
  }
  const empty = (
    <ModernEmptyState
      icon={<HistoryIcon width={48} height={48} />}
      title="No Purchases Found"
      text={status ? `No ${status} purchases` : 'No stock purchases yet'}
      action={{ label: 'Refresh', icon: <RefreshIcon />, onTap: onRefresh }}
    />
  )
  return (
    <>
      <ChoiceChips scroll items={CHIPS} value={status ?? ''} onPick={pick} label="Status" />
      <LoadView of={pages} skeleton={<Skeletons />} empty={empty} failed="Failed to load purchase history">
        {(all) =>
          all.map((purchase) => <PurchaseCard key={purchase.id} purchase={purchase} decide={decideOn(purchase)} />)
        }
      </LoadView>
      <MoreButton isEager of={pages} label="Load more" testId="purchases-more" />
    </>
  )
})
