/*
 * Checks when somebody who enters a bill is asked whether it is there already. Each case puts one
 * purchase into the backend, describes a second bill and hands `billsAround` to `AlreadyWritten`,
 * whose refusal 'same_entry' means that the question is asked. The first table changes single
 * marks of one fixed bill that was sent through the service. The second sets both papers freely,
 * on a fixed date, and writes the first directly into the backend.
 */
import { expect, test } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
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

/**
 * What sets the second bill apart from the first. Date and items are left out because the test
 * works them out from `days` and `bottles`.
 */
type Changed = Partial<Omit<BillMarks, 'items' | 'receiptDate'>> & { days?: number; bottles?: readonly number[] }

// Marks that a row doesn't name stay those of the first bill: number INV-75327, the first
// supplier, the same day, and 12, 24 and 36 bottles.
test.each<[string, Changed, boolean]>([
  ['a number whose digit was read otherwise', { receiptNumber: 'INV-75321' }, true],
  ['the same with the firm’s other record of that supplier', { receiptNumber: 'INV-75321', vendorId: 'other' }, true],
  ['the weekly order of the same goods', { receiptNumber: 'INV-75999', days: 7 }, false],
  ['the same paper weeks later', { receiptNumber: 'inv 75327', days: 21, bottles: [1] }, true],
  ['that number of another supplier, weeks later', { vendorId: 'other', days: 21, bottles: [1] }, false],
  ['a delivery that was counted when it came', { receiptNumber: '', days: 3, bottles: [12, 24] }, true],
  ['the same, its number misread', { receiptNumber: 'INV-75321', days: 3 }, true],
  ['a small bill within the long one', { receiptNumber: 'INV-9', bottles: [12] }, false],
  ['other goods', { receiptNumber: '', bottles: [1, 2] }, false],
])('%s', async (_, { days = 0, bottles = [12, 24, 36], vendorId, ...changed }, isAsked) => {
  const phone = testApp()
  await signIn(phone, OWNER)
  const { app, world, clock } = phone
  const { id: shopId } = world.get(Shops).all[0]!
  const shelves = world.get(Shelves).of(shopId)
  const [supplier, other] = world.get(Suppliers).all
  // The place in the list chooses the product, so [12] is the first row of the long bill, and [1,
  // 2] has its first two products in other quantities.
  const itemsOf = (bottles: readonly number[]) =>
    bottles.map((quantity, at) => {
      return { productId: shelves[at]!.product.id, quantity, unitPrice: 100, totalPrice: quantity * 100 }
    })
  // Far enough back that the latest second bill, 21 days on, still lies 9 days in the past.
  const receiptDate = addDays(businessToday(clock.now()), -30) as BookingDay
  const bill = { shopId, vendorId: supplier!.id, receiptNumber: 'INV-75327', receiptDate, items: itemsOf([12, 24, 36]) }
  await app.get(StockPurchaseService).createPurchaseRequest(bill, newEntryId())
  answerWritten(app, true)
  // The computed fields come after both spreads, so they win over those of the first bill. Any
  // `vendorId` in a row merely chooses the second supplier, whatever its text.
  const next: BillMarks = {
    ...bill,
    ...changed,
    vendorId: vendorId ? other!.id : supplier!.id,
    receiptDate: addDays(receiptDate, days) as BookingDay,
    items: itemsOf(bottles),
  }
  const refusal = await app.get(AlreadyWritten).whyNot('next', () => billsAround(app, next))
  // No refusal at all reads as 'sent', so a case that fails shows which of the two came out.
  expect(refusal?.code ?? 'sent').toBe(isAsked ? 'same_entry' : 'sent')
})

const DAY_MS = 86_400_000
const X = 'v1'
const Y = 'v2'

/** The phone shows the 24th. A day in January, or "-12" for the 20th of December. */
interface Paper {
  /**
   * The day that the bill is entered under, which may differ from the one printed on it.
   */
  readonly on: number
  /**
   * Only the coming bill hands this on; the purchase that is there has just its `on`.
   */
  readonly printed?: number
  readonly number?: string
  readonly vendor?: string
  /** Bottles by product. */
  readonly goods: Readonly<Record<string, number>>
}
/**
 * 42 bottles in three rows, which most cases share, so that a row differs only in what its title
 * is about.
 */
const goods = { a: 12, b: 24, c: 6 }

