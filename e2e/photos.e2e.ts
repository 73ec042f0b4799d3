import { pictureId, type SceneName } from '../backend/media/Pictures.ts'
import { expect as waitingExpect, road } from './road.ts'

// Pictures are drawn when they are first asked for, all by one server.
const expect = waitingExpect.configure({ timeout: 30_000 })

const PAGE = '/gallery.html?phone#Photos'
const pathOf = (name: SceneName) => `/api/chat/media/${pictureId(name)}`

road('a photo is taken, turned and cropped, and is there after a restart', async ({ phone }) => {
  await phone.open(PAGE)
  const kept = phone.get('photos-kept').getByRole('listitem')
  await phone.get('photos-pick').tap()
  await phone.get('pick-camera').tap()
  await expect(phone.get('camera-refused')).toContainText('Allow it in the browser')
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
  await expect(kept).toHaveCount(0)

  await phone.get('photos-pick').tap()
  await phone.get('pick-camera').tap()
  await phone.get('camera-take').tap()
  const shown = () =>
    phone.get('crop-photo').evaluate((photo: HTMLImageElement) => photo.naturalWidth > photo.naturalHeight)
  await expect.poll(shown).toBe(true)
  await phone.get('crop-turn').tap()
  await expect.poll(shown).toBe(false)
  await phone.get('crop-1:1').tap()
  await phone.screenshot('photos-crop')
  await phone.get('crop-done').tap()
  await expect(kept).toHaveCount(1)
  const text = await kept.innerText()
  const [, width, height] = /(\d+) × (\d+)/.exec(text) ?? []
  expect(Math.abs(Number(width) - Number(height))).toBeLessThanOrEqual(1)
  await phone.killBrowser()
  await phone.open(PAGE)
  await expect(kept).toHaveText(text)
})

road(
  'private photos are fetched once, then shown without network, and never to the next person',
  async ({ phone, standIn }) => {
    await phone.signIn('9000000006')
    const asked: string[] = []
    phone.page.on('request', (request) => asked.push(`${new URL(request.url()).pathname}`))
    await standIn.call('POST /standin/tokens/expire', { phone: '9000000006' })
    await phone.open(PAGE)
    const shown = (name: SceneName) => phone.page.getByRole('img', { name, exact: true })
    for (const name of ['page', 'sideways', 'person'] as const) await expect(shown(name)).toBeVisible()
    await phone.get('photos-ten').tap()
    await expect(phone.page.getByRole('img', { name: 'one of ten' })).toHaveCount(10)
    expect(asked.filter((path) => path === '/api/auth/refresh')).toHaveLength(1)
    // once refused with the old token
    expect(asked.filter((path) => path === pathOf('person')).length).toBeLessThanOrEqual(2)

    await standIn.stop()
    asked.length = 0
    await phone.get('photos-page').tap()
    await expect(phone.get('photo-pages').getByRole('img').first()).toBeVisible()
    expect(asked).toEqual([])
    await phone.page.goBack()
    await expect(phone.get('photo-pages')).toBeHidden()
    await standIn.startAgain()

    await phone.get('photos-sign-out').tap()
    await expect(shown('person')).toBeHidden()
    await phone.signIn('9000000010')
    await phone.open(PAGE)
    await expect(phone.get('photo-retry').first()).toBeVisible()
    await expect(shown('person')).toBeHidden()
    const files = () =>
      phone.page.evaluate(async () => {
        const root = await navigator.storage.getDirectory()
        const cache = await (await root.getDirectoryHandle('files')).getDirectoryHandle('chat_photos_v1')
        let count = 0
        for await (const folder of cache.values()) {
          if (folder instanceof FileSystemDirectoryHandle) for await (const _file of folder.values()) count += 1
        }
        return count
      })
    await expect.poll(files).toBe(0)
  },
)
