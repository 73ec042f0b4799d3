/*
 * Drives the scan camera and the frame rating without a device: clock, camera and lifecycle are
 * test doubles, and photos are small text blobs. The scan helper opens a ScanCameraState, gives
 * its tries time to end and returns handles with which a test feeds ratings, moves time and reads
 * the answers. Frames for rateFrame are computed from a function of x and y. A test has to move
 * the clock itself, since arming, the pauses between tries and the notes wait on it.
 */
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { overallScore, type ScanQualityResult } from '#data/papers/photo-quality/ScanQualityResult.ts'
import { testCamera } from '#platform/camera/testCamera.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { type Frame, neutralQuality, rateFrame } from './frameQuality.ts'
import type { ScanCameraInput } from './ScanCameraInput.ts'
import { ScanCameraState } from './ScanCameraState.ts'
import { doubtAbout } from './scanStatus.ts'

const frame = (lightAt: (x: number, y: number) => number, width = 640, height = 480): Frame => ({
  width,
  height,
  light: Uint8Array.from({ length: width * height }, (_, at) => lightAt(at % width, Math.floor(at / width))),
})

test('a frame is rated by its sharpness, its light and what stands at its edges', () => {
  expect(overallScore(neutralQuality)).toBe(35)
  const grey = rateFrame(frame(() => 128))
  expect(grey).toMatchObject({
    blurScore: 0,
    blurTier: 'tooBlurry',
    lightingTier: 'good',
    hasEdges: false,
    edgeCorners: 0,
  })
  // The mean of 128 lies 2 below the 130 that scores best, so the score is 100 - 2 / 70 * 50 =
  // 98.57.
  expect(grey.lightingScore).toBeCloseTo(98.57, 1)
  expect([...grey.thumbnail!]).toEqual(Array(64).fill(128))
  expect(rateFrame(frame(() => 20)).lightingTier).toBe('tooDark')
  expect(rateFrame(frame(() => 230)).lightingTier).toBe('tooBright')
  // Squares of 8 pixels, 60 beside 180, have a mean near 120. The edge steps are 8 pixels too, so
  // neighbours differ by 120 where a gradient over 30 counts, in the four corners as well.
  const written = rateFrame(frame((x, y) => ((Math.floor(x / 8) + Math.floor(y / 8)) % 2 ? 180 : 60)))
  expect(written).toMatchObject({ blurTier: 'excellent', lightingTier: 'good', hasEdges: true, edgeCorners: 4 })
  // 20 by 3 pixels would round the sampling steps to 0 if they had no lower limit of 1.
  expect(() => rateFrame(frame(() => 9, 20, 3))).not.toThrow()
})

/** The first so many of the 64 places are bright. */
const view = (bright: number): ScanQualityResult => ({
  ...neutralQuality,
  thumbnail: Uint8Array.from({ length: 64 }, (_, at) => (at < bright ? 200 : 60)),
})

/** A camera that opens as told, one answer for each try, and takes the photos "1", "2" … */
async function scan(
  input: Partial<ScanCameraInput> = {},
  refusals: readonly ('busy' | 'tooLarge' | 'denied' | 'no file' | undefined)[] = [],
) {
  const clock = testClock()
  const lifecycle = testLifecycle()
  const tried: string[] = []
  let shots = 0
  const live = {
    picture: {} as MediaStream,
    takePhoto: async () => new Blob([String(++shots)]),
    hold: async () => true,
    stop: () => {},
  }
  const camera = testCamera({
    openAs: async (size) => {
      tried.push(size)
      const refusal = refusals[tried.length - 1]
      if (refusal === 'no file') throw new TypeError('Failed to fetch dynamically imported module')
      return refusal ?? live
    },
  })
  const app = new App(testPlatform({ clock, camera, lifecycle }))
  const answers: (readonly string[] | undefined)[] = []
  const state = new ScanCameraState(app, { title: 'Page', autoCapture: true, ...input }, (paths) => answers.push(paths))
  const end = state.start()
  // The five pauses between six tries last 300 + 600 + 1200 + 2400 + 4800 = 9300 ms, so 20 seconds
  // see the opening through.
  await clock.move(20_000)
  const steady = async (bright = 10) => {
    // Three good frames make the view steady and arm it; the 400 ms then outlast the arming time
    // of 350 ms.
    for (let seen = 0; seen < 3; seen++) state.view.seen(view(bright))
    await clock.move(400)
  }
  const files = async () => (await app.platform.files.list()).length
  return { state, clock, lifecycle, tried, answers, steady, files, end }
}

