/*
 * One day's sheets are put into a test backend, and the same day is then read through the app's
 * screens, reports and registers. All of them must come to the same sale, though each gets it by
 * its own request or sum. Afterwards the number of sheets, the bottles and the ways of payment are
 * compared between them, so that an equal total can't hide a different split.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { testPhone } from '#backend/testPhone.ts'
import { CalendarState } from '#classic/features/reports/sales-history/CalendarState.ts'
import { HistoryState } from '#classic/features/reports/sales-history/HistoryState.ts'
import { Handset } from '#core/randomDays/Handset.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { sheetOfDay } from '#data/money/day-reports/DeclSheet.ts'
import { PeriodSales } from '#data/sales/periods/PeriodSales.ts'
import { recentDays } from '#data/sales/periods/recentDays.ts'
import { countedOf, salesTotal } from '#data/sales/periods/saleGroups.ts'
import { reportOf } from '#data/sales/periods/salesReport.ts'
import { paidOn, unsaidOn } from '#data/sales/sales/dayTotals.ts'
import { MonthlyRegisterService } from '#data/stock/printed-registers/MonthlyRegisterService.ts'
import { PurchaReportService } from '#data/stock/printed-registers/PurchaReportService.ts'
import { KhateState } from '#features/money/accounts/KhateState.ts'
import { DrilldownState } from '#features/sales/sales-drilldown/DrilldownState.ts'
import { AajState } from '#features/sales/today/AajState.ts'

/** Of one day: approved, waiting, on credit, paid nobody knows how, and sent back. */
const SHEETS = [
  { amount: 12_500, status: 'approved' },
  { amount: 4000, credit: 300 },
  { amount: 7000, split: false },
  { amount: 9000, status: 'rejected' },
  { amount: 800, status: 'returned' },
]
/**
 * 12,500 + 4,000 + 7,000. The credit of 300 is part of the 4,000 and not added to it; the rejected
 * 9,000 and the returned 800 don't count.
 */
const SOLD = 23_500

test('each screen tells the same sale of a day, and how all of it was paid', async () => {
  const phone = await Handset.of()
  const { app, world, clock } = phone
  const shopId = world.get(Shops).all[0]!.id
  // The day comes from the phone's own clock, so the test doesn't depend on the date on which it
  // runs.
  const day = businessToday(clock.now())
  for (const sheet of SHEETS) await testPhone(world).call('POST /standin/sheet', { shop_id: shopId, ...sheet })
  const [range, window] = [{ kind: 'aaj' } as const, { start_date: day, end_date: day }]
  const server = app.get(ApiClient)

  const today = new AajState(app, [shopId])
  const accounts = new KhateState(app, shopId)
  for (const state of [today, accounts]) await phone.until(state.show(range))
  const goods = new DrilldownState(app, { shopId, shopName: '', label: '', dates: '', window })
  const report = new PeriodSales(app, { from: day, to: day }, shopId)
  const calendar = new CalendarState(app, shopId)
  for (const state of [goods, report, calendar]) await phone.until(state.load())
  const history = new HistoryState(app)
  history.showDays({ from: day, to: day })
  await phone.until(history.load())
  const [chat] = (await phone.until(recentDays(server, shopId)))!
  const slip = (await phone.until(sheetOfDay(server, shopId, day)))!
  const month = (await phone.until(app.get(MonthlyRegisterService).getMonthlyRegister(day.slice(0, 7), shopId)))!
  // Each product has a list of amounts by day of the month, starting at index 0: for a day ending
  // in -14 it is index 13.
  const inMonth = month.categories.flatMap(({ products }) =>
    products.map(({ amount }) => amount[Number(day.slice(8)) - 1]!),
  )
  const register = (await phone.until(app.get(PurchaReportService).fetchPreview(day, shopId)))!
  const row = today.rowOf(shopId)!.value!
  const reported = reportOf(report.value!)

  // Approved and waiting sheets are added where a screen keeps them apart, and the slip's figures
  // are divided by 100 to reach the unit of the others. As they are compared in one object, a
  // failure shows at once which of them differ.
  expect({
    today: row.approved + row.pending,
    goods: goods.total.amount,
    chat: chat!.totals.approved + chat!.totals.pending,
    report: reported.sales,
    calendar: calendar.days.get(day)?.total,
    history: salesTotal(history.value!),
    salesmansReport: (slip.received + slip.credit) / 100,
    month: inMonth.reduce((sum, amount) => sum + amount, 0),
    register: register.totals.amount,
  }).toEqual({
    ...{ today: SOLD, goods: SOLD, chat: SOLD, report: SOLD, calendar: SOLD, history: SOLD },
    ...{ salesmansReport: SOLD, month: SOLD, register: SOLD },
  })
  // Three of the five sheets: the rejected and the returned one must be missing from the counts
  // too, not only from the amounts.
  expect([row.count, reported.transactions, slip.records, countedOf(history.value!).length]).toEqual([3, 3, 3, 3])
  expect(reported.itemsSold).toBe(goods.total.quantity)
  expect([chat!.totals.totalQty, register.totals.sale]).toEqual([goods.total.quantity, goods.total.quantity])

  const { nakad: cash, upi, card, credit, unsaid } = accounts.sales!.value!
  // This leaves 16,200 for cash, UPI and card together. How it is divided among them isn't fixed
  // here; the next two checks only ask that the others divide it in the same way.
  expect([credit, unsaid, cash + upi + card + credit + unsaid]).toEqual([300, 7000, SOLD])
  expect({ ...paidOn(chat!.records), unsaid: unsaidOn(chat!.records) }).toEqual({ cash, upi, card, credit, unsaid })
  expect(reported).toMatchObject({ cash, upi, card, credit, unsaid })
})
