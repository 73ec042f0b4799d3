/*
 * Checks the cash slip in two steps: first the form alone, with its complaints and its sum, then
 * the sending through `CashSlipService` to the test world.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { CashSlipForm, type TypedSlip } from './CashSlipForm.ts'
import { CashSlipService, NOT_UPLOADED } from './CashSlipService.ts'

/**
 * In order as it stands, with 500 in cash and one photo, so each case below names just what it
 * changes.
 */
const slip = (typed: Partial<TypedSlip>, photos = 1) =>
  new CashSlipForm({ paytm: '0', nightCash: '500', expense: '', expenseNote: '', cashLeft: '0', ...typed }, photos)

// The order of the checks counts. An expense of 100 without a note is 'empty' when the other three
// sums are 0, because that is looked at before the note.
test.each<[Partial<TypedSlip>, string | undefined, number?]>([
  [{ paytm: '' }, 'badNumber'],
  [{ paytm: '1,250', nightCash: '₹ 300' }, undefined],
  [{ nightCash: '0', expense: '100' }, 'empty'],
  [{ expense: '0.5', expenseNote: ' ' }, 'needNote'],
  [{ expense: '0' }, undefined],
  [{ expense: '1.2.3' }, 'badNumber'],
  [{}, 'needPhoto', 0],
])('the slip %j: %s', (typed, problem, photos = 1) => {
  expect(slip(typed, photos).problem).toBe(problem)
})

test('paise are added as paise', () => {
  // Plain addition would give 0.30000000000000004.
  expect(slip({ paytm: '0.1', nightCash: '0.2' }).total).toBe(0.3)
})

const photo = () => {
  // The smallest JPEG whose size can be read.
  const bytes = [0xff, 0xd8, 0xff, 0xc0, 0, 11, 8, 0, 1, 0, 1, 1, 1, 0x11, 0, 0xff, 0xd9]
  return new Blob([new Uint8Array(bytes)], { type: 'image/jpeg' })
}

test('the slip of a day is one, with its difference once the sale is approved', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { app, world, order, clock } = phone
  const of = { shopId: world.get(Shops).all[0]!.id, day: businessToday(clock.now()) }
  const send = async () => app.get(CashSlipService).submit(slip({ paytm: '1000.50' }), of, [photo()])
  await order('fail', { path: '/api/sales/cash-slip/upload', status: 413 })
  // The photo failed, so no slip was posted, and the next one is still version 1.
  expect((await send()).code).toBe(NOT_UPLOADED)
  expect((await send()).data).toMatchObject({ version: 1, slipTotal: 1500.5, bookTotal: undefined })
  await order('sheet', { shop_id: of.shopId, status: 'approved', amount: 1400 })
  // 1000.50 + 500 is 1500.50 on the slip, less 1400 in the books.
  expect((await send()).data).toMatchObject({ version: 2, bookTotal: 1400, difference: 100.5 })
})
