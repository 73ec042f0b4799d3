/*
 * Checks that the demo world tells one consistent story, whichever screen or book is asked. Most
 * tests build a fresh world at a fixed moment, add up the raw sheets, entries and stock, and
 * compare the sums with the API's answers or with another book. Five moments at awkward edges of
 * the calendar are used, because the demo data is laid out relative to now. One test also enters
 * changes and checks that the reports still agree afterwards, and the last looks at the products
 * on a photographed page.
 */
import { expect, test } from 'vitest'
import { toPaise } from '#core/money/rupees.ts'
import { addDays, businessToday, firstOfMonth, type IsoDay } from '#core/time/businessDay.ts'
import { kindOf } from '#data/stock/products/goodsKind.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { BankAccounts } from './banks/BankAccounts.ts'
import { CashBook } from './cash/CashBook.ts'
import { CashDeposits } from './cash/CashDeposits.ts'
import { Chats } from './chat/Chats.ts'
import { Expenses } from './expenses/Expenses.ts'
import { People } from './people/People.ts'
import { Purchases } from './purchases/Purchases.ts'
import { DayRegister } from './reports/DayRegister.ts'
import { type DailySale, DailySales, paidOf, productOf } from './sales/DailySales.ts'
import { revertSheet } from './sales/decideSheet.ts'
import { Shops } from './shops/Shops.ts'
import { readPages } from './smart-sale/readPages.ts'
import { productNamed } from './stock/demoGoods.ts'
import { Shelves } from './stock/Shelves.ts'
import { isCash, Suppliers } from './suppliers/Suppliers.ts'
import { testPhone } from './testPhone.ts'
import { World } from './World.ts'

/**
 * Adds in whole paise and divides once at the end, so 0.1 and 0.2 make exactly 0.3 and sums can be
 * compared with toBe.
 */
const sum = <T>(all: readonly T[], rupees: (one: T) => number): number =>
  all.reduce((paise, one) => paise + toPaise(rupees(one)), 0) / 100
/** Each amount with what it is for, however the books are sorted. */
const amounts = (all: readonly { id: string; amount: number }[]) =>
  all.map(({ id, amount }) => `${id} ${amount}`).sort()

/** The last whole month before this moment. */
async function lastMonth(now: string) {
  const world = new World({ clock: testClock(new Date(now)) })
  const owner = testPhone(world)
  await owner.signIn('9000000001')
  const today = businessToday(new Date(now))
  // On 2026-01-15 the month starts on 2026-01-01, so the day before is 2025-12-31, and from
  // becomes 2025-12-01.
  const to = addDays(firstOfMonth(today), -1)
  const from = firstOfMonth(to)
  const [main] = world.get(Shops).all
  // Hands back just the data of the answer and does not look at the status, so a refused request
  // shows up in the comparisons that follow.
  const get = async (path: string) => (await owner.call(`GET ${path}`)).json.data
  // Days written as year, month and day sort as text in the order of time. The slice lets a full
  // timestamp be passed too, though its day is then taken as written.
  const isInMonth = (day: string) => day.slice(0, 10) >= from && day.slice(0, 10) <= to
  return { world, main: main!, get, from, to, today, isInMonth }
}

/**
 * A plain noon, then the edges. Five past midnight on 1 January is still 31 December in UTC, so
 * code that takes the day from UTC would choose the wrong last month. The others are an early day
 * after a short February, the last minutes of a month and a leap day.
 */
const moments = [
  '2026-01-15T12:00:00+05:30',
  '2026-01-01T00:05:00+05:30',
  '2026-03-02T09:00:00+05:30',
  '2026-03-31T23:55:00+05:30',
  '2028-02-29T00:30:00+05:30',
]

