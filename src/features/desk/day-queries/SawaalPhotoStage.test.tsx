/*
 * Checks in a real browser that the stage recovers from a photo that failed to open, and that the
 * cell's frame fits the photo as it is seen upright. The loader's replies are queued in the order
 * the stage asks for them: a failure first, then a damaged photo, then a whole one.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { testPhoto } from '#core/photos/testPhotos.ts'
import { readSawaalDinPoora } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { testView } from '#kit/testView.tsx'
import { SawaalPhotoStage } from './SawaalPhotoStage.tsx'
import { StageMotion } from './StageMotion.ts'

/** Lies on its side, and says so: upright it is 200 wide and 400 high. */
async function photoOnItsSide(): Promise<Blob> {
  const photo = await testPhoto(400, 200)
  const turned = [0x12, 0x01, 3, 0, 1, 0, 0, 0, 6, 0, 0, 0]
  const tiff = [0x49, 0x49, 0x2a, 0, 8, 0, 0, 0, 1, 0, ...turned, 0, 0, 0, 0]
  const exif = [0x45, 0x78, 0x69, 0x66, 0, 0, ...tiff]
  // The new head replaces the first two bytes of the photo, which is why the rest starts at 2.
  return new Blob([new Uint8Array([0xff, 0xd8, 0xff, 0xe1, 0, exif.length + 2, ...exif]), photo.slice(2)])
}

const question = () => {
  const asked = { key: 'rate', photo_url: '/api/sales/register-photos/1', box: { x: 0.5, y: 0.5, w: 0.25, h: 0.1 } }
  return readSawaalDinPoora(new JsonFields({ questions: [asked] })).questions[0]!
}

test('the cell is framed on the upright photo, which is asked for again when it didn’t open', async () => {
  const { app, redraw } = testView(null)
  const stage = new StageMotion(app, () => {})
  redraw(
    <div style={{ position: 'relative', width: 300, height: 600 }}>
      <SawaalPhotoStage stage={stage} />
    </div>,
  )
  // Must be in place before `ask`, which starts loading straight away.
  const load = vi.spyOn(app.get(ReviewPhotoLoader), 'load').mockRejectedValueOnce(new Error('no line'))
  stage.ask(question(), [])
  await expect.element(page.getByText('Photo did not open')).toBeVisible()

  // What the phone kept is damaged; the server's is whole.
  load.mockResolvedValueOnce(new Blob(['no photo'])).mockResolvedValueOnce(await photoOnItsSide())
  // Because the last try failed, settling loads again. The unreadable blob then leads to one more
  // request, this time with `retry`.
  stage.settle()
  const cell = page.getByTestId('sawaal-dabba')
  await expect.element(cell).toBeInTheDocument()
  expect(load.mock.lastCall?.[1]).toEqual({ retry: true })
  expect(stage.sight.photo).toEqual({ width: 200, height: 400 })
  const { width, height } = cell.element().getBoundingClientRect()
  // Upright, the cell is 50 by 40, a ratio of 1.25. Measured on the photo lying down it would be
  // 100 by 20, a ratio of 5.
  expect(width / height).toBeCloseTo((0.25 * 200) / (0.1 * 400), 3)
  stage.end()
})
