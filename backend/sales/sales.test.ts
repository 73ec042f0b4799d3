/*
 * Checks that money, credit and stock follow a sale sheet through correction, approval, copying
 * and taking back. Each test builds its own World, so changes don't carry over to the next. Some
 * steps go through a signed-in phone, others call DailySales directly; where balances of the demo
 * matter, they are read before and after, so that only the difference counts.
 */
import { expect, test } from 'vitest'
import { BankAccounts } from '../banks/BankAccounts.ts'
import { CashBook } from '../cash/CashBook.ts'
import { DayClose, DayCloses } from '../day-close/DayCloses.ts'
import { People } from '../people/People.ts'
import { DayRegister } from '../reports/DayRegister.ts'
import { Shelves } from '../stock/Shelves.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { type DailySale, DailySales, paidOf } from './DailySales.ts'

test('a corrected row changes what was paid with the total, to the paisa', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const { shopId } = world.get(DailySales).all[0]!
  const line = { category: 'Beer', name: 'Bluekite 650', brand: 'Bluekite', size: '650 ML', rate: 210.1 }
  const sale = world.get(DailySales).add({
    shopId,
    day: '2027-01-01',
    amount: 1470.7,
    lines: [{ ...line, qty: 7, amount: 1470.7 }],
    paid: { cash: 1000, upi: 470.7, card: 0 },
  })
  // Sets the count of the sheet's first row and returns total, cash, UPI and unit price. Row ids
  // end in the row's number, from 1.
  const count = async (quantity: number) => {
    const path = `/api/sales/daily-records/${sale.id}/items/${sale.id}-1`
    const { record } = (await phone.call(`PATCH ${path}`, { quantity })).json.data
    const { total_sales_amount: total, total_cash_amount: cash, total_upi_amount: upi, items } = record
    return [total, cash, upi, items[0].unit_price]
  }
  // Two bottles fewer take 420.2 off, all of it from the cash: 1000 becomes 579.8.
  expect(await count(5)).toEqual([1050.5, 579.8, 470.7, 210.1])
  // Four bottles fewer again take 840.4 off. The cash gives its 579.8 and stops at 0, and the UPI
  // gives the other 260.6, leaving 210.1.
  expect(await count(1)).toEqual([210.1, 0, 210.1, 210.1])
})

test('an approved sheet that its owner corrects has brought what it says now', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000001')
  // The first row needs more than one bottle, so that one can go and the row stays, and the UPI
  // must be above 100, so that 100 can be moved to cash.
  const { id, shopId, day, lines, createdById, ...sale } = world
    .get(DailySales)
    .all.find((one) => one.status === 'approved' && one.lines[0]!.qty > 1 && paidOf(one).upi > 100)!
  const person = world.get(People).withId(createdById)!
  const money = () => [world.get(CashBook).balance(person), world.get(BankAccounts).mainOf(sale.tenantId)!.balance]
  const before = money()
  const sheet = (await phone.call(`GET /api/sales/daily-sales/${id}`)).json.data
  const [first, ...others] = sheet.items
  const less = first.total_amount / first.quantity
  const changed = { ...first, quantity: first.quantity - 1, total_amount: first.total_amount - less }
  // The whole sheet is sent back with one bottle less, and 100 that was UPI is now cash. The total
  // and the sum of its parts both drop by that bottle's price, so they still agree.
  const { status } = await phone.call(`PUT /api/sales/daily-sales/${id}`, {
    ...{ ...sheet, record_date: day, items: [changed, ...others], total_sales_amount: sale.amount - less },
    total_cash_amount: sheet.total_cash_amount - less + 100,
    total_upi_amount: sheet.total_upi_amount - 100,
  })
  // Cash and bank move by the difference alone, not by the sheet's whole amount again.
  expect([status, ...money()]).toEqual([200, before[0]! - less + 100, before[1]! - 100])
})

test('a sheet that told no payment brings its cash once it says so, though its day is settled', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000001')
  const me = world.get(People).known('9000000001')
  const sales = world.get(DailySales)
  const { shopId } = sales.all[0]!
  const { product } = world.get(Shelves).of(shopId)[0]!
  const line = { ...product, productId: product.id, qty: 2, amount: 360 }
  // No `paid` is given, so the sheet says nothing of how its 360 came in.
  const read = { shopId, day: '2027-01-01', createdById: me.id, isSplit: false, amount: 360, lines: [line] } as const
  const sale = sales.add({ ...read, status: 'approved' })
  const close = new DayClose(world, 'group', shopId, sale.day)
  close.book()
  // Marks the day as settled, so the correction below has to bring the money by itself.
  close.taken.push('settle')
  world.get(DayCloses).all.push(close)
  const cash = () => world.get(CashBook).balance(me)
  const before = cash()
  const sheet = (await phone.call(`GET /api/sales/daily-sales/${sale.id}`)).json.data
  const said = { ...sheet, record_date: sale.day, total_cash_amount: 360 }
  expect((await phone.call(`PUT /api/sales/daily-sales/${sale.id}`, said)).status).toBe(200)
  expect(cash()).toBe(before + 360)
  // The day's close sees the corrected payment too, not an older state of the sheet.
  expect(close.sheets.find(({ id }) => id === sale.id)?.paid?.cash).toBe(360)
})

