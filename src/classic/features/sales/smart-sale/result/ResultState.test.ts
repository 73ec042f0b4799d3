/*
 * Plays whole reviews of a photographed sale against a test app and its server, from the rows that
 * were read to the sheet in the books. `review` puts the rows into the sale's draft and opens a
 * state on it; opening again on the same phone shares the stored draft, so a test can see what a
 * restart or a second window finds. Edits and payment go into the state, `submit` sends them, and
 * orders to the test server make single calls fail or wait. The outcome is read from the saving
 * state together with the sheets.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { DailySales, productOf } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { addedItem } from '#data/sales/smart-sale/AddedItem.ts'
import { SaleWorks } from '#data/sales/smart-sale/SaleWorks.ts'
import { SmartSaleDraftService } from '#data/sales/smart-sale/SmartSaleDraftService.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { CONFIRM, ITEMS, PAYMENT, ResultState } from './ResultState.ts'

const FINALIZE = '/api/sales/smart-sale/finalize'
/**
 * They come to 2 × 100 + 1 × 300 = 500, the total that the balances and amounts below start from.
 */
const ROWS = [
  { quantity: 2, image_rate: 100, opening_stock: 9, brand_name: 'Old Fort', product_id: 'fort' },
  { quantity: 1, image_rate: 300, opening_stock: 9, brand_name: 'Coral Bay', product_id: 'coral' },
]
const goods = { id: 'p9', name: 'Night Heron', size: '750ml', sellingPrice: 92.5, currentStock: 40 }

/** The review of two rows. `reopen` is the phone after a restart. */
async function review(rows: readonly JsonObject[] = ROWS) {
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  await signIn(phone, '9000000006')
  const { world, clock } = phone
  const [shop] = world.get(Shops).all
  const place = {
    shop: shop!,
    day: addDays(businessToday(clock.now()), -1) as BookingDay,
    category: 'non_beer' as const,
  }
  const result = readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: rows }))
  const openOn = async (app: typeof phone.app) => {
    // Unless a test says otherwise, a page that seems to be written before is taken for a new one.
    answerWritten(app, false)
    const work = await app.get(SaleWorks).open(place)
    // A reopened draft brings its own result, with the edits that belong to it. One without rows,
    // as after a booking, is filled afresh.
    if (!work.result) work.take(result)
    const state = new ResultState(app, work, work.result!)
    onTestFinished(state.start())
    return { state, work, app }
  }
  const reopen = () => openOn(phone.open())
  const questions = {
    warn: vi.fn(async () => {}),
    confirm: vi.fn(async () => true),
  }
  const sheets = () => world.get(DailySales).all.filter(({ notes }) => notes === 'Mine')
  const opened = await openOn(phone.app)
  opened.state.pay({ notes: 'Mine' })
  return { ...phone, ...opened, connectivity, reopen, questions, sheets, place }
}

test('a sale goes through its steps only when it is paid, and is paid again when it has changed', async () => {
  const { state, questions, sheets, app, work } = await review()
  expect(state.next()).toBeUndefined()
  expect(state.next()).toBe('Payment does not match total. Balance: ₹500')
  state.fillCash()
  // Cash of 500 and an expense of 150 stand against a total of 500, so the balance is -150.
  state.typeExpense({ name: ' Godam Charges ', amount: '150' })
  // Typed and not added, it goes along.
  expect([state.next(), state.balance]).toEqual(['Payment does not match total. Balance: ₹-150', -150])
  expect(state.payment.expenses).toEqual([{ header_id: 'godam_charges', header_name: 'Godam Charges', amount: 150 }])
  state.fillCash()
  expect([state.next(), state.step]).toEqual([undefined, CONFIRM])

  // Adding 2 × 92.5 = 185 after the payment was settled leaves that much open, so submit sends
  // nothing and goes back to the payment.
  state.edits.add(addedItem(goods, 2, 'non_beer'))
  expect(await state.submit(questions)).toBe('Payment does not match total. Balance: ₹185')
  expect(state.step).toBe(PAYMENT)
  state.fillCash()
  const before = app.get(SalesTaazgi).revision
  expect(await state.submit(questions)).toBeUndefined()
  expect([state.entry.saving.state, work.hasEnded, app.get(SalesTaazgi).revision]).toEqual(['saved', true, before + 1])
  expect(sheets()).toMatchObject([{ amount: 685, paid: { cash: 685 } }])
  expect(questions.confirm).not.toHaveBeenCalled()
})