test.each(moments)('at %s all screens show one sale of last month, at printed prices', async (now) => {
  const { world, main, get, from, to, isInMonth } = await lastMonth(now)
  const sheets = world.get(DailySales).all.filter(({ shopId, day }) => shopId === main.id && isInMonth(day))
  // Every day of the month has a sheet: the last day's number, such as 31, is also the number of
  // days.
  expect(new Set(sheets.map(({ day }) => day)).size).toBe(Number(to.slice(8)))
  for (const { lines, amount } of sheets) {
    expect(sum(lines, (line) => line.amount)).toBe(amount)
    // The name is compared as well, though it cannot differ, so that a failure says which product
    // it was.
    for (const { name, qty, amount } of lines) expect([name, amount]).toEqual([name, qty * productNamed(name).mrp!])
  }
  // Rejected sheets do not count as sales. Those that still wait do, which is why approved and
  // pending are added up below.
  const counted = sheets.filter(({ status }) => status !== 'rejected')
  const [sold, cash] = [sum(counted, ({ amount }) => amount), sum(counted, (sheet) => paidOf(sheet).cash)]
  const days = `shop_id=${main.id}&start_date=${from}&end_date=${to}`
  const { summary } = await get(`/api/sales/daily-sales?${days}`)
  const dashboard = await get(`/api/sales/dashboard/summary?date_filter=custom&${days}`)
  const register = await get(`/api/sales/reports/monthly-register?shop_id=${main.id}&month=${from.slice(0, 7)}`)
  // The page is asked for the last day of the month, to be held against the last day in the
  // register.
  const page = await get(`/api/reports/purcha/preview?shop_id=${main.id}&date=${to}`)
  const { sales } = await get(`/api/finance/matrix?${days}`)
  expect([summary.approved_amount + summary.pending_amount, dashboard.total_revenue]).toEqual([sold, sold])
  expect([register.total_amount, sales.total_amount, dashboard.cash_amount]).toEqual([sold, sold, cash])
  expect(page.total_amount).toBe(register.day_amount.at(-1))
})

test.each(moments)('at %s each rupee of cash has come from a sheet, and is where the books say', async (now) => {
  const { world, get, isInMonth } = await lastMonth(now)
  const [book, banks] = [world.get(CashBook), world.get(BankAccounts)]
  // The books may hold nothing from after the present moment, which matters most just after
  // midnight.
  for (const { at } of book.entries) expect(at <= new Date(now)).toBe(true)
  const approved = world.get(DailySales).all.filter(({ status }) => status === 'approved')
  const brought = ({ id }: DailySale) =>
    sum(
      book.entries.filter(({ sheetId }) => sheetId === id),
      ({ amount }) => amount,
    )
  // A sheet without entries sums to 0, so this also holds for one that was paid without cash.
  for (const sheet of approved) expect(brought(sheet)).toBe(paidOf(sheet).cash)
  // The check above goes through approved sheets and would miss cash booked for any other. The
  // total over all entries that name a sheet finds it.
  expect(
    sum(
      book.entries.filter(({ sheetId }) => sheetId),
      ({ amount }) => amount,
    ),
  ).toBe(sum(approved, (sheet) => paidOf(sheet).cash))

  // The amounts of one kind of entry, each with the id of what it is about. The sign is dropped,
  // so that money leaving one book can be compared with the same money arriving in another.
  // Entries about nothing are passed over.
  const about = (all: readonly { amount: number; about?: { type: string; id: string } | null }[], type: string) =>
    amounts(
      all.flatMap(({ about, amount }) => (about?.type === type ? { id: about.id, amount: Math.abs(amount) } : [])),
    )
  const deposits = world.get(CashDeposits).all.filter(({ status }) => status === 'approved')
  // Both books must name each approved deposit exactly once. One that is missing, doubled or not
  // approved makes the lists differ.
  expect(about(book.entries, 'cash_submission')).toEqual(amounts(deposits))
  expect(about(banks.entries, 'cash_submission')).toEqual(amounts(deposits))
  expect(about(banks.entries, 'daily_sales')).toEqual(
    amounts(approved.map((sheet) => ({ id: sheet.id, amount: paidOf(sheet).upi }))),
  )
  // These carry a moment instead of a day, so it is turned into the business day first. Cutting
  // the text could give the day before for something from shortly after midnight.
  const inMonth = <T extends { created_at: string }>(all: readonly T[]) =>
    all.filter(({ created_at }) => isInMonth(businessToday(new Date(created_at))))
  const expenses = inMonth(world.get(Expenses).all)
  const payments = inMonth(world.get(Suppliers).entries.filter((one) => one.transaction_type === 'payment'))
  const isPaid = { expense: expenses, vendor_transaction: payments }
  for (const [type, paid] of Object.entries(isPaid)) {
    const inCash = (one: (typeof paid)[number]) => one.payment_method === 'cash' || isCash(one as never)
    // Only "contains", because the books cover more than the one month from which the payments
    // were taken.
    expect(about(book.entries, type)).toEqual(expect.arrayContaining(amounts(paid.filter(inCash))))
    expect(about(banks.entries, type)).toEqual(expect.arrayContaining(amounts(paid.filter((one) => !inCash(one)))))
  }

  for (const account of banks.all) {
    const entries = banks.entries.filter(({ accountId }) => accountId === account.id)
    // Numbering starts again at 0 after the slice, so entries[at] is the entry before the one at
    // hand. The second entry is compared with the first, and so on: each must begin with the
    // balance that the last one left.
    for (const [at, { balanceBefore }] of entries.slice(1).entries())
      expect(balanceBefore).toBe(entries[at]!.balanceAfter)
    // An account without entries has nothing to compare and passes.
    expect(entries.at(-1)?.balanceAfter ?? account.balance).toBe(account.balance)
  }
  const { cash } = await get('/api/finance/matrix?period=last_month')
  // Compared to five decimals, since these rupees are added as plain fractions.
  expect(cash.opening_balance + cash.total_received - cash.total_paid + cash.variance).toBeCloseTo(
    cash.actual_balance,
    5,
  )
})

