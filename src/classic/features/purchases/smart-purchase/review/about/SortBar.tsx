/*
 * Offers the four row orders as chips and asks the review to sort. The marked chip follows
 * `review.sort`, so the review alone decides which order holds.
 */
import { observer } from 'mobx-react-lite'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { ImageIcon, NumbersIcon, SwapIcon, TuneIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import type { SortMode } from '../reviewOrder.ts'
import { reviewTexts } from '../texts/index.ts'

/** In which order the rows stand. */
export const SortBar = observer(function SortBar({ review }: { review: PurchaseReview }) {
  const t = useTexts(reviewTexts)
  const pick = async (mode: SortMode) => {
    // A tap on the order that already holds must not start the sorting again.
    if (mode === review.sort) return
    // Sorting may take a while, and `isOrderLoading` turns the mark of the latest-sale chip into a
    // ring. A false result brings the notice about a missing recent sale, but only if the review
    // is still on screen once the wait is over.
    const isSorted = await review.sortBy(mode)
    if (!isSorted && review.isShown) SnackbarHelper.showInfo(t.noRecentSale)
  }
  return (
    <ChoiceChips<SortMode>
      scroll
      value={review.sort}
      onPick={pick}
      items={[
        { value: 'bill', label: t.billOrder, mark: <NumbersIcon />, testId: 'sort-bill' },
        {
          value: 'parcha',
          label: t.latestSale,
          mark: review.isOrderLoading ? <Ring size={16} /> : <SwapIcon />,
          testId: 'sort-parcha',
        },
        { value: 'status', label: t.byStatus, mark: <TuneIcon />, testId: 'sort-status' },
        { value: 'image', label: t.byImage, mark: <ImageIcon />, testId: 'sort-image' },
      ]}
    />
  )
})
