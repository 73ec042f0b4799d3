/*
 * Checks the names of periods over midnight, and that the period bar goes on taking taps while a
 * change is under way. The clock is set and moved by the tests, so the day changes without
 * waiting.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { useKeptPeriodLabel } from './periodLabel.ts'
import { V2BikriExplorer } from './V2BikriExplorer.tsx'

test('at midnight a period that moves with today is called by its new day', async () => {
  // One minute before midnight in India; 90 seconds later it is 00:00:30 on the 16th.
  const clock = testClock(new Date('2026-01-15T23:59+05:30'))
  const onChange = vi.fn()
  testView(<V2BikriExplorer range={{ kind: 'aaj' }} onChange={onChange} hasChips />, { clock })
  const label = page.getByTestId('v2-bikri-label')
  await expect.element(label).toHaveTextContent('Today · 15 January')
  await clock.move(90_000)
  await expect.element(label).toHaveTextContent('Today · 16 January')
})

/**
 * A hook runs only inside a component, so this one just shows what the hook returns.
 */
const Kept = () => <p>{useKeptPeriodLabel({ label: 'Today · 15 January', dates: '15 January' })}</p>

test('figures that stay open over midnight are called by their date alone', async () => {
  const clock = testClock(new Date('2026-01-15T23:59+05:30'))
  testView(<Kept />, { clock })
  await expect.element(page.getByText('Today · 15 January', { exact: true })).toBeVisible()
  await clock.move(90_000)
  await expect.element(page.getByText('15 January', { exact: true })).toBeVisible()
})

test('another period can be chosen while the figures of the last one are still coming', async () => {
  // This promise never settles, so a control that waited for it would lose the taps after the
  // first.
  const onChange = vi.fn(() => new Promise(() => {}))
  const clock = testClock(new Date(2026, 0, 15, 12))
  testView(<V2BikriExplorer range={{ kind: 'kal' }} onChange={onChange} hasChips />, { clock })
  // `range` stays 'kal' throughout, because `onChange` changes nothing here. So 'chip-aaj' is
  // another period both times, and all five taps count.
  for (const button of ['pichhla', 'pichhla', 'chip-aaj', 'chip-saat', 'chip-aaj']) {
    await page.getByTestId(`v2-bikri-${button}`).click()
  }
  expect(onChange).toHaveBeenCalledTimes(5)
})
