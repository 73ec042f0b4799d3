/*
 * Tests TransferState on a test app with its own backend: the limits on quantities, the day a
 * transfer carries, and what comes back when the app is opened again. Most tests that send or move
 * the clock start from readyTransfer, which signs in, picks two shops and adds one line. The test
 * of what comes back opens several apps on one phone instead, since it needs what an earlier one
 * has kept.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { testClock } from '#platform/clock/testClock.ts'
import type { Platform } from '#platform/Platform.ts'
import { TransferState } from './TransferState.ts'

const shop = (id: string) => ({ id, name: id })
const picked = (productId: string, available: number) => ({
  productId,
  productName: productId,
  size: '750ml',
  available,
})

test('no line asks for more than there is, and another sender has none of them', () => {
  const state = new TransferState(testApp().app)
  state.sendFrom(shop('main'))
  state.sendTo(shop('main'))
  expect(state.to).toBeUndefined()
  state.sendTo(shop('station'))
  // An available count of -2 is taken as 0, so the line starts at 0 and the 5 asked for becomes
  // min(5, 0) = 0. Both shops are chosen, yet without a single bottle nothing is ready.
  state.add(picked('oversold', -2))
  state.setQuantity('oversold', 5)
  expect([state.lines[0]?.quantity, state.isReady]).toEqual([0, false])

  // The second add finds the product already there and changes nothing. The 50 are cut to 12, and
  // the line with 0 stays on the page but out of what is sent.
  state.add(picked('fort', 12))
  state.add(picked('fort', 12))
  state.setQuantity('fort', 50)
  expect([state.lines.length, state.toSend, state.isReady]).toEqual([
    2,
    [expect.objectContaining({ productId: 'fort', quantity: 12 })],
    true,
  ])

  state.sendFrom(shop('lake'))
  expect([state.lines, state.to?.id]).toEqual([[], 'station'])
  // The receiver now becomes the sender, and a shop can't send to itself, so the receiver is
  // dropped.
  state.sendFrom(shop('station'))
  expect(state.to).toBeUndefined()
})

async function readyTransfer(given: Partial<Platform> = {}) {
  const { app, world, clock } = testApp(given)
  await signIn({ app, world }, '9000000003')
  const [from, to] = world.get(Shops).all
  const shelf = (await app.get(ProductService).getStock(from!.id)).data!.find(({ quantity }) => quantity > 5)!
  const state = new TransferState(app)
  state.sendFrom(from)
  state.sendTo(to!)
  // Handed to the tests, too: a sent transfer leaves no lines, and the next one has to begin with
  // a new one.
  const add = () => state.add(picked(shelf.productId, shelf.quantity))
  add()
  return { state, clock, add }
}

test('a transfer is of the server’s day, however wrong the phone’s clock is', async () => {
  const { state } = await readyTransfer({ clock: testClock(new Date('2026-01-17T06:30:00Z')) })
  expect((await state.send())?.transferDate?.toISOString()).toContain('2026-01-15')
})

test('a chosen day is sent with the hour at which the form was opened, and the next transfer is of its own day', async () => {
  const { state, clock, add } = await readyTransfer()
  state.day = '2026-01-12'
  // A whole day goes by before sending. The chosen 12th holds for this transfer, while the one
  // begun afterwards is of the 16th, a day after the 15th.
  await clock.move(86_400_000)
  expect((await state.send())?.transferDate?.toISOString()).toMatch(/^2026-01-12T06:/)
  add()
  expect(state.day).toBe('2026-01-16')
})

test('what was written for a transfer is there again, until it is sent', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const [from, to] = phone.world.get(Shops).all
  const shelf = (await phone.app.get(ProductService).getStock(from!.id)).data!.find(({ quantity }) => quantity > 5)!
  const opened = async () => {
    const app = phone.open()
    await app.session.isAuthenticated()
    const state = new TransferState(app)
    state.sendFrom(from)
    // The typed lines are back once the entry is ready. The new count of the shelf starts only
    // then and isn't awaited by the state, so settle lets it finish.
    await state.entry.ready
    await settle()
    return state
  }
  const state = await opened()
  state.add(picked(shelf.productId, shelf.quantity))
  state.setQuantity(shelf.productId, 3)
  state.sendTo(to!)
  state.day = '2026-01-12'
  // A look at another shop right after the last change.
  state.sendFrom(phone.world.get(Shops).all[2])
  state.entry.close()
  await settle()
  // Leaves exactly 2 on the shelf: from 8 bottles, 2 - 8 = -6 are moved. The 3 typed before must
  // then come back as 2.
  phone.world.get(Shelves).move(from!.id, shelf.productId, 2 - shelf.quantity)

  const later = await opened()
  const line = expect.objectContaining({ available: 2, quantity: 2 })
  expect([later.lines, later.to?.id, later.day]).toEqual([[line], to!.id, '2026-01-12'])
  expect(await later.send()).toMatchObject({ totalQuantity: 2 })
  await settle()
  expect(later.lines).toEqual([])
  later.entry.close()
  expect((await opened()).lines).toEqual([])
})

test('a receiver who was only chosen last evening dates no transfer back, nor does another shop’s day', async () => {
  const { state, clock, add } = await readyTransfer()
  // Without a line and without notes nothing is begun, so neither the day chosen below nor the
  // receiver may hold until the next morning.
  state.remove(state.lines[0]!.productId)
  const { from, to } = state
  state.day = '2026-01-12'
  state.sendFrom(to)
  state.sendFrom(from)
  await clock.move(20 * 3_600_000)
  state.sendTo(to!)
  add()
  expect(state.day).toBe('2026-01-16')
})
