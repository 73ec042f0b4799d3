/*
 * Draws the card of a row that already has its product: name, worth, facts, and a chip that says
 * how good the match is. The figures come from `rowValues`, while stock, other size and learned
 * rate are asked of the review. `RowFrame` around it opens the editor, and the match chip leads to
 * `pickAlternative`. A skipped row gets the short `SkippedRow` instead.
 */
import { observer } from 'mobx-react-lite'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { matchTier } from '#data/sales/smart-sale/rowRules.ts'
import { FIRST_ADDED_NUMBER } from '#data/stock/smart-purchase/billFoot.ts'
import type { ShopLearnedRate } from '#data/stock/smart-purchase/reviewCalls.ts'
import { costDiffersFromLast, isPriceSaid, rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import { brandOnBill, sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckedSealIcon, ForwardIcon, HelpIcon, RulerIcon, WarningIcon } from '#kit/icons.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { pickAlternative } from '../pick/pickAlternative.tsx'
import { brandNameDiverges, displayBrandText, needsMathReview, productName, type ShownName } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'
import { ActionChip } from './ActionChip.tsx'
import { Fact, OtherSize, quantityPill, StockPill } from './blocks.tsx'
import { cardEnd } from './cardEnd.tsx'
import styles from './cards.module.css'
import { RowFrame, type RowProps } from './RowFrame.tsx'
import { SkippedRow } from './SkippedRow.tsx'

/**
 * Keyed by what `matchTier` returns. The labels are keys of `reviewTexts`, so a new tier needs a
 * text as well as an icon and a tone.
 */
const TIERS = {
  green: { label: 'autoMatched', icon: CheckedSealIcon, tone: 'var(--green-deep)' },
  amber: { label: 'verify', icon: WarningIcon, tone: 'var(--amber-deep)' },
  red: { label: 'pick', icon: HelpIcon, tone: 'var(--red-deep)' },
} as const

/** A row of which the server is sure. */
export const MatchedRow = observer(function MatchedRow({ review, row }: RowProps) {
  const t = useTexts(reviewTexts)
  if (row.userSkipped) return <SkippedRow review={review} row={row} />
  // The defaults keep the lookups and formatting below free of undefined. `lastCost` is shown only
  // when `costDiffersFromLast` says so, so its 0 doesn't appear merely because no last cost is
  // known.
  const { worth, costPerBottle, dutyPerBottle, lastCost = 0, resolvedProductId = '' } = rowValues(row)
  // Undefined when the review holds no rate under this product; the tag at the card's end is then
  // left out.
  const learned = review.rates.get(resolvedProductId)
  const { brandName, matchConfidence, alternativeMatches } = row
  // Compared with undefined and not by truth, because a duty or quantity of 0 that somebody typed
  // is an edit as well.
  const isEdited = isPriceSaid(row) || [row.userDutyFee, row.userQuantity].some((value) => value !== undefined)
  const diverges = brandNameDiverges(row)
  const product = productName(row)
  // The product's own name heads the card only if it agrees with the bill, no gate pass brand was
  // promoted, and its text equals `matchedDisplayName`. If the names diverge, the brand as billed
  // stands on top and the product follows in the "matched as" line. A promoted gate pass brand
  // overrules that, and the heading then comes from `displayBrandText`.
  const name: ShownName =
    !diverges && !row.promotedGatePassBrand && product.text === row.matchedDisplayName
      ? product
      : // Below it stands what was found for it: what the bill says would be seen nowhere.
        { text: diverges && !row.promotedGatePassBrand ? brandOnBill(brandName) : displayBrandText(row) }
  const tier = TIERS[matchTier({ brandName, matchStatus: row.status, matchConfidence, alternativeMatches })]
  // Doubtful sums win over an edit: a row that has both is shown as 'odd', and only the hint line
  // still says that it was edited.
  return (
    <RowFrame
      review={review}
      row={row}
      name={name.text}
      state={needsMathReview(row) ? 'odd' : isEdited ? 'edited' : 'plain'}
    >
      <div className={styles.head}>
        <b className={styles.place}>{row.rowNumber >= FIRST_ADDED_NUMBER ? '+' : row.rowNumber}</b>
        <span className={styles.name} data-testid="row-name">
          <DisplayNameText {...name} maxLines={2} />
        </span>
        <b className={styles.amount}>{formatExactRupees(worth).replace('₹', '₹ ')}</b>
      </div>
      {diverges && (
        <p className={styles.matched}>
          <ForwardIcon width={16} />
          {`${t.matchedAs} `}
          <DisplayNameText {...product} maxLines={1} />
        </p>
      )}
      <div className={styles.chips}>
        {row.size && <Fact label={sizeLabel(row.size)} ink="var(--indigo)" icon={<RulerIcon />} />}
        <OtherSize size={review.otherSizeOf(row)} />
        <StockPill bottles={review.stockOf(row)} />
        {quantityPill(t, row, 'matched')}
        <Fact label={t.cost(formatExactRupees(costPerBottle))} />
        {costDiffersFromLast(row) && <Fact label={t.shopCost(formatExactRupees(lastCost))} ink="var(--bv-warn-ink)" />}
        {dutyPerBottle > 0 && <Fact label={t.duty(formatExactRupees(dutyPerBottle))} ink="var(--purple)" />}
        <ActionChip
          tone={tier.tone}
          icon={<tier.icon />}
          label={t[tier.label]}
          testId="row-match"
          onTap={() => pickAlternative(review, row)}
        />
      </div>
      <p className={styles.hint}>
        <span>{isEdited && t.edited}</span>
        <b>{t.edit}</b>
      </p>
      {cardEnd(t, { review, row })}
      {learned && (
        <Tag label={learnedText(t, learned)} ink="var(--bv-warn-ink)" fill="var(--warn-fill)" testId="row-learned" />
      )}
    </RowFrame>
  )
})

/**
 * From the second correction on, the text also gives the count: 1 correction shows the rate alone,
 * 3 corrections show the rate and the 3.
 */
function learnedText(t: TextsOf<typeof reviewTexts>, { rate, corrections }: ShopLearnedRate): string {
  const rupees = formatExactRupees(rate)
  return corrections >= 2 ? t.lastCorrectedTimes(rupees, corrections) : t.lastCorrected(rupees)
}
