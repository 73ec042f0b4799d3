/*
 * Adds the rows of all shops into one card with the whole sum, its approved and pending parts and
 * the number of sheets. Every row goes in as it is, so the caller must hold the card back until
 * each shop's figures are complete. What was read in reviews takes a way of its own: it is
 * collected from the rows, summed separately and drawn by ReviewTotal.
 */
import { observer } from 'mobx-react-lite'
import { formatSignedRupees as rupees } from '#core/money/amountText.ts'
import { sumRupees } from '#core/money/rupees.ts'
import {
  type AajKiPankti,
  type AajReview,
  hasNoSale,
  hasNothing,
  sumOfReviews,
} from '#data/sales/periods/AajKiPankti.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Card } from '#kit/layout/Card.tsx'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { hasNoAmount, reviewState } from './ReviewWords.tsx'
import styles from './today.module.css'

/** All shops together. Only for rows of which none is missing. */
export const AajTotals = observer(function AajTotals({ rows }: { rows: readonly AajKiPankti[] }) {
  const t = useTexts(salesTexts)
  const sheet = useTexts(saleCardTexts)
  const reviews = rows.flatMap(({ review }) => review ?? [])
  // False when there are no reviews: React draws nothing for it, and the card can fall back to
  // saying that no sheet was recorded.
  const review = reviews.length > 0 && <ReviewTotal reviews={reviews} />
  // Kept apart until the headline adds them. With approved sums of 4500 and 0 and pending sums of
  // 0 and 1000, the parts show 4500 and 1000 and the headline 5500.
  const approved = sumRupees(rows.map((row) => row.approved))
  const pending = sumRupees(rows.map((row) => row.pending))
  // These shops are still part of the shop count in the head; the note below the sums tells how
  // many of them have no sheet.
  const blank = rows.filter(hasNothing).length
  // If no row has a sale, the reviews stand alone, or the words that nothing was recorded. One row
  // with a sale is enough to bring the sums, with the reviews beneath them.
  return (
    <div className={styles.total}>
      <Card look="v2" pad="14px 16px" testId="v2-aaj-kul">
        <p className={styles.head}>
          <span>{t.sheetTotals}</span>
          <span data-testid="v2-aaj-kul-dukaanein">{t.shopCount(rows.length)}</span>
        </p>
        {rows.every(hasNoSale) ? (
          review || (
            <p className={styles.none} data-testid="v2-aaj-kul-khaali">
              {t.noSheetRecorded}
            </p>
          )
        ) : (
          <>
            <p className={styles.sum}>
              <span>{t.salesOnSheets}</span>
              <strong data-testid="v2-aaj-kul-jod">{rupees(approved + pending)}</strong>
            </p>
            <dl className={styles.parts}>
              <Part name="darj" label={sheet.approvedSheet} value={rupees(approved)} tone="good" />
              <Part
                name="baki"
                label={sheet.pendingSheet}
                value={rupees(pending)}
                tone={pending > 0 ? 'warn' : undefined}
              />
              <Part name="parche" label={sheet.sheets} value={`${rows.reduce((sum, { count }) => sum + count, 0)}`} />
            </dl>
            {blank > 0 && (
              <p className={styles.note} data-testid="v2-aaj-kul-bina-parcha">
                {t.shopsWithoutSheet(blank)}
              </p>
            )}
            {review}
          </>
        )}
      </Card>
    </div>
  )
})

/**
 * The name only completes the test id, and an undefined tone leaves its attribute out.
 */
const Part = (props: { name: string; label: string; value: string; tone?: string | undefined }) => (
  <div>
    <dt>{props.label}</dt>
    <dd data-tone={props.tone} data-testid={`v2-aaj-kul-${props.name}`}>
      {props.value}
    </dd>
  </div>
)

/** Never a part of the sum above it: nobody has checked it. */
const ReviewTotal = observer(function ReviewTotal({ reviews }: { reviews: readonly AajReview[] }) {
  const { configText } = useApp().get(Bhasha)
  // The missing amount is judged on the sum of all shops, not shop by shop. The caller makes sure
  // that there is at least one review.
  const all = sumOfReviews(reviews)
  return (
    <div className={styles.review} data-testid="v2-aaj-kul-review">
      <p>{configText('dq.review.kul')}</p>
      <p className={hasNoAmount(all) ? undefined : styles.read} data-testid="v2-aaj-kul-review-jod">
        {hasNoAmount(all) ? configText('dq.review.row.no_amount') : rupees(all.readAmount)}
      </p>
      <p>{reviewState(configText, all)}</p>
    </div>
  )
})
