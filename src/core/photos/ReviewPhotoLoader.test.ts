/*
 * Drives the photo loader and its disk cache through a whole test app, and judges them mostly by
 * `sent`, the recorded calls to the server, and by the files in the cache folder. Disk writes go
 * on after a load has resolved, so the tests poll for the file before they rely on it. Where
 * replies are delayed, `ended` moves the test clock until the work has settled.
 */
import { expect, test, vi } from 'vitest'
import { pictureId, type SceneName } from '#backend/media/Pictures.ts'
import { PHOTO_CACHE_FOLDER } from '../files/KeptFiles.ts'
import { settle, signIn, testApp } from '../testApp.ts'
import { PhotoDiskCache } from './PhotoDiskCache.ts'
import { PhotoFiles } from './PhotoFiles.ts'
import { PhotoScreens } from './PhotoScreens.ts'
import { isForGood, receiptPhotoPath, resolveReviewPhotoUrl } from './photoUrl.ts'
import { loadMediaBytes, loadReviewPhoto, ReviewPhotoLoader } from './ReviewPhotoLoader.ts'

const medium = (name: SceneName) => `/api/chat/media/${pictureId(name)}`
const SURESH = '9000000006'
const MEENA = '9000000010'

async function signedIn(phone = SURESH) {
  const phoneWorld = testApp()
  await signIn(phoneWorld, phone)
  const { app, sent, open } = phoneWorld
  // Emptied in place, since the test gets this same array: its counts then start after the
  // sign-in.
  sent.length = 0
  return { ...phoneWorld, loader: app.get(ReviewPhotoLoader), next: () => open().get(ReviewPhotoLoader) }
}

/** Moves the clock until it has ended, in small steps: what a busy machine does slowly may not run out of time. */
async function ended(work: Promise<unknown>, { clock }: ReturnType<typeof testApp>) {
  let hasEnded = false
  const end = () => {
    hasEnded = true
  }
  // Both outcomes stop the polling, so a rejection doesn't run into the poll's own timeout; the
  // last `await work` then hands it to the test.
  work.then(end, end)
  const step = async () => {
    await clock.move(100)
    return hasEnded
  }
  await expect.poll(step).toBe(true)
  await work
}

// Several refused forms look like the shop's own but lead elsewhere or change when parsed: a URL
// parser reads `/\` like `//`, takes `shop.example@` as a user name, and drops line breaks and
// leading blanks.
test.each([
  ['/api/chat/media/1', 'https://shop.example/api/chat/media/1'],
  ['https://shop.example/a/b.jpg', 'https://shop.example/a/b.jpg'],
  ['https://pictures.example/b.jpg', 'https://pictures.example/b.jpg'],
  ['http://pictures.example/b.jpg', undefined],
  ['http://shop.example/b.jpg', undefined],
  ['//pictures.example/b.jpg', undefined],
  ['/\\pictures.example/b.jpg', undefined],
  ['https://shop.example@pictures.example/b.jpg', undefined],
  ['/api/chat/media/1?size=2', undefined],
  ['/api/chat/media/1#2', undefined],
  [' /api/chat/media/1', undefined],
  ['/api/chat\n/media/1', undefined],
  ['javascript:alert(1)', undefined],
  ['', undefined],
  ['https://pictures.example/api/sales/register-photos/1', undefined],
  ['/api/sales/register-photos/1', 'https://shop.example/api/sales/register-photos/1'],
])('the address %j', (text, address) => {
  const resolve = () => resolveReviewPhotoUrl('https://shop.example', text).href
  if (address) expect(resolve()).toBe(address)
  else expect(resolve).toThrow('ReviewPhotoFailure')
})

test('a receipt has one address, however a record names it', () => {
  const path = '/api/finance/receipts/media/a%20b.jpg'
  // The last part of the path counts, without host, folder, query or outer blanks. A plain and an
  // encoded blank must both end as `%20`, not as `%2520`.
  const forms = ['https://old.example/files/a%20b.jpg?x=1', '/files/a%20b.jpg', 'a b.jpg', ' a%20b.jpg ']
  expect(forms.map(receiptPhotoPath)).toEqual(forms.map(() => path))
  expect([' ', '/', '?x'].map(receiptPhotoPath)).toEqual([undefined, undefined, undefined])
  // The slashes stay encoded, so the name remains a single path segment and its dots can't climb
  // out of the folder.
  expect(receiptPhotoPath('..%2F..%2Fusers')).toBe('/api/finance/receipts/media/..%2F..%2Fusers')
})

