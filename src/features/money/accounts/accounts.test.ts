/*
 * Tests the words for cash entries, and the state behind the accounts tab against a backend held
 * in memory. Most tests take a signed-in manager from `accounts`, change the backend's data or
 * order calls to fail, and then look at `state.cash`, `state.sales` or the log of calls sent. That
 * log is emptied by reading it, so where `asked()` stands in a test matters. Tests that call
 * `state.start` also end it, since it keeps listening for news until then.
 */
import { expect, test } from 'vitest'
import { CashDeposits } from '#backend/cash/CashDeposits.ts'
import { CashHandovers } from '#backend/cash/CashHandovers.ts'
import { Chats } from '#backend/chat/Chats.ts'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { describeCashEntry } from '#data/money/cash/ledger/cashEntryWords.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { SupplierPayment } from '#data/money/suppliers/SupplierPayment.ts'
import { V2BikriYaad } from '#data/sales/periods/V2BikriYaad.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { KhateState } from './KhateState.ts'

/**
 * The entries have no `transactionDate`, so the "5 March" in the expected words comes from this
 * `createdAt`.
 */
const at = new Date('2026-03-05T12:00:00')
/**
 * The type stays 'sale' on purpose: the cases show that a known event in `params` wins over it. An
 * event 'expense' reads "Expense", not "Sale of 5 March".
 */
const event = (name: string, more = {}) => ({ transactionType: 'sale', params: { event: name, ...more } })

// Columns are the given fields, title, detail and an optional note. Some rows pin the fallbacks: a
// rejected sale without an amount is worded by its type again, a counterparty of blanks counts as
// none, and a message key wins over the type even with blanks around it. A date of another year
// than `today` is told with its year, as in "6 March 2025".
test.each([
  [{ transactionType: 'sale', description: 'बिक्री' }, 'Sale of 5 March', 'Cash came in from sales'],
  [{ messageKey: ' cash_deposit ', counterpartyName: 'Main' }, 'Deposited: Main', 'You took it to the bank'],
  [{ transactionType: 'request_given' }, 'Cash handed over', 'Left your hands'],
  [{ transactionType: 'request_received', counterpartyName: ' ' }, 'Cash received', 'Cash received'],
  [{ transactionType: 'purchase', description: 'Tea' }, 'Expense', 'Paid from cash'],
  [{ transactionType: 'payment', description: ' चाय ' }, 'Expense', 'चाय'],
  [{ transactionType: 'sale', messageKey: 'cash_other' }, 'Other entry', '5 March'],
  [{ transactionType: 'round_off', description: 'गोल' }, 'गोल', '5 March'],
  [{ messageKey: 'unknown' }, 'Adjustment', 'Your balance was corrected'],
  [event('expense', { date: '2026-03-04T00:00:00.000Z', note: ' Auto ' }), 'Expense', '4 March', 'Auto'],
  [{ ...event('expense', { date: '2026-03-04' }), description: 'Tea' }, 'Expense', '4 March', 'Tea'],
  [event('expense_deleted', { amount: '350.5' }), 'Adjustment', 'Expense deleted, ₹350.50 returned'],
  [event('sale_rejected', { amount: 9, date: '2026-03-04' }), 'Adjustment', 'Sales of 4 March rejected, ₹9 removed'],
  [event('sale_rejected', { date: '2026-03-04' }), 'Sale of 5 March', 'Cash came in from sales'],
  [event('expense', { date: '2025-03-06' }), 'Expense', '6 March 2025'],
])('the entry %j reads "%s"', (given, title, detail, note = '') => {
  const bhasha = testApp().app.get(Bhasha)
  const texts = {
    own: bhasha.of(ledgerTexts),
    cash: bhasha.of(cashTexts),
    expenses: bhasha.of(expenseTexts),
    sales: bhasha.of(salesTexts),
    reports: bhasha.of(dayReportTexts),
    dates: bhasha.of(dateTexts),
    today: '2026-03-06',
  } as const
  // Defaults of an entry about which nothing is known; the case's own fields come last and replace
  // them. So the row with only an unknown message key is worded by the type 'adjustment'.
  const entry = {
    transactionType: 'adjustment',
    description: '',
    transactionDate: undefined,
    createdAt: at,
    counterpartyName: undefined,
    messageKey: undefined,
    params: undefined,
    ...given,
  }
  expect(describeCashEntry(entry, texts)).toEqual({ title, detail, note })
})

