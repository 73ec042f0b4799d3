/*
 * Takes sales through makeSummary and SalesSummaryState, mostly from a reading, and checks what
 * ends up in the backend's DailySales. phone() signs a salesman in, makes one reading and hands
 * back ways to open it, to restart the app and to list new sheets. The tests order failures for
 * certain paths, submit, and often open the same or another job on a restarted app. What was sent
 * without an answer has to survive that, so the order of failing, submitting, restarting and
 * opening is what most of these tests are about.
 */
import { expect, test, vi } from 'vitest'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { SaleReadings } from '#backend/smart-sale/SaleReadings.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Refusal } from '#core/async/Action.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { settledReadings } from '#data/sales/smart-sale/enteredReadings.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { readProduct } from '#data/stock/products/Product.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { makeSummary, type Summary } from './makeSummary.ts'
import { SalesSummaryState } from './SalesSummaryState.ts'

/**
 * The reading is made in this name and the app is signed in with it. Tests about somebody else
 * sign in with another number.
 */
const SALESMAN = '9000000006'
const APPLY = '/api/sales/smart-sale/apply'
const yes = async () => true

async function phone() {
  const made = testApp()
  await signIn(made, SALESMAN)
  const { world, app } = made
  const [shop] = world.get(Shops).all
  // Yesterday by the backend's clock, so that the day follows the test's time.
  const day = addDays(businessToday(world.clock.now()), -1) as BookingDay
  const form = new FormData()
  const fields = { shop_id: shop!.id, date: day, category: 'non_beer', size: '750ML', images: 'page' }
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  // The backend is called directly, not over the app's API, so no ordered failure can touch the
  // reading. Its result is shared by all jobs of a test: "job-1" and "job-2" differ in their id,
  // not in their rows.
  const json = world.get(SaleReadings).read(form, world.get(People).known(SALESMAN))
  const result = readSmartSaleResult(new JsonFields(json))
  const sale = { shopId: shop!.id, day, category: 'non_beer', size: '750ML' }
  /** Also after a restart, when the reading is handed over once more. */
  const openJob = async (jobId = 'job-1', on = app) => {
    const summary = await makeSummary(on, { of: 'reading', ...sale, shopName: shop!.name, jobId, result })
    // A job that is in the books has no rows to go through, so there is no state to build for it.
    if (summary === 'booked') return summary
    // Set again with each opening. A test that wants the answer true has to give it after open(),
    // or it is overwritten here.
    answerWritten(on, false)
    const state = new SalesSummaryState(on, summary)
    // Without this wait a test could look at the state before an earlier, unanswered sale has been
    // brought back.
    await state.entry!.ready
    return state
  }
  // This is a cast and no check: where "booked" is a possible outcome, a test has to call openJob
  // itself.
  const open = async (...of: Parameters<typeof openJob>) => (await openJob(...of)) as SalesSummaryState
  // The world may have sheets from the start. sheets() leaves out as many as there were here,
  // which relies on new ones being added at the end.
  const before = world.get(DailySales).all.length
  const sheets = () => world.get(DailySales).all.slice(before)
  return { ...made, restart: made.open, shop: shop!, day, openJob, open, sheets }
}

