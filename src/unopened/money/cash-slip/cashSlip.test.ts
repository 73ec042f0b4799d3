/*
 * Plays evenings through on a phone whose clock the tests move by hand. They check what a typed
 * slip keeps over a restart, and to which evening it belongs when typing begins late, goes on
 * after midnight or follows a sent slip.
 */
import { expect, test } from 'vitest'
import { ServerClock } from '#core/server/ServerClock.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { CashSlipState } from './CashSlipState.ts'

test('a typed slip is there again after a restart, also after midnight, until it is sent', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { app, clock, platform } = phone
  const state = new CashSlipState(app, 'shop')
  const leave = state.start()
  state.type({ nightCash: '500', expense: '20' })
  const photo = new Blob(['slip'])
  await platform.files.write('slip.jpg', photo)
  state.setPhotos([{ path: 'slip.jpg', photo }])
  const { day } = state
  leave()

  // Eleven hours is just under the 12 for which a slip is kept.
  await clock.move(11 * 3_600_000)
  // Each call opens the app anew on the same phone, so only what was stored can come back.
  const again = async (shop = 'shop') => {
    const next = phone.open()
    await next.session.isAuthenticated()
    const opened = new CashSlipState(next, shop)
    await opened.bringBack()
    return opened
  }
  const later = await again()
  expect(later).toMatchObject({ day, typed: { nightCash: '500', expense: '20', paytm: '' } })
  expect(later.photos.map(({ path }) => path)).toEqual(['slip.jpg'])
  expect((await again('other')).typed.nightCash).toBe('')
  await later.sent()
  expect((await again()).typed.nightCash).toBe('')
})

test('a page that has stood open, empty or sent, since last evening takes tonight’s slip', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { app, clock } = phone
  const open = () => new CashSlipState(app, 'shop')
  // All three have the same shop, but nothing is brought back here, so each knows only what is
  // typed into it.
  const [typedSoon, typedLate, sent] = [open(), open(), open()]
  sent.type({ paytm: '900' })
  await sent.sent()
  await clock.move(5 * 3_600_000)
  typedSoon.type({ nightCash: '500' })
  // 24 hours since the third was sent, so its 900 is dropped at the next typing. The first has
  // held text for 19 hours and keeps its evening; the second is still empty and takes tonight's.
  await clock.move(19 * 3_600_000)
  for (const state of [typedSoon, typedLate, sent]) state.type({ nightCash: '700' })
  expect([typedSoon.day, typedLate.day]).toEqual([typedSoon.day, businessToday(clock.now())])
  expect(typedSoon.day < typedLate.day).toBe(true)
  expect([sent.day, sent.typed.paytm]).toEqual([typedLate.day, ''])
})

test('a slip that is begun after midnight is that of the evening before, unless he says otherwise', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { app, clock } = phone
  const state = new CashSlipState(app, 'shop')
  state.type({ nightCash: '500' })
  state.type({ nightCash: '' })
  await clock.move(36 * 3_600_000 + 20 * 60_000)
  // It was emptied again: nothing in it is of the day before.
  state.type({ nightCash: '700' })
  expect([state.day, app.get(ServerClock).today]).toEqual(['2026-01-16', '2026-01-17'])
  state.choose('2026-01-17')
  // Typing on must not undo the chosen day.
  state.type({ paytm: '20' })
  expect(state.day).toBe('2026-01-17')
})
