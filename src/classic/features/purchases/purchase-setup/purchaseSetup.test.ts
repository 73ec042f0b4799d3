/*
 * Drives the state behind the start of a purchase entry on a signed-in test phone, without drawing
 * a screen. One test rewrites records in the test backend and reads them back through the state's
 * own loading; the other moves the test clock and watches the label and day of the entry. Both
 * take their shop from the test world, so signing in and reading that world come before the state
 * is built.
 */
import { expect, test } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { PurchaseSetupState } from './PurchaseSetupState.ts'

test('what was refused or cancelled is no purchase of its day', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { all } = phone.world.get(Purchases)
  const dayOf = ({ receiptDate, createdAt }: (typeof all)[number]) => businessToday(new Date(receiptDate ?? createdAt))
  const [first, ...others] = all
  const { shopId: id, shopName: name } = first!
  const ofDay = [first!, ...others.filter((one) => one.shopId === id).slice(0, 2)]
  const { receiptDate, createdAt } = first!
  const status = ['received', 'rejected', 'cancelled'] as const
  // Gives up to three purchases of one shop the same day, so that status tells them apart: the
  // first becomes 'received', the second 'rejected', the third 'cancelled'.
  for (const [at, one] of ofDay.entries()) Object.assign(one, { receiptDate, createdAt, status: status[at] })
  const state = new PurchaseSetupState(phone.app, { id, name })
  const end = state.start()
  state.dayOfEntry.chooseDay(dayOf(first!))
  await state.bought.load()
  expect(state.bought.value?.map((one) => one.status)).not.toContain('cancelled')
  expect(state.bought.value?.map((one) => one.id)).toContain(first!.id)
  end()
})

test('a page that stays open for days goes on with the clock: "Today" and "Yesterday" mean what they say', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { id, name } = phone.world.get(Shops).all[0]!
  const of = new PurchaseSetupState(phone.app, { id, name }).dayOfEntry
  const nextDay = () => phone.clock.move(86_400_000)
  const seen = () => [of.label, of.day]
  expect(seen()).toEqual(['Today', '2026-01-15'])
  await nextDay()
  expect(seen()).toEqual(['Today', '2026-01-16'])
  // A preset is held as a distance from today, not as a date: chosen on the 16th it gives the
  // 15th, and one day later the 16th.
  of.choosePreset('Yesterday')
  expect(seen()).toEqual(['Yesterday', '2026-01-15'])
  await nextDay()
  expect(seen()).toEqual(['Yesterday', '2026-01-16'])
})
