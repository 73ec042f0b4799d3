/*
 * Takes ReviewState through whole stories of a register that was read from photos: rows are
 * corrected, kept as a draft, opened again, priced and sent. Nearly every test starts with
 * review(), which signs in on a fresh test app, turns raw JSON lines into a reading and hands back
 * the state with helpers that open it again from a kept snapshot. Most expectations look at
 * state.items(), the rows that would be sent; the saving tests also look at the calls made and at
 * the server's shelves. Delays and failures are ordered before the save they are meant for, and
 * the test clock has to be moved before a delayed answer is awaited.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { productIdOf } from '#backend/stock/demoGoods.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { readProduct } from '#data/stock/products/Product.ts'
import { bottleKey } from '#data/stock/stock/bottleKey.ts'
import { manualItem } from '#data/stock/stock-setup/applyItems.ts'
import { countChanges } from '#data/stock/stock-setup/reviewSnapshot.ts'
import { readSmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { NO_CHOICES } from '../choices.ts'
import t from '../texts/en.ts'
import { notesOf } from './notesOf.ts'
import { ReviewState } from './ReviewState.ts'
import { savedText } from './saveStock.tsx'

const at = '2026-01-05T10:00:00Z'
const about = { size: '750ml', created_at: at, updated_at: at }
/**
 * Only Old Fort has a price, so the tests can tell a price that the shop knows from one that it
 * doesn't.
 */
const PRODUCTS = [
  { id: 'fort', name: 'Old Fort', mrp: 620, ...about },
  { id: 'bell', name: 'Temple Bell', ...about },
].map((json) => readProduct(new JsonFields(json)))

/**
 * What is in `more` lies beside the lines in the reading, such as the column that counts or the
 * shop's goods with their prices.
 */
async function review(read: readonly JsonObject[], more: JsonObject = {}) {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const readAs = (rows: readonly JsonObject[]) => {
    // A line is matched unless it says otherwise: its own status is spread later and wins.
    const items = rows.map((item) => ({ status: 'matched', ...item }))
    return readSmartStockResult(new JsonFields({ items, session_id: 's1', ...more }))
  }
  // The paths are the photos of pages 1 to 3 in their order. The chosen size is what a new row
  // gets when its line has none, and without stock no row has a current stock.
  const of = {
    shop: { id: phone.world.get(Shops).all[0]!.id, name: 'Main Road' },
    jobId: 'job',
    paths: ['a', 'b', 'c'],
    result: readAs(read),
    choices: { ...NO_CHOICES, category: 'Whisky', size: '750ml (Full)' },
    goods: { products: new Map(PRODUCTS.map((product) => [product.id, product])), stock: undefined },
  }
  const shopId = of.shop.id
  const state = new ReviewState(phone.app, of)
  // The same reading opened again with kept work. It shares the app with the first state, so it
  // can also play a second window on the same draft and server.
  const again = (kept: JsonObject) => new ReviewState(phone.app, { ...of, kept })
  /** Of other pages, some of which were among these. */
  const reread = (rows: readonly JsonObject[], paths: readonly string[], earlier: JsonObject) =>
    new ReviewState(phone.app, { ...of, result: readAs(rows), paths, earlier })
  // Looks for the name as it was read, not the present one, so 'Old Fort' still finds its row
  // after a rename. Of several rows with that name it gives the first.
  const row = (name: string) => state.rows.find(({ read }) => read.name === name)!
  /** As the phone has kept the work. */
  const draft = async () => {
    // Without this the snapshot could lack what the test has just changed, since the draft is
    // otherwise kept only after a while.
    await state.keepNow()
    return (await phone.app.get(StockSetupDraftService).latestDraftFor(shopId))!.snapshot
  }
  return { ...phone, shopId, state, row, again, reread, draft }
}

/**
 * The product's id is right and its name misread, so the row is shown as 'Old Fort' while 'OLD
 * FRT' stays its OCR text.
 */
const fort = { product_id: 'fort', brand_name: 'OLD FRT', status: 'matched', row_number: 1 }
const sentNames = ({ state }: { state: ReviewState }) =>
  state.items().map(({ brand_name, quantity }) => [brand_name, quantity])

test('a product on two lines is one row, and what can’t be named is none', async () => {
  const { state, row } = await review([
    { ...fort, stock_quantity: 9 },
    { ...fort, stock_quantity: 2, row_number: 7 },
    { product_id: 'fort', status: 'missing' },
    { product_id: 'gone', status: 'missing', matched_display_name: 'Night Heron' },
    { brand_name: 'Nandi', status: 'not_found', row_number: 4 },
    { brand_name: 'Nandi', status: 'not_found', auto_created: true, row_number: 4 },
    { brand_name: 'Nandi', status: 'auto_create', row_number: 4, page_number: 2, size: '180ml' },
    { brand_name: ' ', status: 'auto_create' },
  ])
  // Eight lines come to four rows. The three of Old Fort are one, with the 9 of its first line,
  // and goods that the register lacks come last. The not_found line without auto_created and the
  // line with a blank name are the two unmatched ones.
  expect(state.rows.map(({ name, quantity, shownSize }) => [name, quantity, shownSize])).toEqual([
    ['Old Fort', 9, '750ml'],
    ['Nandi', undefined, '750ml (Full)'],
    ['Nandi', undefined, '180ml'],
    ['Night Heron', undefined, ''],
  ])
  expect([state.unmatched.length, row('Old Fort').mrp, row('Old Fort').currentStock]).toEqual([2, 620, undefined])
  // Both rows called Nandi have row number 4, so the number alone couldn't be their key.
  expect(row('Nandi').key).toMatch(/^auto_4_\w+$/)
})

