import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { OrphanGatePassRow } from '#classic/data/purchases/smart-purchase/SmartPurchaseResult.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Button } from '#kit/controls/Button.tsx'
import { AddIcon, NextIcon, StockIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { mapToProduct } from '../pick/mapToInventoryProduct.tsx'
import styles from './orphans.module.css'

interface Props {
  review: PurchaseReview
}

/** Says which product a row of the gate pass is, and counts it with the bill. */
async function addOrphanToBill(review: PurchaseReview, orphan: OrphanGatePassRow): Promise<void> {
  const product = await mapToProduct(review, orphan.brandName)
  if (!product || !review.isShown) return
  review.takeOver(orphan, product)
  SnackbarHelper.showSuccess(`Added ${orphan.brandName} ${orphan.sizeMl}ml to bill`)
}

/** Above the list: that the supplier has sent more than he has billed. */
export const OrphanCard = observer(function OrphanCard({ review }: Props) {
  const { length } = review.orphans
  if (length === 0) return null
  return (
    <Strip
      tone="warn"
      icon={<StockIcon aria-hidden="true" />}
      testId="purchase-orphans"
      onTap={() => showSheet((close) => <OrphanSheet review={review} onEnd={close} />, { look: 'older' })}
    >
      <span className={styles.line}>
        {length} item{length === 1 ? '' : 's'} in dispatch missing from bill — tap to add
        <NextIcon width={20} height={20} aria-hidden="true" />
      </span>
    </Strip>
  )
})

const OrphanSheet = observer(function OrphanSheet({ review, onEnd }: Props & { onEnd: () => void }) {
  const { orphans } = review
  const isDone = orphans.length === 0
  useEffect(() => {
    if (isDone) onEnd()
  }, [isDone, onEnd])
  return (
    <div className={styles.sheet}>
      <SheetHead title="Orphan dispatch rows" />
      <p>
        These appear in the gate pass but not in the bill. Tap "Add" to map each to an inventory product and pull it
        into the purchase.
      </p>
      <div>
        {orphans.map((orphan) => (
          <Row
            key={orphan.gatePassRowNumber}
            line
            title={<b>{orphan.brandName}</b>}
            sub={[
              `${orphan.sizeMl}ml · ${orphan.cases} cs / ${orphan.bottles} btl`,
              orphan.detail && <span className={styles.detail}>{orphan.detail}</span>,
            ]}
            trail={
              <span>
                <Button
                  look="older"
                  kind="outlined"
                  minHeight={44}
                  label="Add"
                  testId={`orphan-add-${orphan.gatePassRowNumber}`}
                  onTap={() => addOrphanToBill(review, orphan)}
                />
              </span>
            }
          />
        ))}
      </div>
      <Button look="older" kind="text" label="Close" onTap={onEnd} />
    </div>
  )
})

/** The same after the last page of the bill. */
export const OrphanRows = observer(function OrphanRows({ review }: Props) {
  if (review.orphans.length === 0) return null
  return (
    <div className={styles.sheet}>
      <Strip tone="warn" icon={<StockIcon aria-hidden="true" />}>
        Dispatch (gate pass) rows NOT found on the bill — vendor sent these but they're not on the invoice. Tap to add
        to bill or verify.
      </Strip>
      {review.orphans.map((orphan) => {
        const { gatePassRowNumber, brandName, sizeMl, cases, bottles, dutyFee } = orphan
        return (
          <Row
            key={gatePassRowNumber}
            line
            lead={<span className={styles.tag}>GP #{gatePassRowNumber}</span>}
            title={<b>{brandName}</b>}
            sub={`${sizeMl}ml · ${cases} cs · ${bottles} btl · duty ${formatWholeRupees(dutyFee)}`}
            trail={<AddIcon width={24} height={24} aria-hidden="true" />}
            testId={`orphan-${gatePassRowNumber}`}
            onTap={() => addOrphanToBill(review, orphan)}
          />
        )
      })}
    </div>
  )
})