test('a sheet of the demo has the stock of its day’s register, and a corrected count changes its cash alone', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000001')
  const { all } = world.get(DailySales)
  // Earlier sheets of the same day would lower the opening stock, and it would no longer equal the
  // register's total.
  const isAlone = (one: DailySale) =>
    all.filter(({ shopId, day }) => one.shopId === shopId && one.day === day).length === 1
  const { id, shopId, day } = all.find((one) => one.status === 'approved' && isAlone(one))!
  const { items } = (await phone.call(`GET /api/sales/daily-sales/${id}`)).json.data
  const register = new Map(
    world
      .get(DayRegister)
      .of(shopId, day)
      .map(({ product, total, closing }) => [product.id, [total, closing]]),
  )
  for (const item of items) expect([item.opening_stock, item.closing_stock]).toEqual(register.get(item.product_id))

  // This one has no `paid`, so paidOf has to work out its cash and UPI.
  const waiting = all.find(({ status, paid }) => status === 'pending' && !paid)!
  const [line] = waiting.lines
  const { cash, upi } = paidOf(waiting)
  world.get(DailySales).count(waiting, line!, line!.qty - 1)
  // One bottle fewer takes exactly its rate off the cash; the UPI stays.
  expect(paidOf(waiting)).toMatchObject({ cash: cash - line!.rate!, upi })
})

test('what comes off a sale on credit comes off the credit, and the copy of a rejected sheet has rows of its own', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const sales = world.get(DailySales)
  const { shopId } = sales.all[0]!
  // The line has no rate, so one bottle is worth 185 / 2 = 92.5.
  const line = { category: 'Beer', name: 'Bluekite 650', brand: 'Bluekite', size: '650 ML', qty: 2, amount: 185 }
  const sale = sales.add({ shopId, day: '2027-01-01', amount: 185, credit: 185, lines: [line], status: 'rejected' })
  const { data } = (await phone.call(`POST /api/sales/daily-sales/${sale.id}/copy`, { client_request_id: 'copy' })).json
  const copy = sales.all.find(({ id }) => id === data.id)!
  sales.count(copy, copy.lines[0]!, 1)
  // The copy's credit halves to 92.5 without any of it turning into paid money, and the rejected
  // sheet still has its 2 bottles, so the two don't share line objects.
  expect([copy.credit, copy.paid, sale.lines[0]!.qty]).toEqual([92.5, { cash: 0, upi: 0, card: 0 }, 2])
})

test('leaked bottles leave the shelf with their sheet, and come back with it', () => {
  const world = new World()
  const [sales, shelves] = [world.get(DailySales), world.get(Shelves)]
  const { shopId } = sales.all[0]!
  const { product } = shelves.of(shopId).find(({ bottles }) => bottles > 20)!
  const bottles = () => shelves.of(shopId).find((one) => one.product.id === product.id)!.bottles
  const before = bottles()
  const line = { ...product, productId: product.id, brand: '', qty: 5, leaked: 2, amount: 500 }
  const sale = sales.add({ shopId, day: '2027-01-01', amount: 500, lines: [line] })
  sales.approve(sale, { by: '', at: '' })
  // 5 sold and 2 leaked make 7.
  expect(before - bottles()).toBe(7)
  sales.takeBack(sale)
  expect(bottles()).toBe(before)
})

test('a day’s figures count lager as beer, as its sheets and the shelves do', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const { shopId } = world.get(DailySales).all[0]!
  // The amounts are 100, 101 and 102, which make the sheet's 303.
  const lines = ['Beer', 'Lager', 'Rum'].map((category, at) => {
    return { category, name: category, brand: category, size: '650 ML', qty: 1, rate: 100 + at, amount: 100 + at }
  })
  world.get(DailySales).add({ shopId, day: '2020-01-01', amount: 303, lines })
  const query = `shop_id=${shopId}&start_date=2020-01-01&end_date=2020-01-01`
  const { summary } = (await phone.call(`GET /api/sales/daily-sales?${query}`)).json.data
  const groups = summary.by_category.map(({ label, qty }: { label: string; qty: number }) => [label, qty])
  // Beer and Lager fall in one group with 2 bottles, and Rum is the 1 under IMFL.
  expect(groups).toEqual([
    ['Beer', 2],
    ['IMFL', 1],
  ])
})
