/*
 * Checks that the `shake` job of PhotoWorker gives a still page less than 0.32, and the same page
 * smeared by 24 pixels, sideways or downwards, more than that.
 */
import { expect, test } from 'vitest'
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { PhotoWorker } from './PhotoWorker.ts'

/** As if the phone had moved by so many pixels while the shutter was open. */
async function moved(photo: Blob, pixels: number, isDown = false): Promise<Blob> {
  const bitmap = await createImageBitmap(photo)
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height)
  const context = canvas.getContext('2d')!
  for (let step = 0; step <= pixels; step++) {
    // These weights make a running mean: 1, then 1/2, then 1/3. In the end each shifted copy
    // counts about equally, so 24 pixels blend 25 copies at 1/25 each.
    context.globalAlpha = 1 / (step + 1)
    context.drawImage(bitmap, isDown ? 0 : step, isDown ? step : 0)
  }
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
}

test('a page is told from one that was taken by a moving hand', async () => {
  const page = new Blob([await drawRegisterPage('Page', { longSide: 1600 }).bytes()], { type: 'image/jpeg' })
  const worker = new App(testPlatform()).get(PhotoWorker)
  const shakes = [page, await moved(page, 24), await moved(page, 24, true)].map((photo) => worker.run('shake', photo))
  const [still, aside, down] = await Promise.all(shakes)
  expect(still).toBeLessThan(0.32)
  // The smaller value has to pass, so a movement in either direction must be noticed.
  expect(Math.min(aside!, down!)).toBeGreaterThan(0.32)
})
