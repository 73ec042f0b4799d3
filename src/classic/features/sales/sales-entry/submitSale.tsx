/*
 * Takes a typed sale through its last checks and questions and sends it. The numbers are reviewed
 * and shown in a summary, then photos are uploaded, the stock is checked and a final question is
 * asked. Each step can end the way with false, which leaves the entry open. The state carries
 * remarks, corrected rows and payment from one step to the next, so the order matters: later steps
 * read what earlier ones have put there.
 */
import { aiFeedbackSheet } from '#classic/features/papers/ai-feedback/screens.ts'
import { summariseTyped } from '#classic/features/sales/sales-summary/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { isSaleClosed } from '#data/desk/day-close/CloseProgress.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { withoutPrice } from '#data/sales/sale-entry/enteredItems.ts'
import { spentWords } from '#data/sales/sale-entry/spentWords.ts'
import { isPaymentUnsaid } from '#data/sales/sales/paymentOf.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { AskView } from '#kit/stack/AskView.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import type { SaleEntryState } from './SaleEntryState.ts'
import styles from './salesEntry.module.css'
import { paymentSheet } from './screens.ts'
import { saleEntryTexts } from './texts/index.ts'

/** From the typed numbers to the sheet that waits for approval. true: it is there. */
export async function reviewSale(app: App, state: SaleEntryState, shopName: string): Promise<boolean> {
  const t = app.get(Bhasha).of(saleEntryTexts)
  const { sale } = state
  const wrong = state.review()
  // review() answers with the words for what is wrong, or undefined when the numbers are fine.
  if (wrong) {
    SnackbarHelper.showError(wrong)
    return false
  }
  // Asked for while he looks through it: at the end he would wait.
  const isClosed = sale.isNew ? false : isSaleClosed(app, sale.shopId, sale.recordDate)
  const checked = await summariseTyped(sale.items, state.view)
  // Closed without an answer: nothing of the summary is taken over.
  if (!checked) return false
  // Remark and rows are stored before isLeft is looked at, so whoever goes back to the numbers
  // keeps what was corrected in the summary.
  sale.setNotes(checked.notes)
  state.confirm(checked.rows)
  if (checked.isLeft) return false
  // Not before: the summary has the field for a remark.
  const hindrance = sale.items.length === 0 ? t.nothingToSubmit : sale.validateEntry()
  if (hindrance) {
    SnackbarHelper.showError(hindrance)
    return false
  }
  // The addresses end up in sale.imageUrls. A sale goes on with at least one, even if other photos
  // failed; with none it stops here.
  const { missing, sent } = await state.uploadPhotos()
  if (sale.imageUrls.length === 0) {
    SnackbarHelper.showError(state.isOffline ? app.get(Bhasha).of(commonTexts).noInternet : t.photosNotSent)
    return false
  }
  // With one photo missing and two sent, the words get 1, 3 and 2.
  if (missing > 0) SnackbarHelper.showWarning(t.somePhotosNotSent(missing, missing + sent, sent))
  // The stock question comes first, and a no there spares the final one. The check for a closed
  // day has been running since before the summary, so there is little or nothing left to wait for.
  return (await mayGoOn(app, state)) && (await mayBeSent(app, state, shopName, await isClosed)) && sendSale(app, state)
}

/** Sends what is confirmed, or looks what has become of it. */
export async function sendSale(app: App, state: SaleEntryState): Promise<boolean> {
  const t = app.get(Bhasha).of(saleEntryTexts)
  const { edited, recordDate } = state.sale
  // A refused sale, or one whose fate is unknown, ends here without a word of success, and the
  // caller learns that no sheet is confirmed.
  if ((await state.submit()) !== 'saved') return false
  // A new sale is answered with the feedback sheet. A correction gets a short message instead,
  // depending on whether the sheet had been rejected, kept its day or moved to another.
  if (!edited) {
    await open(aiFeedbackSheet, { flowType: 'daily_sales', subtitle: t.saleSubmitted })
  } else if (edited.status === 'rejected') SnackbarHelper.showSuccess(t.createdFromRejected)
  else if (edited.recordDate === recordDate) SnackbarHelper.showSuccess(t.saleUpdated)
  else SnackbarHelper.showSuccess(t.dateUpdated)
  return true
}

/**
 * True if the stock check has nothing to report, or if the person wants to go on all the same.
 */