test('a sale without an answer is locked as it was corrected, and is booked once', async () => {
  const { open, openJob, sheets, order, restart } = await phone()
  const state = await open()
  const [first] = state.items
  // Bottles, leakage and price all change, so the total that comes back after the restart can't be
  // that of the untouched reading.
  state.edit(first!.key, { quantity: first!.quantity + 1, leakage: 2, rate: 801.5 })
  state.write('Late')
  const { total } = state
  // The 504 leaves the phone without a verdict: no sheet exists, yet the state may not claim that,
  // and is unknown.
  await order('fail', { path: APPLY, status: 504 })
  expect(await state.submit(yes)).toBeUndefined()
  expect([state.isUnknown, sheets().length]).toEqual([true, 0])
  // Has to be without effect on a locked sale. The total was taken before this line, and the
  // reopened sale must still come to it.
  state.remove(first!.key)

  const again = await open('job-1', restart())
  expect([again.isUnknown, again.total, again.remark, again.items.length]).toEqual([
    true,
    total,
    'Late',
    state.items.length,
  ])
  // Who is turned away here learns nothing of the first try.
  await order('fail', { path: '/api/sales/daily-sales', status: 403 })
  // This try uses up the ordered 403 and leaves the sale unknown. The next one gets through and
  // books it.
  await again.submit(yes)
  expect(again.isUnknown).toBe(true)
  expect(await again.submit(yes)).toBe(true)
  // An array of one also demands that there is exactly one sheet, in spite of three submits.
  expect(sheets()).toMatchObject([{ amount: total, notes: 'Late', pages: [{ url: expect.any(String) }] }])
  // The app may die before the job is forgotten.
  expect(await openJob('job-1', restart())).toBe('booked')
  // Being booked hangs on the job and not on the rows: the same result under another id opens as a
  // new sale.
  expect(await openJob('job-2', restart())).toBeInstanceOf(SalesSummaryState)
})

test('what is on its way is settled before another reading of the same day', async () => {
  const { open, sheets, order, restart, ...made } = await phone()
  const state = await open()
  // Makes the sent sale one row shorter than the reading, so that the number of rows tells which
  // of the two is shown.
  state.remove(state.items[0]!.key)
  await order('fail', { path: APPLY, status: 504 })
  await state.submit(yes)
  const other = await open('job-2', restart())
  // Job 2 was opened, but the rows are those of job 1, which has to be settled first.
  expect([other.isUnknown, other.items.length]).toEqual([true, state.items.length])
  // Submitting settles the earlier sale, not the opened one. Hence undefined instead of true, and
  // the state goes on unlocked.
  expect(await other.submit(yes)).toBeUndefined()
  expect(other).toMatchObject({ hasEarlierSale: true, isLocked: false })
  // Else it would be offered again.
  expect((await settledReadings(made.app)).join(' ')).toBe('job-1')
  // One row more than was sent is the full reading of job 2. The one sheet is that of job 1.
  expect([other.items.length, sheets().length]).toEqual([state.items.length + 1, 1])
})

test('who calls what is on its way the same as a colleague’s sale comes to the rows of his own reading', async () => {
  const { open, sheets, order, restart, clock, world, shop, day } = await phone()
  const state = await open()
  state.remove(state.items[0]!.key)
  await order('fail', { path: APPLY, status: 504 })
  await state.submit(yes)
  // A second phone on the same world and clock: the colleague's sheet lands in the same books.
  const his = testApp({}, { clock, world })
  await signIn(his, '9000000007')
  const list = new ProductProvider(his.app)
  await list.loadProducts({ shopId: shop.id, limit: 4000 })
  const typed = new DailySalesProvider(his.app, { shopId: shop.id, day })
  // The colleague types the very quantities that are still without an answer, so his sheet could
  // be taken for that sale.
  typed.setItems(new Map(state.items.map(({ productId, quantity }) => [productId, quantity])), list.products)
  expect([await typed.submit(), sheets().length]).toEqual(['saved', 1])
  const app = restart()
  const other = await open('job-2', app)
  // Has to follow open(), which sets the answer to false.
  answerWritten(app, true)
  expect(await other.submit(yes)).toBeUndefined()
  expect(other).toMatchObject({ hasEarlierSale: true, isLocked: false, isOfOtherReading: false })
  // The one sheet is the colleague's. Nothing was booked for job 1, and the rows of job 2 are
  // complete again.
  expect([other.items.length, sheets().length]).toEqual([state.items.length + 1, 1])
})

test('who throws away what didn’t arrive isn’t offered its reading again, and goes on with the one he has opened', async () => {
  const { open, sheets, order, restart, app } = await phone()
  const state = await open()
  state.write('First')
  await order('fail', { path: APPLY, status: 504 })
  await state.submit(yes)
  const other = await open('job-2', restart())
  // What is dropped here is the sale of job 1, though job 2 was opened. The state then starts
  // afresh with its own reading: no remark, no edits, no lock.
  await other.entry!.drop()
  expect([other.isThrownAway, other.remark, other.isLocked, other.hasEdits]).toEqual([false, '', false, false])
  expect(await settledReadings(app)).toEqual(['job-1'])
  await order('fail', { path: APPLY, status: 504 })
  await other.submit(yes)
  // This time the sale on its way is that of job 2 itself, so nothing is left to go on with and
  // the state counts as thrown away.
  await other.entry!.drop()
  expect([other.isThrownAway, sheets(), await settledReadings(app)]).toEqual([true, [], ['job-1', 'job-2']])
})

