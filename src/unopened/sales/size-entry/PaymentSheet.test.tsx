/*
 * Fills in the payment sheet in a browser and checks that an unreadable UPI amount blocks saving
 * instead of counting as nothing.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { askPayment } from './PaymentSheet.tsx'

test('what was paid by UPI isn’t left out because it can’t be read', async () => {
  testView(null)
  const paid = vi.fn()
  void askPayment({ total: 900, free: [] }).then(paid)
  const save = page.getByTestId('paid-save')
  // The comma makes it unreadable.
  await userEvent.fill(page.getByTestId('paid-upi'), '200,50')
  await expect.element(page.getByTestId('paid-match')).toHaveTextContent('Enter a valid amount, like 1250 or 1250.50')
  await expect.element(save).toBeDisabled()
  await userEvent.fill(page.getByTestId('paid-upi'), '200.50')
  // 699.50 + 200.50 makes up the total of 900; the untouched kinds of payment come back as 0.
  await userEvent.fill(page.getByTestId('paid-cash'), '699.50')
  await save.click()
  await vi.waitFor(() => expect(paid).toHaveBeenCalledWith({ cash: 699.5, upi: 200.5, card: 0, credit: 0 }))
})
