/*
 * Follows a photographed sale from the rows that were read to the JSON that is booked. testReview
 * joins the rows with their edits, soldRows picks what is booked and at which price, saleChecks
 * tells what stands in the way, and finalSale writes the payload. The edits are changed in place,
 * so the same review gives another answer after each change, and the order of the steps within a
 * test matters. What the shelf holds now is laid over a review by a copy with its own `shelf` map.
 */
import { expect, test } from 'vitest'
import { sha256 } from '#core/ids/sha256.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { addedItem } from './AddedItem.ts'
import { finalSale } from './finalSale.ts'
import { ReviewEdits } from './ReviewEdits.ts'
import { rowFlag, stockCap } from './rowRules.ts'
import { saleChecks, warningsOf } from './saleChecks.ts'
import { balanceOf, cashFor, isBalanced, type SaleMoney } from './saleMoney.ts'
import { correctedRow, fateOf, type ReviewedRows, rateOf, rowOf, soldRows, totalOf } from './soldRows.ts'
import { testResult, testReview } from './testReview.ts'

const OTHER = { productId: 'p2', brandName: 'Silver Peacock', price: 820 }
const goods = { id: 'p9', name: 'Coral Bay', size: '750ml', sellingPrice: 92.5, currentStock: 4 }
const payment = (given: Partial<SaleMoney> = {}): SaleMoney => ({
  cash: 0,
  card: 0,
  upi: 0,
  credit: 0,
  expenses: [],
  notes: '',
  ...given,
})
const expense = (amount: number) => ({ header_id: 'transport', header_name: 'Transport', amount })

// The last column changes the edits before the fate is asked. A guess outranks its quantity: one
// of 0 bottles is still 'unconfirmed', not 'none'. A quantity of -1 is how a row is dropped.
// Whatever the fate, soldRows must agree with it: only 'sold' gives a row.
test.each<[string, JsonObject, string, string, ((edits: ReviewEdits) => void)?]>([
  ['a row without a size', { quantity: 1 }, '750 ML', 'sold'],
  ['the same size, written otherwise', { quantity: 1, size: '750ml' }, '750 ML', 'sold'],
  ['another size', { quantity: 1, size: '375 ML' }, '750 ML', 'otherSize'],
  ['the size in other words', { quantity: 1, size: '1 Ltr' }, '1000ML', 'sold'],
  ['the range of a size', { quantity: 1, size: '750 ml (Pet)' }, '750ml (Full)', 'sold'],
  ['any size when none was chosen', { quantity: 1, size: '375 ML' }, '', 'sold'],
  ['nothing sold', { quantity: 0 }, '', 'none'],
  ['a guess', { quantity: 3, source: 'setup_rescue' }, '', 'unconfirmed'],
  ['a guess of nothing', { quantity: 0, source: 'setup_rescue' }, '', 'unconfirmed'],
  ['a confirmed guess', { quantity: 3, source: 'setup_rescue' }, '', 'sold', (edits) => edits.toggleRescued(0)],
  ['a dropped row', { quantity: 3 }, '', 'none', (edits) => edits.setQuantity(0, -1)],
])('%s', (_name, row, size, fate, change) => {
  const review = testReview([row], size)
  change?.(review.edits)
  expect(fateOf(review, 0)).toBe(fate)
  expect(soldRows(review)).toHaveLength(fate === 'sold' ? 1 : 0)
})

test('a bottle is sold for the typed price, else its own, else the one on the page', () => {
  const review = testReview([{ quantity: 2, image_rate: 110, system_rate: 180 }, { image_rate: 110 }])
  const { edits } = review
  // A picked product without a price falls back to the 110 on the page. The 180 mustn't come back,
  // since it belongs to the product that was read.
  edits.pick(0, { ...OTHER, price: 0 })
  // The one that the shop has is of the bottle that was read.
  expect([rateOf(review, 0), rateOf(review, 1)]).toEqual([110, 110])
  edits.pick(0, OTHER)
  expect(rateOf(review, 0)).toBe(820)
  edits.setPrice(0, 92.5)
  // 2 × 92.5 = 185. The second row has no quantity, so it isn't among the sold ones.
  expect(soldRows(review)).toMatchObject([{ productId: 'p2', brandName: 'Silver Peacock', rate: 92.5, amount: 185 }])
  // A new pick throws the typed 92.5 away: it was meant for the bottle before.
  edits.pick(0, { ...OTHER, productId: 'p3', price: 490 })
  expect(rateOf(review, 0)).toBe(490)
})

