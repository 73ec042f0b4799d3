/*
 * Tries the payment step in a real browser page with a real ResultState, built from a one-row
 * reading. The tests type into the fields as a user would and then ask the state whether the sale
 * balances, so fields and state are checked together.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { testView } from '#kit/testView.tsx'
import { ResultState } from '../ResultState.ts'
import { PaymentStep } from './PaymentStep.tsx'

/**
 * The one row always sells 3 bottles, so the rate alone sets the amount due.
 */
function step(rate: number): ResultState {
  const { app, redraw } = testView(null)
  const rows = [{ quantity: 3, image_rate: rate, brand_name: 'Old Fort' }]
  const result = readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: rows }))
  const work = new SaleWork(app, {
    shop: { id: 'a', name: 'A' },
    day: '2026-01-05' as BookingDay,
    category: 'non_beer',
  })
  const state = new ResultState(app, work, result)
  // Moves on to the payment before it is drawn, so that the next() calls in the tests are answered
  // for the payment.
  state.next()
  redraw(<PaymentStep state={state} />)
  return state
}

test('a sale with paise can be paid as it is shown', async () => {
  // 3 at 92.40 make 277.20, so 277 in cash leaves 0.20 to be paid.
  const state = step(92.4)
  await expect.element(page.getByTestId('payment-due')).toMatchTextContent('₹277.20')
  await userEvent.fill(page.getByTestId('pay-cash'), '277')
  expect(state.next()).toContain('₹0.20')
  await userEvent.fill(page.getByTestId('pay-cash'), '277.20')
  expect(state.isBalanced).toBe(true)
})

test('what was paid by UPI isn’t booked as cash because it can’t be read', async () => {
  const state = step(300)
  const [upi, fill] = [page.getByTestId('pay-upi'), page.getByTestId('pay-fill')]
  // The comma makes the amount unreadable. Filling up with cash must then not cover the whole 900.
  await userEvent.fill(upi, '200,50')
  await fill.click()
  await expect.element(upi).toHaveAttribute('aria-invalid', 'true')
  expect([state.next(), state.isBalanced]).toEqual(['Please enter a valid amount', false])
  await userEvent.fill(upi, '200.50')
  await fill.click()
  // 3 at 300 make 900, and 900 less 200.50 by UPI leaves 699.50 for cash.
  await expect.poll(() => [state.payment.cash, state.payment.upi, state.isBalanced]).toEqual([699.5, 200.5, true])
})
