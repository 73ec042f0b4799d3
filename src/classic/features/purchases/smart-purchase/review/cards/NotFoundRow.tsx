/*
 * Draws the card of a row for which no product was found, and lets somebody map it to one, skip it
 * or take either back. The row is in one of four situations: mapped by hand, named by the server
 * all the same, skipped, or open. These flags choose the chips, the settled line and the stock
 * tag, while `Actions` chooses its buttons by mapped and skipped alone. The changes themselves are
 * made by the review, and the observer redraws the card.
 */
import { observer } from 'mobx-react-lite'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { isEligible } from '#data/stock/smart-purchase/applyRequest.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CheckCircleIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { mapToProduct } from '../pick/mapToInventoryProduct.tsx'
import { displayBrandText, productName, willBeAdded } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'
import { ConfidenceDot, Fact, OtherSize, quantityPill, RowNumberBadge, SizeTag } from './blocks.tsx'
import { cardEnd } from './cardEnd.tsx'
import styles from './cards.module.css'
import { RowFrame, type RowProps } from './RowFrame.tsx'
import { BOLD } from './tones.ts'

/** A row of a brand that the shop doesn't have. */
export const NotFoundRow = observer(function NotFoundRow({ review, row }: RowProps) {
  const t = useTexts(reviewTexts)
  // Unlike the other two cards, this one doesn't switch to `SkippedRow`: a skipped row keeps its
  // full card and gets an undo button in the foot.
  const isSkipped = row.userSkipped
  const isMapped = willBeAdded(row)
  // The server isn't sure, and names a product all the same: as that it is booked.
  const isNamed = !isMapped && Boolean(rowValues(row).resolvedProductId)
  const name = displayBrandText(row)
  // Mapped is asked before skipped, here as in `Actions`, so frame and buttons agree if both hold.
  // A row that is merely named by the server stays 'open', because nobody has confirmed it. The
  // dot gets a fixed 0.9 once mapped and 0 before, not the row's own confidence.
  return (
    <RowFrame review={review} row={row} name={name} state={isMapped ? 'settled' : isSkipped ? 'skipped' : 'open'}>
      <div className={styles.head}>
        <RowNumberBadge rowNumber={row.rowNumber} />
        <ConfidenceDot confidence={isMapped ? 0.9 : 0} />
        <span className={styles.name} data-testid="row-name">
          <DisplayNameText text={name} base={BOLD} maxLines={4} />
        </span>
      </div>
      <div className={styles.chips}>
        <SizeTag size={row.size} />
        <OtherSize size={review.otherSizeOf(row)} />
        {quantityPill(t, row, 'read')}
        {!isMapped && !isNamed && !isSkipped && <Fact label={t.noMatch} ink="var(--red-deep)" />}
      </div>
      {(isMapped || isNamed) && (
        <p className={styles.settled} data-testid="row-settled">
          <CheckCircleIcon width={16} />
          {`${isMapped ? t.mappedAs : t.matchedAs} `}
          <DisplayNameText {...productName(row)} maxLines={2} />
        </p>
      )}
      <div className={styles.foot}>
        {isMapped || isNamed ? (
          <StockTag bottles={review.stockOf(row)} />
        ) : (
          // Of a row that was only half read, nobody could make a product.
          <span>{isEligible(row) && <Fact label={t.willBeCreated} ink="var(--indigo)" />}</span>
        )}
        <Actions review={review} row={row} isMapped={isMapped} isSkipped={isSkipped} />
      </div>
      {cardEnd(t, { review, row })}
    </RowFrame>
  )
})

/**
 * Used for mapped and named rows. Undefined and 0 mean different things: the shop doesn't have the
 * product at all, or has it with no bottles left. A plain truth test would merge the two.
 */
function StockTag({ bottles }: { bottles: number | undefined }) {
  const t = useTexts(reviewTexts)
  const { outOfStock } = useTexts(olderTexts)
  if (bottles === undefined) return <Fact label={t.newToShop} ink="var(--indigo)" />
  if (bottles === 0) return <Fact label={outOfStock} ink="var(--amber-deep)" />
  return <Fact label={t.inStock(t.bottles(bottles))} ink="var(--green-deep)" />
}

interface ActionsProps extends RowProps {
  isMapped: boolean
  isSkipped: boolean
}

function Actions({ review, row, isMapped, isSkipped }: ActionsProps) {
  const t = useTexts(reviewTexts)
  // `mapToProduct` waits for a choice and may come back without a product, which leaves the row as
  // it was. The review can leave the screen during that wait, so it is asked again before the row
  // is changed.
  const map = async () => {
    const product = await mapToProduct(review, row.brandName)
    if (product && review.isShown) review.map(row, product)
  }
  // A mapped row offers only the way back. To choose another product, it has to be unmapped first.
  if (isMapped) {
    return <CustomButton kind="text" label={t.unmap} testId="row-unmap" onTap={() => review.unmap(row)} />
  }
  if (isSkipped) {
    return <CustomButton kind="text" label={t.undo} testId="row-undo" onTap={() => review.restore(row)} />
  }
  // Rows named by the server get these buttons, too, so their product can still be replaced or the
  // row left out.
  return (
    <span className={styles.buttons}>
      <CustomButton accent="var(--indigo)" minHeight={44} label={t.map} testId="row-map" onTap={map} />
      <CustomButton kind="text" label={t.skip} testId="row-skip" onTap={() => review.skip(row)} />
    </span>
  )
}
