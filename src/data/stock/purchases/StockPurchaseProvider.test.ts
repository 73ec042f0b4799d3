import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Purchases } from '#backend/purchases/Purchases.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { StockPurchaseProvider } from './StockPurchaseProvider.ts'

const PATH = '/api/inventory/purchases'

async function waiting() {
  const phone = testApp()
  await signIn(phone, '9000000004')
  const provider = phone.app.get(StockPurchaseProvider)
  const list = provider.pendingApprovals()
  await list.load()
  const purchase = list.pages.value![0]!
  const byColleague = (end: { status: 'approved' } | { status: 'rejected'; reason: string }) =>
    phone.world.get(Purchases).decide(purchase.id, phone.world.get(People).known('9000000003'), end)
  return { ...phone, provider, list, purchase, byColleague, saving: new SureSave(phone.app, undefined) }
}

test('what a colleague has decided alike is done, and otherwise refused', async () => {
  const same = await waiting()
  same.byColleague({ status: 'approved' })
  expect(await same.provider.approvePurchase(same.saving, same.purchase)).toBe('saved')
  expect(same.app.get(StockTaazgi).revision).toBe(1)

  const other = await waiting()
  other.byColleague({ status: 'rejected', reason: 'No' })
  expect(await other.provider.approvePurchase(other.saving, other.purchase)).toBe('rejected')
})

test('an approval without an answer is looked up before anybody says that it failed', async () => {
  const { provider, saving, purchase, order, sent, world, list } = await waiting()
  await order('fail', { path: PATH, method: 'POST', cut: true })
  await order('fail', { path: `${PATH}/pending`, status: 404 })
  expect(await provider.approvePurchase(saving, purchase)).toBe('unknown')
  expect(await provider.approvePurchase(saving, purchase)).toBe('saved')
  expect(sent.filter((call) => call.startsWith('POST') && call.endsWith('/approve'))).toHaveLength(1)
  expect(world.get(Purchases).all.filter(({ status }) => status === 'pending')).toHaveLength(2)
  list.drop(purchase.id)
  expect([list.total, list.pages.value?.length]).toEqual([2, 2])
})

test('none of those that wait is missed while others are decided', async () => {
  const { world, provider, purchase } = await waiting()
  const purchases = world.get(Purchases)
  const one = purchases.all.find(({ id }) => id === purchase.id)!
  purchases.all = [...purchases.all, ...Array.from({ length: 30 }, (_, at) => ({ ...one, id: `more ${at}` }))]
  const list = provider.pendingApprovals()
  await list.load()
  purchases.decide(purchase.id, world.get(People).known('9000000003'), { status: 'approved' })
  list.drop(purchase.id)
  while (list.pages.hasMore) await list.pages.loadMore()
  expect([list.pages.value?.length, list.total]).toEqual([32, 32])
})

test('those beyond the first page come into view once it is decided, also when a colleague has decided some', async () => {
  const { world, provider, purchase } = await waiting()
  const purchases = world.get(Purchases)
  const one = purchases.all.find(({ id }) => id === purchase.id)!
  purchases.all = [...purchases.all, ...Array.from({ length: 30 }, (_, at) => ({ ...one, id: `more ${at}` }))]
  const list = provider.pendingApprovals()
  await list.load()
  const decide = (id: string) => purchases.decide(id, world.get(People).known('9000000003'), { status: 'approved' })
  for (const { id } of purchases.all.filter(({ status }) => status === 'pending').slice(18, 22)) decide(id)
  for (let turn = 0; turn < 3; turn++) {
    for (const { id } of list.pages.value!) {
      if (purchases.all.some((each) => each.id === id && each.status === 'pending')) decide(id)
      list.drop(id)
    }
    await settle()
  }
  expect([list.total, list.pages.value, purchases.all.some(({ status }) => status === 'pending')]).toEqual([
    0,
    [],
    false,
  ])
})

const DAY_MS = 86_400_000
const X = 'v1'
const Y = 'v2'

/** The phone shows the 24th. A day in January, or "-12" for the 20th of December. */
interface Paper {
  readonly on: number
  readonly printed?: number
  readonly number?: string
  readonly vendor?: string
  /** Bottles by product. */
  readonly goods: Readonly<Record<string, number>>
}
const goods = { a: 12, b: 24, c: 6 }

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
    'two bills of one day',
    { on: 24, number: 'A7', vendor: X, goods },
    { on: 24, number: 'A8', vendor: X, goods },
    false,
  ],
  ['other goods of one day', { on: 24, vendor: X, goods }, { on: 24, vendor: X, goods: { a: 12, b: 12 } }, false],
  ['the same from somebody else', { on: 24, vendor: X, goods }, { on: 24, vendor: Y, goods }, false],
  ['nothing that the shop knows', { on: 24, vendor: X, goods }, { on: 24, vendor: X, goods: { '': 12 } }, false],
  ['a year that was read wrong', { on: 24, vendor: X, goods }, { on: 24, printed: -3650, vendor: X, goods }, true],
])('whether somebody is asked about an equal bill: %s', async (_, lies, comes, isAsked) => {
  const { world, clock, provider } = await waiting()
  clock.set(new Date('2026-01-24T10:00:00+05:30'))
  const purchases = world.get(Purchases)
  const dayOf = (day: number) => businessToday(new Date(Date.parse('2026-01-01T10:00:00+05:30') + (day - 1) * DAY_MS))
  const [one] = purchases.all
  const lines = Object.entries(lies.goods).map(([productId, billed]) => ({
    ...one!.lines[0]!,
    productId,
    billed,
    cost: 100,
  }))
  const { vendor: vendorId = '', number, on } = lies
  purchases.all = [{ ...one!, id: 'there', vendorId, number, receiptDate: dayOf(on), lines }]
  const equal = await provider.equalBills({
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
  })
  expect(equal?.length).toBe(isAsked ? 1 : 0)
})

test('a status is asked for from its first page on, and its pages end', async () => {
  const { provider } = await waiting()
  const history = provider.purchaseHistory({})
  await history.load()
  while (history.pages.hasMore) await history.pages.loadMore()
  expect([history.pages.value?.length, history.total]).toEqual([45, 45])
  const rejected = provider.purchaseHistory({ status: 'rejected' })
  await rejected.load()
  expect([rejected.pages.value?.length, rejected.pages.hasMore]).toEqual([4, false])
})