/** The manager's accounts of a shop, or of all. */
async function accounts(of: 'one' | 'all' = 'one') {
  const given = testApp()
  await signIn(given, '9000000003')
  const { app, world, sent } = given
  // An empty shop id means all shops.
  const state = new KhateState(app, of === 'one' ? world.get(Shops).all[0]!.id : '')
  await state.load()
  // `splice(0)` empties the log while reading it, so each call answers only what was sent since
  // the one before. The common path is cut out: "GET /api/finance/cash/balance" becomes "GET
  // balance", while sales calls keep their full path.
  return { ...given, state, asked: () => sent.splice(0).map((call) => call.replace('/api/finance/cash/', '')) }
}

test('each call may fail by itself; without any answer the last known figures stand there', async () => {
  const { state, order, app, world, clock } = await accounts()
  expect(state.cash.value).toMatchObject({ balance: 18_400, isPartial: false, isUnconfirmed: false })
  // Not awaited yet, so that the next line can check that the old balance stays in view during a
  // refresh.
  const comingBack = state.refresh()
  expect(state.cash.value?.balance).toBe(18_400)
  await comingBack
  await clock.move(1000)
  // Only the history fails: the ledger is missing and the value is marked partial, but the balance
  // still comes through.
  await order('fail', { path: '/api/finance/cash/history', status: 400 })
  await state.load()
  expect(state.cash.value).toMatchObject({ balance: 18_400, ledger: undefined, isPartial: true })
  await order('fail', { path: '/api/finance', status: 400, times: 7 })
  // A new state has nothing of its own to fall back on. It still shows 18,400 and 20 ledger
  // entries, although the load just before brought no ledger, while `fresh` stays undefined
  // because no answer came.
  const again = new KhateState(app, world.get(Shops).all[0]!.id)
  await again.load()
  expect([again.cash.value?.balance, again.cash.value?.ledger?.length, again.cash.fresh]).toEqual([
    18_400,
    20,
    undefined,
  ])
})

test('cash that he has taken to the bank is told until it is approved, whichever shop he looks at', async () => {
  const { state, app, world } = await accounts()
  const [first, second] = world.get(Shops).all
  const deposits = world.get(CashDeposits)
  const [ofColleague] = deposits.all
  // A copy of a colleague's deposit under the signed-in manager's name. Of the four deposits below
  // only his two pending ones count: 20,000 + 0.5 = 20,000.5. The colleague's own and the rejected
  // 7 are left out.
  const own = { ...ofColleague!, person: world.get(People).known('9000000003'), status: 'pending' } as const
  deposits.all = [
    ofColleague!,
    { ...own, id: '1', shopId: first!.id, amount: 20_000 },
    { ...own, id: '2', shopId: second!.id, amount: 0.5 },
    { ...own, id: '3', amount: 7, status: 'rejected' },
  ]
  const all = new KhateState(app, '')
  await Promise.all([state.load(), all.load()])
  expect([state, all].map(({ cash }) => cash.value?.takenToBank)).toEqual([20_000.5, 20_000.5])
})

test('what he holds in all shops says so beside a shop of which he holds another amount', async () => {
  const { state, app, world } = await accounts()
  // The second shop. His balance is 18,400 beside either shop, but only here is it marked as being
  // of several shops.
  const [, station] = world.get(Shops).all
  const other = new KhateState(app, station!.id)
  await other.load()
  expect([state, other].map(({ cash }) => cash.value)).toMatchObject([
    { balance: 18_400, isOfSeveralShops: false },
    { balance: 18_400, isOfSeveralShops: true },
  ])
})