// The rows mark the border from both sides. Numbers A7 and A8 with equal goods are asked about on
// one day, but not a week apart. One common row of 24 bottles is enough where each bill has two
// rows, while a common row of 6 beside other goods is not.
test.each<[string, lies: Paper, comes: Paper, isAsked: boolean]>([
  [
    'another photo of it, without its number',
    { on: 3, vendor: X, goods },
    { on: 24, printed: 3, vendor: X, goods },
    true,
  ],
  [
    'the same of December',
    { on: -12, number: 'A/7', vendor: X, goods },
    { on: 24, printed: -12, number: 'a-07', vendor: X, goods },
    true,
  ],
  [
    'its number typed without the letters',
    { on: 22, number: '75327', vendor: X, goods },
    { on: 24, printed: 22, number: 'INV/75327', vendor: X, goods },
    true,
  ],
  [
    'its number cut off on the photo',
    { on: 24, number: 'INV-75327', vendor: X, goods },
    { on: 24, number: 'INV-7532', vendor: X, goods },
    true,
  ],
  ['a row more', { on: 3, vendor: X, goods }, { on: 5, printed: 3, vendor: X, goods: { ...goods, d: 1 } }, true],
  ['a row less', { on: 3, vendor: X, goods: { ...goods, d: 1 } }, { on: 3, vendor: X, goods }, true],
  ['a row less, and no head', { on: 3, vendor: X, goods: { ...goods, d: 1 } }, { on: 3, goods }, true],
  [
    'a row less on each photo, and not the same one',
    { on: 3, vendor: X, goods: { a: 12, b: 24 } },
    { on: 3, vendor: X, goods: { b: 24, c: 6 } },
    true,
  ],
  ['two small loads of one day', { on: 3, vendor: X, goods }, { on: 3, vendor: X, goods: { c: 6, d: 1, e: 2 } }, false],
  ['an earlier day chosen now', { on: 20, vendor: X, goods }, { on: 13, printed: 12, vendor: X, goods }, true],
  ['its date read only now', { on: 20, vendor: X, goods }, { on: 24, printed: 18, vendor: X, goods }, true],
  [
    'the same order a week later',
    { on: 17, number: 'A7', vendor: X, goods },
    { on: 24, printed: 24, number: 'A8', vendor: X, goods },
    false,
  ],
  [
    'two numbers on one day: a digit may have been misread',
    { on: 24, number: 'A7', vendor: X, goods },
    { on: 24, number: 'A8', vendor: X, goods },
    true,
  ],
  ['half of its goods, on one day', { on: 24, vendor: X, goods }, { on: 24, vendor: X, goods: { a: 12, b: 12 } }, true],
  ['the same from the firm’s other record of him', { on: 24, vendor: X, goods }, { on: 24, vendor: Y, goods }, true],
  ['nothing that the shop knows', { on: 24, vendor: X, goods }, { on: 24, vendor: X, goods: { '': 12 } }, false],
  ['a year that was read wrong', { on: 24, vendor: X, goods }, { on: 24, printed: -3650, vendor: X, goods }, true],
])('whether somebody is asked about an equal bill: %s', async (_, lies, comes, isAsked) => {
  const phone = testApp()
  // Set before signing in, so that nothing has yet taken today from another date; the days in the
  // table count on the 24th.
  phone.clock.set(new Date('2026-01-24T10:00:00+05:30'))
  await signIn(phone, OWNER)
  const { app, world } = phone
  const purchases = world.get(Purchases)
  // Day 1 is the first of January itself, so 0 is the last of December and 24 the day that the
  // clock shows. Whole days in milliseconds serve here because India doesn't change its clocks.
  const dayOf = (day: number) => businessToday(new Date(Date.parse('2026-01-01T10:00:00+05:30') + (day - 1) * DAY_MS))
  const [one] = purchases.all
  // Each bottle costs 100 here, but 7 on the coming bill, so the cases that are asked about can't
  // owe it to equal amounts.
  const lines = Object.entries(lies.goods).map(([productId, billed]) => ({
    ...one!.lines[0]!,
    productId,
    billed,
    cost: 100,
  }))
  const { vendor: vendorId = '', number, on } = lies
  // Takes the place of all other purchases, so that none of them can cause the question. What the
  // case doesn't name is borrowed from an existing one, and a missing vendor becomes ''.
  purchases.all = [{ ...one!, id: 'there', vendorId, number, receiptDate: dayOf(on), lines }]
  answerWritten(app, true)
  // Here a missing vendor stays undefined, as on a photo without its head, and `printedDate` is
  // undefined unless the case names one.
  const bill: BillMarks = {
    shopId: one!.shopId,
    vendorId: comes.vendor,
    receiptNumber: comes.number,
    receiptDate: dayOf(comes.on) as BookingDay,
    printedDate: comes.printed === undefined ? undefined : dayOf(comes.printed),
    items: Object.entries(comes.goods).map(([productId, quantity]) => ({
      productId,
      quantity,
      totalPrice: 7 * quantity,
    })),
  }
  const refusal = await app.get(AlreadyWritten).whyNot('next', () => billsAround(app, bill))
  expect(refusal?.code ?? 'sent').toBe(isAsked ? 'same_entry' : 'sent')
})
