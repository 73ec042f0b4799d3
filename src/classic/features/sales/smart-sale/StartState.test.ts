/*
 * Runs `StartState` on a test phone with a signed-in user and checks which sale the photos and
 * rows end up in when the day, the kind or the visit changes. Each test signs in before `start()`,
 * as shops and drafts are loaded there. `settle()` follows steps that start work without handing
 * back a promise, and `leave()` at the end stops the reaction on the day.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { askToGoOn } from './askToGoOn.tsx'
import { StartState } from './StartState.ts'
import { draftWords } from './saleWords.ts'

test('once the server has shown that the phone’s clock is wrong an empty page has the right day, and photos keep theirs', async () => {
  const clock = testClock(new Date('2026-01-12T06:30:00Z'))
  const phone = testApp({ clock })
  await signIn(phone, '9000000006')
  const state = new StartState(phone.app)
  await state.start()
  // Lets the server's time be heard through a response's `Date` header. `settle()` is needed
  // because the reaction in `StartState` opens the sale anew without being awaited. Both days are
  // returned, since the form and its work must agree.
  const heard = async (time: string) => {
    phone.app.get(ServerClock).hear(new Headers({ Date: new Date(time).toUTCString() }))
    await settle()
    return [state.day, state.work?.day]
  }
  // The phone says 12 January and the server 15 January: the empty sale is replaced by one for the
  // 15th.
  expect(await heard('2026-01-15T06:30:00Z')).toEqual(['2026-01-15', '2026-01-15'])
  state.work!.setPhotos([{ path: 'page.jpg', file: new Blob(['page']), isKeptAnyway: false }])
  // Now a photo is there, so the move to the 17th is turned back to the work's own day.
  expect(await heard('2026-01-17T06:30:00Z')).toEqual(['2026-01-15', '2026-01-15'])
  state.leave()
})

test('photos go along to the other kind, and stay only where they were read', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const state = new StartState(phone.app)
  await state.start()
  // Written to the phone's files as well, so that the last check can tell whether moving the photo
  // to and fro has cost its file.
  await phone.platform.files.write('page.jpg', new Blob(['page']))
  const photo = { path: 'page.jpg', file: new Blob(['page']), isKeptAnyway: false }
  state.work!.setPhotos([photo])
  await state.chooseCategory('beer')
  const beer = state.work!
  await state.chooseCategory('non_beer')
  // Moved and not copied: the kind just opened has the photo and the one before has none.
  expect([state.work?.photos, beer.photos]).toEqual([[photo], []])
  await state.chooseCategory('beer')
  // One row read makes the photo part of the beer sale, so the next change of kind leaves it
  // there.
  beer.take(readSmartSaleResult(new JsonFields({ extracted_items: [{ quantity: 1 }] })))
  await state.chooseCategory('non_beer')
  // Read there too, they would be booked twice.
  expect([state.work?.photos, beer.photos]).toEqual([[], [photo]])
  await beer.save()
  expect(await phone.platform.files.read('page.jpg')).toBeDefined()
  state.leave()
})

test('after a booking nothing is said of the next sale that waits: “submitted” stands there', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const state = new StartState(phone.app)
  await state.start()
  state.work!.take(readSmartSaleResult(new JsonFields({ extracted_items: [{ quantity: 1 }] })))
  await state.chooseCategory('beer')
  // Reading also empties what has been shown so far, so the next `read()` hears only the return to
  // the other kind.
  testHand.read()
  await state.chooseCategory('non_beer')
  expect(testHand.read()).toMatch(/restored/)
  // Opens the same sale that was just restored aloud. It still has its content, but this time no
  // message appears.
  await state.startAnew()
  expect([testHand.read(), state.work!.hasContent]).toEqual(['', true])
  state.leave()
})

test('pages that were photographed in the evening and not read are offered the next day', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const evening = new StartState(phone.app)
  await evening.start()
  await phone.platform.files.write('page.jpg', new Blob(['page']))
  evening.work!.setPhotos([{ path: 'page.jpg', file: new Blob(['page']), isKeptAnyway: false }])
  evening.leave()
  // `leave()` stores the photos without waiting for the end. The draft must be on the phone before
  // the second app looks for it.
  await settle()
  // Eighteen hours lead into the next day, so the new state opens an empty sale and finds the
  // evening's pages among the other drafts.
  await phone.clock.move(18 * 3_600_000)
  const app = phone.open()
  const state = new StartState(app)
  await state.start()
  expect([state.work!.photos, state.otherDrafts.map((draft) => draftWords(app, draft).line)]).toEqual([
    [],
    ['15 Jan • 1 page'],
  ])
  // Not awaited yet, as it stays open until the question is answered. `settle()` lets the question
  // appear first.
  const asking = askToGoOn(app, state)
  await settle()
  testHand.answer(() => true)
  await asking
  expect(state.work).toMatchObject({ day: '2026-01-15', photos: [{ path: 'page.jpg' }] })
  state.leave()
})
