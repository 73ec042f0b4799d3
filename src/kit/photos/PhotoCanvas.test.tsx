/*
 * Puts the sight, the touch and the canvas together in a browser and checks them in two ways: the
 * numbers of the place, and the colours really painted. The place changes within the event and is
 * compared at once; the painting comes later from a worker and is polled. Each step starts from
 * the place the last one left.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { PenMark } from '#core/photos/pen/penMarks.ts'
import { fitScale, withoutGaps } from '#core/photos/photoPlace.ts'
import { testPhoto } from '#core/photos/testPhotos.ts'
import { testView } from '../testView.tsx'
import { PanAndPinch } from './PanAndPinch.ts'
import { type DrawOnPhoto, PhotoCanvas } from './PhotoCanvas.tsx'
import { PhotoSight } from './PhotoSight.ts'

const area = () => page.getByTestId('stage').element()
/** What a layer shows: each is painted by a worker, so it can only be copied. */
const colourAt = (layer: number, x: number, y: number) => {
  const context = new OffscreenCanvas(1, 1).getContext('2d')!
  // Shifts the layer so that the wanted point falls on the only pixel of the small canvas. Layers
  // have device pixels, while x and y are CSS pixels.
  context.drawImage(area().querySelectorAll('canvas')[layer]!, -x * devicePixelRatio, -y * devicePixelRatio)
  // Makes each channel 0 or 1, so slight differences in colour don't count. The last is the
  // opacity.
  return Array.from(context.getImageData(0, 0, 1, 1).data, (value) => Math.round(value / 255))
}

test('a photo is moved and zoomed under the fingers, and what is drawn on it follows', async () => {
  const sight = new PhotoSight()
  const onTap = vi.fn()
  const photo = { width: 400, height: 200 }
  const touch = new PanAndPinch(sight, {
    onTap,
    limit: (scale) => Math.max(fitScale(photo, sight.area), scale),
    hold: (place) => withoutGaps(place, photo, sight.area),
  })
  // A single point of width 100 is a disc with a radius of 50 pixels of the photo.
  const dot: PenMark = { tool: 'pen', colour: '#000000', width: 100, points: [{ x: 50, y: 50 }], length: 0 }
  const layers: DrawOnPhoto[] = [() => ({ painter: 'marks', values: [dot] })]
  testView(
    <div style={{ width: 200, height: 200 }}>
      <PhotoCanvas sight={sight} layers={layers} touch={touch} testId="stage" />
    </div>,
  )
  expect(await sight.show(await createImageBitmap(await testPhoto(photo.width, photo.height)))).toBe(true)
  // 400 pixels fit into 200 at half the scale; the height is then 100, which leaves 50 above and
  // below.
  await expect.poll(() => sight.place).toEqual({ scale: 0.5, x: 0, y: 50 })
  await expect.poll(() => colourAt(0, 20, 70)).toEqual([1, 0, 0, 1])
  // At this scale the disc has its middle at 25, 75 and a radius of 25, so only the first point
  // lies on it.
  const seenDot = () => [colourAt(1, 20, 70), colourAt(1, 80, 70), colourAt(1, 20, 20)].map(([, , , seen]) => seen)
  await expect.poll(seenDot).toEqual([1, 0, 0])

  const finger = (name: string, pointerId: number, x: number, y: number) => {
    const { left, top } = area().getBoundingClientRect()
    area().dispatchEvent(new PointerEvent(name, { pointerId, clientX: left + x, clientY: top + y }))
  }
  finger('pointerdown', 1, 50, 100)
  // Two pixels aside is still a tap.
  finger('pointerup', 1, 52, 100)
  expect(onTap).toHaveBeenCalledTimes(1)

  finger('pointerdown', 1, 50, 100)
  finger('pointerdown', 2, 100, 100)
  finger('pointermove', 2, 150, 100)
  // The pixel in the middle of the fingers, 150, was seen at 75, and is now at 100.
  expect(sight.place).toEqual({ scale: 1, x: -50, y: 0 })
  // The finger that stays takes a new grip at 50, so the photo doesn't jump; moving it 30 to the
  // left takes x from -50 to -80.
  finger('pointerup', 2, 150, 100)
  finger('pointermove', 1, 20, 100)
  expect(sight.place).toEqual({ scale: 1, x: -80, y: 0 })
  finger('pointerup', 1, 20, 100)
  // The second finger had ended the chance of a tap.
  expect(onTap).toHaveBeenCalledTimes(1)
  // The disc now has its middle at -30, 50 and a radius of 50, so it ends at 20: 10 is on it, 30
  // is not.
  await expect.poll(() => colourAt(1, 10, 50)[3]).toBe(1)
  await expect.poll(() => colourAt(1, 30, 50)[3]).toBe(0)
})
