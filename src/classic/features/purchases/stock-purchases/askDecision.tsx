import { type StockPurchase, totalQuantity } from '#classic/data/purchases/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#classic/data/purchases/purchases/StockPurchaseProvider.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { cardAmount } from '#classic/kit/goods/purchaseWords.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { CancelledIcon, CheckCircleIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import styles from './purchases.module.css'

/** Each answers true once the server has it. */
export async function askApproval(purchase: StockPurchase): Promise<true | undefined> {
  const isDone = await askSure({
    title: 'Approve Purchase',
    icon: <CheckCircleIcon color="var(--green-deep)" aria-hidden="true" />,
    text: `Approve this purchase from ${purchase.vendorName}?`,
    about: (
      <div className={styles.framed}>
        <KeyValue label="Amount" value={cardAmount(purchase)} />
        <KeyValue label="Items" value={purchase.items.length} />
        <KeyValue label="Qty" value={totalQuantity(purchase)} />
      </div>
    ),
    yes: 'Approve',
    no: 'Cancel',
    accent: 'var(--green-deep)',
    refused: () => 'Failed to approve',
    save: (saving, _reason, app) => app.get(StockPurchaseProvider).approvePurchase(saving, purchase),
    testId: 'purchase-decision',
  })
  if (isDone) SnackbarHelper.showSuccess('Purchase approved - Stock updated!')
  return isDone
}

export async function askRejection(purchase: StockPurchase): Promise<true | undefined> {
  const isDone = await askSure({
    title: 'Reject Purchase',
    icon: <CancelledIcon color="var(--red-deep)" aria-hidden="true" />,
    text: `Reject this purchase from ${purchase.vendorName}?`,
    reason: { label: 'Reason for rejection *', hint: 'Enter reason...', missing: 'Please provide a reason' },
    yes: 'Reject',
    no: 'Cancel',
    danger: true,
    refused: () => 'Failed to reject',
    save: (saving, reason, app) => app.get(StockPurchaseProvider).rejectPurchase(saving, purchase, reason),
    testId: 'purchase-decision',
  })
  if (isDone) SnackbarHelper.showWarning('Purchase rejected')
  return isDone
}