test.each(moments)('at %s what is due was bought and not paid, and the shelves hold what is left', async (now) => {
  const { world, main, from, to, today } = await lastMonth(now)
  const [suppliers, purchases] = [world.get(Suppliers), world.get(Purchases)]
  for (const purchase of purchases.all) {
    const counts = purchase.status === 'approved' || purchase.status === 'received'
    const booked = suppliers.entries.filter(({ id }) => id === purchase.id).map(({ amount }) => amount)
    // Approved and received purchases are booked exactly once, with their full total. In any other
    // state a purchase must have no entry at all.
    expect(booked).toEqual(counts ? [purchases.toJson(purchase).total_amount] : [])
  }
  const register = world.get(DayRegister)
  // What each product closed with on the last day it was seen, by product id.
  let left = new Map<string, number>()
  // Runs past the end of last month up to today, so that the step from one month into the next is
  // checked too.
  for (let day: IsoDay = from; day <= today; day = addDays(day, 1)) {
    for (const { product, opening, receipt, sale, closing } of register.of(main.id, day)) {
      expect(opening + receipt - sale).toBe(closing)
      // A product seen for the first time has no earlier closing and is compared with itself. From
      // then on, if it closed with 31 it must open with 31.
      expect(opening, `${product.name} on ${day}`).toBe(left.get(product.id) ?? opening)
      left = left.set(product.id, closing)
      // Both are there to be found: one load was left behind, and of one more was sold than there was.
      const isShort = closing < 0 && !['Desi 180', 'Juniper Lane'].includes(product.name)
      // The value is either false or a text with product, day and count, so that a failure prints
      // which bottles are short.
      expect(isShort && `${product.name} ${product.size} on ${day}: ${closing}`).toBe(false)
    }
  }
  // Anything from 168 to 179 bottles gives 14 full dozens. The next test looks for the same number
  // in the chat.
  expect(Math.floor(left.get(productOf({ name: 'Bluekite 650' } as never))! / 12)).toBe(14)
  expect(to < today).toBe(true)
})

test.each(moments)('at %s the chat tells the same sheets', (now) => {
  const world = new World({ clock: testClock(new Date(now)) })
  const { id } = world.get(Shops).all[0]!
  const { messages } = world.get(Chats).groups.find(({ form }) => form.shopId === id && form.profile === 'sales')!
  for (const { created_at } of messages) expect(new Date(created_at) <= new Date(now)).toBe(true)
  const sheets = world.get(DailySales).all.filter(({ shopId }) => shopId === id)
  const told = messages.filter(({ message_key }) => message_key === 'sale_posted')
  // Without this the loop below would pass even if the chat told of no sheets.
  expect(told.length).toBeGreaterThan(18)
  for (const { params } of told) {
    const posted = sheets.filter(({ day, status }) => day === params!.date && status === 'approved')
    // A shop can have several approved sheets for one day, so the told amount has to be among
    // them.
    expect(posted.map(({ amount }) => amount)).toContain(params!.amount)
  }
  expect(messages.some(({ body }) => body === '14 peti')).toBe(true)
})