test('whoever goes back to put a row right stands before that row', async () => {
  // The second row has no product. Answering no to the question leads from the last step back to
  // the rows, with `toFix` at that row's index, 1.
  const { state, questions } = await review([ROWS[0]!, { ...ROWS[1], product_id: undefined }])
  state.fillCash()
  while (state.step < CONFIRM) state.next()
  questions.confirm.mockResolvedValueOnce(false)
  await state.submit(questions)
  expect([state.step, state.toFix]).toEqual([ITEMS, 1])
})

/** Its rows are of goods that nobody else has sold that day. */
async function reviewOfOthers() {
  const made = await review()
  const { world, place, questions } = made
  // Products that were sold that day, in whichever shop, are left out, so a sale that is found as
  // already there is the test's own.
  const soldThen = world
    .get(DailySales)
    .all.flatMap(({ day, lines }) => (day === place.day ? lines.map(productOf) : []))
  const goods = world
    .get(Shelves)
    .of(place.shop.id)
    .flatMap(({ product }) => (soldThen.includes(product.id) ? [] : product))
    .slice(0, 2)
  // Both rows become goods at 100 each, so with the quantities 2 and 1 the sale comes to 300. The
  // cash is filled after the rows, as it follows from them.
  const sell = (on: ResultState) => {
    for (const [at, { id, name }] of goods.entries())
      on.edits.pick(at, { productId: id, brandName: name, price: 100, stock: 99 })
    on.fillCash()
    return on.submit(questions)
  }
  return { ...made, sell }
}

test('of a sale that is there in part its rest is booked', async () => {
  const { state, sell, reopen, sheets, questions } = await reviewOfOthers()
  await sell(state)
  const { state: whole, app } = await reopen()
  whole.pay({ notes: 'Mine' })
  whole.edits.setQuantity(0, 3)
  const added = { id: 'other', name: 'Old Fort', size: '750ML', sellingPrice: 50, currentStock: 9 }
  whole.edits.add(addedItem(added, 2, 'non_beer'))
  answerWritten(app, true)
  // Of 3 and 1 bottles at 100, 2 and 1 are booked, which leaves 1 × 100; the added 2 × 50 make it
  // 200. The sale isn't sent but stands at the payment again with this rest.
  await sell(whole)
  expect([whole.step, whole.total, whole.payment.cash, whole.isLocked]).toEqual([PAYMENT, 200, 200, false])
  answerWritten(app, false)
  // Without the added bottles 100 is left, and that is booked as a second sheet.
  whole.edits.recountAdded(whole.edits.added[0]!.client_row_id, 0)
  whole.fillCash()
  await whole.submit(questions)
  expect(sheets().map(({ amount }) => amount)).toEqual([300, 100])
})

test('a page that was photographed before is named, and booked again only when the user says so', async () => {
  const { app, state, sell, sheets, place, reopen, connectivity } = await reviewOfOthers()
  let asked = answerWritten(app, true)
  await sell(state)
  expect([state.entry.saving.state, asked.length]).toEqual(['saved', 0])

  const { state: again, app: later, work } = await reopen()
  again.pay({ notes: 'Mine' })
  asked = answerWritten(later, true)
  // The same rows again: he says that it is the same page, so nothing more is booked and this sale
  // ends.
  expect([await sell(again), again.isLocked, sheets().length]).toEqual([undefined, false, 1])
  expect([asked[0]?.there[0]?.amount, work.hasEnded]).toEqual([300, true])

  // It waits among the saved drafts, and the day's next sale is another one.
  expect(await later.get(SaleWorks).open(place)).toMatchObject({ result: undefined })
  const [aside] = await later.get(SmartSaleDraftService).getUserSmartSaleDrafts()
  const found = await later.get(SaleWorks).resume(aside!)
  const last = new ResultState(later, found, found.result!)
  answerWritten(later, false)
  // A try without a connection must not use up the sale: it goes out on the next one, and then its
  // draft is gone.
  connectivity.become('none')
  expect(await sell(last)).toMatch(/connect/)
  connectivity.become('wifi')
  expect([await sell(last), sheets().length]).toEqual([undefined, 2])
  expect(await later.get(SmartSaleDraftService).getUserSmartSaleDrafts()).toEqual([])
})