test('what is to be paid is the sum of what is sent, added rows and typed prices included, guesses not', async () => {
  const rows = [
    { quantity: 3, image_rate: 92.35, size: '750ML' },
    { quantity: 1, image_rate: 500, size: '375ML' },
    { quantity: 4, image_rate: 100, source: 'setup_rescue', product_id: 'p5' },
  ]
  const review = testReview(rows, '750ML')
  review.edits.add(addedItem(goods, 3, 'non_beer'))
  const total = totalOf(soldRows(review))
  // 3 × 92.35 = 277.05 for the first row and 3 × 92.5 = 277.5 for the added one. The 375ML row is
  // of another size and the guess isn't confirmed, so neither counts.
  expect(total).toBe(554.55)
  const paid = payment({ cash: 300, card: 104.55, expenses: [expense(150)], notes: ' ok ' })
  expect(isBalanced(total, paid)).toBe(true)

  const shop = { id: 's1', name: 'Main Road' }
  const given = {
    review,
    payment: paid,
    result: testResult(rows),
    shop,
    day: '2026-12-30' as BookingDay,
    key: 'k',
  } as const
  const sent = JSON.parse(await finalSale(given))
  // What was paid out of the till was taken in as cash first: 300 + 150 = 450 goes out as cash,
  // and 554.55 - 150 = 404.55 is the net. With the card's 104.55 the cash then makes up the whole
  // total again.
  expect(sent).toMatchObject({ total_amount: 554.55, cash_amount: 450, net_amount: 404.55, notes: 'ok', size: '750ML' })
  expect(sent.items.reduce((sum: number, item: { amount: number }) => sum + item.amount, 0)).toBeCloseTo(554.55)
  expect(sent.cash_amount + sent.card_amount).toBe(sent.total_amount)
  // The hash covers the items alone, with their keys in the order in which they are sent. Another
  // order of keys would give another hash.
  expect(sent.client_payload_hash).toBe(await sha256(JSON.stringify(sent.items)))
  // The guess is named here although it isn't booked. The added row comes after the read ones, and
  // its closing is the stock of 4 less the 3 sold.
  expect(sent.original_rescue_product_ids).toEqual(['p5'])
  expect(sent.items[1]).toMatchObject({ source: 'manual_add', quantity: 3, rate: 92.5, closing_stock: 1 })
})

// Only what the user changes by price, quantity or product counts as a correction; the shop's
// price replacing the page's doesn't, nor do lost bottles. For those, 10 + 2 = 12 stood there, and
// 12 - 2 sold - 3 lost = 7 remain, while the closing before the edit was 10. After a pick, the
// original product is the one the row had until then, p1, and not the p0 that the server had
// named.
test.each<[string, JsonObject, ((edits: ReviewEdits) => void) | undefined, JsonObject]>([
  ['the shop’s price', { image_rate: 110, system_rate: 120 }, undefined, { rate: 120, mrp: 120, was_corrected: false }],
  ['a rounded price', { image_rate: 119.6, system_rate: 120 }, undefined, { rate: 120, mrp: null }],
  ['a typed price', { image_rate: 150 }, (e) => e.setPrice(0, 150), { rate: 150, mrp: 150, was_corrected: true }],
  ['another quantity', {}, (e) => e.setQuantity(0, 3), { quantity: 3, original_ai_quantity: 2, was_corrected: true }],
  [
    'another product',
    { product_id: 'p1', original_product_id: 'p0', brand_name: 'Old Fort' },
    (e) => e.pick(0, OTHER),
    { product_id: 'p2', brand_name: 'Silver Peacock', original_product_id: 'p1', original_ai_brand: 'Old Fort' },
  ],
  [
    'lost bottles',
    { opening_stock: 10, receipt: 2 },
    (e) => e.setLeakage(0, 3),
    { leakage: 3, total_stock: 12, closing_stock: 7, original_ai_closing: 10, was_corrected: false },
  ],
  ['no product', {}, undefined, { product_id: null, original_product_id: '', ocr_text: '', source: 'main' }],
])('a row is sent with %s', async (_name, row, change, item) => {
  const rows = [{ quantity: 2, ...row }]
  const review = testReview(rows)
  change?.(review.edits)
  const shop = { id: 's1', name: '' }
  const given = {
    review,
    payment: payment(),
    result: testResult(rows),
    shop,
    day: '2026-12-30' as BookingDay,
    key: 'k',
  } as const
  // The null in front lets an item that has no `mrp` at all pass for one that has none to tell.
  expect({ mrp: null, ...JSON.parse(await finalSale(given)).items[0] }).toMatchObject(item)
})

