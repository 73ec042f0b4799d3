/*
 * Checks what DayClosingService sends and how it reads an absent record, against the test server.
 * The steps build on one another: the day starts empty, gets notes, then expenses, and at last an
 * attempt without a network, which must leave nothing behind to be sent.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import type { ConnectionKind } from '#platform/connectivity/Connectivity.ts'
import { DayClosingService } from './DayClosingService.ts'

test('a closing keeps the parts that a later one doesn’t bring, and never goes out later', async () => {
  // The test keeps this object to switch the network off and on by changing its kind.
  const connectivity = { kind: 'wifi' as ConnectionKind, onChange: () => () => {}, reachable: async () => true }
  const phone = testApp({ connectivity })
  await signIn(phone, '9000000006')
  const service = phone.app.get(DayClosingService)
  const shopId = phone.world.get(Shops).all[0]!.id
  const day = { shopId, date: '2026-01-05' }
  expect((await service.load(day.date, shopId)).data).toEqual({})
  // The UPI total has no breakdown beside it, so save leaves it out.
  await service.save({ ...day, cashDenominations: { 500: 2 }, cashTotal: 1000, upiTotal: 5 })
  // An empty object still counts as given: it goes out with a total of 0.
  await service.save({ ...day, expenses: {} })
  const { data } = await service.load(day.date, shopId)
  expect(data).toMatchObject({ cash_denominations: { 500: 2 }, cash_total: 1000, expenses: {}, expense_total: 0 })
  expect(data).not.toHaveProperty('upi_total')

  const none = { path: '/api/sales/day-closing', method: 'GET' }
  for (const answer of [{ status: 404 }, { status: 200, body: { data: null } }]) {
    await phone.order('fail', { ...none, ...answer })
    expect((await service.load(day.date, shopId)).data).toEqual({})
  }

  connectivity.kind = 'none'
  const before = phone.sent.length
  expect(await service.save({ ...day, expenses: { Ice: 5 }, expenseTotal: 5 })).toMatchObject({ success: false })
  connectivity.kind = 'wifi'
  // Even with the network back and time gone by, the failed save isn't sent.
  await phone.clock.move(3_600_000)
  expect(phone.sent.slice(before)).toEqual([])
})
