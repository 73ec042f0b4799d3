/*
 * Checks the review of a read bill together with the demo server: choosing products for rows,
 * taking over goods that the bill lacks, and making products that the shop hasn't got. Each test
 * gets a signed-in phone and an opened PurchaseReview from `review`, changes rows through the
 * review's own methods, and then reads the rows, the draft or the server's shelves. `reopen`
 * builds a second review from what the first one has kept, so a test can tell what outlives a
 * restart.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { expect, test, vi } from 'vitest'
import { MasterBrands } from '#backend/brands/MasterBrands.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { productIdOf } from '#backend/stock/demoGoods.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { type EntryId, newEntryId } from '#core/pending/EntryId.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import {
  disambigFromPastPurchase,
  fetchParchaOrder,
  onboardFromMaster,
  onboardNew,
} from '#data/stock/smart-purchase/reviewCalls.ts'
import { NOTHING_REVIEWED } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import {
  decisionRecord,
  restoreDecisions,
  type SmartPurchaseItem,
} from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { readSmartPurchaseResult, writtenResult } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { addedPurchaseItem } from './addedItem.ts'
import type { Making } from './NewProducts.ts'
import { PurchaseReview, type ReviewedPurchase } from './PurchaseReview.ts'
import { createRowFromCatalog, onboardRowAsNewBrand } from './pick/onboarding.ts'
import { isSettled } from './rowChecks.ts'

/**
 * Undecided, so this row alone keeps the default review from being ready. Its own product is also
 * the first alternative, which lets a test tell the row's stock of 4 from that of another product.
 */
const ODD = {
  row_number: 2,
  status: 'ambiguous',
  product_id: 'p1',
  current_stock: 4,
  size: '7 ml',
  alternative_matches: [
    { product_id: 'p1', brand_name: 'Old Fort' },
    { product_id: 'p2', brand_name: 'Coral Bay' },
  ],
}
/** Two pages have a row 2 each, and of the last one the size can't be read. */
const ORPHANS = [
  { gate_pass_row_number: 1, brand_name: 'GP 1', size_ml: 750, cases: 1 },
  { gate_pass_row_number: 2, brand_name: 'GP 2', size_ml: 750, cases: 1 },
  { gate_pass_row_number: 2, brand_name: 'GP 3', size_ml: 0, cases: 2 },
]

async function review(
  phoneNumber = '9000000003',
  items: readonly JsonObject[] = [{ row_number: 1, status: 'matched' }, ODD],
) {
  const phone = testApp()
  await signIn(phone, phoneNumber)
  const { app, world } = phone
  const [shop] = world.get(Shops).all
  const { data } = await app.get(ProductService).getProducts({ shopId: shop!.id, limit: 4000 })
  const saveSoon = vi.fn()
  const open = (json: JsonObject, more: JsonObject = {}) => {
    // Plays the screen's part. `result` and `review` are observed by reference, so a change is
    // noticed only when the whole object is replaced, as both setters do.
    const purchase: ReviewedPurchase = makeAutoObservable(
      {
        shop: { id: shop!.id, name: shop!.name },
        category: 'English',
        products: data!.products,
        stock: new Map(),
        bills: [],
        gatePasses: [],
        result: readSmartPurchaseResult(new JsonFields(json)),
        setItems(rows: readonly SmartPurchaseItem[]) {
          this.result = { ...this.result, items: rows }
        },
        review: { ...NOTHING_REVIEWED, more },
        changeReview(part: object) {
          this.review = { ...this.review, ...part }
        },
        saveSoon,
      },
      { result: observableRef, review: observableRef, products: false, saveSoon: false },
    )
    return new PurchaseReview(app, purchase)
  }
  const opened = open({ status: 'success', items, validation: { orphan_gate_pass_rows: ORPHANS } })
  /** The same bill after a restart. */
  const reopen = (before: PurchaseReview) => {
    // Going through JSON text drops whatever a stored draft couldn't hold. The decisions travel
    // apart from the rows, since the written result is what the reading gave.
    const json = JSON.parse(
      JSON.stringify([writtenResult(before.of.result!), before.of.review.more, before.rows.map(decisionRecord)]),
    )
    const again = open(json[0], json[1])
    // Comes after opening, because the decisions are put onto the row objects that `open` has just
    // read.
    restoreDecisions(again.rows, json[2])
    return again
  }
  return { ...phone, review: opened, reopen, saveSoon, shop: shop! }
}

