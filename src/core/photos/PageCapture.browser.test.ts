/*
 * Runs page capture and document scanning from end to end in a browser, with real files, worker
 * and log; only the screens that need a person are replaced. The tests compare three things: the
 * result, what is left on the disk, and what was logged. The last one checks the worker's turning
 * and cutting by colour.
 */
import { expect, test } from 'vitest'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { AppConfig } from '../config/AppConfig.ts'
import { RingLog } from '../logging/RingLog.ts'
import { DocumentScannerService } from './DocumentScannerService.ts'
import { PageCapture } from './PageCapture.ts'
import { PhotoScreens, type TakenPhoto } from './PhotoScreens.ts'
import { PhotoWorker } from './PhotoWorker.ts'
import { scannerConfigs } from './scanner.ts'
import { lookAt, testPhoto } from './testPhotos.ts'

/**
 * Builds a new app for each call, so that files and logs don't mix. The default crop answers
 * undefined, as when the user goes back. A refused camera becomes undefined for the gallery, which
 * has no such answer.
 */
function phoneWith(taken: TakenPhoto, crop: (photo: Blob) => Promise<Blob | undefined> = async () => undefined) {
  const app = new App(testPlatform())
  const screens = app.get(PhotoScreens)
  screens.take = async () => taken
  screens.choose = async () => (taken instanceof Blob ? taken : undefined)
  screens.crop = crop
  const paths = async () => (await app.platform.files.list()).map(({ path }) => path)
  return { app, pages: app.get(PageCapture), paths, log: () => app.get(RingLog).dumpText() }
}

// The scanner feature is off here, so the page is only reduced, with no crop: 4000x400 becomes
// 3000x300.
test('a photographed page is as a phone’s picker gives it, and on the disk', async () => {
  const { app, pages, paths, log } = phoneWith(await testPhoto(4000, 400))
  const { pages: found, cancelled } = await pages.capture('saleTray')
  expect([found.length, cancelled]).toEqual([1, false])
  const [page] = found
  expect(page).toMatchObject({ width: 3000, height: 300, source: 'camera', mime: 'image/jpeg' })
  // One path only: the reduced photo has to replace the first one, not lie beside it.
  expect(await paths()).toEqual([page!.path])
  expect((await app.platform.files.read(page!.path))?.size).toBe(page!.bytes)
  expect(log()).toMatch(/scanner_open.*"off".*\n.*scanner_result.*3000x300/)
})

test('with the scanner switched on a page is cropped and shaped; without a crop it is kept whole', async () => {
  const { app, pages, paths, log } = phoneWith(await testPhoto(1200, 900))
  app.get(AppConfig).apply({ features: { scanner_mlkit: { on: true } } })
  const { pages: found, why } = await pages.capture('stockSetup')
  // `why` is set although the capture succeeded: it tells why the browser's own way was taken, not
  // that something failed.
  expect(why).toMatch(/^missing_plugin/)
  // The long side of 1200 is below the configured minimum, which is noted in `upscaleSkipped`; the
  // size stays as it was.
  expect(found).toMatchObject([
    { width: 1200, height: 900, source: 'fallback', upscaleSkipped: true, binarised: false },
  ])
  // The raw photo is deleted once the shaped page has been written, so a single file remains.
  expect(await paths()).toEqual([found[0]!.path])
  expect(log()).toMatch(/crop_skipped/)
  expect(log()).toMatch(/compress.*1200x900.*upscale_skipped/)
  await expect(pages.shapePage(new Blob(['no photo']), 'x', 'edit')).rejects.toThrow('page could not be read')
})

test('who changes his mind leaves nothing behind', async () => {
  const { pages, paths } = phoneWith(undefined)
  expect(await pages.capture('web')).toEqual({ pages: [], cancelled: true })
  // A limit of 9 isn't refused but lowered to 5, and a cancel answers an empty list.
  expect(await pages.webCapture({ page_limit: 9 })).toEqual([])
  expect(await paths()).toEqual([])
})

test('a scan gives the cropped document and the photo; without a crop it is given up', async () => {
  const photo = await testPhoto(400, 300)
  // Not a decodable image on purpose: the scan stores what the crop screen gives, byte for byte.
  const cropped = new Blob(['cropped'])
  const scan = ({ app }: ReturnType<typeof phoneWith>) => app.get(DocumentScannerService).scan(scannerConfigs.bankSlip)
  const done = phoneWith(photo, async () => cropped)
  const { images, rawImages, success } = await scan(done)
  expect(success).toBe(true)
  const sizes = [...images, ...rawImages].map(async (path) => (await done.app.platform.files.read(path))?.size)
  expect(await Promise.all(sizes)).toEqual([cropped.size, photo.size])

  const cancelled = phoneWith(photo)
  expect(await scan(cancelled)).toMatchObject({ success: false, cancelled: true, errorType: 'cancelled' })
  // The raw photo was on the disk while the crop was open, so this shows that the cancel removed
  // it.
  expect(await cancelled.paths()).toEqual([])
  expect(await scan(phoneWith('refused'))).toMatchObject({ cancelled: false, errorType: 'permissionDenied' })
  // The crop screen rejects, yet `scan` resolves: the error type is found from the error itself.
  const broken = phoneWith(photo, () => Promise.reject(new Error('Out of memory')))
  expect(await scan(broken)).toMatchObject({ errorType: 'outOfMemory' })
})

// Unturned, the photo is red and green above, blue and grey below. One quarter turn to the right
// brings the left column to the top, lower corner first: blue, then red.
test.each([
  [0, 'red', 'green'],
  [1, 'blue', 'red'],
  [2, 'grey', 'blue'],
  [3, 'green', 'grey'],
])('after %i quarter turns the upper half is %s and %s', async (turns, left, right) => {
  const { app } = phoneWith(undefined)
  // The area is in shares of the photo after turning, so the upper half is a different part of the
  // original for each row.
  const area = { x: 0, y: 0, width: 1, height: 0.5 }
  const cut = { turns, area, longSide: 16_384, quality: 95 }
  const half = (await app.get(PhotoWorker).run('cut', await testPhoto(400, 200), cut))!
  // An odd number of turns makes 400x200 into 200x400, whose upper half is 200x200; otherwise the
  // half is 400x100.
  const [width, height] = turns % 2 ? [200, 200] : [400, 100]
  expect(await lookAt(half, 0.25, 0.5)).toEqual({ width, height, colour: left })
  expect((await lookAt(half, 0.75, 0.5)).colour).toBe(right)
})
