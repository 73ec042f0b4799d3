/*
 * Lets the user say which product a bill's row is, in a sheet that closes with one answer: the
 * index of a proposal, 'skip' or 'other'. The sheet changes nothing itself: the tapped card is
 * local state until a button hands it to `close`. The caller then turns the answer into one change
 * of the review, and 'other' leads to a second question about the shop's products first.
 */
import { type CSSProperties, useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { PurchaseAlternative, SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon, EmptyCircleIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { sureTone } from '../cards/tones.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { reviewTexts } from '../texts/index.ts'
import { mapToProduct } from './mapToInventoryProduct.tsx'
import styles from './pick.module.css'

/** Asks which of the products that the server has proposed a row is. */
export async function pickAlternative(review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const picked = await showSheet<Picked>((close) => <PurchaseMatchPicker row={row} onPick={close} />, {
    maxHeight: 0.75,
  })
  // Compared with undefined because 0 is a valid answer, the first proposal. The review may also
  // have gone while the sheet was open, and then the answer is dropped.
  if (picked === undefined || !review.isShown) return
  if (picked === 'skip') review.skip(row)
  else if (picked !== 'other') review.pickAlternative(row, picked)
  else {
    const product = await mapToProduct(review, row.brandName)
    // This was a second wait, so `isShown` is asked again. Without a product the row stays as it
    // was.
    if (product && review.isShown) review.map(row, product)
  }
}

/** The place of one that was proposed, or any other product of the shop. */
type Picked = number | 'skip' | 'other'

function PurchaseMatchPicker({ row, onPick }: { row: SmartPurchaseItem; onPick: (picked: Picked) => void }) {
  const { alternativeMatches: matches, brandName, size, quantityUnit, quantityRaw, quantityBottles } = row
  const t = useTexts(reviewTexts)
  // The product that the row has, however it got it: "Confirm" would change it unseen.
  const { chosenProductId } = rowValues(row)
  // Three cases: a row without a product starts at the first proposal; one whose product is
  // proposed starts there; one whose product isn't proposed gets -1 from `findIndex`. With -1 no
  // card is marked and "Confirm" has no `onTap`, so a product chosen elsewhere isn't replaced by
  // accident. An empty list also starts at 0, but then "Confirm" isn't rendered.
  const [selected, setSelected] = useState(
    chosenProductId ? matches.findIndex(({ productId }) => productId === chosenProductId) : 0,
  )
  const bottles = quantityBottles === undefined ? t.unknownQty : t.bottles(quantityBottles)
  // Cases are shown as they were read, with the bottles in brackets: 2 cases and 24 bottles show
  // both numbers, so that a wrong multiplication can be seen. If the bottles are undefined, the
  // brackets hold the text for an unknown quantity.
  const quantity = quantityUnit === 'cases' ? `${t.casesRead(quantityRaw)} (${bottles})` : bottles
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.selectCorrect} />
      <p className={styles.read}>
        {t.detected(
          [brandName, sizeLabel(size), quantity, t.perBottle(formatExactRupees(row.ratePerBottle))].join(' | '),
        )}
      </p>
      {matches.length === 0 && <p className={styles.none}>{t.noAlternatives}</p>}
      {matches.map((match, at) => (
        <Match
          // biome-ignore lint/suspicious/noArrayIndexKey: a product may be proposed twice
          key={at}
          match={match}
          isSelected={at === selected}
          testId={`match-${at}`}
          onTap={() => setSelected(at)}
        />
      ))}
      <CustomButton kind="text" label={t.mapToProduct} testId="match-other" onTap={() => onPick('other')} />
      <SideBySide min={100}>
        <CustomButton kind="outlined" label={t.skip} testId="match-skip" onTap={() => onPick('skip')} />
        {matches.length > 0 && (
          <CustomButton
            label={t.confirm}
            testId="match-confirm"
            onTap={selected < 0 ? undefined : () => onPick(selected)}
          />
        )}
      </SideBySide>
    </div>
  )
}

interface MatchProps {
  match: PurchaseAlternative
  isSelected: boolean
  testId: string
  onTap: () => void
}

function Match({ match, isSelected, testId, onTap }: MatchProps) {
  const t = useTexts(reviewTexts)
  // An undefined `currentStock` leaves the stock out, while 0 is shown in red: not knowing the
  // stock differs from having none.
  const { displayName, brandName, size, costPrice, currentStock, confidence } = match
  // `confidence` is a share of 1, so 0.876 becomes 88. The same rounded number is the label and
  // the `--share` of the bar's style, while the tone is taken from the unrounded value.
  const percent = Math.round(confidence * 100)
  const Mark = isSelected ? CheckCircleIcon : EmptyCircleIcon
  return (
    <Tap className={styles.match} aria-pressed={isSelected} testId={testId} onTap={onTap}>
      <Mark width={24} />
      <b>{displayName || brandName}</b>
      <span className={styles.facts}>
        {size && <Tag label={sizeLabel(size)} ink="var(--indigo)" />}
        <span>{t.costOf(formatExactRupees(costPrice))}</span>
        {currentStock !== undefined && (
          <span style={{ color: currentStock < 1 ? 'var(--red-deep)' : 'var(--green-deep)' }}>
            {t.stockOf(currentStock)}
          </span>
        )}
        <span
          className={styles.sure}
          style={{ '--tone': sureTone(confidence), '--share': `${percent}%` } as CSSProperties}
        >
          <i />
          {`${percent}%`}
        </span>
      </span>
    </Tap>
  )
}