test('a camera in use is tried again, a finer picture than it has is given up, a refusal ends it', async () => {
  const patient = await scan({}, ['tooLarge', 'tooLarge', 'busy'])
  // Two answers of tooLarge go down one size each, while busy repeats the size it was given for.
  expect([patient.tried, patient.state.phase]).toEqual([['max', 'ultraHigh', 'veryHigh', 'veryHigh'], 'ready'])
  expect(patient.state.isDenied).toBe(false)
  const refused = await scan({}, ['denied'])
  expect([refused.tried, refused.state.phase, refused.state.isDenied]).toEqual([['max'], 'failed', true])
})

test('a camera whose file has not come is tried again, too', async () => {
  const { tried, state } = await scan({}, ['no file'])
  expect([tried, state.phase]).toEqual([['max', 'max'], 'ready'])
})

test('a steady page is taken by itself, once for each view, and all of them are handed over once', async () => {
  const heard: string[] = []
  // Photo contents count up, so the check refuses exactly the second shot.
  const refused = new Set(['2'])
  const { state, steady, answers, files } = await scan({
    maxPages: 10,
    sameViewMax: 10,
    onPage: (path) => heard.push(path),
    pageCheck: async (photo) => refused.has(await photo.text()),
  })
  await steady()
  await steady()
  expect([state.pages.length, heard.length]).toEqual([1, 1])
  // view(40) differs from view(10) by about 86 grey levels once the gain in brightness is taken
  // out, far above the 10 allowed.
  await steady(40)
  expect([state.pages.length, state.note?.key]).toEqual([1, 'camera.page_shaken'])
  // The view is the same as before, yet a page is taken, because the refusal set viewChanged
  // again.
  await steady(40)
  expect([state.pages.length, await files()]).toEqual([2, 2])
  // Both calls may get as far as end(), which answers only while the phase isn't finished.
  await Promise.all([state.finish(), state.finish()])
  state.leave()
  expect(answers).toEqual([heard])
})

test('whoever takes a page too early is asked about what is wrong with it', async () => {
  const { state, clock } = await scan()
  const asked = (wrong: Partial<ScanQualityResult>) => {
    state.view.seen({ ...neutralQuality, blurTier: 'excellent', lightingTier: 'good', ...wrong })
    return doubtAbout(state, clock.now().getTime())
  }
  expect(asked({ lightingTier: 'tooBright' })).toEqual({ title: 'camera.too_bright' })
  expect(asked({ lightingTier: 'tooDark' })).toEqual({ title: 'camera.too_dark' })
  const blurred = { title: 'camera.blurry_title', text: 'camera.blurry_body' }
  expect(asked({ blurTier: 'acceptable', lightingTier: 'tooBright' })).toEqual(blurred)
})

test('a photo that comes after the user has left is deleted', async () => {
  const { state, answers, files, clock } = await scan()
  const taking = state.capture()
  state.leave()
  // Leaving has answered undefined at once; the photo lands later, and keep() deletes its file.
  await clock.move(1000)
  await taking
  expect([answers, await files()]).toEqual([[undefined], 0])
})

test('after a photo that was still being written while the app came back, the next one can be taken', async () => {
  // The second opening meets busy first, which holds the phase at starting while the photo is
  // written.
  const { state, clock, lifecycle } = await scan({ maxPages: 10 }, [undefined, 'busy'])
  const taking = state.capture()
  lifecycle.become('hidden')
  lifecycle.become('front')
  await taking
  expect(state.phase).toBe('starting')
  await clock.move(1000)
  await state.capture()
  expect(state.pages).toHaveLength(2)
})
