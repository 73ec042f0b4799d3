/*
 * Checks in a real browser that photos are shrunk to their byte limits, and that one which already
 * fits comes back untouched. One `ChatMedia` serves all the tests, since they share nothing but
 * its worker.
 */
import { expect, test } from 'vitest'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { CHAT_PHOTO_BYTES, ChatMedia } from './ChatMedia.ts'
import { lookAt, testPhoto } from './testPhotos.ts'

const media = new App(testPlatform()).get(ChatMedia)

test('a chat photo becomes as wide and fine as the limit allows', async () => {
  const photo = await testPhoto(1800, 900, { grain: 30 })
  const small = await media.forChat(photo)
  expect(small!.size).toBeLessThanOrEqual(CHAT_PHOTO_BYTES)
  expect((await lookAt(small!)).width).toBeOneOf([1600, 1280, 1024, 800])
  const tiny = await media.forChat(photo, 500)
  expect((await lookAt(tiny!)).width).toBe(160)
  // The same Blob, not an equal one: a photo within the limit must not be encoded a second time.
  expect(await media.forChat(small!)).toBe(small)
  // Eight letters 50,000 times are 400,000 bytes, above the chat limit; a shorter text would be
  // handed back without any attempt to decode it.
  expect(await media.forChat(new Blob(['no photo'.repeat(50_000)]))).toBeUndefined()
})

test('a page keeps 3000 pixels, and is touched only when it must be', async () => {
  const page = await testPhoto(2500, 100)
  const png = await testPhoto(2500, 100, { type: 'image/png' })
  const large = await testPhoto(400, 4000)
  const text = new Blob(['no photo'])
  expect([await media.forPaper(page), await media.forPaper(text)]).toEqual([page, text])
  expect(await media.forPaper(page)).toBe(page)
  // The PNG is narrow enough, but only a JPEG passes as ready. The other is too long: 4000 becomes
  // 3000, and 400 shrinks with it to 300.
  const [fromPng, fromLarge] = [await media.forPaper(png), await media.forPaper(large)]
  expect(fromPng.type).toBe('image/jpeg')
  expect(await lookAt(fromPng)).toMatchObject({ width: 2500, height: 100 })
  expect(await lookAt(fromLarge)).toMatchObject({ width: 300, height: 3000 })
})

test('a page that the server found too large keeps what legibility the limit allows', async () => {
  const page = await testPhoto(2600, 900, { grain: 30 })
  const less = await media.within(page, 800_000)
  expect(less!.size).toBeLessThanOrEqual(800_000)
  expect((await lookAt(less!)).width).toBeGreaterThan(1600)
  const least = await media.within(page, CHAT_PHOTO_BYTES)
  expect(least!.size).toBeLessThanOrEqual(CHAT_PHOTO_BYTES)
})
