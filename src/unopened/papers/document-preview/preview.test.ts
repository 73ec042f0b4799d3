/*
 * Checks PreviewState on a clock that moves only when told, and the bounds of the quality labels.
 * The service's answer is a promise that each test settles itself, so it decides at which moment
 * of the played progress the copy arrives.
 */
import { expect, test, vi } from 'vitest'
import { ImagePreprocessingService } from '#core/photos/ImagePreprocessingService.ts'
import { testApp } from '#core/testApp.ts'
import { imageQualityForSize } from './imageQuality.ts'
import { PreviewState } from './PreviewState.ts'

function preview() {
  const { app, clock } = testApp()
  const photo = new Blob(['slip'])
  const { promise, resolve } = Promise.withResolvers<{ success: boolean; file?: Blob }>()
  // Has to be in place before start(), which calls the service at once.
  vi.spyOn(app.get(ImagePreprocessingService), 'preprocessDocument').mockReturnValue(promise)
  const state = new PreviewState(app, photo)
  const end = state.start()
  return { state, clock, photo, end, finish: (file: Blob) => resolve({ success: true, file }) }
}

test('once the copy is made, no late step of the progress comes over its end', async () => {
  const { state, clock, finish } = preview()
  // The first step is told at 0 ms and the second at 500, so 600 lies within the second.
  await clock.move(600)
  expect([state.progress, state.status]).toEqual([15, 'Detecting content...'])
  const copy = new Blob(['copy'])
  finish(copy)
  await clock.move(0)
  expect([state.progress, state.status]).toEqual([95, 'Finalizing...'])
  await clock.move(100)
  expect([state.progress, state.status, state.isProcessing]).toEqual([100, 'Complete!', true])
  await clock.move(5000)
  expect([state.progress, state.isProcessing, state.enhanced]).toEqual([100, false, copy])
})

test('a long work keeps the dial below its end, and a photo that can’t be cleaned stays as it is', async () => {
  const { state, clock, photo, finish } = preview()
  // Nine steps of 500 ms and ten of 300 are over after 7.5 seconds; from then on 95 stays.
  await clock.move(20_000)
  expect([state.progress, state.status]).toEqual([95, 'Almost done...'])
  // Getting the very same blob back means that there is no clean copy.
  finish(photo)
  await clock.move(1000)
  expect([state.isProcessing, state.enhanced]).toEqual([false, undefined])
})

test('nothing moves any more after the page has closed', async () => {
  const { state, clock, end, finish } = preview()
  end()
  finish(new Blob(['copy']))
  await clock.move(10_000)
  // The 5 was told by start() itself, before the page closed.
  expect([state.progress, state.enhanced]).toEqual([5, undefined])
})

test('a photo’s quality goes by its size', () => {
  // A bound itself doesn't count: 204,800 bytes are exactly 200 KB and still Fair, one more is
  // Good.
  const sizes = [102_400, 153_600, 204_800, 204_801, 512_001]
  expect(sizes.map((bytes) => imageQualityForSize(bytes).label)).toEqual(['Low', 'Fair', 'Fair', 'Good', 'Excellent'])
})