test('a typed 0 leaves a row out, and stays with it under a new name', async () => {
  const { state, row } = await review([
    { ...fort, stock_quantity: 24, opening: 24 },
    { product_id: 'b', matched_display_name: 'Coral Bay', stock_quantity: 5 },
    { product_id: 'c', matched_display_name: 'Kingbird', closing_stock: 5 },
  ])
  const edit = (name: string, quantity: string, called = name) => row(name).edit({ name: called, mrp: 100, quantity })
  row('Old Fort').type('0')
  // Kingbird has a closing figure and no quantity, so it isn't sent either.
  expect(sentNames({ state })).toEqual([['Coral Bay', 5]])
  for (const name of ['Old Fort Gold 180ml', 'Old Fort Gold 180']) {
    edit('Old Fort', '0', name)
    // A size within the new name becomes the row's size, with or without its unit. The product's
    // id goes, because another name is another product.
    expect(state.items()[0]).toMatchObject({ product_id: '', size: '180ml' })
  }
  edit('Old Fort', '0', 'Old Fort Gold')
  // Under its old name the row with 0 was left out; renamed, it is sent with its 0. What was read
  // stays beside the correction: the first product, the OCR text and the opening of 24.
  expect(state.items()[0]).toMatchObject({
    product_id: '',
    original_product_id: 'fort',
    brand_name: 'Old Fort Gold',
    edited_name: 'Old Fort Gold',
    ocr_text: 'OLD FRT',
    quantity: 0,
    mrp: 100,
    original_ai_opening: 24,
    was_corrected: true,
  })
  expect(state.listed.map(({ name }) => name)).toEqual(['Coral Bay', 'Kingbird', 'Old Fort Gold'])
})

test('another column counts for all that nobody has typed; a blank cell is a 0 only when the row comes to it', async () => {
  const figures = { opening: 24, closing_stock: 0, total: 30, stock_quantity: 24 }
  const { state, row } = await review([
    { ...fort, ...figures },
    { product_id: 'b', matched_display_name: 'Coral Bay', ...figures, sale: 24 },
    { product_id: 'c', matched_display_name: 'Kingbird', ...figures },
  ])
  row('Old Fort').type('7')
  // Switches the column on the one state, so the calls build on each other and the typed 7 has to
  // outlast both.
  const quantities = (column: string) => {
    state.readColumn(column)
    return state.rows.map(({ quantity }) => quantity)
  }
  // In the closing column Coral Bay comes to 24 - 24 = 0, so its 0 is a count. Kingbird sold
  // nothing and would still have 24, so the same 0 is taken for a blank cell.
  expect([quantities('closing'), quantities('total')]).toEqual([
    [7, 0, undefined],
    [7, 30, 30],
  ])
})

test('new goods go out of the register’s view only when they are switched on', async () => {
  const { state, row } = await review([
    { ...fort, stock_quantity: 3 },
    { brand_name: 'Nandi', status: 'auto_create', stock_quantity: 4 },
    { brand_name: 'Unknown', status: 'auto_create', stock_quantity: 1 },
  ])
  expect(sentNames({ state })).toEqual([['Old Fort', 3]])
  row('Nandi').say({ isIn: true })
  // Old Fort and Nandi are two rows with 3 + 4 = 7 bottles. The unnamed line isn't switched on,
  // and so isn't counted as nameless yet.
  expect([state.sentCount, state.sentBottles, state.nameless.length]).toEqual([2, 7, 0])
  state.showRegister(false)
  // In the list new goods count without being switched on. The line called Unknown makes three and
  // is the nameless one: sentCount includes what the server won't take.
  expect([state.sentCount, state.nameless.length]).toEqual([3, 1])
  // A spoken no holds in the list, too: Old Fort and the unnamed line are left.
  row('Nandi').say({ isIn: false })
  expect(state.sentCount).toBe(2)
})

test('a draft brings all of the work back', async () => {
  const { app, state, row, again, clock, shopId } = await review([
    { ...fort, stock_quantity: 24 },
    { product_id: 'b', matched_display_name: 'Coral Bay', stock_quantity: 5 },
    { product_id: 'c', matched_display_name: 'Kingbird', stock_quantity: 6 },
  ])
  // From here on the work is kept by itself: the draft is there after 600 ms on the clock, without
  // keepNow().
  const stop = state.start()
  row('Old Fort').edit({ name: 'Old Fort Gold', mrp: 700, quantity: '11' })
  row('Coral Bay').edit({ name: 'Coral Bay Gold', mrp: 0, quantity: '5' })
  // Switched off after it was corrected: the correction has to come back, but the row must not be
  // sent.
  row('Coral Bay').say({ isIn: false })
  row('Kingbird').type('0')
  // One blank entry is there from the start. Once it is filled through changeEntry() another blank
  // one follows, which is why two come back below.
  const [blank] = state.added
  state.changeEntry(() => {
    blank!.pick({ ...brand, displayName: 'Royal Drum', mrp: 420 })
    blank!.say({ quantity: '8' })
  })
  state.write('Two crates are in the cellar')
  await clock.move(600)
  stop()
  const draft = (await app.get(StockSetupDraftService).latestDraftFor(shopId))!
  expect(countChanges(draft.snapshot)).toBe(4)
  const later = again(draft.snapshot)
  // Work that comes back must land on the rows that were read, and not beside them as further
  // ones.
  expect(new Set(later.rows.map(({ key }) => key)).size).toBe(3)
  // Both sides drop original_product_id, so the comparison says nothing about that field.
  expect(later.items().map(({ original_product_id, ...item }) => item)).toEqual(
    state.items().map(({ original_product_id, ...item }) => item),
  )
  // Added goods follow the rows that were read. Coral Bay is switched off and Kingbird has a typed
  // 0, so only Old Fort Gold and Royal Drum are sent.
  expect(later.items()[1]).toMatchObject({ brand_name: 'Royal Drum', mrp: 420, saas_brand_id: 'b1', quantity: 8 })
  expect([later.note, later.added.length, later.sentCount]).toEqual(['Two crates are in the cellar', 2, 2])

  // Another name is another brand.
  later.added[0]!.typeName('Royal Drums')
  expect(later.items()[1]!.saas_brand_id).toBeUndefined()
  // The end of the work takes its draft along, so there is nothing to open again.
  await state.end()
  expect(await app.get(StockSetupDraftService).latestDraftFor(shopId)).toBeUndefined()
})