test('a stock list that doesn’t come holds a sale up for some seconds, and one of just now isn’t asked for again', async () => {
  const quick = await review()
  quick.state.fillCash()
  await settle()
  const asked = vi.spyOn(quick.app.get(ProductService), 'getStock')
  await quick.state.submit(quick.questions)
  expect([quick.state.entry.saving.state, asked.mock.calls]).toEqual(['saved', []])

  const { state, questions, order, clock } = await review()
  state.fillCash()
  // After 61 seconds the list no longer counts as fresh, and the new one is held back for 90.
  await clock.move(61_000)
  await order('delay', { path: '/api/inventory/stock', ms: 90_000 })
  const sent = state.submit(questions)
  // 'waits' wins the race only while `sent` is still open, which shows that submit is waiting for
  // the list.
  expect([state.isSubmitting, await Promise.race([sent, settle().then(() => 'waits')])]).toEqual([true, 'waits'])
  // Six seconds are enough for submit to go on without the list, long before its 90 are over.
  await clock.move(6000)
  await sent
  expect([state.isSubmitting, state.entry.saving.state]).toEqual([false, 'saved'])
})

test.each([
  ['', '5', 'Please enter expense header and amount'],
  ['Tea', 'abc', 'Please enter a valid amount'],
  ['Tea', '-5', 'Please enter a valid amount'],
  ['Tea', '0', 'Please enter a valid amount'],
])('an expense "%s" of "%s" isn’t taken', async (name, amount, said) => {
  const { state } = await review()
  state.typeExpense({ name, amount })
  expect(state.addExpense()).toBe(said)
  expect(state.payment.expenses).toEqual([])
})

test('without an answer the same sale goes out again, or corrected, and is booked once', async () => {
  const { state, questions, sheets, order, work, world } = await review()
  state.fillCash()
  // A 504 leaves open whether the sale was booked, so the state is locked: a changed sale could
  // become a second one.
  await order('fail', { path: FINALIZE, status: 504 })
  await state.submit(questions)
  expect([state.entry.saving.state, state.isLocked, work.hasEnded]).toEqual(['unknown', true, false])
  // Says nothing about the first try.
  await order('fail', { path: FINALIZE, status: 403, body: {} })
  // Looking the sale up must fail too, or the state would learn from the books what became of the
  // first try.
  await order('fail', { path: '/api/sales/daily-sales', method: 'GET', status: 403, times: 9 })
  await state.submit(questions)
  expect(state.entry.saving.state).toBe('unknown')
  world.switches.clear()
  await state.entry.correct()
  state.edits.setQuantity(0, 1)
  state.fillCash()
  await order('fail', { path: FINALIZE, cut: true })
  await state.submit(questions)
  expect([state.entry.saving.state, work.hasEnded]).toEqual(['saved', true])
  expect(sheets()).toMatchObject([{ amount: 400 }])
})

test('who corrects nothing but an expense reads it as it was first, where that has arrived meanwhile', async () => {
  const { state, questions, sheets, order, clock } = await review()
  state.typeExpense({ name: 'Tea', amount: '40' })
  state.addExpense()
  state.fillCash()
  // Holds both tries back for 400 seconds, longer than the 300 for which `send` follows them.
  await order('delay', { path: FINALIZE, method: 'POST', before: true, ms: 400_000, times: 2 })
  const send = async () => {
    const sending = state.submit(questions)
    // Thirty steps of 10 seconds, with a pause for pending work before each, so that timers
    // started in one step can run out in a later one.
    for (let at = 0; at < 30; at++) await settle().then(() => clock.move(10_000))
    await sending
  }
  await send()
  await state.entry.correct()
  state.removeExpense(0)
  state.fillCash()
  await send()
  // By now both held calls have got through: the first with the expense, the second without it.
  // Just one may be booked, and it is the first, so its expense of 40 comes back.
  await clock.move(400_000)
  await settle()
  await state.submit(questions)
  expect([state.entry.known, state.payment.expenses, sheets().length]).toMatchObject([
    'cameAsFirst',
    [{ amount: 40 }],
    1,
  ])
  await state.submit(questions)
  expect(state.entry.saving.state).toBe('saved')
})

