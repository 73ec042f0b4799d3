import type { SmartPurchaseApplyResponse } from '#classic/data/purchases/smart-purchase/applyOutcome.ts'
import { tell } from '#classic/kit/stack/tell.tsx'

const REASONS: Readonly<Record<string, string>> = {
  no_product: 'no product linked',
  bad_product_id: 'invalid product link',
  zero_bottles: 'quantity was 0',
}

/** The purchase is booked, but for some rows. */
export const tellSkippedRows = async (saved: SmartPurchaseApplyResponse): Promise<void> => {
  const { purchaseNumber, itemsCreated, skippedCount, skippedItems } = saved
  await tell(
    `Saved ${itemsCreated}, skipped ${skippedCount}`,
    <>
      <span>
        Purchase {purchaseNumber} recorded {itemsCreated} item(s). These row(s) were NOT recorded:
      </span>
      {skippedItems.map(({ brandName, reason }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two rows may be called the same
        <b key={at} style={{ color: 'var(--amber-deep)' }}>
          • {brandName || '(unnamed)'} — {REASONS[reason] ?? reason}
        </b>
      ))}
      <small>You can re-run or use "Add Missing Item" to record them.</small>
    </>,
    { mustBeRead: true, testId: 'purchase-skipped' },
  )
}