test('a photo is asked for once, and then shown from the phone, also after a restart without network', async () => {
  const { loader, next, sent, order, platform } = await signedIn()
  const photos = await Promise.all(Array.from({ length: 10 }, () => loader.load(medium('person'))))
  // The set compares by identity: one entry means that all ten callers got the very same Blob.
  expect([new Set(photos).size, sent.length]).toEqual([1, 1])
  await expect.poll(() => platform.files.list(PHOTO_CACHE_FOLDER)).toHaveLength(1)
  await order('fail', { path: '/api/chat/media', times: 9 })
  expect((await next().load(medium('person'))).size).toBe(photos[0]!.size)
  // `retry` drops the copies in memory and on disk before it asks, so the server's failure comes
  // through although the photo was readable a moment ago.
  await expect(next().load(medium('person'), { retry: true })).rejects.toThrow('500')
  await expect(next().load(medium('shop'))).rejects.toThrow('500')
})

test('an expired sign-in is renewed once for many photos', async () => {
  const { loader, sent, order } = await signedIn()
  await order('tokens/expire', { phone: SURESH })
  await Promise.all((['person', 'shop', 'page', 'png'] as const).map((name) => loader.load(medium(name))))
  expect(sent.filter((call) => call === 'POST /api/auth/refresh')).toHaveLength(1)
})

test('a chat full of photos leaves lines free for other calls, and the photo that was asked for last, or once more, comes next', async () => {
  const phone = await signedIn()
  const { app, loader, sent, order } = phone
  // Without a replacement the spy lets each read through; its count tells how many loads have got
  // as far as the disk.
  const seek = vi.spyOn(app.platform.files, 'read')
  await order('delay', { path: '/api/chat/media', times: 9, ms: 100 })
  const load = (...names: SceneName[]) => names.map((name) => loader.load(medium(name)))
  const loads = load('person', 'shop', 'page')
  await expect.poll(() => sent.length).toBe(3)
  loads.push(...load('png', 'sideways', 'blurred', 'no-picture'))
  // They get in line once the phone is known not to have them.
  await expect.poll(() => seek.mock.calls.length).toBe(7)
  await settle()
  expect(sent).toHaveLength(3)
  // He scrolls back.
  loads.push(...load('png'))
  // What he taps for waits for none of them.
  loads.push(loadMediaBytes(app, medium('bank-slip')), loadMediaBytes(app, medium('sideways')))
  await expect.poll(() => sent.length).toBe(5)
  await ended(Promise.all(loads), phone)
  // The first seven loads are numbered 1 to 7 as wanted. Asking again lifts `png` from 4 to 8,
  // while `sideways` leaves the line at once for the tap. That leaves `png` 8, `no-picture` 7 and
  // `blurred` 6, and the highest goes first. The two tapped ones may be sent in either order, so
  // only what follows the fifth call is compared.
  expect(sent.slice(5)).toEqual((['png', 'no-picture', 'blurred'] as const).map((name) => `GET ${medium(name)}`))
})

test('nothing of one person is left for the next', async () => {
  const phone = await signedIn()
  const { app, loader, sent, order } = phone
  const path = medium('person')
  const { files } = app.platform
  await loader.load(path)
  await expect.poll(() => files.list(PHOTO_CACHE_FOLDER)).toHaveLength(1)
  await order('delay', { path: medium('shop'), ms: 100 })
  // The expectation is attached before the other person signs in, so the rejection has a handler
  // whenever it comes.
  const late = expect(loader.load(medium('shop'))).rejects.toThrow('ReviewPhotoFailure')
  await expect.poll(() => sent).toContain(`GET ${medium('shop')}`)
  await signIn(phone, MEENA)
  await ended(late, phone)
  sent.length = 0
  await expect(loader.load(path)).rejects.toThrow('404')
  // The call proves that neither memory nor disk answered with the first person's copy.
  expect(sent).toEqual([`GET ${path}`])
  await expect.poll(() => files.list(PHOTO_CACHE_FOLDER)).toEqual([])
})