test('a typed sale that never arrived isn’t taken for one from photos that did', async () => {
  const { open, sheets, order, restart, clock, shop, day, app } = await phone()
  const state = await open()
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: shop.id, limit: 4000 })
  const typed = new DailySalesProvider(app, { shopId: shop.id, day })
  // One bottle more in each row keeps the typed sale distinct from the one that was read.
  typed.setItems(new Map(state.items.map(({ productId, quantity }) => [productId, quantity + 1])), list.products)
  // Named by its method, so that looking up the day's sales on the same path still works.
  const isUnheard = { path: '/api/sales/daily-sales', method: 'POST', status: 504 }
  await order('fail', isUnheard)
  // Kept and not awaited yet: the result is collected after the clock has been moved on by a
  // minute.
  const sending = typed.submit()
  await settle()
  await clock.move(60_000)
  expect([await sending, sheets().length]).toEqual(['unknown', 0])
  await order('fail', { path: APPLY, cut: true })
  // The photos' sale is booked although a typed one of the same day is still unknown, and it
  // doesn't settle that one.
  expect([await state.submit(yes), sheets().length]).toEqual([true, 1])

  const later = new DailySalesProvider(restart(), { shopId: shop.id, day })
  // The draft still carries its mark of having been sent after the restart. Submitting it then
  // adds a second sheet, as the first belongs to the photos.
  expect((await later.restoreDraft())?.sent).toBeDefined()
  expect(await later.submit()).toBe('saved')
  expect(sheets()).toHaveLength(2)
})

test('a refusal unlocks the rows, and marks those that it is about', async () => {
  const { open, sheets, order } = await phone()
  const state = await open()
  const [first, second] = state.items
  // Nothing sold but one broken: such a row is still sent, because bottles and leakage are counted
  // together.
  state.edit(first!.key, { quantity: 0, leakage: 1, rate: undefined })
  await order('fail', { path: APPLY, status: 403, body: { error: 'Not your shop' } })
  expect(await state.submit(yes)).toEqual(new Refusal('Not your shop'))
  // Positions start at 1 and count the rows that were sent, so position 2 is sent[1] below.
  const rejected_rows = [{ position: 2, unconfirmed_warnings: ['Sale qty unclear'] }]
  await order('fail', { path: APPLY, status: 422, body: { error: 'Confirm', rejected_rows } })
  expect(((await state.submit(yes)) as Refusal).why).toMatch(/^1 row/)
  // Rows with neither sold nor broken bottles aren't sent. Counting in state.items instead could
  // put the mark on the wrong row.
  const sent = state.items.filter(({ quantity, leakage }) => quantity + leakage > 0)
  expect([...state.refused]).toEqual([[sent[1]!.key, 'Sale qty unclear']])
  expect(second).toBeDefined()
  state.remove(sent[1]!.key)
  // The mark goes with its row, so it can't stand in the way of the next submit.
  expect(state.refused.size).toBe(0)
  expect(await state.submit(yes)).toBe(true)
  expect(sheets()).toHaveLength(1)
})

test('rows that the server has taken and not booked can be corrected', async () => {
  const { open, sheets, order } = await phone()
  const state = await open()
  // The status is 200, but the body says "error". That is a clear no and not an unknown outcome,
  // so the rows must open again.
  await order('fail', { path: APPLY, status: 200, body: { status: 'error', message: 'Look at row 2' } })
  expect(await state.submit(yes)).toEqual(new Refusal('Look at row 2'))
  expect(state.isLocked).toBe(false)
  state.remove(state.items[1]!.key)
  expect(await state.submit(yes)).toBe(true)
  expect(sheets()).toHaveLength(1)
})