test('what he chose last is booked, and every change is kept', async () => {
  const { review: state, saveSoon, reopen } = await review()
  const row = state.rows[1]!
  expect(state.isReady).toBe(false)
  state.switchTo(row, row.alternativeMatches[0]!)
  // switchTo has mapped p1 by hand. Picking the second alternative must clear that, or p1 would be
  // booked instead; each of the two calls asks for one save.
  state.pickAlternative(row, 1)
  expect(row).toMatchObject({ userAddedProductId: undefined, userSelectedIndex: 1 })
  expect([state.isReady, saveSoon.mock.calls.length]).toEqual([true, 2])
  expect(reopen(state).rows[1]).toMatchObject({ userAddedProductId: undefined, userSelectedIndex: 1 })
  const none = { productId: '', productName: '', brandResolved: 'Old Fort' }
  // An older bill that names no product changes nothing, so index 1 stays chosen.
  expect([state.resolve(row, none), row.userSelectedIndex]).toEqual([false, 1])
  // With an empty productName the row takes brandResolved as its name.
  expect([state.resolve(row, { ...none, productId: 'p3' }), row.userAddedBrandName]).toEqual([true, 'Old Fort'])
  state.pickAlternative(row, 0)
  // Index 0 is p1, the row's own product, so the stock is the 4 that came with the row and not a
  // number from the shop's list.
  expect(state.stockOf(row)).toBe(4)
  // More than 4 bottles, so that the stock of the mapped product can't be mistaken for the row's
  // own.
  const onShelf = state.of.products.find(({ currentStock = 0 }) => currentStock > 4)!
  state.map(row, { productId: onShelf.id, name: onShelf.name })
  expect([state.stockOf(row), state.otherSizeOf(row)]).toEqual([onShelf.currentStock, onShelf.size])
  state.unmap(row)
  expect(isSettled(row)).toBe(false)
  // Skipping also sets the chosen index to -1, and restoring only takes the skip back. The row is
  // therefore open again and not settled.
  state.skip(row)
  state.restore(row)
  expect(isSettled(row)).toBe(false)
})

test('rows of the gate pass and added goods are there again after a restart, and none is offered twice', async () => {
  const { review: state, reopen } = await review()
  const product = { productId: productIdOf('Mayurgarh 750'), name: 'Mayurgarh' }
  state.takeOver(state.orphans[1]!, product)
  // This is GP 2 once more, reached through the full list. It is taken already, so the call adds
  // no second row.
  state.takeOver(state.of.result!.validation!.orphanGatePassRows[1]!, product)
  state.add(addedPurchaseItem({ ...product, size: '750ml', sizeMl: 750, quantity: 12, cost: 85.5 }))
  const again = reopen(state)
  // GP 3 is still offered although it shares row number 2 with GP 2: what was taken is kept by its
  // place in the list, here 1.
  expect(again.orphans.map(({ brandName }) => brandName)).toEqual(['GP 1', 'GP 3'])
  expect(again.rows.at(-1)).toMatchObject({ rowNumber: 9000, brandName: 'GP 2', userAddedProductId: product.productId })
  // The amount follows from quantity and cost: 12 × 85.5 = 1026.
  expect(again.added).toMatchObject([
    { userQuantity: 12, userCostPrice: 85.5, amount: 1026, userAddedBrandName: 'Mayurgarh' },
  ])
  // With GP 2 gone, index 1 is now GP 3. Its unreadable size is filled from the product, its 2
  // cases become 24 bottles, and its number is one above the highest, 9000.
  again.takeOver(again.orphans[1]!, product)
  expect(again.rows.at(-1)).toMatchObject({ rowNumber: 9001, sizeMl: 750, quantityBottles: 24 })
  // The bill has two rows and GP 2 came third, so the twin of this fourth row is at place 3,
  // counted from 1.
  expect([...again.twinsOf(again.rows.at(-1)!)]).toEqual([3])
})

