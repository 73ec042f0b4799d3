import { expect, test } from 'vitest'
import { settle, signIn, testApp } from '#core/testApp.ts'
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
