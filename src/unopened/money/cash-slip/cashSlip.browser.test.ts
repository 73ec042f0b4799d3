/*
 * Runs a slip with a photo through the browser's file store: kept by one state, brought back by a
 * second, then sent.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { browserFiles } from '#platform/files/browserFiles.ts'
import { CashSlipState } from './CashSlipState.ts'

test('photos that came back can be sent again after the slip is sent', async () => {
  const files = browserFiles()
  const phone = testApp({ files })
  await signIn(phone, '9000000006')
  await files.write('slip.jpg', new Blob(['slip']))
  const state = new CashSlipState(phone.app, 'shop')
  const leave = state.start()
  state.setPhotos([{ path: 'slip.jpg', photo: new Blob(['slip']) }])
  leave()
  const later = new CashSlipState(phone.app, 'shop')
  // Leaving doesn't wait for the save, so bringing back is repeated until the photo is there.
  await expect.poll(() => later.bringBack().then(() => later.photos.length)).toBe(1)
  await later.sent()
  expect(await files.read('slip.jpg')).toBeUndefined()
  // The bytes were copied into memory, so they outlive the file.
  expect(await later.photos[0]!.photo.text()).toBe('slip')
})
