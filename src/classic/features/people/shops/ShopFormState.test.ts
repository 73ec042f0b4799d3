/*
 * Runs the state of the shop form against a test app whose requests can be told to fail or to come
 * late. One test throws an entry away after a failed save, the other corrects a number while the
 * first request is still open. The test clock is moved by hand, so the long delays cost no real
 * time.
 */
import { expect, test } from 'vitest'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ShopFormState } from './ShopFormState.ts'

test('whoever throws a new shop away begins with an empty form, and nothing in it is called wrong', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const form = new ShopFormState(phone.app, undefined)
  form.change('name', 'Hill Top')
  form.change('address', 'Ring Road')
  await phone.order('fail', { path: '/api/admin/shops', method: 'POST', status: 503 })
  await form.save()
  await form.entry!.drop()
  expect([form.typed.name, form.errors]).toEqual(['', {}])
  // The form was just as empty before this try, but only now are the two needed fields named.
  await form.save()
  expect(Object.keys(form.errors)).toEqual(['name', 'address'])
})

test('a number that is corrected while the first try is on its way isn’t called saved', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const form = new ShopFormState(phone.app, undefined)
  // The promise is wrapped in an object because an async function that returned it bare would wait
  // for it, and the clock couldn't be moved in between.
  const late = async (ms: number) => {
    await phone.order('delay', { path: '/api/admin/shops', method: 'POST', before: true, ms })
    const end = form.save()
    await settle()
    return { end }
  }
  form.change('name', 'Hill Top')
  form.change('address', 'Ring Road')
  form.change('phone', '9000000032')
  const first = await late(60_000)
  // The request is held for 60 seconds and the clock moves by 50, so this save ends while 10 are
  // still left.
  await phone.clock.move(50_000)
  await first.end
  await form.entry!.look()
  await form.entry!.correct()
  form.change('phone', '9000000031')
  const second = await late(12_000)
  // Enough for the 12 seconds of the second try and the 10 left of the first.
  await phone.clock.move(15_000)
  expect([await second.end, form.typed.phone, form.entry!.known]).toEqual([false, '9000000032', 'cameAsFirst'])
})
