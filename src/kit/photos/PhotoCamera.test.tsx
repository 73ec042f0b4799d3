/*
 * Follows the camera screen through failures with a made-up camera, clock and lifecycle: a lost
 * picture, a shot that never ends, and an opening that fails. The number of calls to `open` shows
 * when the screen has started anew.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testCamera } from '#platform/camera/testCamera.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testView } from '../testView.tsx'
import PhotoCamera from './PhotoCamera.tsx'

/** A picture that moves, as a camera's does. */
function livePicture(): MediaStream {
  const canvas = document.createElement('canvas')
  const paper = canvas.getContext('2d')!
  // A captured canvas gives new frames only while it is painted on. The loop ends by itself once
  // the tracks are stopped.
  const draw = () => {
    paper.fillRect(0, 0, Math.random() * 100, 100)
    if (stream.active) requestAnimationFrame(draw)
  }
  const stream = canvas.captureStream()
  // Only after `stream` is there, because `draw` reads it.
  draw()
  return stream
}

test('a camera that is stuck or was taken away is opened anew, and the next photo counts', async () => {
  const photo = new Blob(['photo'])
  // The first shot never answers, the second does at once.
  const shots = [new Promise<Blob>(() => {}), Promise.resolve(photo)]
  const pictures: MediaStream[] = []
  const open = vi.fn(async () => {
    const picture = livePicture()
    pictures.push(picture)
    const stop = () => {
      for (const track of picture.getTracks()) track.stop()
    }
    return { picture, takePhoto: () => shots.shift()!, hold: async () => false, stop }
  })
  const clock = testClock()
  const lifecycle = testLifecycle()
  const close = vi.fn()
  testView(<PhotoCamera close={close} />, { camera: testCamera({ open }), clock, lifecycle })
  const shutter = page.getByTestId('camera-take')
  await expect.element(shutter).toBeEnabled()

  lifecycle.become('hidden')
  // Ends the picture behind the screen's back, as a phone does when another app takes the camera.
  for (const track of pictures[0]!.getTracks()) track.stop()
  lifecycle.become('front')
  await expect.poll(() => open.mock.calls.length).toBe(2)

  await shutter.click()
  await expect.element(shutter).toBeDisabled()
  // Passes the longest wait for a shot without the test waiting for it.
  await clock.move(8000)
  await expect.poll(() => open.mock.calls.length).toBe(3)
  await expect.element(page.getByText('The photo did not work. Take it again.')).toBeVisible()
  await shutter.click()
  // Exactly one call: the shot that hung must not have closed the screen as well.
  await expect.poll(() => close.mock.calls).toEqual([[photo]])
})

test('a camera whose file has not come leaves the ways to a photo that need none', async () => {
  const open = async () => {
    // Anything but a refusal counts as a missing camera, hence the other text.
    throw new TypeError('Failed to fetch dynamically imported module')
  }
  testView(<PhotoCamera close={() => {}} />, { camera: testCamera({ open }) })
  await expect.element(page.getByText('The camera could not be opened. Choose a photo instead.')).toBeVisible()
})
