/*
 * Runs the quantity dialog twice on one row that has no count, to tell an untouched field from a
 * typed zero.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { buildReview } from '#data/stock/stock-setup/buildReview.ts'
import { readSmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { testView } from '#kit/testView.tsx'
import { askQuantity } from './askQuantity.tsx'

test('whoever looks at a row without a count, and changes nothing, has counted nothing', async () => {
  testView(<main />)
  // The 24 bottles are in the opening column while closing is the one that counts, so they must
  // not pass for a count.
  const items = [{ product_id: 'fort', status: 'matched', opening: 24, stock_quantity: 0 }]
  const known = { products: new Map(), stock: undefined, size: '', column: 'closing' }
  const { rows } = buildReview(readSmartStockResult(new JsonFields({ items })), known)
  // Not awaited yet, since the promise settles only when the click below closes the dialog.
  const looked = askQuantity(rows[0]!)
  await userEvent.click(page.getByTestId('ai-stock-quantity-save'))
  expect(await looked).toBeUndefined()
  await expect.element(page.getByTestId('ai-stock-quantity')).not.toBeInTheDocument()

  // The same row again: '0' comes back as text, so a count of zero stays apart from no count.
  const typed = askQuantity(rows[0]!)
  await userEvent.fill(page.getByTestId('ai-stock-quantity'), '0')
  await userEvent.click(page.getByTestId('ai-stock-quantity-save'))
  expect(await typed).toBe('0')
})