/**
 * A suggestion for pick(), which the tests spread and change where they need to. The tests above
 * can use it because their bodies run only after the whole module has been evaluated.
 */
const brand = {
  brandId: 'b1',
  variantId: 'v1',
  brandName: 'Royal',
  displayName: '',
  boldStart: 0,
  boldLength: 0,
  size: '',
  mrp: undefined,
  confidence: 1,
}

test('a register that is open in two windows is saved once: later it would bring back what was sold since', async () => {
  // This save goes through to the demo server, so the row needs the id of goods that are on its
  // shelves.
  const id = productIdOf('Old Fort 750 ML')
  const { again, draft, sent } = await review([{ ...fort, product_id: id, stock_quantity: 24 }])
  const kept = await draft()
  const [first, second] = [again(kept), again(kept)]
  // Both saves are begun before either is awaited, so they really compete.
  const ends = [first, second].map((one) => one.entry.save())
  // Which of the two wins doesn't matter, so the answers are sorted.
  expect((await Promise.all(ends)).toSorted()).toEqual(['refused', 'saved'])
  await first.end()
  // Also when the first window has finished and its draft is gone, the second one must not send
  // its old counts.
  expect(await second.entry.save()).toBe('refused')
  expect(sent.filter((call) => call.endsWith('smart-setup/apply'))).toHaveLength(1)
})
test('what one window has sent, and was refused, the other one that waited for it doesn’t send', async () => {
  const id = productIdOf('Old Fort 750 ML')
  const { app, state, again, shopId, sent, order, clock } = await review([
    { ...fort, product_id: id, stock_quantity: 24 },
  ])
  const path = '/api/inventory/stocks/smart-setup/apply'
  await order('delay', { path, ms: 1000 })
  // Both orders meet the first call: its answer takes a second, and is then a 422.
  await order('fail', { path, status: 422 })
  const first = state.entry.save()
  // Lets the first save get as far as its call, so that the draft read next already says that
  // something was sent.
  await settle()
  const beside = again((await app.get(StockSetupDraftService).latestDraftFor(shopId))!.snapshot)
  await beside.entry.ready
  // The kept draft tells of a call without an answer, so the rows can't be changed in this window
  // either.
  expect(beside.isLocked).toBe(true)
  const second = beside.entry.save()
  await settle()
  await clock.move(1000)
  expect([await first, await second, await state.entry.save()]).toEqual(['refused', 'refused', 'saved'])
  // The two calls are the refused one and the last save. The second window took over the refusal
  // without sending anything.
  expect(sent.filter((call) => call === `POST ${path}`)).toHaveLength(2)
})

test('what is corrected after a lost answer goes back to the first try once that turns out to be there', async () => {
  const id = productIdOf('Old Fort 750 ML')
  const { state, again, draft, order, clock, world, shopId } = await review([
    { ...fort, product_id: id, stock_quantity: 24 },
  ])
  // Reads the server's own shelves, so it shows what has really arrived, whatever the state
  // believes.
  const bottles = () =>
    world
      .get(Shelves)
      .of(shopId)
      .find(({ product }) => product.id === id)?.bottles
  // The call is held for 400 seconds before the server acts on it, so for that long its bottles
  // can't be found there.
  await order('delay', { path: '/api/inventory/stocks/smart-setup/apply', before: true, ms: 400_000 })
  state.write('Two crates are in the cellar')
  const first = state.entry.save()
  await settle()
  await clock.move(200_000)
  // After 200 seconds the save has given up without an answer. The books were looked at and don't
  // have the bottles, though the call is still on its way.
  expect([await first, state.entry.known]).toEqual(['unknown', 'missing'])
  // Unlocks the rows, so that the count can be corrected after all.
  await state.entry.correct()
  state.rows[0]!.type('42')
  state.write('')
  const later = again(await draft())
  await later.entry.ready
  // The correction is in the draft as well: the reopened state is open for changes and has the 42.
  expect([later.isLocked, later.rows[0]!.quantity]).toEqual([false, 42])
  // 200 + 300 seconds are more than the 400 of the delay, so by now the first try has arrived with
  // its 24 bottles.
  await clock.move(300_000)
  expect([await later.entry.save(), later.entry.known]).toEqual(['unknown', 'cameAsFirst'])
  // The 42 and the emptied note give way to what was first sent, so the screen agrees with the
  // shelf. Only the next save is called saved.
  expect([later.rows[0]!.quantity, later.note, bottles()]).toEqual([24, 'Two crates are in the cellar', 24])
  expect(await later.entry.save()).toBe('saved')
})

