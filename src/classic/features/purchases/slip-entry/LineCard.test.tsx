/*
 * Draws one card over a real PurchaseLine in a browser and types rates through its dialog, to show
 * that a rate keeps its decimals while the amount is rounded to paise.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { LineCard } from './LineCard.tsx'
import { PurchaseLine } from './SlipState.ts'

test('twelve bottles of a case come to its price, also where that can’t be divided by twelve', async () => {
  // The cost price becomes the first rate, so one case starts at 12 × 480 = 5760.
  const product = { id: 'a', name: 'Old Fort', displayName: '', size: '750 ML', costPrice: 480 }
  const line = new PurchaseLine({ ...product, boldStart: undefined, boldLength: undefined })
  line.setCases(1)
  testView(<LineCard line={line} number={1} isMarked={false} onRemove={() => {}} />)
  const askRate = async () => {
    await userEvent.click(page.getByTestId('slip-rate-1'))
    return page.getByTestId('slip-number-field')
  }
  await userEvent.fill(await askRate(), '477.583333')
  await userEvent.click(page.getByTestId('slip-number-done'))
  // 12 × 477.583333 is 5730.999996, which rounds to 573100 paise, so 5731 rupees.
  await expect.poll(() => line.amount).toBe(5731)
  // Looked at once more, it stays.
  await expect.element(page.getByTestId('slip-number-field')).not.toBeInTheDocument()
  const field = await askRate()
  await expect.element(field).toHaveValue('477.583333')
  // It must not become 0.
  await userEvent.fill(field, '10,5')
  // A refused text raises the alert and leaves the earlier rate in place.
  await userEvent.click(page.getByTestId('slip-number-done'))
  await expect.element(page.getByRole('alert')).toHaveTextContent('Enter a valid amount, like 1250 or 1250.50')
  expect(line.rate).toBe(477.583333)
})
