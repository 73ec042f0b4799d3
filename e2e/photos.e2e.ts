import { pictureId, type SceneName } from '../backend/media/Pictures.ts'
import { drawBankSlip } from '../backend/media/scenes.ts'
import { expect, road } from './road.ts'

/**
 * The array goes into the template as text, joined by commas: person and shop give
 * scenes=person,shop.
 */
const pageWith = (...scenes: SceneName[]) => `/gallery.html?phone&scenes=${scenes}#Photos`
const pathOf = (name: SceneName) => `/api/chat/media/${pictureId(name)}`

road('a photo is taken once the camera is allowed, and going back leaves nothing', async ({ phone }) => {
  await phone.open(pageWith('person'))
  await phone.get('photos-pick').tap()
  await phone.get('pick-camera').tap()
  await expect(phone.get('camera-refused')).toContainText('Allow it in the browser')
  // The wait starts before the tap and is awaited after it. Started later, it could miss the
  // chooser and run into its timeout.
  const picker = phone.page.waitForEvent('filechooser')
  await phone.get('camera-choose').tap()
  await (await picker).setFiles([])
  await phone.page.goBack()
  await expect(phone.get('camera-refused')).toBeHidden()

  await phone.allow('camera')
  await phone.get('photos-pick').tap()
  await phone.get('pick-camera').tap()
  await phone.get('camera-take').tap()
  await expect(phone.get('crop-photo')).toBeVisible()
  await phone.page.goBack()
  await expect(phone.get('crop-photo')).toBeHidden()
  await expect(phone.get('photos-kept').getByRole('listitem')).toHaveCount(0)
})

road('a chosen photo is turned and cropped, and is there after a restart', async ({ phone }) => {
  await phone.open(pageWith('person'))
  const kept = () => phone.get('photos-kept').getByRole('listitem')
  await phone.get('photos-pick').tap()
  const gallery = phone.page.waitForEvent('filechooser')
  await phone.get('pick-gallery').tap()
  const slip = Buffer.from(await drawBankSlip('45000', 900).bytes())
  await (await gallery).setFiles({ name: 'slip.jpg', mimeType: 'image/jpeg', buffer: slip })
  // These are the picture's own pixels, not its box on the page, so a turn by styling alone would
  // change nothing here. Before the photo has loaded both are 0, which gives false. That's why
  // true is awaited before the turn.
  const shown = () =>
    phone.get('crop-photo').evaluate((photo: HTMLImageElement) => photo.naturalWidth > photo.naturalHeight)
  await expect.poll(shown).toBe(true)
  await phone.get('crop-turn').tap()
  await expect.poll(shown).toBe(false)
  await phone.get('crop-1:1').tap()
  await phone.get('crop-done').tap()
  await expect(kept()).toHaveCount(1)
  const text = await kept().innerText()
  // A text without a size leaves both undefined, the difference becomes NaN and the check fails.
  // One pixel of rounding may remain: 675 × 674 passes.
  const [, width, height] = /(\d+) × (\d+)/.exec(text) ?? []
  expect(Math.abs(Number(width) - Number(height))).toBeLessThanOrEqual(1)
  await phone.killBrowser()
  await phone.open(pageWith('person'))
  await expect(kept()).toHaveText(text)
})

road('private photos are fetched once, and then shown without the server', async ({ phone, standIn }) => {
  await phone.signIn('9000000006')
  const asked: string[] = []
  // Listens before the page is opened, so its first requests count too. Queries are dropped and
  // only paths compared.
  phone.page.on('request', (request) => asked.push(new URL(request.url()).pathname))
  const shown = (name: SceneName) => phone.page.getByRole('img', { name, exact: true })
  await standIn.call('POST /standin/tokens/expire', { phone: '9000000006' })
  await phone.open(pageWith('person', 'shop'))
  await expect(shown('person')).toBeVisible()
  await expect(shown('shop')).toBeVisible()
  await phone.get('photos-ten').tap()
  await expect(phone.page.getByRole('img', { name: 'one of ten' })).toHaveCount(10)
  // Several photos can meet the expired token at the same moment, yet they have to share a single
  // refresh.
  expect(asked.filter((path) => path === '/api/auth/refresh')).toHaveLength(1)
  // once refused with the old token
  expect(asked.filter((path) => path === pathOf('person')).length).toBeLessThanOrEqual(2)

  await standIn.call('POST /standin/fail', { path: '/api/chat/media', times: 100 })
  await phone.page.reload()
  await phone.get('photos-person').tap()
  await expect(phone.get('photo-pages').getByRole('img').first()).toBeVisible()
  await phone.page.goBack()
  await expect(phone.get('photo-pages')).toBeHidden()
  await expect(shown('person')).toBeVisible()
})

road('nothing of one person’s photos is left for the next', async ({ phone }) => {
  const photo = phone.page.getByRole('img', { name: 'person', exact: true })
  await phone.signIn('9000000006')
  await phone.open(pageWith('person'))
  await expect(photo).toBeVisible()
  await expect.poll(() => phone.page.evaluate(countCachedPhotos)).toBe(1)
  await phone.get('photos-sign-out').tap()
  await expect(photo).toBeHidden()
  await phone.signIn('9000000010')
  await phone.open(pageWith('person'))
  // The second account ends at the retry button for the same scene, so it isn't shown the file
  // that was fetched for the first.
  await expect(phone.get('photo-retry')).toBeVisible()
  await expect.poll(() => phone.page.evaluate(countCachedPhotos)).toBe(0)
})

/**
 * Runs inside the page, so it can use browser globals but nothing from this module. It looks one
 * level down: folders with 1 and 0 entries give 1. A missing directory makes it reject instead of
 * returning 0.
 */
async function countCachedPhotos(): Promise<number> {
  const root = await navigator.storage.getDirectory()
  const cache = await (await root.getDirectoryHandle('files')).getDirectoryHandle('chat_photos_v1')
  let count = 0
  for await (const folder of cache.values()) {
    for await (const _photo of (folder as FileSystemDirectoryHandle).values()) count += 1
  }
  return count
}