test('a correction that the server takes for the first try isn’t called saved, though others have sold since', async () => {
  const id = productIdOf('Old Fort 750 ML')
  const { state, order, clock, world, shopId } = await review([{ ...fort, product_id: id, stock_quantity: 24 }])
  await order('delay', { path: '/api/inventory/stocks/smart-setup/apply', before: true, ms: 400_000 })
  const first = state.entry.save()
  await settle()
  await clock.move(200_000)
  expect([await first, state.entry.known]).toEqual(['unknown', 'missing'])
  await state.entry.correct()
  state.rows[0]!.type('42')
  await clock.move(300_000)
  // One bottle is sold after the first try has arrived. The shelf now has 23, which fits neither
  // the 24 that were sent nor the 42 typed since.
  world.get(Shelves).move(shopId, id, -1)
  expect(await state.entry.save()).toBe('unknown')
  await state.entry.look()
  // The figures alone can't settle it, so both are put side by side for a person to judge.
  expect(state.entry.known).toEqual({ toCompare: 'OLD FRT 750 ML: in the books 23, you counted 24' })
  // His yes means that the first try did arrive, so the row goes back to the 24 of that try.
  await state.entry.say(true)
  expect([state.entry.known, state.rows[0]!.quantity]).toEqual(['cameAsFirst', 24])
  expect(await state.entry.save()).toBe('saved')
})

test('whoever throws away what was sent keeps what he has counted', async () => {
  const id = productIdOf('Old Fort 750 ML')
  const { state, order, draft, clock } = await review([{ ...fort, product_id: id, stock_quantity: 24 }])
  // Unlike a 422, a 504 leaves open whether the server has saved anything, so the result is
  // unknown and not refused.
  await order('fail', { path: '/api/inventory/stocks/smart-setup/apply', status: 504 })
  state.rows[0]!.type('42')
  expect(await state.entry.save()).toBe('unknown')
  expect((await draft()).sent).toBeDefined()
  // Gives up the record of what was sent, and with it the lock. The typed 42 isn't part of that
  // record and stays.
  await state.entry.drop()
  await clock.move(1000)
  expect([state.isLocked, state.rows[0]!.quantity, (await draft()).sent]).toEqual([false, 42, undefined])
})

test('lines that contradict themselves are named by page and row', async () => {
  // The figures come to 10 + 5 - 3 = 12, so a closing of 12 is right and every other one is a
  // contradiction.
  const line = (page: number, row: number, closing: number) => ({
    product_id: `${page} ${row}`,
    matched_display_name: `${page} ${row}`,
    page_number: page,
    row_number: row,
    opening: 10,
    receipt: 5,
    sale: 3,
    closing_stock: closing,
    stock_quantity: 10,
  })
  // The lines are given out of order, so the result also shows the sorting by page and then by
  // row. Row 4 of page 1 has the right 12 and isn't named.
  const { state, row } = await review([line(2, 1, 11), line(1, 9, 11), line(1, 3, 13), line(1, 4, 12)])
  expect(state.wrongSums.map((one) => [one.page, one.row])).toEqual([
    [1, 3],
    [1, 9],
    [2, 1],
  ])
  // A row that is switched off is no longer reported, but it stays in the list.
  row('1 3').say({ isIn: false })
  expect(state.wrongSums).toHaveLength(2)
  expect(state.listed.map(({ name }) => name)).toEqual(['1 3', '1 4', '1 9', '2 1'])
})

test.each([
  [{ received: 10, applied: 8, errors: ['a', 'b', 'c'] }, 'Saved 8 of 10. 2 not saved — a; b. Review'],
  [{ failed: 1 }, 'Saved 0 of 1. 1 not saved'],
  [{ products: 1 }, 'All 1 product saved'],
  [{ products: 2, removed: 3 }, 'Stock set for 2 products, 3 unused removed'],
])('%j is told as "%s"', (taken, text) => {
  // The case is spread last and overrides these. In the first one 10 - 8 = 2 weren't saved, and of
  // its three errors only two are told.
  const nothing = { status: '', message: '', failed: 0, removed: 0, errors: [] }
  const unknown = { received: undefined, applied: undefined, products: undefined }
  expect(savedText(t, { ...nothing, ...unknown, ...taken }, 1).text).toContain(text)
})

test('a row that gets its old name back is the shop’s own product again, and no second one', async () => {
  const { state } = await review([{ ...fort, stock_quantity: 9 }])
  const fortRow = state.rows[0]!
  // Taken before the edit, because the row's name changes with it.
  const { name } = fortRow
  fortRow.edit({ name: 'Old Fort Gold' })
  expect(state.items()).toMatchObject([{ product_id: '', was_corrected: true }])
  fortRow.edit({ name, quantity: '8' })
  // The old name brings the product's id back. The count went from 9 to 8, and that alone doesn't
  // make the row a corrected one.
  expect(state.items()).toMatchObject([{ product_id: 'fort', brand_name: name, quantity: 8, was_corrected: false }])
})

/** What the books say of the shop's product. */
const books = (current_stock?: number) => ({
  all_products: [{ product_id: 'fort', name: 'Old Fort', size: '750ml', mrp: 540, current_stock }],
})

