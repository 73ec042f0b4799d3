/*
 * Draws the card of a row whose match is uncertain and helps to settle it. While the row is
 * unresolved it proposes a few alternatives; a tap on one calls `review.switchTo`, and once
 * `rowValues` reports the row as resolved, the proposals give way to the chosen product's name. A
 * strip on top warns of other rows with the same goods and leads to `mergeRows`. Everything else
 * can be changed through the frame's editor.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CheckCircleIcon, SwapIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { mergeRows } from '../edit/mergeRows.tsx'
import { displayBrandText, needsMathReview, productName } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'
import { ActionChip } from './ActionChip.tsx'
import { ConfidenceDot, Fact, NewSku, OtherSize, quantityPill, RowNumberBadge, SizeTag } from './blocks.tsx'
import { cardEnd } from './cardEnd.tsx'
import styles from './cards.module.css'
import { RowFrame, type RowProps } from './RowFrame.tsx'
import { SkippedRow } from './SkippedRow.tsx'
import { BOLD } from './tones.ts'

/** A row that could be several products: somebody has to say which. */
export const ReviewRow = observer(function ReviewRow({ review, row }: RowProps) {
  const t = useTexts(reviewTexts)
  // Placed after `useTexts` so that the hook runs whether or not the row is skipped.
  if (row.userSkipped) return <SkippedRow review={review} row={row} />
  const { costPerBottle, dutyPerBottle, isResolved } = rowValues(row)
  const name = displayBrandText(row)
  // Wrong sums come first: a resolved row whose sums don't add up is still marked 'odd', not
  // 'settled'.
  const state = needsMathReview(row) ? 'odd' : isResolved ? 'settled' : 'open'
  // The percentage is cut, not rounded: 0.996 becomes 996 thousandths, then 99.6, and shows as
  // 99%. So 100% appears only from 0.9995 upwards.
  return (
    <RowFrame review={review} row={row} name={name} state={state}>
      <Duplicates review={review} row={row} />
      <div className={styles.head}>
        <RowNumberBadge rowNumber={row.rowNumber} />
        <ConfidenceDot confidence={row.matchConfidence} />
        <span className={styles.name} data-testid="row-name">
          <DisplayNameText text={name} base={BOLD} maxLines={4} />
        </span>
        <b className={styles.sure} data-settled={isResolved || undefined}>
          {/* Thousandths first: 0.29 × 100 is a little less than 29. */}
          {`${Math.trunc(Math.round(row.matchConfidence * 1000) / 10)}%`}
        </b>
      </div>
      {isResolved ? (
        <p className={styles.settled} data-testid="row-settled">
          <CheckCircleIcon width={16} />
          {`${t.resolvedAs} `}
          <DisplayNameText {...productName(row)} maxLines={2} />
        </p>
      ) : (
        <p className={styles.matched}>{t.tapToResolve}</p>
      )}
      <div className={styles.chips}>
        <SizeTag size={row.size} />
        <OtherSize size={review.otherSizeOf(row)} />
        {quantityPill(t, row, 'net')}
        {costPerBottle > 0 && <Fact label={t.cost(formatExactRupees(costPerBottle))} />}
        {dutyPerBottle > 0 && <Fact label={t.duty(formatExactRupees(dutyPerBottle))} ink="var(--purple)" />}
        <StockTag bottles={review.stockOf(row)} />
      </div>
      <p className={styles.hint}>
        <span />
        <b>{t.edit}</b>
      </p>
      {!isResolved && <Alternatives review={review} row={row} />}
      {cardEnd(t, { review, row })}
    </RowFrame>
  )
})

/**
 * Undefined means that the shop doesn't have the product and shows the new-product tag; 0 means
 * that it has run out.
 */
function StockTag({ bottles }: { bottles: number | undefined }) {
  const t = useTexts(reviewTexts)
  const { outOfStock } = useTexts(olderTexts)
  if (bottles === undefined) return <NewSku />
  if (bottles === 0) return <Fact label={outOfStock} ink="var(--amber-deep)" />
  return <Fact label={t.inStock(t.bottles(bottles))} />
}

/**
 * How many proposals a card shows at most. They are the first ones in the row's own order, with no
 * sorting here.
 */
const SHOWN = 3
/**
 * In characters: a name of 30 is cut to its first 28 and an ellipsis, one of exactly 28 stays
 * whole.
 */
const LONGEST = 28

/**
 * Stands only on unresolved cards and draws nothing, not even the lead-in words, when there are no
 * proposals.
 */
const Alternatives = observer(function Alternatives({ review, row }: RowProps) {
  const t = useTexts(reviewTexts)
  const matches = row.alternativeMatches.slice(0, SHOWN)
  if (matches.length === 0) return null
  return (
    <div className={styles.chips}>
      <span>{t.orPick}</span>
      {matches.map((match, at) => {
        // The size joins the label only where another shown proposal has the same brand name. With
        // two "Royal" entries of different sizes, both chips carry their size, while a third brand
        // beside them stays short.
        const { brandName, size } = match
        const short = brandName.length > LONGEST ? `${brandName.slice(0, LONGEST)}…` : brandName
        // Two bottles of one brand would look the same.
        const hasTwin = matches.some((other) => other !== match && other.brandName === brandName)
        return (
          <ActionChip
            // biome-ignore lint/suspicious/noArrayIndexKey: a product may be proposed twice
            key={at}
            tone="var(--indigo)"
            label={hasTwin && size ? `${short} · ${sizeLabel(size)}` : short}
            testId={`row-pick-${at}`}
            onTap={() => {
              // The row changes first, and the message then gives the full brand name, even where
              // the chip had to cut it.
              review.switchTo(row, match)
              snack(t.switchedTo(brandName), { look: 'older', ms: 2000 })
            }}
          />
        )
      })}
    </div>
  )
})

const Duplicates = observer(function Duplicates({ review, row }: RowProps) {
  const t = useTexts(reviewTexts)
  const app = useApp()
  // The other rows that the review takes for the same goods. Two of them, say 4 and 7, are joined
  // to "4, 7" and get the plural text; a single one goes into the singular text as it is.
  const others = review.twinsOf(row)
  if (others.length === 0) return null
  return (
    <Strip tone="warn" icon={<SwapIcon />} testId="row-twin" onTap={() => mergeRows(app, review, row)}>
      {others.length > 1 ? t.sameAsRows(others.join(', ')) : t.sameAsRow(others.join())}
    </Strip>
  )
})