test('a small file that would fill the phone’s memory is shown by no view, and asked for once', async () => {
  const fetch = vi.fn(async () => new Response('a picture'))
  let size: { width: number; height: number } | undefined = { width: 16_000, height: 16_000 }
  const phone = testApp({ fetch, pictureSize: async () => size })
  await signIn(phone, SURESH)
  const loader = phone.app.get(ReviewPhotoLoader)
  // 16,000 × 16,000 is 256 million points, above the limit of 120 million, however few bytes the
  // reply has.
  await expect(loader.load(medium('person'))).rejects.toSatisfy(isForGood)
  await expect(loadMediaBytes(phone.app, medium('shop'))).rejects.toSatisfy(isForGood)
  size = { width: 0, height: 0 }
  await expect(loader.load(medium('page'))).rejects.toSatisfy(isForGood)
  // `loadMediaBytes` asks a second time after other failures. Three calls for three photos show
  // that a failure for good stops that.
  expect(fetch).toHaveBeenCalledTimes(3)
  // No size means no picture, such as a PDF, which passes.
  size = undefined
  expect(await (await loadMediaBytes(phone.app, medium('png'))).text()).toBe('a picture')
})

test('only pictures that never change are kept on the disk', async () => {
  const { app, loader } = await signedIn()
  const receipt = `/api/finance/receipts/media/${pictureId('person')}`
  await loader.load(medium('no-picture'))
  await loader.load(receipt)
  await loadReviewPhoto(app, receipt)
  // Loaded last, so its file shows that writing works, while a wrongly kept earlier one would make
  // the count two.
  await loader.load(medium('person'))
  await expect.poll(() => app.platform.files.list()).toHaveLength(1)
})

test('signed out, nothing is asked for', async () => {
  const { app, loader, sent } = await signedIn()
  await app.session.clearSession()
  await expect(loader.load(medium('person'))).rejects.toMatchObject({ status: 401 })
  expect(sent).toEqual([])
})

const MIB = 1024 * 1024

test.each([
  [400 * MIB, 0],
  [400 * MIB + 1, 3],
])('a cache of %i bytes loses its %i oldest photos', async (total, fewer) => {
  const { app } = testApp()
  const { files } = app.platform
  // Twelve files of 32 MiB make 384, and the last brings the rest, 16 MiB or one byte more. That
  // byte starts the shrinking, which goes on down to 320 MiB: 368, 336, then 304, each plus the
  // byte, so three files go.
  const sizes = [...Array.from({ length: 12 }, () => 32 * MIB), total - 12 * 32 * MIB]
  const kept = sizes.map((size, index) => ({ path: `${PHOTO_CACHE_FOLDER}/a/${index}.img`, size, changedAt: index }))
  const gone: string[] = []
  // Listed newest first, so the right ones go only if the cache sorts by time itself.
  files.list = async () => kept.toReversed()
  files.delete = async (path) => void gone.push(path)
  await app.get(PhotoDiskCache).sweep()
  expect(gone).toEqual(kept.slice(0, fewer).map(({ path }) => path))
})

test('a photo that was just taken gets the room of those that the server has', async () => {
  const { app, loader } = await signedIn()
  const { files } = app.platform
  await loader.load(medium('person'))
  await expect.poll(() => files.list(PHOTO_CACHE_FOLDER)).toHaveLength(1)
  const { write } = files
  // Fails as long as a cached photo is left: the first try fails, the cache is emptied, and the
  // second try succeeds without asking the user.
  files.write = async (path, content) => {
    if ((await files.list(PHOTO_CACHE_FOLDER)).length > 0) throw new DOMException('No room left', 'QuotaExceededError')
    return write(path, content)
  }
  await app.get(PhotoFiles).write('new.jpg', new Blob(['photo']))
  expect((await files.list()).map(({ path }) => path)).toEqual(['new.jpg'])
  files.write = async () => Promise.reject(new DOMException('No room left', 'QuotaExceededError'))
  // One yes buys one more try, and the no after it makes `write` reject. Both must be used up.
  const answers = [true, false]
  app.get(PhotoScreens).noRoom = async () => answers.shift() ?? false
  await expect(app.get(PhotoFiles).write('second.jpg', new Blob(['photo']))).rejects.toThrow('no room')
  expect(answers).toEqual([])
})