test.each([
  ['goods that the register lacks', { status: 'missing' }],
  ['a blank row', { row_number: 3, stock_quantity: 0 }],
  ['a row that was counted in the morning alone', { row_number: 3, opening: 24, stock_quantity: 0 }],
])('a new price leaves %s uncounted, and goes by itself', async (_, line) => {
  const { state, row, again, draft } = await review([{ product_id: 'fort', ...line }], {
    ...books(8),
    stock_column: 'closing',
  })
  const one = row('Old Fort')
  one.edit({ name: 'Old Fort', mrp: 560, quantity: '' })
  // The books say 540, so 560 is a change. It counts as one thing to send although no row goes out
  // and no bottles do: an empty count must not set the shelf to 0.
  expect([state.items(), one.prices.changed, state.sentCount, state.sentBottles]).toEqual([[], 560, 1, 0])
  expect(again(await draft()).rows[0]!.prices.changed).toBe(560)
  // Marks the price as taken over by the server, after which it is no change any more, in the
  // draft either.
  state.register.takeMrp('fort', 560)
  expect([one.prices.changed, again(await draft()).rows[0]!.prices.changed, state.sentCount]).toEqual([
    undefined,
    undefined,
    0,
  ])
  one.type('5')
  expect(again(await draft()).items()).toMatchObject([{ product_id: 'fort', quantity: 5 }])
  // The price as it was read would set back a colleague's newer one.
  expect(state.items()[0]!.mrp).toBeUndefined()
  // Renamed and still without a count, the row has nothing that could be sent as new goods.
  one.edit({ name: 'Old Fort Gold', mrp: 560, quantity: '' })
  expect(state.items()).toEqual([])
})

test('what was sold out is 0, and hides no bottles of another line', async () => {
  // 24 in the morning less 24 sold is a true 0, not a cell left blank.
  const soldOut = { opening: 24, sale: 24, stock_quantity: 0 }
  const { state } = await review(
    [
      { ...fort, ...soldOut },
      { ...fort, row_number: 9, opening: 0, receipt: 12, sale: 3, closing_stock: 9, stock_quantity: 9 },
      { product_id: 'b', matched_display_name: 'Coral Bay', ...soldOut },
    ],
    { stock_column: 'closing' },
  )
  // Switches the column on the same state. The last reading returns to the first column and has to
  // give the first result again.
  const read = (column: string) => {
    state.readColumn(column)
    return sentNames({ state })
  }
  // By closing, Old Fort has a 0 and, on its second line, 0 + 12 - 3 = 9: the line with bottles
  // counts. Coral Bay has no other line, so its 0 is sent.
  expect([sentNames({ state }), read('opening'), read('closing')]).toEqual([
    [
      ['Old Fort', 9],
      ['Coral Bay', 0],
    ],
    [
      ['Old Fort', 24],
      ['Coral Bay', 24],
    ],
    [
      ['Old Fort', 9],
      ['Coral Bay', 0],
    ],
  ])
})

test('a product that is sold out on its second line is so in either column, whichever was read first', async () => {
  const lines = [
    { ...fort, opening: 24, sale: 5, stock_quantity: 24 },
    { ...fort, row_number: 9, opening: 12, sale: 12, stock_quantity: 12 },
  ]
  const { state } = await review(lines, { stock_column: 'opening' })
  state.readColumn('closing')
  // The first line has no closing figure, and the 19 that it would come to isn't made up for it.
  // The second comes to 12 - 12 = 0, and that counts.
  expect(sentNames({ state })).toEqual([['Old Fort', 0]])
})

test('prices go one by one, and one that may still arrive is settled before the next', async () => {
  const ids = ['Old Fort 750 ML', 'Silver Peacock 750ml'].map(productIdOf)
  // The register lacks both products and their known price is 1, so whatever the test types is a
  // change.
  const { state, order, world, sent } = await review(
    ids.map((product_id) => ({ product_id, matched_display_name: product_id, status: 'missing' })),
    { all_products: ids.map((product_id) => ({ product_id, name: product_id, mrp: 1 })) },
  )
  // One action for both edits, so that whatever observes the rows sees them together.
  const reprice = (mrps: readonly number[]) =>
    runInAction(() => {
      for (const [at, mrp] of mrps.entries()) state.rows[at]!.edit({ mrp })
    })
  await order('fail', { path: `/api/inventory/products/${ids[1]}/pricing`, status: 504 })
  reprice([650, 700])
  // The first price went through. The answer to the second was lost, so there is no result, and
  // the error names that product.
  expect([await state.savePrices(), state.pricing.error]).toEqual([undefined, expect.stringContaining(ids[1]!)])
  reprice([650, 720])
  expect(await state.savePrices()).toEqual({ isWaiting: false })
  const shelf = world.get(Shelves).of(world.get(Shops).all[0]!.id)
  expect(ids.map((id) => shelf.find(({ product }) => product.id === id)?.product.mrp)).toEqual([650, 720])
  // 650, 700 and 720 would make three calls. The fourth goes into settling the 700, which might
  // otherwise arrive after the 720 and replace it.
  expect(sent.filter((call) => call.endsWith('/pricing'))).toHaveLength(4)
})

