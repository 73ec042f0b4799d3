import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { V2BikriExplorer } from './V2BikriExplorer.tsx'

test('at midnight a period that moves with today is called by its new day', async () => {
  const clock = testClock(new Date(2026, 0, 15, 23, 59))
  const onChange = vi.fn()
  testView(<V2BikriExplorer range={{ kind: 'aaj' }} onChange={onChange} hasChips />, { clock })
  const label = page.getByTestId('v2-bikri-label')
  await expect.element(label).toHaveTextContent('Today · 15 January')
  await clock.move(90_000)
  await expect.element(label).toHaveTextContent('Today · 16 January')
})
