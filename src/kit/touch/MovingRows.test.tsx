/*
 * Checks that a quick second tap at one spot doesn't decide the row that has moved there, while a
 * row farther off and the keyboard are answered at once. Two times run side by side: the test
 * clock moves the waiting of `useStill`, and a made-up `timeStamp` sets the gap between taps.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { MovingRows } from './MovingRows.tsx'

/**
 * The height of 50 puts the next row just where `tap(50)` lands. An answer of 'lost' keeps the
 * row, as when the server wasn't reached.
 */
function Rows({ onAnswer }: { onAnswer: (id: string) => unknown }) {
  const [open, show] = useState(['first', 'second', 'third'])
  const answer = (id: string) => {
    if (onAnswer(id) !== 'lost') show(open.filter((one) => one !== id))
  }
  return (
    <MovingRows ids={open}>
      {open.map((id) => (
        <button key={id} type="button" style={{ display: 'block', height: 50 }} onClick={() => answer(id)}>
          {id}
        </button>
      ))}
    </MovingRows>
  )
}

test('a second tap doesn’t answer the row that moves under the finger, and the one beside it needn’t wait', async () => {
  const answered = vi.fn()
  const clock = testClock()
  testView(<Rows onAnswer={answered} />, { clock })
  const first = page.getByRole('button', { name: 'first' })
  await expect.element(first).toBeVisible()
  const { x, y } = first.element().getBoundingClientRect()
  let timeStamp = 1000
  const tap = (below = 0) => {
    const [clientX, clientY] = [x + 5, y + 5 + below]
    const event = new MouseEvent('click', { bubbles: true, clientX, clientY, detail: 1 })
    // The browser sets `timeStamp` itself and it can't be assigned, so a property on the event
    // hides it.
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    document.elementFromPoint(clientX, clientY)!.dispatchEvent(event)
  }
  const canTap = (name: string, below = 0) =>
    vi.waitFor(() => expect(document.elementFromPoint(x + 5, y + 5 + below)?.textContent).toBe(name))
  tap()
  await expect.element(first).not.toBeInTheDocument()
  tap()
  await clock.move(300)
  // The first tap was at 1000, so this one at 1699 is 699 ms later, just under the limit of 700,
  // and is swallowed.
  timeStamp += 699
  await canTap('second')
  tap()
  expect(answered.mock.calls).toEqual([['first']])
  // 50 px lies beyond the 24 within which a tap counts as a second one. The lost answer leaves the
  // ids unchanged, so the same row can be tried again at once.
  answered.mockReturnValueOnce('lost')
  tap(50)
  tap(50)
  expect(answered.mock.calls).toEqual([['first'], ['third'], ['third']])
  // The rows moved only now, but the last tap there was long ago.
  timeStamp += 1
  tap()
  expect(answered.mock.calls).toEqual([['first'], ['third'], ['third'], ['second']])
})

test('a key answers one row after the other, however quickly', async () => {
  const answered = vi.fn()
  testView(<Rows onAnswer={answered} />, { clock: testClock() })
  for (const name of ['first', 'second']) {
    const row = page.getByRole('button', { name })
    await expect.element(row).toBeVisible()
    row.element().focus()
    // Enter clicks with `detail` 0, which is never taken for a second tap.
    await userEvent.keyboard('{Enter}')
  }
  expect(answered.mock.calls).toEqual([['first'], ['second']])
})