async function mayGoOn(app: App, state: SaleEntryState): Promise<boolean> {
  const found = await state.checkStock()
  if (!found) return true
  const words = app.get(Bhasha)
  const t = words.of(saleEntryTexts)
  const { invalidCount, validCount, results } = found
  // Fills in for results that come without a product name.
  const names = new Map(state.sale.items.map(({ productId, productName }) => [productId, productName]))
  // Lists only the invalid products. With 5 requested and 3 available the two numbers are shown;
  // with 8 available the stock can't be the reason, so the result's own message is.
  const answer = await confirm({
    title: t.stockIssues,
    text: (
      <>
        <p>{t.productsWithIssues(invalidCount, validCount + invalidCount)}</p>
        <ul style={{ maxHeight: 200, overflowY: 'auto' }}>
          {results
            .filter(({ isValid }) => !isValid)
            .map(({ productId, productName, requestedQuantity, availableStock, errorMessage }) => (
              <li key={productId}>
                <b>{productName || names.get(productId)}</b>{' '}
                {availableStock >= requestedQuantity
                  ? errorMessage || t.somethingWrong
                  : t.requestedAndAvailable(requestedQuantity, availableStock)}
              </li>
            ))}
        </ul>
        <p>{t.askGoOn}</p>
      </>
    ),
    yes: t.proceedAnyway,
    yesTestId: 'sale-anyway',
  })
  // Any end other than a plain yes counts as no.
  return answer === true
}

/** Whoever says how it was paid sees the whole question once more. */
async function mayBeSent(app: App, state: SaleEntryState, shopName: string, isClosed: boolean): Promise<boolean> {
  const { sale } = state
  const answer = await askToSend(app, state, shopName, isClosed)
  // "payment" is the one answer that doesn't decide: it leads to the payment sheet and back to the
  // question.
  if (answer !== 'payment') return answer === true
  const { itemsTotal: total, paid: before } = sale
  const paid = await open(paymentSheet, { total, before, yes: app.get(Bhasha).of(commonTexts).continue })
  // Leaving the payment sheet without an answer keeps the payment as it was.
  if (paid) state.pay(paid)
  // Asked afresh because the dialog's lines are built from sale.paid, which may have just changed.
  return mayBeSent(app, state, shopName, isClosed)
}

function askToSend(app: App, { sale }: SaleEntryState, shopName: string, isClosed: boolean) {
  const words = app.get(Bhasha)
  const t = words.of(saleEntryTexts)
  const { send } = words.of(commonTexts)
  const { edited, items, itemsTotal, recordDate, paid } = sale
  const isRejected = edited?.status === 'rejected'
  const auth = app.get(AuthProvider)
  // Three cases: a new sale, a rejected sheet that is created again, and a waiting one that is
  // updated. For a new sale the note depends on whether this person may approve sales.
  const [title, yes, note] = !edited
    ? [words.of(salesTexts).askSubmitSales, send, auth.may('approveSales') ? t.youApprove : t.goesToManager]
    : isRejected
      ? [t.askCreate, t.create, t.createExplained]
      : [t.askUpdate, t.update, t.updateExplained]
  const free = withoutPrice(items)
  // What was read from a photo has no word of it, and would now say that all of it was paid in cash.
  const unsaid = edited && isPaymentUnsaid(edited) && words.of(saleCardTexts).paymentUnsaid
  const named = { ...words.of(olderTexts), ...words.of(commonTexts) }
  const ways = (['cash', 'upi', 'card', 'credit'] as const).filter((way) => paid[way] > 0)
  // If cash covers the whole total, one line says so. Otherwise each way with an amount gets its
  // own: of 1000 with 400 by UPI, the lines are cash 600 and UPI 400.
  const howPaid =
    paid.cash === itemsTotal
      ? [t.countsAsCash(formatRupees(paid.cash))]
      : ways.map((way) => `${named[way]}: ${formatRupees(paid[way])}`)
  const spent = spentWords(app, sale.spent)
  // Each line is also its own key in the list below, so no two may read the same.
  const lines = [
    t.dateLine(datesOf(app).date(recordDate, 'dd MMM yyyy')),
    t.shopLine(shopName),
    t.productsLine(items.length),
    t.totalLine(formatRupees(itemsTotal)),
    ...(spent ? [spent] : []),
  ]
  // A function, because the payment button has to close the dialog, and close is only handed over
  // once the dialog is built.
  const text = (askPayment: () => void) => (
    <>
      <p>{t.reviewFirst}</p>
      {lines.map((line) => (
        <p key={line}>{line}</p>
      ))}
      {free.length > 0 && (
        <p data-testid="sale-free">
          <b>{t.soldForNothing(free.join(', '))}</b>
        </p>
      )}
      {[...(unsaid ? [unsaid] : []), ...howPaid].map((line) => (
        <p key={line} data-testid="sale-paid">
          <b>{line}</b>
        </p>
      ))}
      <div className={styles.payment}>
        <Button kind="outlined" label={t.otherWays} testId="sale-payment" onTap={askPayment} />
      </div>
      {isClosed && (
        <p data-testid="sale-closed">
          <b>{t.dayIsClosed}</b>
        </p>
      )}
      <p>{note}</p>
    </>
  )
  // Resolves with the yes or no of AskView, or with "payment" from the button inside the text.
  return pageStack.push<boolean | 'payment'>({
    as: 'dialog',
    shape: { label: title, dismissable: false },
    content: (close) => (
      <AskView title={title} text={text(() => close('payment'))} yes={yes} yesTestId="sale-send" onAnswer={close} />
    ),
  })
}
