/*
 * Runs the pen screen in a real browser, from the photo's loading to the promise that `open` gives
 * back. Each test opens the screen through `openPen`, finds its controls by test id and, where a
 * mark is needed, lets `drawDot` make one. The promise is awaited only at the end, since it
 * settles when the screen closes. Between them the tests cover a save that fails, the room for the
 * photo beside a keyboard, and a photo that fails to load.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testPhoto } from '#core/photos/testPhotos.ts'
import { open } from '#kit/stack/open.tsx'
import { testView } from '#kit/testView.tsx'
import { type PenInput, penScreen } from './screens.ts'

/**
 * `more` is spread last, so a test's own `load` takes the place of the 400 × 400 photo.
 */
function openPen(more: Partial<PenInput> = {}) {
  testView(<div />)
  return open(penScreen, { load: () => testPhoto(400, 400), ...more })
}

async function drawDot() {
  const canvas = page.getByTestId('pen-canvas')
  // Before the photo is there, fingers do nothing.
  await expect.element(page.getByTestId('pen-toggle')).toBeEnabled()
  const { left, top, width, height } = canvas.element().getBoundingClientRect()
  const at = { pointerId: 1, clientX: left + width / 2, clientY: top + height / 2 }
  // Down and up fall on the same point with no move between them, which makes the shortest mark
  // there is.
  for (const name of ['pointerdown', 'pointerup']) canvas.element().dispatchEvent(new PointerEvent(name, at))
}

test('a drawing that can’t be kept stays on the photo, and goes with the next try', async () => {
  // Only the first call rejects. Later ones return undefined, which counts as saved.
  const save = vi.fn<NonNullable<PenInput['save']>>().mockRejectedValueOnce(new Error('The phone is full'))
  const answer = openPen({ save })
  await drawDot()
  await page.getByTestId('pen-done').click()
  await page.getByTestId('pen-caption').fill(' Yahan ')
  await page.getByTestId('pen-send').click()
  await expect.element(page.getByText('The drawing could not be saved. Try again.')).toBeVisible()
  await page.getByTestId('pen-send').click()
  const drawing = await answer
  expect(drawing).toMatchObject({ caption: 'Yahan', photo: { type: 'image/jpeg' } })
  expect(save).toHaveBeenLastCalledWith(drawing)
})

test('the photo has all the room there is, and keeps it while a keyboard is open', async () => {
  const room = () => page.getByTestId('pen-canvas').element().clientHeight
  // The keyboard of the page below is about to close.
  await page.viewport(390, 500)
  void openPen()
  await expect.poll(() => page.getByTestId('pen-canvas').query()).not.toBeNull()
  await page.viewport(390, 844)
  await expect.poll(room).toBe(844 - 56 - 112)
  await page.getByTestId('pen-done').click()
  await page.getByTestId('pen-caption').click()
  await page.viewport(390, 500)
  await expect.poll(() => page.getByTestId('pen-caption').element().getBoundingClientRect().bottom).toBeLessThan(500)
  // 844 − 56 − 112 = 676 must still hold at a window height of 500: only the caption moves up, the
  // photo does not shrink.
  expect(room()).toBe(844 - 56 - 112)
  await page.viewport(390, 844)
})

test('a photo that can’t be had is asked for again, or left', async () => {
  const load = vi.fn(() => testPhoto(400, 400)).mockRejectedValueOnce(new Error('Offline'))
  const answer = openPen({ load })
  await expect.element(page.getByTestId('pen-close')).toBeEnabled()
  await page.getByTestId('pen-retry').click()
  await drawDot()
  await page.getByTestId('pen-undo').click()
  await page.getByTestId('pen-done').click()
  await page.getByTestId('pen-close').click()
  expect(await answer).toBeUndefined()
})
