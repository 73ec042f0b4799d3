/*
 * Checks the lines of the audit trail, the reading of a day and its closing. The first test hands
 * dayAudit its entries directly; the other two sign in on a test phone and go through the services
 * to the test server, whose failures are ordered beforehand. The last one builds up step by step,
 * each part on a day of its own, so that the records don't mix.
 */
import { expect, test } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { closeDay } from '#unopened/sales/day-close/closeDay.ts'
import { DayClosingService } from '#unopened/sales/day-close/DayClosingService.ts'
import { dayAudit } from './dayAudit.ts'
import { readClosedDay } from './readClosedDay.ts'
import { closedDayTexts } from './texts/index.ts'

const DAY = '2026-03-05'
const entry = (time: string, notes = '') => ({ createdAt: new Date(time), notes })

// The blank closed_by_name has to be passed over, so that user_name gives the name.
test('a day tells who closed it, and how late its sales were written down', () => {
  const { app } = testApp()
  const words = { t: app.get(Bhasha).of(closedDayTexts), dates: datesOf(app) }
  // Two, one and zero days late by the phone's midnights, of which the largest is told. The only
  // note belongs to the entry that was on time, so no reason is mentioned.
  const late = [entry('2026-03-07T00:05:00'), entry('2026-03-06T23:59:00'), entry('2026-03-05T23:59:00', 'slow line')]
  expect(
    dayAudit(words, DAY, late, { closed_by_name: ' ', user_name: 'Vikram Rao', created_at: '2026-03-06T00:05:00' }),
  ).toEqual([
    { text: 'Closed by Vikram Rao', more: '06 Mar, 12:05 AM' },
    { text: '3 sale entries added', more: 'Backdated 2 days' },
  ])
  // "soon" can't be read as a time, so the closing line has nothing more to tell. Here the late
  // entry itself has the note, which makes it explained.
  expect(dayAudit(words, DAY, [entry('2026-03-06T01:00:00', 'power cut')], { closed_at: 'soon' })).toEqual([
    { text: 'Day closed: 5 Mar' },
    { text: '1 sale entry added', more: 'Backdated 1 day · reason logged' },
  ])
  expect(dayAudit(words, DAY, [], undefined).map(({ text }) => text)).toEqual([
    'The day was not closed',
    'No sale entry',
  ])
})

test('a sheet that was sent back is an entry of its day, and no sale', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  // Relies on the sample data having a rejected sheet; without one this line throws.
  const { shopId, day, amount } = phone.world.get(DailySales).all.find(({ status }) => status === 'rejected')!
  const read = () => readClosedDay(phone.app, shopId, day)
  expect(await read()).toMatchObject({ records: [{ totalSales: amount }], sold: 0 })
  // The new sheet counts, and the rejected amount stays out of the sum: 0 + 500.
  phone.world.get(DailySales).add({ shopId, day, amount: 500 })
  expect(await read()).toMatchObject({ sold: 500 })
})

test('closing a day books it once, and never over a count that somebody has saved meanwhile', async () => {
  const phone = testApp()
  const { app, world, order, sent } = phone
  await signIn(phone, '9000000003')
  const shopId = world.get(Shops).all[0]!.id
  const closings = app.get(DayClosingService)
  // Each closing gets a new SureSave, so none starts from the state of the one before.
  const close = (day: IsoDay) => closeDay(app, new SureSave(app), { shopId, day, cash: 700, upi: 300 })
  const read = async (day: IsoDay) => (await closings.load(day, shopId)).data

  const path = '/api/sales/day-closing'
  // The answer to the closing is lost after it was sent; it must still end as saved, with the
  // record in place.
  await order('fail', { path, method: 'POST', cut: true })
  expect(await close('2026-01-10')).toBe('saved')
  expect(await read('2026-01-10')).toMatchObject({ cash_total: 700, expenses: {}, upi_total: 300 })

  // Three notes of 500 make 1500. The saved record has a cash_total, which isDayClosed takes for a
  // closed day, so the 700 and 300 of the next closing must not replace it.
  await closings.save({ shopId, date: '2026-01-11', cashDenominations: { 500: 3 }, cashTotal: 1500 })
  const counted = await read('2026-01-11')
  expect(await close('2026-01-11')).toBe('saved')
  expect(await read('2026-01-11')).toEqual(counted)

  // Neither a lost answer nor a refusal opens it again.
  for (const failure of [{ cut: true }, { status: 403 }]) {
    await order('fail', { path, method: 'GET', ...failure })
    expect(await readClosedDay(app, shopId, '2026-01-11')).toBeUndefined()
  }
  expect(await readClosedDay(app, shopId, '2026-01-11')).toMatchObject({ closing: counted })

  // Nobody knows whether it has been counted.
  await order('fail', { path, method: 'GET', status: 403 })
  // Just the look beforehand may go out. A POST after a refused GET could write over a count that
  // nobody has seen.
  const before = sent.length
  expect(await close('2026-01-12')).toBe('refused')
  expect(sent.slice(before)).toEqual([`GET ${path}`])
})