test('what colleagues tell in the shop’s group renews the cash once no finger is near, and figures that stay old say so', async () => {
  const { state, app, world, order, asked } = await accounts()
  const chats = app.get(ChatGroupsController)
  await chats.refresh({ force: true })
  // Holds the resolvers of the promises that the state waits for before it shows new figures.
  // Calling one plays the moment when no finger is near.
  const rests: (() => void)[] = []
  const stop = state.start(() => new Promise((rest) => rests.push(rest)))
  const [first] = world.get(CashHandovers).all
  const server = world.get(Chats)
  const group = server.groups.find(({ form }) => form.shopId === first!.shopId && form.profile === 'sales')
  // Both steps are needed: the new hand-over is what a load will find, and the message in the
  // shop's sales group is what makes the state load. The id must be new, since the rest is copied
  // from an existing hand-over.
  const handOver = async () => {
    world.get(CashHandovers).all.unshift({ ...first!, id: crypto.randomUUID() })
    server.post(group!, { kind: 'system', body: 'Cash', message_key: 'cash_handed_over', params: {}, metadata: {} })
    await chats.refresh({ force: true })
    await settle()
  }
  const waiting = () => state.cash.value?.waiting?.length
  await handOver()
  // The state already waits for its rest, and the screen still shows the one hand-over from
  // before.
  expect([waiting(), rests.length]).toEqual([1, 1])
  rests.pop()!()
  await settle()
  expect([waiting(), state.cash.fresh?.waiting?.length]).toEqual([2, 2])
  const CASH = '/api/finance/cash'
  // A call that fails once is made again, and what it brings also waits until no finger is near.
  await order('fail', { path: CASH, status: 400, times: 1 })
  await handOver()
  // Empties the log just before the rest ends. The empty list expected below then proves that the
  // retry had been made earlier, and that the rest only lets its result show.
  asked()
  rests.pop()!()
  await settle()
  expect([state.cash.fresh?.waiting?.length, state.cash.value?.isPartial, asked()]).toEqual([3, false, []])
  await order('fail', { path: CASH, status: 400, times: 99 })
  await handOver()
  // A failure is held back like new figures: it shows only after the rest, and the three known
  // hand-overs stay in view.
  expect(state.cash.hasFailed).toBe(false)
  rests.pop()!()
  await settle()
  expect([waiting(), state.cash.hasFailed]).toEqual([3, true])
  // The tab is closed now, so nothing is loaded any more.
  await handOver()
  // Stopped while one rest is still pending. That rest ends afterwards and must no longer lead to
  // a call.
  stop()
  asked()
  rests.pop()!()
  await settle()
  expect(asked()).toEqual([])
})

test('what moves cash without a word in a group renews it, too', async () => {
  const { state, app, world } = await accounts()
  await app.get(ChatGroupsController).refresh({ force: true })
  // Started without a function to wait for, so nothing here has to be released by hand as in the
  // test above.
  const stop = state.start()
  const deposits = world.get(CashDeposits)
  const { id: shopId } = world.get(Shops).all[0]!
  const { id } = deposits.all.find((one) => one.status === 'approved' && one.shopId === shopId)!
  expect(state.cash.value?.deposit?.id).toBe(id)
  // With no approved deposit left, a reload must drop the one on show. `raise` doesn't wait for
  // that load, hence the poll.
  deposits.all = deposits.all.filter(({ status }) => status !== 'approved')
  app.get(CashNews).raise()
  await expect.poll(() => state.cash.value?.deposit).toBeUndefined()

  // Paid on the suppliers' page, which stands above this one.
  const payment = new SupplierPayment(app, world.get(Suppliers).all[0]!.id)
  payment.change({ amount: '400.50' })
  await payment.entry.save()
  // 18,400 - 400.50 = 17,999.50.
  await expect.poll(() => state.cash.value?.balance).toBe(17_999.5)

  // Corrected among all sheets: Today says the new sum at once.
  const before = state.sales!.value!.nakad
  const sheet = world.get(DailySales).all.find((one) => one.shopId === shopId && one.day === '2026-01-14')!
  const { amount } = sheet.lines[0]!
  // With the line's count set to 0, the period's cash sum must fall by exactly that line's amount.
  world.get(DailySales).count(sheet, sheet.lines[0]!, 0)
  app.get(SalesTaazgi).raise()
  await expect.poll(() => state.sales?.value?.nakad).toBe(before - amount)
  stop()

  const ofAll = await accounts('all')
  await ofAll.app.get(ChatGroupsController).refresh({ force: true })
  const leave = ofAll.state.start()
  ofAll.asked()
  ofAll.app.get(CashNews).raise()
  await settle()
  // With all shops in view the same news asks for two things only; there is no ledger or sales
  // call.
  expect(ofAll.asked()).toEqual(['GET balance', 'GET submissions'])
  leave()
})

