import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { OWNER, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { type BillMarks, billsAround } from './billsAround.ts'
import { StockPurchaseService } from './StockPurchaseService.ts'

type Changed = Partial<Omit<BillMarks, 'items' | 'receiptDate'>> & { days?: number; bottles?: readonly number[] }

test.each<[string, Changed, boolean]>([
  ['a number whose digit was read otherwise', { receiptNumber: 'INV-75321' }, true],
  ['the same with the firm’s other record of that supplier', { receiptNumber: 'INV-75321', vendorId: 'other' }, true],
  ['the weekly order of the same goods', { receiptNumber: 'INV-75999', days: 7 }, false],
  ['the same paper weeks later', { receiptNumber: 'inv 75327', days: 21, bottles: [1] }, true],
  ['that number of another supplier, weeks later', { vendorId: 'other', days: 21, bottles: [1] }, false],
  ['a delivery that was counted a day later', { receiptNumber: '', days: 1, bottles: [12, 24] }, true],
  ['a small bill within the long one', { receiptNumber: 'INV-9', bottles: [12] }, false],
  ['other goods', { receiptNumber: '', bottles: [1, 2] }, false],
])('%s', async (_, { days = 0, bottles = [12, 24, 36], vendorId, ...changed }, isAsked) => {
  const phone = testApp()
  await signIn(phone, OWNER)
  const { app, world, clock } = phone
  const { id: shopId } = world.get(Shops).all[0]!
  const shelves = world.get(Shelves).of(shopId)
  const [supplier, other] = world.get(Suppliers).all
  const itemsOf = (bottles: readonly number[]) =>
    bottles.map((quantity, at) => {
      return { productId: shelves[at]!.product.id, quantity, unitPrice: 100, totalPrice: quantity * 100 }
    })
  const receiptDate = addDays(businessToday(clock.now()), -30) as BookingDay
  const bill = { shopId, vendorId: supplier!.id, receiptNumber: 'INV-75327', receiptDate, items: itemsOf([12, 24, 36]) }
  await app.get(StockPurchaseService).createPurchaseRequest(bill, newEntryId())
  answerWritten(app, true)
  const next: BillMarks = {
    ...bill,
    ...changed,
    vendorId: vendorId ? other!.id : supplier!.id,
    receiptDate: addDays(receiptDate, days) as BookingDay,
    items: itemsOf(bottles),
  }
  const refusal = await app.get(AlreadyWritten).whyNot('next', () => billsAround(app, next))
  expect(refusal?.code ?? 'sent').toBe(isAsked ? 'same_entry' : 'sent')
})
