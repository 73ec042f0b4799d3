import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { StartState } from './StartState.ts'

test('an empty page that stays open over midnight sells today, and one with photos keeps its day', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const state = new StartState(phone.app)
  await state.start()
  const nextDay = async () => {
    await phone.clock.move(86_400_000)
    await settle()
    return [state.day, state.work?.day]
  }
  expect(await nextDay()).toEqual(['2026-01-16', '2026-01-16'])
  state.work!.setPhotos([{ path: 'page.jpg', file: new Blob(['page']), isKeptAnyway: false }])
  expect(await nextDay()).toEqual(['2026-01-16', '2026-01-16'])
  state.leave()
})

test('photos go along to the other kind, and stay only where they were read', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const state = new StartState(phone.app)
  await state.start()
  await phone.platform.files.write('page.jpg', new Blob(['page']))
  const photo = { path: 'page.jpg', file: new Blob(['page']), isKeptAnyway: false }
  state.work!.setPhotos([photo])
  await state.chooseCategory('beer')
  const beer = state.work!
  await state.chooseCategory('non_beer')
  expect([state.work?.photos, beer.photos]).toEqual([[photo], []])
  await state.chooseCategory('beer')
  beer.take(readSmartSaleResult(new JsonFields({ extracted_items: [{ quantity: 1 }] })))
  await state.chooseCategory('non_beer')
  expect([state.work?.photos, beer.photos]).toEqual([[photo], [photo]])
  await beer.save()
  expect(await phone.platform.files.read('page.jpg')).toBeDefined()
  state.leave()
})
