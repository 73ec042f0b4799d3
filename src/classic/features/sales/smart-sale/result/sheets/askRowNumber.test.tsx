/*
 * Opens the same price question twice in a browser, once saved as it stands and once retyped, and
 * checks that the promise gives back the exact text of the field, so that '92.50' doesn't turn
 * into '92.5'.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { askRowNumber } from './askRowNumber.tsx'

test('a price keeps its paise, untouched and typed', async () => {
  testView(<main />)
  const ask = () =>
    askRowNumber({
      title: 'Price',
      text: '',
      label: 'New',
      start: '92.50',
      isPrice: true,
      save: 'Save',
      check: () => undefined,
    })
  const untouched = ask()
  await expect.element(page.getByTestId('number-field')).toHaveValue('92.50')
  await userEvent.click(page.getByTestId('number-save'))
  expect(await untouched).toBe('92.50')
  // The first sheet has to be gone before the second opens, or the test ids below could match two
  // fields.
  await expect.element(page.getByTestId('number-field')).not.toBeInTheDocument()

  const typed = ask()
  await userEvent.fill(page.getByTestId('number-field'), '')
  await userEvent.type(page.getByTestId('number-field'), '93.75')
  await userEvent.click(page.getByTestId('number-save'))
  expect(await typed).toBe('93.75')
})