test('without a network nothing is sent and nothing locked; nobody else finds the sale', async () => {
  const { open, sheets, order, ...made } = await phone()
  const state = await open()
  // This path is asked before the sale is sent. With it cut, submit ends in a refusal and nothing
  // has been locked yet.
  await order('fail', { path: '/api/sales/daily-sales', cut: true, times: 5 })
  expect(await state.submit(yes)).toBeInstanceOf(Refusal)
  expect([state.isLocked, sheets().length]).toEqual([false, 0])
  // Zero times takes the order back, so that the next submit gets as far as sending.
  await order('fail', { path: '/api/sales/daily-sales', cut: true, times: 0 })
  await order('fail', { path: APPLY, status: 504 })
  // Tries again until a submit has reached the ordered 504, as an attempt may still end before
  // that.
  await vi.waitFor(async () => {
    await state.submit(yes)
    expect(state.isUnknown).toBe(true)
  })
  // The same app with somebody else signed in: the unanswered sale belongs to the one who sent it,
  // and the next user finds the job unlocked.
  await made.app.session.clearSession()
  await signIn(made, '9000000007')
  expect((await open('job-1', made.app)).isLocked).toBe(false)
})

test('more than there is, and open warnings, hold a sale up', async () => {
  const { open, app } = await phone()
  const state = await open()
  const { summary } = state
  const issue = { severity: 'warn', serial: 0, message: 'Odd', autoFixed: false, size: '' }
  // An open warning, one the server has corrected itself, and a corrected one that is severe. The
  // user is asked about the first and the third.
  const issues = [issue, { ...issue, autoFixed: true }, { ...issue, severity: 'high', autoFixed: true }]
  const validation = { ...summary.read!.validation!, issues }
  const warned = new SalesSummaryState(app, { ...summary, read: { ...summary.read!, validation } } as Summary)
  const ask = vi.fn(async () => false)
  const [row] = warned.items
  // One bottle more than there is. The refusal has to come before the question, so that nobody
  // confirms a sale that can't be sent.
  warned.edit(row!.key, { quantity: row!.openingStock + 1, leakage: 0, rate: undefined })
  expect(await warned.submit(ask)).toBeInstanceOf(Refusal)
  expect(ask).not.toHaveBeenCalled()
  warned.sellAll(row!.key)
  expect(warned.items[0]).toMatchObject({ quantity: row!.openingStock, closingStock: 0 })
  // A stock of -3 has nothing to sell: sellAll has to stop at 0 and not book minus three bottles.
  const below = new SalesSummaryState(app, { ...summary, read: undefined, items: [{ ...row!, openingStock: -3 }] })
  below.sellAll(row!.key)
  expect([below.quantity, below.total]).toEqual([0, 0])
  // Answering no is not a refusal: submit gives undefined, and the same state can be submitted
  // again.
  expect(await warned.submit(ask)).toBeUndefined()
  expect(ask).toHaveBeenCalledWith([issues[0], issues[2]])
  expect(await warned.submit(yes)).toBe(true)
})

test('a stored sale keeps its new order, and says that nothing else is kept', async () => {
  const { app, clock, world, shop, sent } = await phone()
  // Another day than the one of phone(), with sales already in its books. The test needs three
  // rows at least.
  const day = addDays(businessToday(world.clock.now()), -9) as BookingDay
  const show = async () => {
    const { records } = (await salesOfDay(app.get(ApiClient), shop.id, day))!
    const summary = await makeSummary(app, { of: 'books', kind: 'English', range: '750ml (Full)', records })
    return new SalesSummaryState(app, summary as Summary)
  }
  const state = await show()
  const names = state.items.map(({ brandName }) => brandName)
  expect(names.length).toBeGreaterThan(2)
  expect(state.oversold).toEqual([])
  // With rows A, B, C the moves give B C A, then C B A, then B C A. That is names[1], names[2],
  // names[0] below.
  state.move(0, 2)
  state.move(0, 1)
  state.move(1, 0)
  // The order is stored by itself and so doesn't count as unsaved. A changed figure does.
  expect(state.isUnsaved).toBe(false)
  await clock.move(600)
  // Three moves in quick succession have to end in one call, made after a pause.
  await vi.waitFor(() => expect(sent.filter((call) => call.endsWith('/reorder'))).toHaveLength(1))
  state.use(state.items[0]!.key, 'sold', 1)
  expect(state.isUnsaved).toBe(true)
  const again = await show()
  expect(again.items.map(({ brandName }) => brandName)).toEqual([names[1], names[2], names[0]])
  // The order was kept but the figure wasn't: a stored sale's rows are read from the books again.
  expect(again.items[0]!.quantity).not.toBe(1)
})

