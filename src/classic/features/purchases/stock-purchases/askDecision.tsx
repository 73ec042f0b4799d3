/*
 * Asks before a purchase is approved or rejected, and saves the answer. Both functions only
 * describe their dialog, with its words, its colours, the save and the message afterwards, and
 * leave the running of it to changePurchase. Its promise goes back to the caller unchanged, who
 * learns from it whether to take the purchase off the list.
 */
import { changePurchase } from '#classic/kit/goods/changePurchase.ts'
import { cardAmount } from '#classic/kit/goods/purchaseWords.ts'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { CancelledIcon, CheckCircleIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import styles from './purchases.module.css'
import { approvalTexts } from './texts/index.ts'

/** Each answers true once it doesn't wait any more. */
export function askApproval(app: App, purchase: StockPurchase): Promise<true | undefined> {
  // Texts come through the app and not from a hook, because this runs after a tap, when no
  // component is rendering.
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(approvalTexts)
  const { amount, qty, approve } = bhasha.of(olderTexts)
  // Items counts the lines of the purchase, whereas the quantity is worked out from what those
  // lines hold. Two lines of 240 and 48 are 2 items.
  return changePurchase(app, {
    title: t.approvePurchase,
    icon: <CheckCircleIcon color="var(--green-deep)" />,
    text: t.askApprove(purchase.vendorName),
    about: (
      <div className={styles.framed}>
        <KeyValue label={amount} value={cardAmount(purchase)} />
        <KeyValue label={bhasha.of(boughtTexts).items} value={purchase.items.length} />
        <KeyValue label={qty} value={bottlesOf(purchase.items)} />
      </div>
    ),
    yes: approve,
    no: bhasha.of(commonTexts).cancel,
    accent: 'var(--green-deep)',
    failed: t.notApproved,
    // The saving is handed in by changePurchase and has to be passed on, so that the dialog and
    // the provider work with the same one.
    save: (saving) => app.get(StockPurchaseProvider).approvePurchase(saving, purchase),
    onDone: () => SnackbarHelper.showSuccess(t.approved),
    testId: 'purchase-decision',
  })
}

/**
 * Differs from an approval in asking for a reason, with a text of its own for when that is
 * missing, and in showing no figures. Both dialogs carry the same testId.
 */
export function askRejection(app: App, purchase: StockPurchase): Promise<true | undefined> {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(approvalTexts)
  return changePurchase(app, {
    title: t.rejectPurchase,
    icon: <CancelledIcon color="var(--red-deep)" />,
    text: t.askReject(purchase.vendorName),
    reason: { label: t.rejectionReason, hint: t.enterReason, missing: t.reasonMissing },
    yes: bhasha.of(olderTexts).reject,
    no: bhasha.of(commonTexts).cancel,
    danger: true,
    failed: t.notRejected,
    // The reason typed in the dialog arrives as the second argument and goes to the provider with
    // the purchase.
    save: (saving, reason) => app.get(StockPurchaseProvider).rejectPurchase(saving, purchase, reason),
    onDone: () => SnackbarHelper.showWarning(t.rejected),
    testId: 'purchase-decision',
  })
}