test('one bottle on two rows is named: the later row would replace the bottles of the other', async () => {
  const { state, row } = await review([
    { ...fort, stock_quantity: 24 },
    { brand_name: 'Coral Bay', status: 'auto_create', auto_created: true, stock_quantity: 6, row_number: 4 },
    { product_id: 'b', matched_display_name: 'Old Fort 750 ml', stock_quantity: 3 },
  ])
  row('Coral Bay').say({ isIn: true })
  // Old Fort and 'Old Fort 750 ml' are two products of the shop with ids of their own, so being
  // called alike doesn't make them one bottle.
  expect(state.twice).toBeUndefined()
  row('Coral Bay').edit({ name: 'OLD FORT', mrp: 500, quantity: '6' })
  // The renamed row has no product of its own, so its name and size decide, whatever the capitals.
  expect(state.twice).toBe('OLD FORT')
  row('Coral Bay').say({ isIn: false })
  expect(state.twice).toBeUndefined()
  for (const name of ['Nandi 750ml', 'nandi']) {
    state.changeEntry(() => {
      // The last entry is the blank one, and after each changeEntry() it is a new one, so the two
      // names land on two entries.
      state.added.at(-1)!.say({ quantity: '6' })
      state.added.at(-1)!.typeName(name)
    })
  }
  // The second name has no size and takes the chosen 750ml, which makes it the same bottle as the
  // first.
  expect(state.twice).toBe('nandi')
})

test('a bottle of the catalogue that the register has under another name is on two rows, too', async () => {
  // The variant is the one that `brand` has, and that tells the two rows to be one bottle although
  // their names differ. With v2 below they are two.
  const { state } = await review([{ ...fort, stock_quantity: 24, master_variant_id: 'v1' }])
  const [entry] = state.added
  state.changeEntry(() => {
    entry!.pick({ ...brand, displayName: 'Royal Drum' })
    entry!.say({ quantity: '6' })
  })
  expect(state.twice).toBe('Old Fort / Royal Drum')
  state.changeEntry(() => entry!.pick({ ...brand, displayName: 'Royal Drum', variantId: 'v2' }))
  expect(state.twice).toBeUndefined()
})

test('a row without its quantity takes that of the column that counts', async () => {
  const figures = { opening: 24, sale: 4, closing_stock: 20 }
  const quantities = async (stock_column: string) =>
    (await review([{ ...fort, ...figures }], { stock_column })).state.items().map(({ quantity }) => quantity)
  expect([await quantities('opening'), await quantities('closing')]).toEqual([[24], [20]])
})

test('of a product on two lines the one with bottles counts, and a second one is named', async () => {
  const line = (row_number: number, bottles: number) => ({
    ...fort,
    row_number,
    page_number: 1,
    opening: bottles,
    stock_quantity: bottles,
  })
  const { state, row } = await review([line(1, 0), line(7, 9), line(12, 3)])
  // Row 1 has no bottles, so row 7 counts as the first one that has some.
  expect(sentNames({ state })).toEqual([['Old Fort', 9]])
  const one = row('Old Fort')
  // Row 12 has 3 bottles that won't be saved, so it gets a note. The empty row 1 would lose
  // nothing and gets none.
  expect([one.needsReview, notesOf(t, one)]).toEqual([
    true,
    ['Page 1, row 12 has it too: 3 bottles. Only this row is saved.'],
  ])
})

test('bottles of a product that was deleted meanwhile become new goods', async () => {
  const { state, row, again, draft } = await review(
    [
      { ...fort, stock_quantity: 24 },
      { product_id: 'b', matched_display_name: 'Coral Bay', status: 'missing' },
    ],
    books(20),
  )
  // Old Fort was counted and Coral Bay wasn't, so only the first has bottles to carry over into
  // new goods.
  state.loseProducts(['fort', 'b'])
  const isNew = [{ product_id: '', brand_name: 'Old Fort', size: '750ml', quantity: 24 }]
  expect([state.items(), again(await draft()).items()]).toMatchObject([isNew, isNew])
  const { name, mrp } = row('Old Fort')
  row('Old Fort').edit({ name: 'Old Fort Gold', mrp, quantity: '24' })
  row('Old Fort').edit({ name, mrp, quantity: '24' })
  // Elsewhere the old name brings the product back. Here that product is gone, so the row stays
  // new goods.
  expect(state.items()).toMatchObject(isNew)
})

test('a photo that names a row as it was read makes it the shop’s own product again', async () => {
  const { state, row } = await review([{ ...fort, stock_quantity: 9 }])
  const one = row('Old Fort')
  one.edit({ name: 'Old Fart', mrp: one.mrp, quantity: '9' })
  one.nameByPhoto('OLD FORT')
  // The photo's capitals don't matter, and the row takes the shop's own spelling.
  expect(state.items()).toMatchObject([{ product_id: 'fort', brand_name: 'Old Fort' }])
  one.undoPhoto()
  // Undoing goes back to the name that was typed before the photo, not to the one that was read.
  expect(state.items()).toMatchObject([{ product_id: '', brand_name: 'Old Fart' }])
})