test('another period, and midnight, load the sales alone; the app remembers the period', async () => {
  const { state, asked, clock, app } = await accounts()
  const stop = state.start()
  asked()
  await state.show({ kind: 'kal' })
  expect(asked()).toEqual([])
  await state.show({ kind: 'aaj' })
  expect(asked()).toEqual(['GET /api/sales/daily-sales'])
  expect(app.get(V2BikriYaad).range).toEqual({ kind: 'aaj' })
  // Kept to compare by identity: passing midnight must put another object in its place, not merely
  // load into this one.
  const before = state.sales
  // A whole day is sure to cross one midnight, whatever hour the test clock starts at.
  await clock.move(24 * 3_600_000)
  await expect.poll(() => state.sales === before).toBe(false)
  expect(state.isOfNow()).toBe(true)
  expect(asked()).toEqual(['GET /api/sales/daily-sales'])
  stop()
})

test('of all shops only his own cash is asked', async () => {
  const { state, asked } = await accounts('all')
  // Signing in is still in the log, so its calls are filtered out.
  expect(asked().filter((call) => !call.includes('/api/auth'))).toEqual(['GET balance', 'GET submissions'])
  expect([state.cash.value?.balance, state.sales, state.isOfNow()]).toEqual([18_400, undefined, true])
})

test('a hand-over of which nobody knows is looked up, not sent again', async () => {
  const { state, order, sent } = await accounts()
  const [handover] = state.cash.value!.waiting!
  expect(state.isForMe(handover!)).toBe(true)
  // Two failures together leave the outcome open: the accept is cut off, and the list of pending
  // hand-overs, where it could be looked up, fails as well.
  await order('fail', { path: '/api/finance/cash/collections', method: 'POST', cut: true })
  await order('fail', { path: '/api/finance/cash/collections/pending', status: 400 })
  // Both are called before either is awaited. The second meets a save already under way and
  // answers undefined instead of sending again.
  const [first, second] = [state.accept(handover!), state.accept(handover!)]
  expect([await first, await second, state.savingOf(handover!)?.locked]).toEqual(['unknown', undefined, true])
  expect(await state.accept(handover!)).toBe('saved')
  // The third accept answered 'saved', yet a single approve call was sent in all: the first one
  // had reached the backend.
  expect(sent.filter((call) => call.endsWith('/approve'))).toHaveLength(1)
  expect(state.savingOf(handover!)).toBeUndefined()
})

test('what is said of a shop’s sale while its accounts stand open loads them anew', async () => {
  const { state, app, order, asked, world } = await accounts()
  const chats = app.get(ChatGroupsController)
  await chats.refresh({ force: true })
  const end = state.start()
  asked()
  // A sheet of the second shop, which this state doesn't show, leaves just one call in the log.
  // The sheet of the first shop below must bring the balance call.
  await order('sheet', { shop_id: world.get(Shops).all[1]!.id })
  await chats.refresh({ force: true })
  expect(asked()).toHaveLength(1)
  await order('sheet', { shop_id: world.get(Shops).all[0]!.id })
  await chats.refresh({ force: true })
  // Each poll empties the log, so the balance call has to be found in the batch that one poll
  // reads.
  await expect.poll(asked).toContain('GET balance')
  end()
})
