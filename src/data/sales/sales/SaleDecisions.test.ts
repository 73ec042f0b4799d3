/*
 * Decisions about a sale run here against the test app's backend, and each outcome is checked from
 * two sides: the word that the call returns, and the sale, notices or shelves that the backend
 * then holds. `deciding` signs a user in and hands out the lookups that the tests share. A lost
 * answer is arranged with `order('fail', …)`, which has to stand before the decision that it is
 * meant to hit.
 */
import { expect, test } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { type DailySale, DailySales } from '#backend/sales/DailySales.ts'
import { RevertCodes } from '#backend/sales/RevertCodes.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import type { World } from '#backend/World.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { requestRevertOtp } from '#data/sales/sale-entry/revertCode.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { SaleDecisions } from './SaleDecisions.ts'

/**
 * `having` and `statusOf` read the backend's list anew at each call, so they follow a decision at
 * once. `having` takes the last sale of that status and throws if there is none.
 */
async function deciding(phone: string) {
  const made = testApp()
  await signIn(made, phone)
  const { app, world } = made
  const sales = () => world.get(DailySales).all
  const having = (status: string) => sales().findLast((sale) => sale.status === status)!.id
  const statusOf = (id: string) => sales().find((sale) => sale.id === id)!.status
  return { ...made, having, statusOf, decisions: app.get(SaleDecisions), saving: () => new SureSave(app) }
}

test('only what was seen is approved, once though its answer was lost or a colleague has done it', async () => {
  const { app, order, world, decisions, statusOf, saving } = await deciding('9000000003')
  const [{ shopId, day }] = world.get(DailySales).all as [DailySale]
  const { id } = world.get(DailySales).add({ shopId, day, amount: 500 })
  const seen = (await dailySale(app.get(ApiClient), id)).data!
  // The sale still waits, so its figures are compared: 400 seen against 500 now. The refusal comes
  // before any approval is sent.
  expect(await decisions.approve(saving(), { ...seen, totalSales: 400 })).toBe('refused')
  // The same bottles, sold on credit meanwhile.
  expect(await decisions.approve(saving(), { ...seen, totalCash: 0, totalCredit: 500 })).toBe('refused')
  // Both refusals carry the status code 409, and each raises the revision although nothing was
  // saved: 0, 1, 2.
  expect([statusOf(id), app.get(SalesTaazgi).revision]).toEqual(['pending', 2])
  await order('fail', { path: `/api/sales/daily-sales/${id}/approve`, cut: true })
  expect(await decisions.approve(saving(), seen)).toBe('saved')
  expect(statusOf(id)).toBe('approved')
  expect(app.get(SalesTaazgi).revision).toBe(3)
  // The browser sends by itself what it has no answer to.
  expect(await decisions.approve(saving(), seen)).toBe('saved')
  // Only "rejected" counts as done for `sendBack`, and this sale is approved. The repeated
  // approval raised the revision to 4, this conflict raises it to 5.
  expect(await decisions.sendBack(saving(), id, 'Too late')).toBe('refused')
  // What is shown was old.
  expect(app.get(SalesTaazgi).revision).toBe(5)
})

/** The notices about one sale. */
const told = (world: World, id: string) =>
  world
    .get(Chats)
    .groups.flatMap(({ messages }) => messages)
    .flatMap(({ metadata, message_key }) => (metadata?.record_id === id ? message_key : []))

test('a sale is sent back by either address, with its reason', async () => {
  const { world, decisions, having, saving } = await deciding('9000000003')
  for (const path of [undefined, '/api/sales/daily-records']) {
    // Looked up in each round: the sale of the first round is rejected by then, so the second
    // address gets another one.
    const id = having('pending')
    expect(await decisions.sendBack(saving(), id, 'Count again', path)).toBe('saved')
    const sale = world.get(DailySales).all.find((one) => one.id === id)
    expect(sale?.rejection).toMatchObject({ reason: 'Count again', by: expect.stringMatching(/\w/) })
    // Who has entered it reads that in the shop's group.
    expect(told(world, id)).toEqual(['sale_rejected'])
  }
})

test('an approval is taken back with both codes, and its bottles return once', async () => {
  const { app, order, world, decisions, having, statusOf, saving } = await deciding('9000000002')
  const id = having('approved')
  const sale = world.get(DailySales).all.find((one) => one.id === id)!
  const bottles = () =>
    world
      .get(Shelves)
      .of(sale.shopId)
      .reduce((sum, line) => sum + line.bottles, 0)
  // Counted while the sale is still approved, so that the difference at the end is what the revert
  // alone has put back.
  const before = bottles()
  await requestRevertOtp(app, id)
  const { email, phone } = world.get(RevertCodes).all.get(id)!
  const reason = 'Wrong day'
  // One right code isn't enough: the phone's is correct here, and the sale must stay approved.
  expect(await decisions.revert(saving(), id, { email: 'wrong', phone, reason })).toBe('refused')
  expect(statusOf(id)).toBe('approved')
  await order('fail', { path: `/api/sales/daily-sales/${id}/revert`, cut: true })
  expect(await decisions.revert(saving(), id, { email, phone, reason })).toBe('saved')
  expect(statusOf(id)).toBe('returned')
  expect(told(world, id)).toEqual(['sale_reverted'])
  // A revert carried out twice because of the lost answer would show here as double the sale's
  // quantity.
  expect(bottles() - before).toBe(sale.lines.reduce((sum, { qty }) => sum + qty, 0))
})