test('a bottle that was forgotten in a typed sale has the shop’s own price, as if it had been typed', async () => {
  const { app } = await phone()
  const [created_at, updated_at] = ['2026-01-01T00:00:00Z', '2026-01-01T00:00:00Z']
  // The two prices differ so that the test can tell them apart: 2 bottles at the selling price of
  // 180 make 360, at the mrp they would make 400.
  const bottle = { id: 'p', name: 'Old Fort', mrp: 200, selling_price: 180, created_at, updated_at }
  const about = { typed: [], goods: new ProductProvider(app), category: 'English', range: undefined, notes: '' }
  const unsold = [readProduct(new JsonFields(bottle))]
  const summary = (await makeSummary(app, { of: 'typing', ...about, unsold, stockOf: () => 5 })) as Summary
  const state = new SalesSummaryState(app, summary)
  state.add('p', 2)
  expect(summary.confirm!(state.items)).toMatchObject([{ unitPrice: 180, totalAmount: 360 }])
})

test('a row without a product is named before a new sheet is refused for it', async () => {
  const { open, app } = await phone()
  const { summary, items } = await open()
  const nameless = { ...items[0]!, productId: '', brandName: 'Old Frt' }
  // A typed sale that insists on products. The row lacks one, and the refusal has to give the name
  // as it was read.
  const typed = { ...summary, read: undefined, items: [nameless], confirm: () => [], needsProducts: true }
  const state = new SalesSummaryState(app, typed as unknown as Summary)
  expect(await state.submit(yes)).toEqual(new Refusal('Old Frt: Tap to pick brand'))
  state.pick(nameless.key, { ...items[0]!, price: 0 })
  expect(await state.submit(yes)).toBe(true)
})

test('a row that becomes a product of which the shop has none sells more than there is', async () => {
  const { open, world, shop } = await phone()
  const state = await open()
  const [row] = state.items
  // A product with an empty shelf. The row keeps its bottles when it becomes this product, while
  // its opening stock turns to 0.
  const none = world
    .get(Shelves)
    .of(shop.id)
    .find(({ bottles }) => bottles === 0)!.product
  state.pick(row!.key, { productId: none.id, brandName: none.name, price: 470 })
  expect(state.oversold).toMatchObject([{ productId: none.id, openingStock: 0 }])
})

test('rows that were left out count down as their products are added', async () => {
  const { open } = await phone()
  const state = await open()
  expect(state.missed).toBe(1)
  // The reading left one row out. Adding its product brings the count from 1 to 0, and counts as
  // an edit.
  state.add(state.addable[0]!.productId, 2)
  expect([state.missed, state.hasEdits]).toEqual([0, true])
})

test('a row without a price is asked about before it is booked', async () => {
  const { app, open, order, sheets } = await phone()
  const { summary } = await open()
  const [item, ...others] = summary.items
  // The first row is moved out of the sale and offered as a candidate with a rate of 0, so it
  // takes part once it has been added.
  const candidates = [{ ...item!, rate: 0 }]
  const read = { ...summary.read!, validation: undefined }
  const state = new SalesSummaryState(app, { ...summary, items: others, candidates, read })
  const ask = vi.fn(async () => false)
  await order('fail', { path: APPLY, status: 403, body: {} })
  // A refusal shows that this submit got to the server without a question. Had it asked, the no
  // would have given undefined.
  expect(await state.submit(ask)).toBeInstanceOf(Refusal)
  state.add(item!.productId, 1)
  expect([await state.submit(ask), sheets()]).toEqual([undefined, []])
  expect(ask).toHaveBeenCalledWith([expect.objectContaining({ message: expect.stringMatching('no price') })])
})

