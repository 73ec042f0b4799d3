/*
 * Runs the review's rules on plain rows built with `purchaseItem`: the checks of one row, the
 * counts, filters and orders over many, the merging of duplicates, the figures of the edit sheet
 * and the rows made from a gate pass. Corrections lie in `user…` fields beside what was read, and
 * the expected values show which of the two wins. Several tests ask different functions about the
 * same rows, so that a count and a list can't drift apart. The edit tests put saved fields back
 * into a row, as one edit follows another.
 */
import { describe, expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { testApp } from '#core/testApp.ts'
import { readProduct } from '#data/stock/products/Product.ts'
import { costDiffersFromLast, rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import { purchaseItem, type SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { duplicateGroups, merged } from './duplicates.ts'
import { fieldsOf, savedFields, stockLine, type TypedRow } from './edit/editFields.ts'
import { gatePassRow } from './gatePassRow.ts'
import { nameForNew } from './pick/askNewProduct.tsx'
import { filtered, latestSaleOrder, pageOfRow, progressOf, reviewCounts, sizeBuckets } from './reviewOrder.ts'
import {
  amountMismatch,
  brandNameDiverges,
  caseMathMismatch,
  displayBrandText,
  hasBottles,
  netBottles,
  productName,
} from './rowChecks.ts'
import { reviewTexts } from './texts/index.ts'

/**
 * A proposal whose cost of 100 matters below: it is what a row costs once this product is chosen
 * instead of the matched one.
 */
const other = (productId: string, brandName: string) => ({
  productId,
  brandName,
  displayName: undefined,
  size: '750ml',
  costPrice: 100,
  confidence: 0.5,
  currentStock: 3,
})

describe('a row is checked', () => {
  test.each([
    [{ dbCostPrice: 120, ratePerBottle: 121.2 }, false],
    [{ dbCostPrice: 100, ratePerBottle: 101.5 }, true],
    [{ dbCostPrice: 0, ratePerBottle: 90 }, false],
  ])('against what the shop has paid before: %j', (row, differs) => {
    // 1.2 more on 120 is let through, 1.5 more on 100 is reported. A last cost of 0 counts as no
    // cost to compare with, or each first purchase would be reported.
    expect(costDiffersFromLast(purchaseItem(row))).toBe(differs)
  })

  test.each([
    [{ quantityBottles: 10, userCostPrice: 50, amount: 506 }, false],
    [{ quantityBottles: 10, userCostPrice: 50, amount: 506.5 }, true],
    [{ quantityBottles: 3, amount: 1000 }, false],
  ])('by its amount: %j', (row, isWrong) => {
    // Ten bottles at 50 make 500: an amount that is 6 off still passes, 6.5 off doesn't. The last
    // row has no cost besides its amount, so there is nothing to contradict.
    expect(amountMismatch(purchaseItem(row))).toBe(isWrong)
  })

  test('by its cases, until somebody has typed the bottles', () => {
    // 2 cases of 12 make 24, but 22 bottles were read.
    const row = { quantityUnit: 'cases', quantityRaw: 2, bottlesPerCase: 12, quantityBottles: 22 }
    expect([caseMathMismatch(purchaseItem(row)), caseMathMismatch(purchaseItem({ ...row, userQuantity: 24 }))]).toEqual(
      [true, false],
    )
  })

  test('by its name', () => {
    const diverges = (brandName: string, matchedBrandName: string) =>
      brandNameDiverges(purchaseItem({ brandName, matchedBrandName }))
    // Case, the hyphen, spaces and the trailing "XXX" don't make two names differ; another word
    // does.
    expect([diverges('Blue-Hill  XXX', 'bluehill'), diverges('Blue Hill', 'Red Hill')]).toEqual([false, true])
    const names = ['Brand X 750ml (PET)', '180ML', 'Old Fort (375 ml)', 'Coral Bay 1 litre'].map((brandName) =>
      displayBrandText(purchaseItem({ brandName })),
    )
    // The size is cut from the end of a name, in brackets or not, along with the pack. '180ML'
    // stays whole, since nothing would be left of it.
    expect(names).toEqual(['Brand X', '180ML', 'Old Fort', 'Coral Bay'])
  })
})

test('a card names the product that is booked, not the first one that was found', () => {
  // The matched names belong to 'p1' alone, so they may be shown only while that is the row's
  // product.
  const found = { productId: 'p1', matchedBrandName: 'Old Fort', matchedDisplayName: 'Old Fort 750' }
  const row = { ...found, alternativeMatches: [other('p1', 'Old Fort'), other('p2', 'Coral Bay')] }
  const named = (change: Partial<SmartPurchaseItem>) => productName(purchaseItem({ ...row, ...change })).text
  expect(named({})).toBe('Old Fort 750')
  expect(named({ userSelectedIndex: 0 })).toBe('Old Fort 750')
  expect(named({ userSelectedIndex: 1 })).toBe('Coral Bay')
  expect(named({ userAddedProductId: 'p3', userAddedBrandName: 'Kingbird' })).toBe('Kingbird')
  // What the shop has paid for one of them is no cost of the other.
  const costOf = (change: Partial<SmartPurchaseItem>) =>
    rowValues(purchaseItem({ ...row, dbCostPrice: 640, ratePerBottle: 90, ...change })).costPerBottle
  // 640 is the shop's last cost of 'p1'. Choosing 'p2' brings that proposal's own 100, and 'p3',
  // of which no cost is known here, falls back to the bill's rate of 90.
  expect([costOf({}), costOf({ userSelectedIndex: 1 }), costOf({ userAddedProductId: 'p3' })]).toEqual([640, 100, 90])
})

test('filters, counts and sizes agree about each row', () => {
  const first = { productId: 'p0', quantityBottles: 12, currentStock: 5 }
  const rows = [
    purchaseItem({ rowNumber: 1, status: 'matched', size: '750 ML', ...first }),
    purchaseItem({ rowNumber: 2, status: 'ambiguous', size: '1.5L', quantityBottles: 6, userLeakageQty: 1 }),
    purchaseItem({ rowNumber: 3, status: 'not_found', sizeMl: 180, warnings: ['zero_cost'] }),
    purchaseItem({ rowNumber: 4, status: 'not_found', userSkipped: true, size: '750ml' }),
    purchaseItem({ rowNumber: 5, status: 'low_confidence', userAddedProductId: 'p1', userQuantity: 3 }),
  ]
  // Rows 1, 4 and 5 are resolved: matched, skipped and mapped by hand. Row 4 is therefore missing
  // from `not_found` despite its status, and the ambiguous row 2 is in neither count.
  expect(reviewCounts(rows)).toEqual({ resolved: 3, warnings: 1, math_fails: 0, not_found: 1, disputed: 0 })
  // Row 2 is to be picked and row 3 to be mapped. Only rows 1 and 5 count as added, because the
  // skipped row 4 is settled without being booked.
  expect(progressOf(rows)).toEqual({ toPick: 1, toMap: 1, added: 2, skipped: 1 })
  const removed = purchaseItem({ ...first, status: 'matched', userSkipped: true })
  const unread = purchaseItem({ ...first, status: 'matched', quantityBottles: 0 })
  // Of the three extra rows only the one from the second list raises `added`: `removed` is
  // skipped, and `unread` has 0 bottles. `removed` also brings `skipped` from 1 to 2.
  expect(progressOf([...rows, removed, unread], [purchaseItem(first)])).toMatchObject({ added: 3, skipped: 2 })
  const shown = (status: 'resolved' | 'not_found' | undefined, size?: string) =>
    filtered(rows, { status, size }, 'English').map(({ rowNumber }) => rowNumber)
  // The size filter keeps the skipped row 4, which the size buckets below leave out. Row 5 has no
  // size, so it appears only when no size is asked for.
  expect([shown('resolved'), shown('not_found'), shown(undefined, '750ml (Full)')]).toEqual([[1, 4, 5], [3], [1, 4]])
  // Row 3 has no size text and is placed by its `sizeMl` of 180; its unread bottles and unknown
  // stock add 0. The 1.5L row counts 6 − 1 = 5 bottles, as leakage is taken off.
  expect(sizeBuckets(rows, 'English', ({ currentStock }) => currentStock)).toEqual([
    { label: '180ml (Quarter)', count: 1, bottles: 0, stock: 0 },
    { label: '750ml (Full)', count: 1, bottles: 12, stock: 5 },
    { label: '1L+ (Large)', count: 1, bottles: 5, stock: 0 },
  ])
})

test.each([
  ['not_found_suggest_create', undefined, 1],
  ['not_found_suggest_create', 'p1', 1],
  ['of_a_newer_server', '', 1],
  ['of_a_newer_server', 'p1', 0],
])('a row that was %s, with the product %s, is to be mapped: %s', (status, productId, toMap) => {
  // A status that says "not found" wins over a product that is there. A status the code doesn't
  // know is judged by the product instead, so 'p1' makes that row resolved. Both counts of open
  // rows must agree, and `resolved` must be their opposite.
  const rows = [purchaseItem({ status, productId })]
  expect([progressOf(rows).toMap, reviewCounts(rows).not_found, reviewCounts(rows).resolved]).toEqual([
    toMap,
    toMap,
    1 - toMap,
  ])
})

test('the last sale orders what it has, and a row knows its page', () => {
  const rows = ['b', undefined, 'a', 'b'].map((productId, at) => purchaseItem({ rowNumber: at + 1, productId }))
  const positions = new Map([
    ['a', 0],
    ['b', 1],
  ])
  // Row 3 has 'a', at place 0. Rows 1 and 4 share 'b' and keep their order because the sort is
  // stable. Row 2 has no product and goes behind everything that has a place.
  expect(latestSaleOrder(rows, positions).map(({ rowNumber }) => rowNumber)).toEqual([3, 1, 4, 2])
  const at = (rowNumber: number, pageIndex = 0) => purchaseItem({ rowNumber, pageIndex })
  const unnamed = [at(40), at(95)]
  // All rows say page 0, so the row number decides, at 30 rows a page: 40 gives 1, and 95 gives 3,
  // which wraps round to 0 with three pages.
  expect(unnamed.map((row) => pageOfRow(row, unnamed, 3))).toEqual([1, 0])
  const named = [at(40), at(41, 2), at(42, 7)]
  // One `pageIndex` above 0 is enough for all to be believed: row 40 is now on page 0, not on the
  // estimated 1. Page 7 is held at the last one, 2.
  expect(named.map((row) => pageOfRow(row, named, 3))).toEqual([0, 2, 2])
})

test('two rows of one product become one, for all that was asked for them', () => {
  const half = { quantityBottles: 12, amount: 6000, productId: 'p1' }
  const row = purchaseItem({ ...half, userCostPrice: 480, userShortReceivedQty: 2 })
  const whole = purchaseItem({ quantityBottles: 24, amount: 12_000, productId: 'p1', userLeakageQty: 1 })
  // Its `productId` is still 'p1', but the chosen proposal makes it 'p2', so it is no duplicate of
  // the others.
  const changed = purchaseItem({ ...half, alternativeMatches: [other('p2', 'B')], userSelectedIndex: 0 })
  const unread = purchaseItem({ ...half, quantityBottles: 0 })
  const rows = [row, changed, whole, purchaseItem({ ...half, userSkipped: true }), unread]
  // Each row is mapped to the places of its twins in the list, counted from 1: `whole` is third,
  // `row` is first. The skipped row and the one with 0 bottles have no part in it.
  expect([...duplicateGroups(rows)]).toEqual([
    [row, [3]],
    [whole, [1]],
  ])
  // The result is written into the first row, so each field that must not survive has to be in
  // `merged` as undefined. The typed cost of 480 is one: it held for 12 bottles of the 36.
  Object.assign(row, merged(row, whole))
  expect(row).toMatchObject({ userQuantity: 36, userAmount: 18_000, userCostPrice: undefined })
  // Losses of both rows add up: 36 − 2 short − 1 leaked = 33. The cost follows from the sums:
  // 18,000 / 36 = 500.
  expect([netBottles(row), fieldsOf({}, row).cost]).toEqual([33, '500.00'])
  // A gift has an amount of 0 although the shop knows a cost of 144. Merging two of them must keep
  // them free and not bring that cost back.
  const free = () => purchaseItem({ ...half, amount: 0, dbCostPrice: 144, isFree: true })
  const allFree = purchaseItem({ ...free(), ...merged(free(), free()) })
  expect(rowValues(allFree)).toMatchObject({ quantity: 24, costPerBottle: 0, cameFree: true })
  // Nobody knows what the second one costs: its bottles would be taken for a gift.
  expect(duplicateGroups([row, purchaseItem({ ...half, amount: 0 })]).size).toBe(0)
  // Without an amount a row counts with what its bottles cost.
  expect(merged(changed, purchaseItem({ quantityBottles: 2, dbCostPrice: 85.5 }))).toMatchObject({ userAmount: 6171 })
})

describe('the edit sheet', () => {
  const row = purchaseItem({ quantityBottles: 24, dbCostPrice: 412.5, dutyPerBottle: 45 })
  // This row has an amount from the bill, 1728 / 12 = 144 a bottle, while the one above has only a
  // known cost. That decides which figure stays fixed when the bottles change.
  const billed = purchaseItem({ quantityBottles: 12, amount: 1728 })
  const unread = purchaseItem({ quantityUnit: 'cases', quantityRaw: 2, amount: 16_128, productId: 'a' })
  const today = new Date().toISOString()
  const product = readProduct(new JsonFields({ id: 'p1', cost_price: 100, created_at: today, updated_at: today }))
  const fromGatePass = gatePassRow(
    { gatePassRowNumber: 1, brandName: 'OLD FORT', sizeMl: 180, cases: 1, bottles: 0, dutyFee: 0, detail: '' },
    { productId: 'p1', name: 'Old Fort', product, stock: 4, rowNumber: 9000 },
  )
  // Puts the saved corrections on the row they were typed for, so that the result can be edited
  // again.
  const save = (typed: TypedRow, before = row) => purchaseItem({ ...before, ...savedFields(typed, before) })

  test.each<[string, SmartPurchaseItem, TypedRow, Partial<ReturnType<typeof fieldsOf>>]>([
    ['nothing', row, {}, { quantity: '24', amount: '9900.00', cost: '412.50', duty: '45.00', received: '', short: '' }],
    ['an amount', row, { amount: '6000' }, { amount: '6000', cost: '250.00' }],
    ['an amount and bottles', row, { quantity: '12', amount: '6000' }, { cost: '500.00' }],
    ['a cost and bottles', row, { quantity: '12', cost: '480' }, { amount: '5760.00' }],
    ['more bottles, of which each costs the same', row, { quantity: '36' }, { amount: '14850.00', cost: '412.50' }],
    ['more bottles for the bill’s amount', billed, { quantity: '13' }, { amount: '1728.00', cost: '132.92' }],
    ['that they came free', billed, { amount: '0' }, { cost: '0.00' }],
    ['a cost of bottles that nobody has read', unread, { cost: '150' }, { quantity: '', cost: '150' }],
    ['a cost, and then their number', unread, { quantity: '36', cost: '150' }, { amount: '5400.00' }],
    ['what has come', row, { received: '20' }, { short: '4' }],
    ['more than was billed', row, { received: '30' }, { short: '' }],
    ['what has come, and then the bill’s bottles', row, { received: '20', quantity: '36' }, { short: '16' }],
    ['what was broken of it', row, { received: '20', quantity: '36', leakage: '3', short: '1' }, { short: '1' }],
  ])('shows what follows from %s', (_, before, typed, shown) => {
    // With a known cost the amount follows: 36 × 412.50 = 14,850. With the bill's amount the cost
    // follows: 1728 / 13 = 132.92. What is short is the bottles less those received, 24 − 20 = 4,
    // or 36 − 20 = 16 once 36 are typed. It is empty when more came than was billed, and a typed
    // number of short bottles is kept.
    expect(fieldsOf(typed, before)).toMatchObject(shown)
  })

  test.each<[string, SmartPurchaseItem, readonly TypedRow[], Partial<ReturnType<typeof rowValues>>]>([
    ['more bottles, each for the same', row, [{ quantity: '36' }, { quantity: '12' }], { worth: 4950 }],
    ['free bottles', billed, [{ cost: '0' }], { worth: 0, costPerBottle: 0, cameFree: true }],
    ['free bottles that weren’t', billed, [{ amount: '0' }, { cost: '150' }], { worth: 1800, cameFree: false }],
    [
      'an emptied cost',
      row,
      [{ amount: '1728' }, { quantity: '13', cost: '' }],
      { worth: 1728, costPerBottle: 132.92 },
    ],
    ['the cost first', unread, [{ cost: '150' }, { quantity: '36' }], { worth: 5400, costPerBottle: 150 }],
    ['other bottles than its gate pass says', fromGatePass, [{ quantity: '24' }], { worth: 2400, costPerBottle: 100 }],
    ['the bill’s duty again', row, [{ duty: '50' }, { duty: '45' }], { dutyPerBottle: 45 }],
  ])('is saved with %s', (_, before, all, values) => {
    // Each edit starts from the row the last one left. Going from 36 bottles to 12 must end at 12
    // × 412.50 = 4950, which fails if the first save had fixed an amount of 14,850. Likewise a
    // duty typed as 50 and then 45 must end at the bill's 45.
    expect(rowValues(all.reduce((now, typed) => save(typed, now), before))).toMatchObject(values)
  })

  test('corrects nothing for who only looks, or types what stands there, or empties a field', () => {
    const all = { quantity: '24', cost: '412.50', duty: '45', leakage: '', short: '' }
    const emptied = { quantity: '', amount: '', duty: '', received: '' }
    // '45' equals the 45.00 on show, so figures are compared as numbers and not as texts. An
    // emptied field isn't a 0: it corrects nothing.
    expect([{}, all, emptied].map((typed) => savedFields(typed, row))).toEqual([{}, {}, {}])
  })

  test('leaves bottles that nobody has read unread', () => {
    // Saving another field must not turn the missing number of bottles into a typed one.
    const edited = save({ duty: '5' }, unread)
    expect([edited.userQuantity, hasBottles(edited)]).toEqual([undefined, false])
  })

  test('tells what comes on the shelf', () => {
    const t = testApp().app.get(Bhasha).of(reviewTexts)
    // 24 billed and 20 received leave 4 to be taken off. With nothing typed there is no line at
    // all.
    expect(stockLine(t, { received: '20' }, row)).toBe('Will add to stock: 20 btl  (billed 24 − 4)')
    expect(stockLine(t, {}, row)).toBe('')
  })

  test('has new figures judged afresh, and no reason for what isn’t missing', () => {
    const confirmed = purchaseItem({ ...row, confirmedWarnings: new Set(['math_fail', 'variant_mismatch']) })
    // A typed 0 is a correction, unlike an emptied field. New figures withdraw the confirmed
    // 'math_fail', since it was given for the old ones, and leave the other confirmation alone.
    // The reason is dropped because no bottle is missing.
    expect(savedFields({ quantity: '0', duty: '0', reason: 'other' }, confirmed)).toEqual({
      userQuantity: 0,
      userDutyFee: 0,
      confirmedWarnings: new Set(['variant_mismatch']),
    })
  })
})

test.each([
  [{ brandName: 'SUNSET', size: '650ml' }, 'SUNSET'],
  [{ brandName: 'SUNSET', size: '650ml Can' }, 'SUNSET Can'],
  [{ brandName: 'SUNSET CAN 650', size: '650ml Can' }, 'SUNSET CAN 650'],
])('a new brand for the row %j is called %s: two products of one name and size would show as one', (row, name) => {
  // The pack comes from the size text and is added only if the name lacks it, whatever its case:
  // 'SUNSET CAN 650' stays as it is. A size without a pack adds nothing.
  expect(nameForNew(purchaseItem(row))).toBe(name)
})

test.each([
  [
    { sizeMl: 180, cases: 2, bottles: 0 },
    { quantityBottles: 96, bottlesPerCase: 48, quantityUnit: 'cases' },
  ],
  [
    { sizeMl: 750, cases: 3, bottles: 40 },
    { quantityBottles: 40, bottlesPerCase: 13, quantityRaw: 3 },
  ],
  [{ sizeMl: 750, cases: 1, bottles: 200 }, { bottlesPerCase: 96 }],
  [
    { sizeMl: 90, cases: 0, bottles: 0 },
    { quantityBottles: undefined, bottlesPerCase: 96, quantityUnit: 'bottles' },
  ],
])('a row of the gate pass, %j, becomes one of the bill', (orphan, row) => {
  const whole = { gatePassRowNumber: 1, brandName: 'OLD FORT', dutyFee: 10, detail: '', ...orphan }
  const chosen = { productId: 'p1', name: 'Old Fort', product: undefined, stock: 4, rowNumber: 9000 }
  // Without loose bottles the cases are multiplied out: 2 × 48 = 96. Given bottles win over the
  // cases, and 40 in 3 cases make 13 a case, rounded down; 200 in one case are held at 96. With
  // neither, the quantity is undefined and not 0, so the row counts as unread.
  expect(gatePassRow(whole, chosen)).toMatchObject({ ...row, rowNumber: 9000, userAddedProductId: 'p1', amount: 0 })
})
