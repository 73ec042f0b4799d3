/*
 * Runs choosePhotos against a fake platform to show that it drops unreadable files, keeps the good
 * ones and tells the user.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { snacks } from '../stack/snack.ts'
import { choosePhotos } from './choosePhotos.ts'

test('what can’t be a photo is told when it is chosen, and the others come', async () => {
  const { app, platform } = testApp()
  const named = (bytes: string, name: string, type = 'image/jpeg') => new File([bytes], name, { type })
  const photo = named('\xff\xd8', 'page.jpg')
  const paper = named('%PDF-1.4', 'bill.pdf', 'application/pdf')
  const choose = (...files: File[]) => {
    // The picker is replaced before each call, so each result depends only on the files given
    // here.
    platform.camera.chooseFiles = async () => files
    return choosePhotos(app, { many: true, pdfs: true })
  }
  expect(await choose(photo, paper)).toEqual([photo, paper])
  expect(snacks.shown).toBeUndefined()
  // The first file has no bytes and the third begins as a PDF under the default image type, so
  // only the middle one is left.
  expect(await choose(named('', 'cloud.jpg'), photo, named('%PDF-1.4', 'bill.jpg'))).toEqual([photo])
  expect(snacks.shown?.text).toContain('can’t be read')
})