// 49.995 has to count as 50, so that 900 + 50 + 50 makes up 1000. A single open paisa already
// keeps a sale from being balanced, because isBalanced asks for less than 0.01.
test.each<[number, Partial<SaleMoney>, number, boolean]>([
  [1000, { cash: 900, upi: 49.995, expenses: [expense(50)] }, 0, true],
  [1000, { cash: 999.99 }, 0.01, false],
  [1000, { cash: 1120.4 }, -120.4, false],
  [10_000.4, { cash: 8000.4, card: 2000 }, 0, true],
])('of %d rupees, after %j, %d are open', (total, given, balance, balanced) => {
  expect(balanceOf(total, payment(given))).toBe(balance)
  expect(isBalanced(total, payment(given))).toBe(balanced)
})

test('a price with more places than paise books an amount that can be paid', () => {
  expect(soldRows(testReview([{ quantity: 3, image_rate: 33.333 }]))).toMatchObject([{ amount: 100 }])
})

test('cash makes up what is left, and never less than nothing', () => {
  // The cash of 5 typed before is left out of the sum: 10000.4 - 2000 = 8000.4. In the second case
  // 5000 - 300 - 6000 is below 0, and cash stays at 0.
  expect(cashFor(10_000.4, payment({ cash: 5, card: 2000 }))).toBe(8000.4)
  expect(cashFor(5000, payment({ card: 6000, expenses: [expense(300)] }))).toBe(0)
})

/**
 * Lists become their lengths and counts stay as they are, so that one table can expect either.
 * `warned` is kept whole, because a test looks into its rows.
 */
const found = (review: ReviewedRows) => {
  const { warned, ...checks } = saleChecks(review, soldRows(review))
  const counts = Object.entries(checks).map(([name, rows]) => [name, Array.isArray(rows) ? rows.length : rows])
  return { ...Object.fromEntries(counts), warned }
}

// What the server allows goes before the books: 6 exceed an effective opening of 5 even with 50 in
// stock. For the register, 10 + 2 - 4 = 8 is 2 away from the 6 sold and passes; with a closing of
// 3 it is 3 away and doesn't. The last column is a quantity typed afterwards: a closing worked out
// from the old quantity must not be held against it.
test.each<[string, JsonObject, JsonObject, number?]>([
  ['as many as there are', { quantity: 5, effective_opening: 5 }, { exceeding: 0 }],
  ['one too many', { quantity: 6, effective_opening: 5, db_stock: 50 }, { exceeding: 1 }],
  ['too many for stock and receipt', { quantity: 8, db_stock: 5, receipt: 2 }, { exceeding: 1 }],
  ['a stock that nobody knows', { quantity: 80 }, { exceeding: 0 }],
  ['a blocked row', { quantity: 1, no_stock_block: true }, { exceeding: 1 }],
  ['a blocked row of which nothing is sold', { quantity: 0, no_stock_block: true }, { exceeding: 0, unsold: 1 }],
  ['a difference of 2', { quantity: 6, opening_stock: 10, receipt: 2, closing_stock: 4 }, { mismatched: 0 }],
  ['a difference of 3', { quantity: 6, opening_stock: 10, receipt: 2, closing_stock: 3 }, { mismatched: 1 }],
  ['no closing', { quantity: 9, system_opening: 2 }, { mismatched: 0 }],
  ['a closing that was worked out', { quantity: 2, opening_stock: 20 }, { mismatched: 0 }, 12],
  ['more sold than there was', { quantity: 9, opening_stock: 2 }, { negative: 1 }],
  ['a price of 0 beside a real one', { quantity: 2, image_rate: 0, rate: 100 }, { withoutPrice: 0 }],
  ['neither price nor product', { quantity: 2 }, { withoutPrice: 1, withoutProduct: 1 }],
  ['nothing sold of what has neither', { quantity: 0 }, { withoutPrice: 0, withoutProduct: 0 }],
])('%s', (_name, row, expected, corrected) => {
  const review = testReview([row])
  if (corrected) review.edits.setQuantity(0, corrected)
  expect(found(review)).toMatchObject(expected)
})

