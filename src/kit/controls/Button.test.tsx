/*
 * Tests in a real browser how a button treats repeated taps, focus and haptics. The first two
 * tests use the plain `Button`, the last one `PrimaryButton` with haptics that write down their
 * turn.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { Button, PrimaryButton } from './Button.tsx'

test('a quick double tap saves once, and the next tap after the answer saves again', async () => {
  const answers: (() => void)[] = []
  // Each promise stays open until the test calls its entry in `answers`, so the second tap of the
  // double tap surely falls into the running save.
  const save = vi.fn(() => new Promise<void>((done) => answers.push(done)))
  testView(<Button label="Save" testId="save" onTap={save} />)
  await userEvent.dblClick(page.getByTestId('save'))
  expect(save).toHaveBeenCalledTimes(1)
  answers[0]?.()
  await userEvent.click(page.getByTestId('save'))
  expect(save).toHaveBeenCalledTimes(2)
})

test('a busy button keeps its name, is disabled, and has the focus again when the try has failed', async () => {
  const save = vi.fn()
  const { redraw } = testView(<Button label="Save" onTap={save} />)
  const button = page.getByRole('button', { name: 'Save' })
  await userEvent.click(button)
  redraw(<Button label="Save" busy onTap={save} />)
  await expect.element(button).toBeDisabled()
  // The browser takes the focus away with the next picture.
  await vi.waitFor(() => expect(document.activeElement).toBe(document.body))
  // The focus is given back only if the page's body has it when `busy` ends, so the wait above
  // must come before this redraw.
  redraw(<Button label="Save" onTap={save} />)
  await expect.element(button).toHaveFocus()
})

test('the older main button is felt before it acts', async () => {
  const steps: string[] = []
  const silent = () => {}
  const haptics = { light: silent, medium: () => steps.push('felt'), heavy: silent, selection: silent }
  testView(<PrimaryButton label="Next" onTap={() => steps.push('done')} />, { haptics })
  await userEvent.click(page.getByRole('button'))
  expect(steps).toEqual(['felt', 'done'])
})
