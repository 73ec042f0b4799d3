/*
 * Puts a review into words: the amount that was read, then its days and open queries. The two
 * helpers are shared with the total of all shops, so that a row and the total follow the same
 * rules.
 */
import { observer } from 'mobx-react-lite'
import { formatSignedRupees as rupees } from '#core/money/amountText.ts'
import type { AajReview } from '#data/sales/periods/AajKiPankti.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'

/**
 * With 3 days of which 2 lack an amount this is false, and what the third day gave is shown.
 */
export const hasNoAmount = ({ days, daysWithoutAmount }: AajReview): boolean => daysWithoutAmount === days

/** What was read from a Day Summary, and how far it is from being a sale. */
export const ReviewWords = observer(function ReviewWords({ review }: { review: AajReview }) {
  const { configText } = useApp().get(Bhasha)
  return (
    <>
      <span>
        {hasNoAmount(review)
          ? configText('dq.review.row.no_amount')
          : configText('dq.review.row', { amt: rupees(review.readAmount) })}
      </span>
      <small>{reviewState(configText, review)}</small>
    </>
  )
})

/**
 * One day has its own wording. 3 days with 2 open queries take 'dq.review.sub.open' with d 3 and n
 * 2.
 */
export const reviewState = (configText: Bhasha['configText'], { days, openQueries }: AajReview): string =>
  openQueries < 1
    ? configText(days === 1 ? 'dq.review.sub.day' : 'dq.review.sub', { d: days })
    : configText(days === 1 ? 'dq.review.sub.day_open' : 'dq.review.sub.open', { d: days, n: openQueries })