test('a corrected row is no longer doubtful, and is booked under the size of its new product', async () => {
  const doubtful = { quantity: 2, needs_review: true, confidence: 0.2, size: '750 ML', db_stock: 1 }
  const review = testReview([doubtful, doubtful])
  review.edits.pick(0, { ...OTHER, size: '180 ML', stock: 9 })
  const flags = () => review.rows.map((_row, at) => rowFlag(correctedRow(review, at), at).reasons)
  // The untouched row has 1 bottle in stock for 2 sold, no product, and a confidence below 0.5.
  // Its `needs_review` isn't listed, since rowFlag adds that reason only when there is no other.
  expect(flags()).toEqual([[], ['oversold', 'unmatched', 'unreadable']])
  const shop = { id: 's1', name: 'Main Road' }
  const given = {
    review,
    payment: payment(),
    result: testResult([]),
    shop,
    day: '2026-12-30' as BookingDay,
    key: 'k',
  } as const
  expect(JSON.parse(await finalSale(given)).items.map(({ size }: { size: string }) => size)).toEqual([
    '180 ML',
    '750 ML',
  ])
})

test('a row that isn’t booked holds nothing up', () => {
  const wrong = {
    quantity: 9,
    opening_stock: 1,
    closing_stock: 9,
    effective_opening: 1,
    rate: 100,
    product_id: 'a',
    warnings: ['Stock discrepancy'],
  }
  const review = testReview(
    [
      { ...wrong, size: '375ML' },
      { ...wrong, source: 'setup_rescue' },
      { quantity: 1, opening_stock: 5, rate: 100, product_id: 'b' },
    ],
    '750ML',
  )
  const none = {
    exceeding: 0,
    mismatched: 0,
    negative: 0,
    withoutPrice: 0,
    withoutProduct: 0,
    warned: [],
    duplicates: 0,
  }
  // The row of another size counts neither as unsold nor as unconfirmed. Its product is also that
  // of the guess, yet there is no duplicate, as only booked rows are compared.
  expect(found(review)).toEqual({ ...none, unsold: 0, unconfirmed: 1 })
  review.edits.toggleRescued(1)
  // Once confirmed, the same row fails everywhere: 9 sold of 1 allowed, and 1 - 9 - 9 is far
  // beyond the 2 that may differ. `at` stays its place among all rows, not among the sold ones.
  expect(found(review)).toMatchObject({ exceeding: 1, mismatched: 1, negative: 1, warned: [{ row: { at: 1 } }] })
})

test('nothing that was told of the one product is said of another that was picked', () => {
  const told = { last_mrp_change_at: '2026-03-05T10:00:00Z', purchase_missing: true, expected_amount: 500 }
  const review = testReview([{ quantity: 6, ...told }])
  review.edits.pick(0, OTHER)
  expect(rowOf(review, 0)).toMatchObject({
    lastMrpChangeAt: undefined,
    purchaseMissing: false,
    expectedAmount: undefined,
  })
})

test('a row is held against the stock of the product that was picked for it', () => {
  const review = testReview([{ quantity: 6, no_stock_block: true, effective_opening: 0, db_stock: 0 }])
  expect(found(review).exceeding).toBe(1)
  review.edits.pick(0, { ...OTHER, stock: 5 })
  expect(saleChecks(review, soldRows(review)).exceeding).toMatchObject([{ cap: 5, systemStock: 5 }])
  // With 6 in stock nothing is left to object to, which also shows that the pick has lifted the
  // block told of the product before.
  review.edits.pick(0, { ...OTHER, stock: 6 })
  expect(found(review).exceeding).toBe(0)
})