test('added goods have the size and the price of their own brand', async () => {
  const { state } = await review([{ ...fort, product_id: 'b', matched_display_name: 'Hill Orchard 90 ml' }])
  const entry = state.added[0]!
  const quarter = { ...brand, displayName: 'Hill Orchard', size: '180ml', mrp: 320 }
  const full = { ...quarter, size: '750ml', mrp: 1280 }
  // A function, so that each expectation sees the entry as it is at that moment.
  const item = () => manualItem(entry, 'Whisky')
  const keys = state.keysBeside(entry)
  // The row's size is in its name, and the key finds it there whatever the dash, spaces or
  // capitals. The 180ml bottle of the same name has another key and can still be added.
  expect([
    keys.has(bottleKey({ name: 'Hill Orchard - 90 ML', size: '' })),
    keys.has(bottleKey({ name: 'Hill Orchard', size: '180ml' })),
  ]).toEqual([true, false])
  entry.pick(quarter)
  entry.pick(full)
  // The second pick replaces the size and the price of the first together.
  expect(item()).toMatchObject({ size: '750ml', mrp: 1280 })
  entry.pick({ ...quarter, mrp: 92.5 })
  expect(item()).toMatchObject({ size: '180ml', mrp: 92.5 })
  entry.typePrice('1300')
  entry.pick(quarter)
  // A typed price outlasts the next pick, while the size still follows the picked brand.
  expect(item()).toMatchObject({ size: '180ml', mrp: 1300 })
  entry.typeName('Old Brigadier')
  // Another name is no longer the picked brand, so its 180ml goes and the chosen size takes its
  // place.
  expect(item().size).toBe('750ml (Full)')
  for (const name of ['Old Brigadier 180ml', 'Old Brigadier 180']) {
    entry.typeName(name)
    expect(item().size).toBe('180ml')
  }
  // A word tells no millilitres: what is typed comes first.
  entry.pick({ ...quarter, size: 'Pint' })
  entry.say({ size: '650' })
  expect([entry.needsSize, item().size]).toEqual([true, '650ml'])
})

/** What came with the reading. */
const GOODS = {
  all_products: [
    { product_id: 'fort', name: 'Old Fort', size: '750ml', mrp: 620 },
    { product_id: 'gold', name: 'Old Fort Gold', size: '750ml', mrp: 960 },
    { product_id: 'can', name: 'Kite Can', size: '330ml', mrp: 90 },
  ],
}
/**
 * For each row: the price shown, the new price of a product that the shop has, and the page's
 * price where the shop knows the bottle without one or doesn't have it.
 */
const pricesOf = ({ state }: { state: ReviewState }) =>
  state.rows.map(({ mrp, prices: { changed, first } }) => [mrp, changed, first])

test('the price of a misread row stays with the bottle for which it was read or typed', async () => {
  const { state, row, again, draft } = await review([{ ...fort, stock_quantity: 9, rate: 840 }], GOODS)
  const one = row('Old Fort')
  const said = (edit: Parameters<typeof one.edit>[0]) => {
    one.edit(edit)
    return pricesOf({ state })[0]
  }
  // The page says 840, but the shop's own 620 comes first as long as the row is that bottle.
  expect(pricesOf({ state })).toEqual([[620, undefined, undefined]])
  expect(said({ name: 'Old Fort Gold' })).toEqual([960, undefined, undefined])
  expect(state.items()).toMatchObject([{ product_id: '', edited_name: 'Old Fort Gold', quantity: 9 }])
  // The shop has Temple Bell without a price, so the page's 840 is used again, as a first price.
  expect(said({ name: 'Temple Bell' })).toEqual([840, undefined, 840])
  expect(one.mel).toBe('dukaanMeHai')
  expect(said({ name: 'New Moon' })).toEqual([840, undefined, 840])
  expect(said({ name: 'OLD FORT' })).toEqual([620, undefined, undefined])
  expect(said({ mrp: 560 })).toEqual([560, 560, undefined])
  one.nameByPhoto('Old Fort Gold')
  // The 560 was typed for Old Fort, so under the photo's name the row shows the 960 of that
  // bottle.
  expect(pricesOf({ state })).toEqual([[960, undefined, undefined]])
  expect(pricesOf({ state: again(await draft()) })).toEqual([[960, undefined, undefined]])
  one.undoPhoto()
  // The typed price was only set aside, and comes back with its bottle.
  expect(pricesOf({ state })).toEqual([[560, 560, undefined]])
  // Name and price are given together, so the 1000 belongs to the new bottle and counts as a
  // change of its 960.
  expect(said({ name: 'Old Fort Gold', mrp: 1000 })).toEqual([1000, 1000, undefined])
})

test('a price that nobody knows is shown as the page has it, and not saved', async () => {
  const known = await review([{ ...fort, product_id: 'b', stock_quantity: 9, rate: 280 }])
  // The product isn't among the shop's goods here, so the page's price is shown but offered
  // neither as a change nor as a first price.
  expect(pricesOf(known)).toEqual([[280, undefined, undefined]])
  const { state, row } = await review([{ product_id: 'bell', stock_quantity: 9, rate: 280 }], GOODS)
  expect(pricesOf({ state })).toEqual([[280, undefined, 280]])
  row('Temple Bell').edit({ mrp: 300 })
  // What he types himself is a change, and takes the place of the price from the page.
  expect(pricesOf({ state })).toEqual([[300, 300, undefined]])
})

test('a bottle of glass is not the shop’s can, however its row was read', async () => {
  const glass = { brand_name: 'Kite', status: 'auto_create', size: '330ml', stock_quantity: 12, row_number: 2 }
  const can = { product_id: 'can', matched_display_name: 'Kite', size: '330ml', stock_quantity: 5, row_number: 1 }
  const { state, row } = await review([can, glass], GOODS)
  // In the list new goods count at once. In the register's view the glass bottle would be out, and
  // the comparison would prove nothing.
  state.showRegister(false)
  expect([state.twice, state.rows.map(({ product }) => product?.id)]).toEqual([undefined, ['can', undefined]])
  state.rows[1]!.edit({ name: 'Kite can' })
  // Only the word in its new name makes the second row a can, and with that the shop's own
  // product.
  expect([state.twice, row('Kite').isOwn]).toEqual(['Kite / Kite can', true])
  // Its page doesn't say that it is one, but its card does, and keeps it under another name.
  const sizes = ['KITE', 'Kite Gold', 'Kite 330ml']
    .map((name) => row('Kite').edited({ name }))
    .map(({ isOwn, size }) => [isOwn, size])
  // Other capitals change nothing, and a new name keeps the can but is no longer the shop's
  // product. A size typed within the name replaces the whole size, and the can with it.
  expect([row('Kite').shownSize, sizes]).toEqual([
    '330ml Can',
    [
      [true, '330ml Can'],
      [false, '330ml Can'],
      [false, '330ml'],
    ],
  ])
})