test('two rows of one product share its shelf', async () => {
  const { open } = await phone()
  const state = await open()
  const [one, other] = state.items
  state.pick(other!.key, { ...one!, price: one!.rate })
  // With N on the shelf, N - 2 and 3 make N + 1. One bottle too many marks both rows, as neither
  // is more to blame.
  state.edit(one!.key, { quantity: one!.openingStock - 2, leakage: 0, rate: undefined })
  state.edit(other!.key, { quantity: 3, leakage: 0, rate: undefined })
  expect(state.oversold).toHaveLength(2)
  // Takes what the other row leaves: N - (N - 2) = 2.
  state.sellAll(other!.key)
  expect([state.oversold, state.items[1]!.quantity]).toEqual([[], 2])
  // Nobody sells a broken bottle, and the approval would be refused.
  state.edit(other!.key, { quantity: 2, leakage: 1, rate: undefined })
  expect(state.oversold).toHaveLength(2)
  // The broken bottle comes off the shelf too: of the 2 that are left 1 is broken, so 1 can be
  // sold.
  state.sellAll(other!.key)
  expect([state.oversold, state.items[1]!.quantity]).toEqual([[], 1])
})

test.each([
  ['its page is photographed anew', 'job-2'],
  ['the same photo is read', 'job-1'],
])('a sheet that was sent back is booked again when %s', async (_how, jobId) => {
  const { open, openJob, sheets, world } = await phone()
  expect(await (await open()).submit(yes)).toBe(true)
  expect(await openJob()).toBe('booked')
  // Stands for the sheet being sent back. From here on the job no longer counts as booked,
  // whichever id it is opened with.
  world.get(DailySales).replace(sheets()[0]!, { status: 'rejected' })
  expect(await (await open(jobId)).submit(yes)).toBe(true)
  expect(sheets().map(({ status }) => status)).toEqual(['rejected', 'pending'])
  expect(await openJob(jobId)).toBe('booked')
})

test('a sale isn’t told as saved while nobody can tell whether its sheet was sent back', async () => {
  const { open, openJob, sheets, world, order } = await phone()
  await (await open()).submit(yes)
  const [sheet] = sheets()
  world.get(DailySales).replace(sheet!, { status: 'rejected' })
  const path = `/api/sales/daily-sales/${sheet!.id}`
  // Looking at this one sheet fails up to nine times, so its status can't be learned. The job then
  // opens as a state and isn't reported as booked.
  await order('fail', { path, status: 500, times: 9 })
  const again = await openJob()
  await order('fail', { path, times: 0 })
  expect(again).toBeInstanceOf(SalesSummaryState)
  expect(await (again as SalesSummaryState).submit(yes)).toBe(true)
  expect(sheets().map(({ status }) => status)).toEqual(['rejected', 'pending'])
})

test('the same bottles are booked for the morning and for the evening, and nothing counts as booked that isn’t new', async () => {
  const { open, sheets, order } = await phone()
  await (await open()).submit(yes)
  // The answer claims success but names the sheet of the morning. A known id proves no new
  // booking, so submit has to refuse it.
  const body = { status: 'success', sale_record_id: sheets()[0]!.id }
  await order('fail', { path: APPLY, status: 200, body })
  const evening = await open('job-2')
  expect(await evening.submit(yes)).toBeInstanceOf(Refusal)
  expect([await evening.submit(yes), sheets().length]).toEqual([true, 2])
})

// With 0 the list of products loads. With 9 it is cut off, and the stock has to be right all the
// same.
test.each([0, 9])(
  'bottles that came after the reading can be sold, with or without a list of products',
  async (times) => {
    const { open, world, shop, order } = await phone()
    const [row] = (await open()).items
    // The reading was made in phone(), before these 24 bottles came, so its own opening stock is
    // too low by 24.
    world.get(Shelves).move(shop.id, row!.productId, 24)
    await order('fail', { path: '/api/inventory/products', cut: true, times })
    const state = await open()
    expect(state.items[0]!.openingStock).toBe(row!.openingStock + 24)
  },
)