test.each([
  ['stands beside the register’s opening', 5, 5],
  ['is a part of it', 29, 29],
])('a delivery that was entered after the reading makes no opening differ when it %s', (_how, opening, books) => {
  // The books had 5 and the shelf has 29 now. `dbStock` has to follow whichever of the two the
  // register's opening was written from, while the cap is 29 either way.
  const review = testReview([{ product_id: 'p1', quantity: 10, db_stock: 5, opening_stock: opening }])
  const row = rowOf({ ...review, shelf: new Map([['p1', 29]]) }, 0)
  expect([row.dbStock, stockCap(row)]).toEqual([books, 29])
})

// `come` is what the shelf has gained since the reading. With 24 on the page and 19 on the shelf
// instead of 5, only 14 have come, which doesn't prove the delivery entered, so the cap is 19 + 24
// = 43. It may be below 0: 2 left of 5 gives -3, the books had 17 - 5 = 12 too few, and 2 + 12 =
// 14 may be sold.
test.each<[string, JsonObject, shelf: number, cap: number, isMissing?: boolean]>([
  ['nothing has come since', { db_stock: 5, receipt: 24 }, 5, 29, true],
  ['the delivery on the page has been entered', { db_stock: 5, receipt: 24 }, 29, 29],
  ['it has, and a colleague has sold some', { db_stock: 5, receipt: 24 }, 19, 43],
  ['the server allows more than the books have', { db_stock: 5, effective_opening: 17 }, 5, 17, true],
  ['that has been entered', { db_stock: 5, effective_opening: 17, receipt: 12 }, 17, 17],
  ['the page’s delivery was in the books before', { db_stock: 17, effective_opening: 17, receipt: 12 }, 17, 17, true],
  ['a colleague has sold some of what is allowed', { db_stock: 5, effective_opening: 17 }, 2, 14, true],
  ['the server allows less than the books have', { db_stock: 9, effective_opening: 5 }, 9, 5, true],
  ['nobody knows the stock of that time', { effective_opening: 17 }, 5, 17, true],
  ['nobody knew it, and bottles have come', { effective_opening: 0 }, 12, 12],
  ['the bar came without any figure, and bottles have come', {}, 12, 12],
  ['the bar came without any figure', {}, 0, 0, true],
])('what a row may sell: %s', (_, row, shelf, cap, isMissing = false) => {
  // Each row starts out blocked and with its purchase missing. Both marks must go together as soon
  // as bottles have come, and stay otherwise.
  const review = testReview([{ product_id: 'p1', quantity: 1, no_stock_block: true, purchase_missing: true, ...row }])
  const now = rowOf({ ...review, shelf: new Map([['p1', shelf]]) }, 0)
  expect([stockCap(now), now.noStockBlock, now.purchaseMissing]).toEqual([cap, isMissing, isMissing])
})

test('all rows of a product together are held against what there is of it', () => {
  const row = { product_id: 'p1', db_stock: 257 }
  const review = testReview([
    { ...row, quantity: 180 },
    { ...row, quantity: 180, receipt: 100 },
  ])
  // The stock is the same shelf told twice and counts once, but the deliveries are added up: 257 +
  // 100 = 357 against 180 + 180 = 360. With 177 in the second row the sum is just 357, which is
  // allowed.
  expect(saleChecks(review, soldRows(review)).exceeding).toMatchObject([{ row: { quantity: 360 }, cap: 357 }])
  review.edits.setQuantity(1, 177)
  expect(found(review).exceeding).toBe(0)

  // A delivery may be told of one row alone, and so may the stock.
  const told = (first: object) =>
    found(
      testReview([
        { product_id: 'p1', quantity: 8, ...first },
        { product_id: 'p1', quantity: 18, effective_opening: 26, receipt: 16 },
      ]),
    ).exceeding
  // The highest cap among the rows holds for all of them, here 26: 8 + 18 fits, 9 + 18 doesn't.
  expect([told({ effective_opening: 10 }), told({}), told({ quantity: 9 })]).toEqual([0, 0, 1])

  // The delivery is in the books: a row without figures mustn't count it once more.
  const entered = { db_stock: 5, effective_opening: 5, receipt: 12 }
  const both = testReview([
    { product_id: 'p1', quantity: 1, ...entered },
    { product_id: 'p1', quantity: 5 },
  ])
  const now = { ...both, shelf: new Map([['p1', 5]]) }
  // The row without figures would reach 5 + 12 = 17 with the shared receipt. As soon as one row
  // has an effective opening, only such rows set the cap, so it stays 5.
  expect(saleChecks(now, soldRows(now)).exceeding).toMatchObject([{ row: { quantity: 6 }, cap: 5 }])
})

