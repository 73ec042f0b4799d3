/*
 * Checks in a real browser that RowsInSteps protects against a double tap when an answered row
 * leaves the list.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { RowsInSteps } from './RowsInSteps.tsx'

/**
 * Kept outside the component, so `of` stays the same object when the rows change.
 */
const SHEET = {}

function Rows({ onAnswer }: { onAnswer: (id: string) => void }) {
  const [open, show] = useState(['first', 'second'])
  const answer = (id: string) => {
    onAnswer(id)
    show(open.filter((one) => one !== id))
  }
  // Equal heights, stacked as blocks: once the first is gone, the second can come to lie at the
  // very same point.
  const rows = open.map((id) => (
    <button key={id} type="button" style={{ display: 'block', height: 50 }} onClick={() => answer(id)}>
      {id}
    </button>
  ))
  return (
    <RowsInSteps of={SHEET} open={open} rows={rows}>
      Approve
    </RowsInSteps>
  )
}

test('a second tap doesn’t answer the row that moves under the finger', async () => {
  const answered = vi.fn()
  const clock = testClock()
  testView(<Rows onAnswer={answered} />, { clock })
  const first = page.getByRole('button', { name: 'first' })
  const second = page.getByRole('button', { name: 'second' })
  await expect.element(second).toBeVisible()
  // Measured before the first tap, since the first row is no longer there to measure afterwards.
  const { x, y } = first.element().getBoundingClientRect()
  // Clicks whatever lies at that point at the moment, as a finger would, and not a chosen button.
  const tap = () => (document.elementFromPoint(x + 5, y + 5) as HTMLElement).click()
  tap()
  await expect.element(first).not.toBeInTheDocument()
  // This tap comes before the clock has moved, and must answer nothing.
  tap()
  await clock.move(700)
  await vi.waitFor(() => expect(document.elementFromPoint(x + 5, y + 5)).toBe(second.element()))
  tap()
  expect(answered.mock.calls).toEqual([['first'], ['second']])
})
