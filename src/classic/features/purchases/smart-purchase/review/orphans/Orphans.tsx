/*
 * Shows the gate pass rows that the bill lacks and lets each be counted with it. They appear as a
 * strip that opens a sheet, and as a list of rows; both draw from review.orphans and both use the
 * same function to add one. Adding asks which product the row is, then hands row and product to
 * the review. No list is edited here: as observers, the components draw again when review.orphans
 * changes, and with none left the strip and the list render nothing.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { OrphanGatePassRow } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { AddIcon, NextIcon, StockIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { mapToProduct } from '../pick/mapToInventoryProduct.tsx'
import { reviewTexts } from '../texts/index.ts'
import styles from './orphans.module.css'

/**
 * The review is passed whole rather than its orphans, so that each observer reads the list itself
 * and is drawn again when it changes.
 */
interface Props {
  review: PurchaseReview
}

/** Says which product a row of the gate pass is, and counts it with the bill. */
async function addOrphanToBill(app: App, review: PurchaseReview, orphan: OrphanGatePassRow): Promise<void> {
  // The brand name of the row is the first search text, so likely products are listed before
  // anything is typed. Closing the picker gives undefined, and the row stays an orphan.
  const product = await mapToProduct(review, orphan.brandName)
  if (!product || !review.isShown) return
  // The row is taken over before the message appears, so the message never announces something
  // that hasn't been done. It names the goods as the gate pass does, not as the chosen product is
  // called.
  review.takeOver(orphan, product)
  SnackbarHelper.showSuccess(app.get(Bhasha).of(reviewTexts).addedToBill(`${orphan.brandName} ${orphan.sizeMl}ml`))
}

/** Above the list: that the supplier has sent more than he has billed. */
export const OrphanCard = observer(function OrphanCard({ review }: Props) {
  const t = useTexts(reviewTexts)
  // Taking the length during render makes the observer follow the list, so the strip's count goes
  // down as rows are added.
  const { length } = review.orphans
  if (length === 0) return null
  return (
    <Strip
      tone="warn"
      icon={<StockIcon />}
      testId="purchase-orphans"
      onTap={() => showSheet((close) => <OrphanSheet review={review} onEnd={close} />)}
    >
      <span className={styles.line}>
        {t.missingFromBill(length)}
        <NextIcon width={20} />
      </span>
    </Strip>
  )
})

/**
 * This is an observer of its own because it is drawn inside a sheet: the list has to shrink there
 * while the sheet stays open for the next row.
 */
const OrphanSheet = observer(function OrphanSheet({ review, onEnd }: Props & { onEnd: () => void }) {
  const app = useApp()
  const t = useTexts(reviewTexts)
  const { add, close } = useTexts(commonTexts)
  const { orphans } = review
  const isDone = orphans.length === 0
  // After the last row is added the sheet has nothing left to offer and closes itself. That is
  // done in an effect because onEnd changes something outside this component, which must not
  // happen during render. The card that opened the sheet can't do it, as it only returns null by
  // then.
  useEffect(() => {
    if (isDone) onEnd()
  }, [isDone, onEnd])
  return (
    <div className={shared.stack10}>
      <SheetHead title={t.orphanRows} />
      <p>{t.orphanRowsExplained}</p>
      <div>
        {orphans.map((orphan) => (
          <Row
            key={review.placeOf(orphan)}
            line
            title={<b>{orphan.brandName}</b>}
            sub={[
              `${orphan.sizeMl}ml · ${t.cases(orphan.cases)} / ${t.bottles(orphan.bottles)}`,
              orphan.detail && <span className={styles.detail}>{orphan.detail}</span>,
            ]}
            trail={
              <span>
                <CustomButton
                  kind="outlined"
                  minHeight={44}
                  label={add}
                  testId={`orphan-add-${orphan.gatePassRowNumber}`}
                  onTap={() => addOrphanToBill(app, review, orphan)}
                />
              </span>
            }
          />
        ))}
      </div>
      <CustomButton kind="text" label={close} onTap={onEnd} />
    </div>
  )
})

/** What the gate pass has and the bill lacks, after the last page of the bill. */
export const OrphanRows = observer(function OrphanRows({ review }: Props) {
  // The app is needed only on a tap, to find the texts for the message after the product was
  // chosen.
  const app = useApp()
  const t = useTexts(reviewTexts)
  if (review.orphans.length === 0) return null
  return (
    <div className={shared.stack10}>
      <Strip tone="warn" icon={<StockIcon />}>
        {t.orphanRowsBelow}
      </Strip>
      {review.orphans.map((orphan) => {
        // The printed row number serves the label and the test id, while the key comes from
        // review.placeOf, as in the sheet.
        const { gatePassRowNumber, brandName, sizeMl, cases, bottles, dutyFee } = orphan
        return (
          <Row
            key={review.placeOf(orphan)}
            line
            lead={<span className={styles.tag}>{t.gatePassRow(gatePassRowNumber)}</span>}
            title={<b>{brandName}</b>}
            sub={`${sizeMl}ml · ${t.cases(cases)} · ${t.bottles(bottles)} · ${t.dutyWithin(formatExactRupees(dutyFee))}`}
            trail={<AddIcon width={24} />}
            testId={`orphan-${gatePassRowNumber}`}
            onTap={() => addOrphanToBill(app, review, orphan)}
          />
        )
      })}
    </div>
  )
})