test.each([
  ['the firm’s name for him', { matched_vendor_id: 'v', matched_vendor_name: 'Deccan' }, 'Deccan'],
  ['that on the bill', { matched_vendor_id: 'v', detected_vendor: { name: 'DECCAN BEV' } }, 'DECCAN BEV'],
  ['no name', { matched_vendor_id: 'v' }, '—'],
  ['none', { detected_vendor: { name: 'DECCAN BEV' } }, undefined],
])('whoever is owed for a bill stands in its details, where he can be changed: %s', async (_, head, name) => {
  const { app, review: state } = await review()
  const result = readSmartPurchaseResult(new JsonFields({ items: [], ...head }))
  // The vendor's id decides: with it there is a name or at least a dash, and without it the name
  // detected on the bill isn't used here.
  expect(new PurchaseReview(app, { ...state.of, result }).about.vendorName).toBe(name)
})

test('a new product whose answer is lost is made once, and found', async () => {
  const { app, review: state, order, shop, world, reopen } = await review()
  const form = { brandName: 'Kalinga Sunset', sizeMl: 750, category: 'English', mrp: 900, cost: 640 } as const
  const [onMade, onRefused] = [vi.fn(), vi.fn()]
  const send = vi.fn((id: EntryId) => onboardNew(app, shop.id, form, id))
  const making: Making = { names: [form.brandName], sizeMl: 750, send, onMade, onRefused }
  // The server makes the product, but its answer never arrives.
  await order('fail', { path: '/api/inventory/purchases/smart-purchase/onboard-new', status: 502, cut: true })
  // A second tap comes while the first one is on its way.
  await Promise.all([state.newProducts.make(state.rows[1]!, making), state.newProducts.make(state.rows[1]!, making)])
  const made = world
    .get(Shelves)
    .of(shop.id)
    .filter(({ product }) => product.name === 'Kalinga Sunset')
  expect(made).toMatchObject([{ bottles: 0, product: { size: '750ml', mrp: 900 } }])
  // Sent once and not refused: the product was found in the shop's list instead of being asked for
  // again.
  expect([send.mock.calls.length, onRefused.mock.calls.length]).toEqual([1, 0])
  const product = { productId: made[0]!.product.id, brandName: 'Kalinga Sunset' }
  expect(onMade).toHaveBeenCalledWith(product)
  // Another row is the same bottle, and the app has ended meanwhile.
  const again = reopen(state)
  // The draft has kept that this name and size were asked for. The new review therefore looks in
  // the shop's list first, finds the product and calls onMade without sending.
  await again.newProducts.make(again.rows[0]!, making)
  expect([send.mock.calls.length, onMade.mock.calls]).toEqual([1, [[product], [product]]])
})

test.each(['a row', 'missing goods'])(
  'nobody knows whether a product was made for %s: the next tap looks before it sends again',
  async (subject) => {
    const { app, review: state, order, shop } = await review()
    const [onMade, onRefused] = [vi.fn(), vi.fn()]
    const [first, odd] = state.rows as [SmartPurchaseItem, SmartPurchaseItem]
    // Missing goods belong to no row, so the review itself is the key of the attempt.
    const row = subject === 'a row' ? first : state
    // Settles the only undecided row, so that from here on just the product can hold the review
    // up.
    state.pickAlternative(odd, 0)
    expect(state.isReady).toBe(true)
    const send = vi.fn((id: EntryId) => onboardFromMaster(app, shop.id, { brandId: 'none', sizeMl: 750, cost: 10 }, id))
    await order('fail', { path: '/api/inventory', status: 502, times: 2 })
    await state.newProducts.make(row, { names: ['X'], sizeMl: 750, send, onMade, onRefused })
    // Unknown isn't refused: onRefused must wait, and the bill can't be booked meanwhile, or the
    // product might be made twice.
    expect([state.newProducts.stateOf(row), onRefused.mock.calls.length, state.isReady]).toEqual(['unknown', 0, false])
    await state.newProducts.again(row)
    expect([state.newProducts.stateOf(row), state.isReady]).toEqual(['idle', true])
    // Looking found nothing, so it was sent again, and this time the server's refusal came through
    // and ended the attempt.
    expect(onRefused).toHaveBeenCalledWith(expect.objectContaining({ said: 'No such brand in this size' }))
  },
)