test('after a day’s entries all reports still tell one sale, one stock and one cash', async () => {
  const { world, main, get, today } = await lastMonth('2026-01-01T00:05:00+05:30')
  const [manager, sales] = [testPhone(world, 'dev_2_2'), world.get(DailySales)]
  await manager.signIn('9000000003')
  const enter = async (what: string, json?: object) =>
    expect((await manager.call(what, json)).status, what).toBeLessThan(300)
  // Seven days that end today: the first is today - 6, here 2025-12-26, and the last is
  // 2026-01-01. The week therefore crosses both a month and a year.
  const week = Array.from({ length: 7 }, (_, ago) => addDays(today, ago - 6))
  const pageOf = (day = '') => get(`/api/reports/purcha/preview?shop_id=${main.id}&date=${day}`)
  // Read before anything is entered, to be compared again at the end.
  const { total_opening: opening } = await pageOf(week[0])
  // A function, because the sheets have to be looked up afresh after the changes.
  const sheets = () => sales.all.filter(({ shopId, day }) => shopId === main.id && week.includes(day))
  const [waiting, wrong] = ['pending', 'approved'].map((wanted) => sheets().find(({ status }) => status === wanted)!)
  // Items are numbered from 1 but lines from 0. The first line is set to 0 bottles, the second to
  // 1 and so on, so a quantity of zero is tried as well. This comes before the approval, while the
  // sheet still waits.
  for (const at of waiting!.lines.keys())
    await enter(`PATCH /api/sales/daily-records/${waiting!.id}/items/${waiting!.id}-${at + 1}`, { quantity: at })
  await enter(`POST /api/sales/daily-records/${waiting!.id}/approve`)
  revertSheet(world, wrong!, world.get(People).known('9000000002'), 'Wrong day')
  const product_id = productOf(waiting!.lines[0]!)
  const broken = { shop_id: main.id, product_id, quantity: 7, adjustment_type: 'remove', reason: 'Broken' }
  await enter('POST /api/inventory/stocks/adjust', broken)
  await enter(
    `POST /api/inventory/purchases/${world.get(Purchases).all.find(({ status }) => status === 'pending')!.id}/approve`,
  )

  // Added up after all the entries, so it includes the new quantities and leaves out whatever is
  // no longer approved or pending.
  const counted = sheets().filter(({ status }) => status === 'approved' || status === 'pending')
  const sold = sum(counted, ({ amount }) => amount)
  const days = `shop_id=${main.id}&start_date=${week[0]}&end_date=${today}`
  const { summary } = await get(`/api/sales/daily-sales?${days}`)
  const dashboard = await get(`/api/sales/dashboard/summary?date_filter=custom&${days}`)
  const matrix = await get(`/api/finance/matrix?${days}`)
  const pages = await Promise.all(week.map(pageOf))
  expect(summary.approved_amount + summary.pending_amount).toBe(sold)
  expect([dashboard.total_revenue, matrix.sales.total_amount]).toEqual([sold, sold])
  // The seven daily pages together must give the same sale as the reports that take the whole week
  // at once.
  expect(sum(pages, ({ total_amount }) => total_amount)).toBe(sold)
  // Whatever was entered moved the bottles that it names, or this earlier day would have changed.
  expect(pages[0].total_opening).toBe(opening)
  const { opening_balance, total_received, total_paid, variance, actual_balance } = matrix.cash
  expect(opening_balance + total_received - total_paid + variance).toBeCloseTo(actual_balance, 5)
})

test('a photographed page of beer holds what the app books as beer: other bottles would mark a size of spirits as sold', () => {
  // Noon on 15 January, so the page of the 14th is yesterday's.
  const world = new World({ clock: testClock(new Date(moments[0]!)) })
  const [shop] = world.get(Shops).all
  const page = { shop: shop!, date: '2026-01-14' as IsoDay, size: '', pages: 2, leastSold: 1 }
  // A row whose product is not on this shop's shelves adds nothing to the kinds.
  const kinds = readPages(world.get(Shelves), { ...page, category: 'beer' }).result.extracted_items.flatMap((row) => {
    const line = world
      .get(Shelves)
      .of(shop!.id)
      .find(({ product }) => product.id === row.product_id)
    return line ? kindOf(line.product.category) : []
  })
  // The count is checked too, so that a page with hardly any readable rows cannot pass.
  expect([kinds.length > 3, new Set(kinds)]).toEqual([true, new Set(['Beer'])])
})
