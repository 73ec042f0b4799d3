/*
 * Checks that a day's label follows the clock, both while the screen is open and after the app
 * comes back to the front.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { ChatDayLabel } from './ChatDayLabel.tsx'

test('today becomes yesterday at midnight, and at once when the phone has slept over it', async () => {
  const evening = new Date(2026, 0, 15, 23, 59)
  const [clock, lifecycle] = [testClock(evening), testLifecycle()]
  testView(<ChatDayLabel time={evening} />, { clock, lifecycle })
  await expect.element(page.getByText('Today')).toBeVisible()
  // From 23:59, 61 seconds lead just past midnight.
  await clock.move(61_000)
  await expect.element(page.getByText('Yesterday')).toBeVisible()
  lifecycle.become('hidden')
  // Now the day is two days back, so "Yesterday" must go.
  clock.set(new Date(2026, 0, 17, 9))
  lifecycle.become('front')
  await expect.element(page.getByText('Yesterday')).not.toBeInTheDocument()
})