test('a picked product is learned under the page’s own word for it, and says so for a moment', async () => {
  const { state, clock } = await review([{ ...ROWS[0], ocr_text: 'Old Frt' }, { quantity: 1 }])
  const match = { productId: 'p2', brandName: 'Old Fort', price: 470, confidence: 1 }
  expect([state.pickAlternative(0, match), state.pickAlternative(1, match)]).toEqual([true, false])
  expect([...state.aliasNotes]).toEqual([[0, '✓ Saving as alias: Old Frt → Old Fort']])
  await clock.move(4000)
  expect(state.aliasNotes.size).toBe(0)
  expect(state.total).toBe(1410)
})

test('a suggested product is sold no further than its own stock', async () => {
  const { state, questions, world, place, work, reopen } = await review()
  const { product, bottles } = world.get(Shelves).of(place.shop.id)[0]!
  state.pickAlternative(0, { productId: product.id, brandName: product.name, price: 100, confidence: 1 })
  // One more than the shelf holds. The pick was made without a stock figure, so the cap has to
  // come from the stock list.
  state.edits.setQuantity(0, bottles + 1)
  state.fillCash()
  questions.confirm.mockResolvedValueOnce(false)
  await state.submit(questions)
  const exceeding = [expect.objectContaining({ cap: bottles })]
  expect(questions.confirm).toHaveBeenCalledWith(expect.objectContaining({ exceeding }), 2)
  await work.flush()
  const again = (await reopen()).state
  await vi.waitFor(() => expect(again.rowOf(0).dbStock).toBe(bottles))
})

test('a restart after a lost answer finds the sale locked, days later too, and one tap ends it', async () => {
  const { state, questions, sheets, order, clock, reopen } = await review()
  state.fillCash()
  await order('fail', { path: FINALIZE, status: 504 })
  await state.submit(questions)
  await clock.move(3 * 86_400_000)
  const again = await reopen()
  expect([again.state.entry.saving.state, again.state.step]).toEqual(['unknown', CONFIRM])
  await again.state.askDoubts(() => Promise.reject(new Error('A locked sale asks nothing')))
  await again.state.submit(questions)
  expect([again.state.entry.saving.state, sheets().length]).toEqual(['saved', 1])
  // After the booking nothing of the old try may be left, or the next sale would open locked.
  expect((await reopen()).work.review.snapshot?.entry).toBeUndefined()
})

test('what never left the phone, or was refused, can be changed', async () => {
  const { state, questions, order, sheets, connectivity, reopen } = await review()
  state.fillCash()
  connectivity.become('none')
  expect(await state.submit(questions)).toBeTruthy()
  expect(state.isLocked).toBe(false)
  connectivity.become('wifi')
  // Here 403 answers the first try, so it does say that nothing was booked, and the sale stays
  // open. After a try without an answer it wouldn't.
  await order('fail', { path: FINALIZE, status: 403, body: {} })
  expect(await state.submit(questions)).toMatch(/permission/)
  expect(state.isLocked).toBe(false)
  expect((await reopen()).state.isLocked).toBe(false)
  state.edits.setQuantity(0, 1)
  state.fillCash()
  await state.submit(questions)
  expect(sheets()).toMatchObject([{ amount: 400 }])
})

