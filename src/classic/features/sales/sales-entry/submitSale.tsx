import { withoutPrice } from '#classic/data/sales/sales/enteredItems.ts'
import { aiFeedbackSheet } from '#classic/features/papers/ai-feedback/screens.ts'
import { summariseTyped } from '#classic/features/sales/sales-summary/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import type { SaleEntryState } from './SaleEntryState.ts'

interface Words {
  readonly ask: string
  readonly send: string
  readonly cancel: string
  readonly noInternet: string
  readonly shopName: string
}

/** From the typed numbers to the sheet that waits for approval. true: it is there. */
export async function reviewSale(state: SaleEntryState, words: Words): Promise<boolean> {
  const { sale } = state
  const wrong = state.review()
  if (wrong) {
    SnackbarHelper.showError(wrong)
    return false
  }
  const checked = await summariseTyped(sale.items, state.view)
  if (!checked) return false
  sale.setNotes(checked.notes)
  state.confirm(checked.rows)
  // Not before: the summary has the field for a remark.
  const hindrance = sale.items.length === 0 ? 'No items to submit' : sale.validateEntry()
  if (hindrance) {
    SnackbarHelper.showError(hindrance)
    return false
  }
  const { missing, sent } = await state.uploadPhotos()
  if (sale.imageUrls.length === 0) {
    SnackbarHelper.showError(state.isOffline ? words.noInternet : 'Failed to upload images')
    return false
  }
  if (missing > 0) {
    const of = missing + sent
    SnackbarHelper.showWarning(`${missing}/${of} images failed to upload. Proceeding with ${sent} uploaded images.`)
  }
  return (await mayGoOn(state)) && (await mayBeSent(state, words)) && sendSale(state)
}

/** Sends what is confirmed, or looks what has become of it. */
export async function sendSale(state: SaleEntryState): Promise<boolean> {
  const { edited, recordDate } = state.sale
  if ((await state.submit()) !== 'saved') return false
  if (!edited) {
    const subtitle = 'Daily sales record submitted successfully!'
    SnackbarHelper.showSuccess(subtitle)
    await open(aiFeedbackSheet, { flowType: 'daily_sales', subtitle })
  } else if (edited.status === 'rejected') SnackbarHelper.showSuccess('New record created from rejected entry!')
  else if (edited.recordDate === recordDate) SnackbarHelper.showSuccess('Daily sales record updated successfully!')
  else SnackbarHelper.showSuccess('Record date and details updated successfully!')
  return true
}

async function mayGoOn(state: SaleEntryState): Promise<boolean> {
  const found = await state.checkStock()
  if (!found) return true
  const { invalidCount, validCount, results } = found
  const names = new Map(state.sale.items.map(({ productId, productName }) => [productId, productName]))
  const answer = await confirm({
    title: 'Stock Issues Found',
    text: (
      <>
        <p>
          {invalidCount} of {validCount + invalidCount} products have issues
        </p>
        <ul style={{ maxHeight: 200, overflowY: 'auto' }}>
          {results
            .filter(({ isValid }) => !isValid)
            .map(({ productId, productName, requestedQuantity, availableStock, errorMessage }) => (
              <li key={productId}>
                <b>{productName || names.get(productId)}</b>{' '}
                {availableStock >= requestedQuantity
                  ? errorMessage || 'Validation error'
                  : `Requested: ${requestedQuantity}, Available: ${availableStock}`}
              </li>
            ))}
        </ul>
        <p>Proceeding may result in stock issues. Do you want to continue?</p>
      </>
    ),
    yes: 'Proceed Anyway',
    yesTestId: 'sale-anyway',
    no: 'Cancel',
  })
  return answer === true
}

async function mayBeSent({ sale }: SaleEntryState, { ask, send, cancel, shopName }: Words): Promise<boolean> {
  const { edited, items, itemsTotal, recordDate } = sale
  const isRejected = edited?.status === 'rejected'
  const [title, yes, note] = !edited
    ? [ask, send, 'This will be sent to manager for approval.']
    : isRejected
      ? ['Create New Record?', 'Create', 'This will create a new record from the rejected entry.']
      : ['Update Daily Sales?', 'Update', 'This will update the existing record.']
  const free = withoutPrice(items)
  const lines = [
    `Date: ${formatDate(recordDate, 'dd MMM yyyy')}`,
    `Shop: ${shopName}`,
    `Products: ${items.length}`,
    `Total Amount: ${formatRupees(itemsTotal)}`,
  ]
  const answer = await confirm({
    title,
    text: (
      <>
        <p>Please review before submitting:</p>
        {lines.map((line) => (
          <p key={line}>{line}</p>
        ))}
        {free.length > 0 && (
          <p data-testid="sale-free">
            <b>Without a price, so sold at ₹0: {free.join(', ')}</b>
          </p>
        )}
        <p>{note}</p>
      </>
    ),
    yes,
    no: cancel,
    mustAnswer: true,
    yesTestId: 'sale-send',
  })
  return answer === true
}