test('a new brand on two rows is made once, and both are it, but no can and no other brand is', async () => {
  const { app, review: state, world, shop } = await review('9000000003', [])
  const { id, name, variants } = world.get(MasterBrands).all.at(-6)!
  const { size } = variants[0]!
  // Later parts win, so `more` can replace the size or the whole onboarding payload.
  const row = (row_number: number, more: object = {}) => ({
    ...{ row_number, brand_name: name.toUpperCase(), size, status: 'not_found', quantity_bottles: 12 },
    ...{ onboarding_tier: 'master_create_shop_product', onboarding_payload: { master_saas_brand_id: id } },
    ...more,
  })
  // Three near misses of the same brand: another size, a row that has a product already, and a can
  // of equal volume.
  const others = [{ size: '90ml' }, { product_id: 'known' }, { size: `${size} Can`, size_ml: sizeMl(size) }]
  const otherBrand = { onboarding_payload: { master_saas_brand_id: 'other' } }
  const items = [{}, {}, ...others, otherBrand].map((more, at) => row(at + 1, more))
  state.of.setItems(readSmartPurchaseResult(new JsonFields({ items })).items)
  state.start()
  await createRowFromCatalog(app, state, state.rows[0]!)
  const made = () =>
    world
      .get(Shelves)
      .of(shop.id)
      .filter(({ product }) => product.name === name)
      .map(({ product }) => product.id)
  const [bottle] = made()
  const ids = () => state.rows.map(({ userAddedProductId }) => userAddedProductId)
  // One call fills both equal rows and leaves the four others alone.
  expect(ids()).toEqual([bottle, bottle, undefined, undefined, undefined, undefined])
  await createRowFromCatalog(app, state, state.rows[4]!)
  // The can becomes a second product under the same name.
  expect(ids()[4]).toBe(made()[1])
})

test.each([
  ['what nobody could read', 'Unknown', [true, false, true]],
  ['a name that was misread', 'KALINGA SUNRISE', [true, false, true]],
  ['a name that is right', 'KALINGA SUNSET', [true, true, true]],
])('the brand that is typed for %s is that of rows which say so', async (_, brand_name, isMade) => {
  const { app, review: state } = await review('9000000003', [])
  const row = { size: '750ml', status: 'not_found', quantity_bottles: 12, onboarding_tier: 'fully_new' }
  const names = [brand_name, brand_name, 'Kalinga Sunset']
  const items = names.map((name, at) => ({ ...row, row_number: at + 1, brand_name: name }))
  state.of.setItems(readSmartPurchaseResult(new JsonFields({ items })).items)
  state.start()
  // Not awaited yet: it waits for the form, which is answered two lines below.
  const making = onboardRowAsNewBrand(app, state, state.rows[0]!)
  const typed = { brandName: brand_name === 'KALINGA SUNSET' ? brand_name : 'Kalinga Sunset', sizeMl: 750 }
  testHand.answer(() => ({ ...typed, category: 'English', mrp: 900, cost: 640 }))
  await making
  // The second row repeats the first one's printed name. It gets the product only if that name is
  // what was typed; the third row matches the typed name each time, whatever its capitals.
  expect(state.rows.map(({ userAddedProductId }) => userAddedProductId !== undefined)).toEqual(isMade)
})

test('a salesman may add no product, and the shop has other answers too', async () => {
  const { app, shop } = await review('9000000006')
  const form = { brandName: 'Kalinga Sunset', sizeMl: 750, category: 'English', mrp: 900, cost: 640 } as const
  expect(await onboardNew(app, shop.id, form, newEntryId())).toMatchObject({
    statusCode: 403,
    said: 'Only a manager can add a product',
  })
  const order = await fetchParchaOrder(app, shop.id)
  expect(order.size).toBeGreaterThan(2)
  // An unknown shop gives an empty order, not an error.
  expect(await fetchParchaOrder(app, 'another')).toEqual(new Map())
  const photo = new Blob(['bill'])
  const past = { shopId: shop.id, name: 'Coral Bay', sizeMl: 180, candidates: [], photo }
  const answers = [
    await disambigFromPastPurchase(app, past),
    await disambigFromPastPurchase(app, { ...past, name: 'Nothing' }),
  ]
  // A name without a past purchase is still answered, with an empty product name, which `resolve`
  // takes as no product.
  expect(answers.map(({ data }) => data?.productName)).toEqual(['Coral Bay', ''])
  // The question that named a product above can also end in a 422 when it is put again.
  expect((await disambigFromPastPurchase(app, past)).statusCode).toBe(422)
})