test('counts go along with their page to another place, and those of a page that was thrown away with it', async () => {
  const unread = { brand_name: 'Unknown', status: 'auto_create', row_number: 1 }
  const bell = { product_id: 'bell', row_number: 2 }
  const { state, reread, draft } = await review([
    { ...fort, page_number: 1 },
    { ...unread, page_number: 2 },
    { ...bell, page_number: 2 },
    { ...unread, page_number: 3 },
    { product_id: 'gold', status: 'missing' },
  ])
  // Types 1 to 5 in the order of the rows, so each number tells below which row it came from.
  for (const [at, row] of state.rows.entries()) row.type(`${at + 1}`)
  const counts = (one: ReviewState) => one.rows.map(({ quantityText }) => quantityText)
  const missing = ['bell', 'gold'].map((product_id) => ({ product_id, status: 'missing' }))
  const left = [{ ...fort, page_number: 1 }, { ...unread, page_number: 2 }, ...missing]
  // Photo b is gone and c is now page 2. The unreadable row there is the former one of page 3 and
  // brings its 4, not the 2 from the place it has now. The 3 of Temple Bell went with its page,
  // and the 5 belonged to no page.
  expect(counts(reread(left, ['a', 'c'], await draft()))).toEqual(['1', '4', '', '5'])
  // The page of its row was photographed anew.
  const again = [
    { ...fort, page_number: 1 },
    { ...unread, page_number: 2 },
    { ...bell, page_number: 2 },
  ]
  // Photo d is new, so a count that was tied only to a place on b is dropped. Temple Bell is read
  // on it again and is known by its product, so its 3 stays.
  expect(counts(reread(again, ['a', 'd'], await draft()))).toEqual(['1', '', '3'])
})

test('what is added by hand, and in the shop already, keeps its price unless he types another one', async () => {
  const { state, again, draft } = await review([], GOODS)
  const entry = state.added[0]!
  state.changeEntry(() => entry.pick({ ...brand, displayName: 'Old Fort Gold', size: '750ml', mrp: 1100 }))
  state.changeEntry(() => entry.say({ quantity: '4' }))
  const out = (one: ReviewState) => [one.items()[0]!.mrp, one.added[0]!.prices.changed, one.added[0]!.price]
  // The brand's 1100 gives way to the shop's 960, and no price goes out with the bottles.
  expect([out(state), out(again(await draft()))]).toEqual([
    [undefined, undefined, '960'],
    [undefined, undefined, '960'],
  ])
  entry.typePrice('990.50')
  // A typed price is a change of its own and still isn't sent with the bottles. Its text stays as
  // typed, last zero included.
  expect([out(state), out(again(await draft()))]).toEqual([
    [undefined, 990.5, '990.50'],
    [undefined, 990.5, '990.50'],
  ])
  // Typed for that bottle, it isn't the price of another one.
  entry.typeName('Old Fort 750')
  // The name with its size is the shop's Old Fort, so that bottle's 620 is shown.
  expect(out(state)).toEqual([undefined, undefined, '620'])
  entry.typeName('New Moon')
  // The shop has no such bottle and so no price for it. The typed one applies again, and now goes
  // out with the new goods.
  expect(out(state)).toEqual([990.5, undefined, '990.50'])
})

test('two rows that nobody could read are no one bottle', async () => {
  const unread = { brand_name: 'Unknown', status: 'auto_create', stock_quantity: 3 }
  const { state } = await review([1, 2].map((row_number) => ({ ...unread, row_number })))
  state.showRegister(false)
  // Both lines have the same name and size, but a name that stands for none can't show that they
  // are one bottle.
  expect([state.twice, state.nameless.length]).toEqual([undefined, 2])
})

test('a typed 0 beside a corrected price empties the shelf; as it was read, the row stays out', async () => {
  const { state, row } = await review([{ ...fort, stock_quantity: 9 }], GOODS)
  row('Old Fort').type('0')
  expect(state.items()).toEqual([])
  row('Old Fort').edit({ mrp: 640 })
  // As corrected, the row is sent with its 0, where the same 0 alone had left it out.
  expect(state.items()).toMatchObject([{ product_id: 'fort', quantity: 0, was_corrected: true }])
  // Also when the price has gone, and the bottles were refused.
  state.register.takeMrp('fort', 640)
  expect(state.items()).toHaveLength(1)
})

test('what he hasn’t switched on stays out when the list has to be opened', async () => {
  const { state } = await review([
    { ...fort, stock_quantity: 3 },
    { brand_name: 'Nandi', status: 'auto_create', stock_quantity: 4 },
  ])
  // Unlike showRegister(false), this leaves new goods as they were in the register's view, so
  // Nandi doesn't slip in unasked.
  state.showList()
  expect(sentNames({ state })).toEqual([['Old Fort', 3]])
})

test('a register of which nothing was matched begins with the list', async () => {
  const { state } = await review([{ brand_name: 'Nandi', status: 'not_found', stock_quantity: 4 }])
  // Its only line is unmatched, so the register's view would have no row to show.
  expect([state.isRegisterView, state.unmatched.length]).toEqual([false, 1])
})
