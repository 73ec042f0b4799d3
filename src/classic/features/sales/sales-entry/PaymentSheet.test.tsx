/*
 * Runs the payment sheet in a real browser page, from typed text to the payment it answers.
 * Between them the tests cover text that can't be read as an amount, and cash that follows the
 * other fields until it is typed.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { open } from '#kit/stack/open.tsx'
import { testView } from '#kit/testView.tsx'
import { paymentSheet } from './screens.ts'

test('what was paid by UPI isn’t left out because it can’t be read', async () => {
  testView(null)
  const paid = vi.fn()
  // The promise of open settles when the sheet closes, so the spy receives exactly what was saved.
  void open(paymentSheet, { total: 900, yes: 'Save' }).then(paid)
  const save = page.getByTestId('paid-save')
  await userEvent.fill(page.getByTestId('paid-upi'), '200,50')
  await expect.element(page.getByTestId('paid-match')).toHaveTextContent('Enter a valid amount, like 1250 or 1250.50')
  await expect.element(save).toBeDisabled()
  await userEvent.fill(page.getByTestId('paid-upi'), '200.50')
  await userEvent.fill(page.getByTestId('paid-cash'), '699.50')
  await save.click()
  await vi.waitFor(() => expect(paid).toHaveBeenCalledWith({ cash: 699.5, upi: 200.5, card: 0, credit: 0 }))
})

test('who says what came by UPI and on credit needn’t reckon the cash, unless he types it', async () => {
  testView(null)
  const paid = vi.fn()
  // Passing an earlier payment is what makes cash follow the other fields; the test above passes
  // none and types the cash itself.
  const before = { cash: 4210, upi: 0, card: 0, credit: 0 }
  void open(paymentSheet, { total: 4210, before, yes: 'Continue' }).then(paid)
  const cash = page.getByTestId('paid-cash')
  await userEvent.fill(page.getByTestId('paid-upi'), '1000')
  await userEvent.fill(page.getByTestId('paid-credit'), '300')
  // 4210 − 1000 − 300 = 2910.
  await expect.element(cash).toHaveValue('2910')
  await userEvent.fill(cash, '2900')
  await userEvent.fill(page.getByTestId('paid-credit'), '200')
  // Cash stays at the typed 2900 although credit has changed: 2900 + 1000 + 200 = 4100, which is
  // 110 short of 4210.
  await expect.element(page.getByTestId('paid-match')).toHaveTextContent('₹110 less than the total')
  await userEvent.fill(page.getByTestId('paid-card'), '110')
  await page.getByTestId('paid-save').click()
  await vi.waitFor(() => expect(paid).toHaveBeenCalledWith({ cash: 2900, upi: 1000, card: 110, credit: 200 }))
})
