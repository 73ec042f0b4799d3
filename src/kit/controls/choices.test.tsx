/*
 * Mounts the controls in a browser, works them by clicks, keys and raw events, and compares what
 * their callbacks got. Where the callback is a mock, the value stays as it was drawn, so each
 * expected call counts from that same value. Only `Counts` feeds typed text back, for the test
 * that needs it to change.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { BvStepper, NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { FilterChipRow } from './ChoiceChips.tsx'
import { V2Field } from './Field.tsx'
import { BvSegment, BvSizeTabs } from './Segment.tsx'

test('a chip is felt and reports its value, the selected one too', async () => {
  const pick = vi.fn()
  const selection = vi.fn()
  const silent = () => {}
  // Two chips share the value "rum" on purpose: both report it, and both are pressed while it is
  // selected.
  const items = [
    { value: 'beer', label: 'Beer' },
    { value: 'rum', label: 'Rum' },
    { value: 'rum', label: 'Dark rum' },
  ]
  // Only `selection` is counted; a chip that used another haptic would leave it short of three.
  testView(<FilterChipRow items={items} value="rum" onPick={pick} />, {
    haptics: { light: silent, medium: silent, heavy: silent, selection },
  })
  // Without `exact`, "Rum" would match "Dark rum" as well.
  for (const { label } of items) await userEvent.click(page.getByRole('button', { name: label, exact: true }))
  expect(pick.mock.calls).toEqual([['beer'], ['rum'], ['rum']])
  expect(selection).toHaveBeenCalledTimes(3)
  expect(page.getByRole('button', { pressed: true }).elements()).toHaveLength(2)
})

test('the stepper moves between its bounds', async () => {
  const change = vi.fn()
  // The value stays 3 after the tap on minus, so plus reports 4 and not 3.
  const { redraw } = testView(<BvStepper value={3} max={4} onChange={change} />)
  const minus = page.getByRole('button', { name: 'less' })
  const plus = page.getByRole('button', { name: 'more' })
  await userEvent.click(minus)
  await userEvent.click(plus)
  expect(change.mock.calls).toEqual([[2], [4]])
  redraw(<BvStepper value={4} max={4} onChange={change} />)
  await expect.element(plus).toBeDisabled()
  redraw(<BvStepper value={1} min={1} onChange={change} />)
  await expect.element(minus).toBeDisabled()
  // With a minimum below it, 0 is no floor.
  redraw(<BvStepper value={0} min={-2} onChange={change} />)
  await expect.element(minus).toBeEnabled()
})

test('a held minus does its other work, and no step', async () => {
  const change = vi.fn()
  const clear = vi.fn()
  const clock = testClock()
  testView(<NumberStepper value={3} onChange={change} onLongMinus={clear} testId="sale" />, { clock })
  // `element()` throws until the button is drawn, and `waitFor` tries again.
  const minus = (await vi.waitFor(() => page.getByTestId('sale-minus').element())) as HTMLElement
  minus.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }))
  // Moves the test's clock, so the hold needs no real waiting.
  await clock.move(500)
  // Letting go after a hold brings a click as well. It must not count as a step, or the count
  // would change along with the other work.
  minus.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  expect([clear.mock.calls.length, change.mock.calls]).toEqual([1, []])
  // A later click is a step again: 3 becomes 2.
  minus.click()
  expect(change.mock.calls).toEqual([[2]])
})

/**
 * Both fields show one shared text. The stepper's way through `Number` drops leading zeros and
 * turns an empty text into "0"; the field beside it stores what it gets.
 */
function Counts() {
  const [typed, setTyped] = useState('0')
  return (
    <>
      <NumberStepper value={Number(typed)} onChange={() => {}} onType={(digits) => setTyped(`${Number(digits)}`)} />
      <V2Field isBeside label="₹500" value={typed} onChange={setTyped} />
    </>
  )
}

test('a figure typed after a tap before the old one takes its place: 3 is not 30', async () => {
  testView(<Counts />)
  const [stepper, beside] = [page.getByRole('textbox').first(), page.getByRole('textbox', { name: '₹500' })]
  // Each round starts from the figure that the last one left: 0 becomes 3, 3 becomes 12, 12
  // becomes 7. The blur at its end makes the next tap a new focus.
  for (const [field, count] of [
    [stepper, '3'],
    [beside, '12'],
    [stepper, '7'],
  ] as const) {
    // Near the left edge, where a tap could put the cursor before the old figure.
    await userEvent.click(field, { position: { x: 4, y: 20 } })
    await userEvent.keyboard(count)
    await expect.element(field).toHaveValue(count)
    ;(field.element() as HTMLInputElement).blur()
  }
})

test('a number is typed with the digits of any keyboard', async () => {
  const type = vi.fn()
  testView(<NumberStepper label="Sale" value={0} typed="" onChange={() => {}} onType={type} />)
  // A Hindi 1, a plain 2, a Kannada 3 and a letter, filled in at once: one call with "123".
  await userEvent.fill(page.getByRole('textbox', { name: 'Sale' }), '१2೩x')
  expect(type.mock.calls).toEqual([['123']])
})

// "Year" is none of the periods, so the one pressed button is the size 180. The period reports
// "Month", not its Hindi label.
test('a period and a size report their own names', async () => {
  const pick = vi.fn()
  testView(
    <>
      <BvSegment selected="Year" onSelect={pick} />
      <BvSizeTabs sizes={['180', '750']} selected="180" done={new Set(['180'])} onSelect={pick} />
    </>,
  )
  await userEvent.click(page.getByRole('button', { name: 'महीना' }))
  await userEvent.click(page.getByRole('button', { name: '750' }))
  expect(pick.mock.calls).toEqual([['Month'], ['750']])
  expect(page.getByRole('button', { pressed: true }).elements()).toHaveLength(1)
})
