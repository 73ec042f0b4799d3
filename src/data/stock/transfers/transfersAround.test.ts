/*
 * Checks that a pending transfer of the same goods between the same two shops makes a new request
 * be asked about. A colleague on a second app makes the transfer, and `isAsked` then tries the
 * load as it is or with one thing changed.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { MANAGER, OWNER, signIn, testApp } from '#core/testApp.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { StockTransferService } from './StockTransferService.ts'
import { transfersAround } from './transfersAround.ts'

test('a load that a colleague has asked for is asked about, until the receiver has it', async () => {
  const phone = testApp()
  await signIn(phone, MANAGER)
  const { app, world, clock } = phone
  const [from, to, other] = world.get(Shops).all
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: from!.id, limit: 4000 })
  // More than 6 in stock, because the two lines ask for 5 and 6 bottles.
  const lines = list.products
    .filter(({ id }) => (list.stock?.get(id)?.quantity ?? 0) > 6)
    .slice(0, 2)
    .map(({ id }, at) => ({ productId: id, productName: '', size: '', available: 9, quantity: at + 5 }))
  const load = { fromShopId: from!.id, toShopId: to!.id, lines, transferDate: clock.now() as BookingTime }
  // Given `phone`, so that both apps meet in one world and the manager can see what the owner
  // requests.
  const colleague = testApp({}, phone)
  await signIn(colleague, OWNER)
  const service = colleague.app.get(StockTransferService)
  const { id } = (await service.createTransferRequest(load, newEntryId())).data!
  const [asked] = [answerWritten(app, true)]
  const isAsked = async (given = {}) => {
    const refusal = await app.get(AlreadyWritten).whyNot('mine', () => transfersAround(app, { ...load, ...given }))
    return refusal?.code === 'same_entry'
  }
  expect([await isAsked(), await isAsked({ toShopId: other!.id })]).toEqual([true, false])
  // One bottle of each isn't the same load as 5 and 6, though shops and products agree.
  expect(await isAsked({ lines: lines.map((line) => ({ ...line, quantity: 1 })) })).toBe(false)
  expect(asked[0]?.there).toMatchObject([{ goods: new Map(lines.map((line) => [line.productId, line.quantity])) }])
  // Once cancelled it is no longer among the pending ones that `transfersAround` fetches.
  await service.cancelTransfer(id, newEntryId())
  expect(await isAsked()).toBe(false)
})