test('a restart brings back all that was changed', async () => {
  const { state, work, reopen } = await review()
  state.edits.setQuantity(0, 5)
  state.edits.setPrice(1, 92.5)
  state.edits.setLeakage(0, 2)
  state.edits.pick(1, { productId: 'p2', brandName: 'Temple Bell', price: 470 })
  state.edits.add(addedItem(goods, 2, 'non_beer'))
  state.pay({ cash: 8000.4 })
  state.next()
  // JSON can't hold NaN; whatever the payment shows for it must still be the same after the
  // restart.
  state.pay({ upi: Number.NaN })
  await work.flush()
  const again = (await reopen()).state
  expect(again.edits.toSnapshot()).toEqual(state.edits.toSnapshot())
  expect([again.payment, again.step, again.total]).toEqual([state.payment, PAYMENT, state.total])
})

test('a warning that only the booking brings up is confirmed on its row', async () => {
  // Row 0 has no bottles, so Coral Bay is the one row that is sold but still has index 1 on the
  // page, which the confirmation below uses.
  const { state, questions, order, sheets } = await review([{ ...ROWS[0], quantity: 0 }, ROWS[1]!])
  state.fillCash()
  const rejected = { position: 1, product_name: 'Coral Bay', unconfirmed_warnings: ['⚠️ Counted anew today'] }
  await order('fail', { path: FINALIZE, status: 422, body: { error: 'No', rejected_rows: [rejected] } })
  expect(await state.submit(questions)).toBeUndefined()
  expect(questions.warn).toHaveBeenLastCalledWith([expect.objectContaining({ name: 'Coral Bay' })])

  // Sent again without a confirmation, it is stopped by the same warning. The sign in front is
  // gone from the text, and the toggle has to use the text without it.
  await state.submit(questions)
  expect(questions.warn).toHaveBeenLastCalledWith([{ name: 'Coral Bay', warnings: ['Counted anew today'] }])
  expect(sheets()).toEqual([])
  state.edits.toggleWarning(state.edits.rowIds.get(1)!, 'Counted anew today')
  await state.submit(questions)
  expect([state.entry.saving.state, sheets().length]).toEqual(['saved', 1])
})

test('five doubts are asked, and none after one is dismissed', async () => {
  const doubt = { field: 'sale', rule: 'math', suggested: 7 }
  // Of its four doubts each row leaves three to ask, as the first was fixed already. That makes
  // nine, of which five are asked at most.
  const rows = [0, 1, 2].map(() => ({ ...ROWS[0], cell_doubts: [{ ...doubt, auto_fixed: true }, doubt, doubt, doubt] }))
  const { state, world } = await review(rows)
  const asked: string[] = []
  await state.askDoubts(async ({ at }, number, of) => {
    asked.push(`${number}/${of} ${at}`)
    // Answers 5 to the first, nothing to the second, 7 to the third, and closes the fourth.
    return number === 4 ? undefined : { value: number === 2 ? undefined : number + 4, acceptedSuggested: number === 3 }
  })
  expect(asked).toEqual(['1/5 0', '2/5 0', '3/5 0', '4/5 1'])
  expect([state.edits.quantities.get(0), state.edits.quantities.get(1), state.step]).toEqual([7, 2, ITEMS])
  // What nobody has answered stands on its row, until the quantity is another one.
  const open = () => [0, 1, 2].map((at) => state.doubtsOf(at).length)
  // Row 0 went from 2 to 7, which settles its unanswered doubt too. Row 1 was dismissed and still
  // has its three.
  expect(open()).toEqual([0, 3, 3])
  state.edits.setQuantity(1, 4)
  expect(open()).toEqual([0, 0, 3])
  await vi.waitFor(() => expect(world.holds().sale_doubts).toHaveLength(2))
})

test('a corrected quantity isn’t asked about again, and makes room for the next doubt', async () => {
  const doubt = { field: 'sale', rule: 'math', suggested: 7 }
  const { state, work, reopen } = await review(Array(6).fill({ ...ROWS[0], cell_doubts: [doubt] }))
  // `askDoubts` is taken off the state here, so it must work without being called on it.
  const ask = async ({ askDoubts }: ResultState) => {
    const asked: number[] = []
    await askDoubts(async ({ at }) => {
      asked.push(at)
      return { value: 9, acceptedSuggested: false }
    })
    return asked
  }
  expect(await ask(state)).toEqual([0, 1, 2, 3, 4])
  await work.flush()
  const again = (await reopen()).state
  // Rows 0 to 4 have been answered with 9, so row 5 is the one left.
  expect([await ask(again), again.edits.quantities.get(0)]).toEqual([[5], 9])
})

