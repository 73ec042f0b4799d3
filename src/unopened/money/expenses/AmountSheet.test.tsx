/*
 * Types a malformed amount into a one-row AmountSheet, presses the button, then corrects the text
 * and presses again.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { AmountSheet } from './AmountSheet.tsx'

test('an amount that can not be read is marked, and not left out', async () => {
  const onDone = vi.fn()
  const words = { title: 'Expenses', hint: '0', totalLabel: 'Total', total: String, button: 'Add' }
  testView(<AmountSheet {...words} rows={[{ id: 'rent', label: 'Rent' }]} onDone={onDone} />)
  const field = page.getByTestId('amount-rent')
  // The comma stands where a decimal point belongs, so the text gives no number.
  await userEvent.type(field, '1250,50')
  await page.getByTestId('amount-done').click()
  await expect.element(field).toHaveAttribute('aria-invalid', 'true')
  expect(onDone).not.toHaveBeenCalled()
  // Here the comma parts the thousands: the text reads as 1250.5, and the same button now hands it
  // over.
  await userEvent.fill(field, '1,250.50')
  await page.getByTestId('amount-done').click()
  expect(onDone).toHaveBeenCalledWith(new Map([['rent', 1250.5]]))
})