test('a confirmed quantity stays quiet when it changes; the same product twice is told', () => {
  const review = testReview([
    { quantity: 6, opening_stock: 12, closing_stock: 3, product_id: 'p1' },
    { quantity: 1, product_id: 'p2' },
  ])
  // The doubt was 12 - 3 - 6 = 3. With 1 sold it would be 8, so only the confirmation keeps it
  // quiet, and it holds for the row even after another product is picked. `duplicates` counts the
  // product once, not its two rows.
  review.edits.verify(0)
  review.edits.setQuantity(0, 1)
  review.edits.pick(0, OTHER)
  expect(found(review)).toMatchObject({ mismatched: 0, duplicates: 1 })
})

test('a warning is confirmed whatever sign it bears, and the server may ask for one that no row had', () => {
  const review = testReview([{ quantity: 1, warnings: ['⚠️ MATH_DISAGREE: 5', 'Page is dark'] }])
  const { edits } = review
  const [row] = soldRows(review)
  const open = () => saleChecks(review, soldRows(review)).warned.flatMap(({ warnings }) => warnings)
  expect(open()).toEqual(['MATH_DISAGREE: 5'])
  edits.toggleWarning(row!.rowId, '⚠️ MATH_DISAGREE: 5')
  expect(open()).toEqual([])

  // 'Page is dark' needed no confirmation until the booking asked for it. It is already among the
  // row's own warnings and is merged with them once its sign is gone, hence 3 in the end and not
  // 4.
  edits.warnLate(row!.rowId, ['⚠️ Page is dark', 'Counted anew today'])
  expect(open()).toEqual(['Page is dark', 'Counted anew today'])
  for (const text of open()) edits.toggleWarning(row!.rowId, text)
  expect(warningsOf(review, row!)).toHaveLength(3)
  expect(open()).toEqual([])
})

test('a draft brings back all that was changed, and an odd value in it hides no other', () => {
  const { rows, edits } = testReview([{ quantity: 1 }, { quantity: 2 }, { quantity: 3 }])
  edits.setQuantity(1, 7)
  edits.setPrice(0, 92.5)
  edits.setLeakage(2, 2)
  edits.pick(1, { ...OTHER, size: '750ML', stock: 5 })
  edits.toggleRescued(2)
  edits.add(addedItem(goods, 2, 'beer'))
  // Through text and back, as a draft has to survive being stored: a value that JSON can't hold
  // would be lost here and make the snapshots differ.
  const kept = JSON.parse(JSON.stringify(edits.toSnapshot()))
  expect(new ReviewEdits(rows, kept.edited_quantities, kept).toSnapshot()).toEqual(edits.toSnapshot())

  // Each odd value falls out alone. The unreadable quantity leaves the 1 that was read, prices of
  // 0 or less are dropped, and '2' passes for the row number 2. A leakage that is a list instead
  // of an object must not stop the rest from loading.
  const odd = new ReviewEdits(
    rows,
    { 0: 'x', 2: 5 },
    {
      edited_mrp: { 0: 0, 1: -4, 2: 80, x: 9 },
      confirmed_setup_rescue: [0, 1.0, '2', 'x', null],
      client_row_ids: { 0: 'saved', x: 'lost', 1: '' },
      added_items: ['x', { product_id: 'p1', quantity: '2', rate: 10, amount: 5000 }],
      leakage: [4],
    },
  )
  expect([...odd.quantities.values()]).toEqual([1, 2, 5])
  expect([...odd.prices]).toEqual([[2, 80]])
  expect([...odd.rescued]).toEqual([0, 1, 2])
  expect(odd.rowIds.get(0)).toBe('saved')
  // The row with an empty id and the one without any get new ones, distinct from 'saved': warnings
  // are kept by row id, and two rows with the same would share them.
  expect(new Set(odd.rowIds.values()).size).toBe(3)
  // The amount is worked out anew as 2 × 10 = 20; the 5000 in the draft isn't believed.
  expect(odd.added).toMatchObject([{ quantity: 2, amount: 20 }])
})