test('what is in the sale is what its rows are booked as now', async () => {
  const { state } = await review()
  state.edits.pick(0, { productId: 'other', brandName: 'Silver Peacock', price: 820 })
  expect([...state.idsInSale]).toEqual(['other', 'coral'])
})

test('whoever says how many bottles a guessed row is has said that it was sold', async () => {
  const guess = { ...ROWS[0], source: 'setup_rescue', cell_doubts: [{ field: 'sale', rule: 'unseen', suggested: 3 }] }
  const { state } = await review([guess, guess, ROWS[1]!])
  // Both guessed rows were read as 2. With 8 the first one is sold, with 0 the second is not; the
  // third row was no guess and keeps its 1.
  const values = [8, 0]
  await state.askDoubts(async () => ({ value: values.shift(), acceptedSuggested: false }))
  expect(state.sold.map(({ quantity }) => quantity)).toEqual([8, 1])
})

test('what stands on the shelf now can be sold, whatever stood there when the page was read', async () => {
  const figures = { quantity: 10, db_stock: 5, effective_opening: 5, no_stock_block: true }
  const { state, questions, world, place } = await review([{ ...ROWS[0], ...figures }])
  const shelves = world.get(Shelves)
  // Puts 'fort' on the shelf with no bottles, so the cap is 0 and not the 5 that was read with the
  // page.
  shelves.stand(place.shop.id, { ...shelves.of(place.shop.id)[0]!.product, id: 'fort' })
  state.fillCash()
  questions.confirm.mockResolvedValueOnce(false)
  await state.submit(questions)
  const exceeding = [expect.objectContaining({ cap: 0 })]
  expect(questions.confirm).toHaveBeenCalledWith(expect.objectContaining({ exceeding }), 1)
  // 29 bottles cover the 10 of the row, so nothing exceeds any more, though the page's own figures
  // still say 5.
  shelves.move(place.shop.id, 'fort', 29)
  await state.submit(questions)
  expect(questions.confirm).toHaveBeenLastCalledWith(expect.objectContaining({ exceeding: [] }), 1)
  expect(state.entry.saving.state).toBe('saved')
})

test('an expense of nothing, without a name, bars no way', async () => {
  const { state } = await review()
  state.next()
  state.fillCash()
  // With an amount of 0 and no name there is nothing to add, so `next` goes on, though
  // `addExpense` refuses an empty name with an amount.
  state.typeExpense({ amount: '0' })
  expect([state.next(), state.step]).toEqual([undefined, CONFIRM])
})

test.each([
  ['the same rows', 2],
  ['another number', 1],
])('of two windows with %s only one sends the page', async (_, bottles) => {
  const { state, work, questions, sheets, reopen } = await review()
  state.fillCash()
  await work.flush()
  const { state: other, work: second } = await reopen()
  other.edits.setQuantity(0, bottles)
  other.fillCash()
  await state.submit(questions)
  // As a failure he would enter it again.
  expect([await other.submit(questions), sheets().length]).toEqual([expect.stringContaining('already sent'), 1])
  // A late write of the second window must not bring the booked draft back: what opens next has no
  // notes.
  await second.flush()
  expect((await reopen()).work.review.notes).toBe('')
})

test('a server that is still busy with the first try gets no second sale', async () => {
  const { state, questions, sheets, order } = await review()
  state.fillCash()
  // Nothing is booked by this try, but it isn't a refusal either: the state stays unknown and the
  // same sale is sent again.
  await order('fail', { path: FINALIZE, status: 409 })
  await state.submit(questions)
  expect([state.entry.saving.state, sheets().length]).toEqual(['unknown', 0])
  await state.submit(questions)
  expect([state.entry.saving.state, sheets().length]).toEqual(['saved', 1])
})
