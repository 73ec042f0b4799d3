/*
 * Plays the events that phones send around a long press, with a clock moved by hand in place of
 * real waiting. `setUp` mounts a button that can be both held and tapped and gives the means to
 * touch it; `Card` is for the case of a field inside the held element.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { useLongPress } from './useLongPress.ts'

const Photo = ({ held, tapped }: { held: () => void; tapped: () => void }) => (
  <button type="button" {...useLongPress(held)} onClick={tapped}>
    photo
  </button>
)

const Card = ({ held }: { held: () => void }) => (
  <div {...useLongPress(held)}>
    <input aria-label="Sale" />
  </div>
)

const setUp = async () => {
  const clock = testClock()
  const [held, tapped] = [vi.fn(), vi.fn()]
  testView(<Photo held={held} tapped={tapped} />, { clock })
  await expect.element(page.getByText('photo')).toBeVisible()
  const photo = page.getByText('photo').element()
  // `isPrimary` is false unless given, and the hook ignores such a press.
  const touch = (type: string, clientY = 0) =>
    photo.dispatchEvent(new PointerEvent(type, { pointerType: 'touch', isPrimary: true, bubbles: true, clientY }))
  // `dispatchEvent` answers false when a handler has prevented the event, so false for
  // 'contextmenu' means that the browser's own menu is held back.
  const mouse = (type: string, detail = 1) =>
    photo.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, detail }))
  return { clock, touch, mouse, held, tapped }
}

test('a long press acts once, whether the phone reports it before, after or never, and ends in no tap', async () => {
  const { clock, touch, mouse, held, tapped } = await setUp()
  const presses = [
    async () => clock.move(700),
    async () => {
      // The timer has acted at 500 ms. The late menu is swallowed on the window before it reaches
      // the button, or the action would run twice.
      await clock.move(700)
      expect(mouse('contextmenu')).toBe(false)
    },
    async () => {
      // Here the menu acts first and stops the timer, which would otherwise fire 100 ms later.
      await clock.move(400)
      expect(mouse('contextmenu')).toBe(false)
      await clock.move(300)
    },
  ]
  for (const [at, press] of presses.entries()) {
    touch('pointerdown')
    await press()
    touch('pointerup')
    mouse('click')
    expect(held).toHaveBeenCalledTimes(at + 1)
  }
  expect(tapped).not.toHaveBeenCalled()
  // A key clicks without a press.
  mouse('click', 0)
  // A new press ends the swallowing left by the last one, so this click counts. With the key's
  // click before it that makes two.
  touch('pointerdown')
  touch('pointerup')
  mouse('click')
  expect(tapped).toHaveBeenCalledTimes(2)
})

test('a finger that scrolls, pulls or lifts early holds nothing', async () => {
  const { clock, touch, held } = await setUp()
  // Moving by 3 px is below `TREMBLE` and keeps the press alive, with 200 of its 500 ms left. Each
  // ending must therefore stop the timer itself; 12 px does so by exceeding 8.
  for (const [end, y] of [['pointercancel'], ['pointermove', 12], ['pointerup']] as const) {
    touch('pointerdown')
    touch('pointermove', 3)
    await clock.move(300)
    touch(end, y)
    await clock.move(700)
  }
  expect(held).not.toHaveBeenCalled()
})

test('a field within what can be held is held for itself', async () => {
  const clock = testClock()
  const held = vi.fn()
  testView(<Card held={held} />, { clock })
  await expect.element(page.getByLabelText('Sale')).toBeVisible()
  const field = page.getByLabelText('Sale').element()
  field.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'touch', isPrimary: true, bubbles: true }))
  await clock.move(700)
  // True means that nothing prevented the event: the field keeps its own menu.
  expect(field.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true }))).toBe(true)
  expect(held).not.toHaveBeenCalled()
})
