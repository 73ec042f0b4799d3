/*
 * Takes a supplier's bill the whole way: rows are read from JSON and worked out, pages are sent to
 * the test server as a job, and the result is kept in drafts. The first tests call the readers
 * directly. The later ones go through `executive`, which signs in on a fresh test app and hands
 * out an `extract` that starts a reading, moves the app's clock by hand and then waits for the
 * end. No real time needs to pass for a reading that takes minutes, but nothing ends until
 * somebody moves that clock.
 */
import { runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { demoId } from '#backend/demo.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import type { ParchaFile } from './ParchaFile.ts'
import { printedDay } from './printedDay.ts'
import { rowValues } from './rowValues.ts'
import { purchaseDraftKey, readSmartPurchaseDraft, type SmartPurchaseDraft } from './SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from './SmartPurchaseDraftService.ts'
import { decisionRecord, purchaseItem, readPurchaseItem, restoreDecisions } from './SmartPurchaseItem.ts'
import { readSmartPurchaseResult, savedPurchaseResult, writtenResult } from './SmartPurchaseResult.ts'
import { type PurchaseSlips, type ReadingRules, SmartPurchaseService } from './SmartPurchaseService.ts'

const JOBS = '/api/inventory/purchases/smart-purchase/jobs'
const MAIN = demoId('Balaji Wines Main Road')
/**
 * The name is also the content, so pages of the same name hold the same bytes, in whichever test
 * they are made.
 */
const page = (name: string): ParchaFile => ({ path: `purchase/${name}`, file: new Blob([name]), isKeptAnyway: false })
const pages = (count: number) => Array.from({ length: count }, (_, at) => page(`${at}.jpg`))

test.each([
  [{}, { status: 'not_found', brandName: 'Unknown', bottlesPerCase: 1, quantityUnit: 'bottles' }],
  [
    { quantity: 24, bottles_per_case: 'abc' },
    { quantityBottles: 24, bottlesPerCase: 1 },
  ],
  [{ quantity_bottles: 12.9, quantity: 5 }, { quantityBottles: 12 }],
  [
    { mrp: 'n/a', master_mrp: 950, needs_image: 'true' },
    { masterMrp: 950, needsImage: false },
  ],
  [{ size_ml: '750' }, { sizeMl: 750 }],
])('a row of a bill is read: %j', (json, expected) => {
  // Unreadable values fall back instead of failing: "abc" bottles per case become 1, and an `mrp`
  // of "n/a" gives way to `master_mrp`. Part bottles are cut off, 12.9 to 12, and the text "true"
  // doesn't count as true.
  expect(readPurchaseItem(new JsonFields(json))).toMatchObject(expected)
})

test.each([
  ['the bill’s amount', { amount: 1000, quantityBottles: 3 }, { amountCostPerBottle: 333.33, costPerBottle: 333.33 }],
  ['the last price', { quantityBottles: 3, dbCostPrice: 310, ratePerBottle: 300 }, { costPerBottle: 310 }],
  ['the printed rate', { quantityBottles: 3, dbCostPrice: 0, ratePerBottle: 300 }, { costPerBottle: 300 }],
  ['a typed 0', { amount: 90, quantityBottles: 3, userCostPrice: 0 }, { costPerBottle: 0 }],
  ['above the price on the label', { ratePerBottle: 300, masterMrp: 299 }, { isCostAboveMrp: true }],
  ['no price on the label', { ratePerBottle: 300, masterMrp: 0 }, { isCostAboveMrp: false }],
  [
    'a pick that isn’t there',
    { productId: 'a', matchedBrandName: 'A', userSelectedIndex: 5 },
    { resolvedProductId: 'a', resolvedDisplayName: 'A', isResolved: true },
  ],
  [
    'left out',
    { brandName: 'Bill', productId: 'a', matchedBrandName: 'A', userSkipped: true },
    { resolvedProductId: undefined, resolvedDisplayName: 'Bill' },
  ],
  [
    'mapped by hand',
    { brandName: 'Bill', productId: 'a', matchedBrandName: 'A', userAddedProductId: 'b' },
    { resolvedProductId: 'b', resolvedDisplayName: 'Bill', isResolved: true },
  ],
])('a row’s figures: %s', (_, row, expected) => {
  // A typed 0 is a price like any other: it wins over 90 / 3 = 30 from the bill. A last price of 0
  // counts as none, so the printed 300 is taken. A pick outside the list leaves the row with its
  // matched product.
  expect(rowValues(purchaseItem(row))).toMatchObject(expected)
})

test.each([
  ['2026-01-03', '2026-01-03'],
  ['2026-01-03T00:00:00Z', '2026-01-03'],
  ['3/1/26', '2026-01-03'],
  [' 03-Jan-2026', '2026-01-03'],
  ['13.12.2025', '2025-12-13'],
  ['12/13/25', undefined],
  ['TP 3/1', undefined],
  ['', undefined],
])('the day that is printed as "%s" is %s', (text, day) => {
  // The day comes before the month, so "3/1/26" is the 3rd of January, and "12/13/25" is no day at
  // all because there is no month 13. Without a year nothing is guessed.
  expect(printedDay(text)).toBe(day)
})

test('a draft keeps the rows and what was decided about each, also when two pages begin at row 1', () => {
  // Two rows share number 1, so a row number alone can't tell whose decision it is. The odd values
  // test the reader: "4" becomes 4, "x" is dropped, and a list in place of the `reconciliation`
  // object is read as undefined.
  const json = {
    status: 'success',
    items: [
      { row_number: 1, mrp: 90, needs_image: true, cross_val_flags: [{ kind: 'x' }] },
      { row_number: 1, brand_name: 'Old Fort' },
      { row_number: 2 },
    ],
    validation: { total_items: 3, orphan_gate_pass_rows: [{ size_ml: 750 }] },
    processing_details: { missing_bill_snos: [3, '4', 'x', 5.0] },
    reconciliation: [],
  }
  const result = readSmartPurchaseResult(new JsonFields(json))
  expect(result).toMatchObject({ processingDetails: { missingBillSnos: [3, 4, 5] }, reconciliation: undefined })
  const [first, second, third] = result.items
  // One decision on each of the two rows numbered 1, and different ones, so that mixing them up
  // would show.
  runInAction(() => {
    Object.assign(first!, { userSkipped: true, userQuantity: 7 })
    Object.assign(second!, { userAddedProductId: 'b', confirmedWarnings: new Set(['math_fail']) })
  })
  // Through text and back, as a stored draft goes. A Set would come out of this as an empty
  // object, so the warnings must already be a list by then.
  const kept = JSON.parse(JSON.stringify({ result: writtenResult(result), items: result.items.map(decisionRecord) }))
  expect(kept.items[1]).toEqual({
    row_number: 1,
    user_selected_index: -1,
    user_skipped: false,
    user_added_product_id: 'b',
    confirmed_warnings: ['math_fail'],
  })
  // What came in as `mrp` is written as `master_mrp`, which the reader takes too.
  expect(kept.result.items[0]).toMatchObject({ master_mrp: 90, user_quantity: 7, cross_val_flags: [{ kind: 'x' }] })

  // A quantity that is taken back must vanish from the JSON, not stay with its old figure. The 7
  // is put back afterwards, because the restored rows are compared with this one below.
  runInAction(() => Object.assign(first!, { userQuantity: undefined }))
  expect(writtenResult(result).items).toMatchObject([{ user_skipped: true }, {}, {}])
  expect(JSON.stringify(writtenResult(result))).not.toContain('user_quantity')
  runInAction(() => Object.assign(first!, { userQuantity: 7 }))

  const back = savedPurchaseResult(kept.result)!
  // The saved result does say that this row was left out, yet reading it brings no decision back.
  // That is the work of `restoreDecisions`, which has to run after it.
  expect(back.items[0]!.userSkipped).toBe(false)
  restoreDecisions(back.items, kept.items)
  // `needs_image` is never written, so the restored row can't know of it and has false.
  const withoutPhoto = { ...first, needsImage: false }
  // Copied into plain objects, so that the fields are compared one by one. The third row, on which
  // nothing was decided, must come back unchanged as well.
  expect(back.items.map((item) => ({ ...item }))).toEqual([withoutPhoto, { ...second }, { ...third }])
  expect(back).toMatchObject({ processingDetails: undefined, validation: result.validation })
  // Throws instead of taking "yes" for a false: a row that was left out would otherwise quietly be
  // back in the purchase.
  expect(() => restoreDecisions(back.items, [{ row_number: 2, user_skipped: 'yes' }])).toThrow()
  // Here a wrong shape gives undefined and no error, so callers have to check for it.
  for (const wrong of [{ status: 7 }, { items: {} }, { items: ['x'] }, { validation: [] }]) {
    expect(savedPurchaseResult(wrong)).toBeUndefined()
  }
})

test.each<[string, read: object, kept: object, values: object]>([
  [
    'two prices, of which one is old',
    { quantity_bottles: 12 },
    { user_quantity: 13, user_cost_price: 144, user_amount: 1728 },
    { costPerBottle: 132.92, worth: 1728 },
  ],
  ['the cost of one', { quantity_bottles: 12 }, { user_cost_price: 150 }, { worth: 1800 }],
  [
    'a 0 that the app had noted',
    { quantity_bottles: 2, db_cost_price: 144 },
    { user_cost_price: 0 },
    { cameFree: true },
  ],
])('a draft of an older version is read on: %s', (_, read, kept, values) => {
  // An older draft may hold a price and an amount that no longer fit together. With 13 bottles for
  // 1728 the amount wins: 1728 / 13 = 132.92 each, and the noted 144 is passed over. Where only
  // the price is there, it makes the worth: 12 × 150 = 1800.
  const { items } = savedPurchaseResult({ items: [{ row_number: 1, ...read }] })!
  restoreDecisions(items, [{ row_number: 1, ...kept }])
  expect(rowValues(items[0]!)).toMatchObject(values)
})

async function executive() {
  const phone = testApp()
  await signIn(phone, '9000000005')
  const slips = { bills: pages(2), gatePasses: pages(1), day: '2024-03-05' as BookingDay, shopId: MAIN } as const
  const service = phone.app.get(SmartPurchaseService)
  /** The phone's clock stands still until the server has the pages. */
  const extract = async (
    seconds: number,
    given: Partial<PurchaseSlips> = {},
    onProgress?: ReadingRules['onProgress'],
  ) => {
    let id = ''
    const onJobCreated = (job: string) => {
      id = job
    }
    // Not awaited yet: the reading can't end before the clock is moved, which happens further
    // down.
    const reading = service.extractPurchase({ ...slips, ...given }, { onProgress, onJobCreated })
    await vi.waitUntil(() => id)
    // Asked while the job is certainly unfinished, so that a test can see how a gate pass is
    // refused too early.
    const early = await service.exportGatePass(id)
    await phone.clock.move(1000 * seconds)
    return { ...(await reading), id, early }
  }
  return { ...phone, slips, service, extract }
}

test('bill and gate pass are read stage by stage, and the gate pass comes as a spreadsheet', async () => {
  const { service, slips, extract } = await executive()
  const onProgress = vi.fn()
  const { data: result, id, early } = await extract(9, {}, onProgress)
  expect(early).toMatchObject({ success: false, statusCode: 409 })
  // The total grows on the way: 2/2 is followed by 2/3. Whoever draws a bar from these figures
  // sees it step back there.
  expect(onProgress.mock.calls.map(([step, of, stage]) => `${step}/${of} ${stage}`)).toEqual([
    '0/2 compressing',
    '1/2 uploading',
    '2/2 queued',
    '2/3 matching_brands',
    '3/3 done',
  ])
  // Two bills and one gate pass make the three pictures.
  expect(result).toMatchObject({ items: { length: 40 }, matchedVendorId: undefined, imageUrls: { length: 3 } })
  expect(result!.validation!.orphanGatePassRows).toHaveLength(3)
  const { data: sheet } = await service.exportGatePass(id)
  // A spreadsheet of this kind is a ZIP archive, and those begin with the letters PK.
  expect(new TextDecoder().decode(sheet!.slice(0, 2))).toBe('PK')
  // The same pages are no second reading.
  expect((await service.submitPurchaseJob(slips)).data).toBe(id)
})

test('one page is a plain bill of a known supplier, ten a lorry’s load', async () => {
  const { extract } = await executive()
  const read = async (bills: number, gatePasses: number) =>
    (await extract(9, { bills: pages(bills), gatePasses: pages(gatePasses) })).data
  // Without a gate pass there is nothing to compare the bill with, hence no `reconciliation`.
  const plain = await read(1, 0)
  expect(plain).toMatchObject({
    items: { length: 12 },
    reconciliation: undefined,
    matchedVendorName: expect.any(String),
  })
  expect(new Set(plain!.items.map(({ status }) => status))).toEqual(new Set(['matched']))
  // Ten bills are still accepted; the next test shows that eleven are not.
  expect(await read(10, 1)).toMatchObject({ items: { length: 300 } })
  expect(await read(0, 1)).toMatchObject({ items: { length: 12 } })
})

test('the number of pages is checked before anything is sent', async () => {
  const { service, slips, sent } = await executive()
  // Signing in has already sent something, so the count starts from here and not from 0.
  const before = sent.length
  const say = async (bills: number, gatePasses: number) =>
    (await service.submitPurchaseJob({ ...slips, bills: pages(bills), gatePasses: pages(gatePasses) })).code
  expect([await say(0, 0), await say(11, 1), await say(1, 11)]).toEqual(['noImages', 'tooManyBills', 'tooManyPasses'])
  expect(sent.length).toBe(before)
})

test.each([
  [{ end: 'failed' }, { code: 'notRead', said: 'The pages could not be read.' }],
  [{ result: [] }, { code: 'noResult' }],
  [
    { result: { items: 'x' } },
    { code: 'resultUnreadable', error: expect.stringMatching(/^\(job .+ · items: a list expected, string found\)$/) },
  ],
  [{ seconds: 400 }, { code: 'stillReading' }],
])('a reading ends without rows: %j', async (order, failure) => {
  const phone = await executive()
  // Has to be ordered before the job is made, since `extract` starts it at once.
  await phone.order('jobs', { path: JOBS, ...order })
  // After 370 seconds a job that takes 400 isn't done, and the service has given up waiting for
  // it. The other three have ended long before.
  expect(await phone.extract(370)).toMatchObject(failure)
})

test('a second bill of the day pushes out no first one', async () => {
  const { app, clock } = await executive()
  const drafts = app.get(SmartPurchaseDraftService)
  const userId = app.session.getUserId()!
  const about = { userId, shopId: MAIN, day: '2024-03-05' as BookingDay } as const
  // `about` comes after the empty draft and `more` last, so each overrides what stands before it.
  // The key is made without a bill number, which gives all drafts here the same one.
  const draft = (more: Partial<SmartPurchaseDraft>): SmartPurchaseDraft => ({
    ...readSmartPurchaseDraft(new JsonFields({}), clock.now()),
    ...about,
    key: purchaseDraftKey(about),
    ...more,
  })
  // The bill's number goes into the key in lower case, with "_" for other signs: "INV/23-A"
  // becomes "inv_23_a".
  expect(purchaseDraftKey(about, 'INV/23-A')).toBe(`${userId}:${MAIN}:2024-03-05:inv_23_a`)
  const unverified = { snapshot: { unverified_apply: { shop_id: MAIN } } }
  // The awaits run one after the other, so the second draft finds the key taken and gets ":2"
  // behind it.
  const [first, second] = [await drafts.saveNew(draft(unverified)), await drafts.saveNew(draft({ jobId: 'b' }))]
  expect(second).toBe(`${first}:2`)
  await drafts.saveNew(draft({ status: 'submitted' }))
  // The submitted draft is no longer open and isn't listed.
  expect((await drafts.openDrafts(MAIN)).map(({ key }) => key)).toEqual([first, second])
  // Nobody knows yet whether the first one is booked.
  await clock.move(25 * 3_600_000)
  // After 25 hours the second draft is old enough to go. The first is just as old, but its
  // `unverified_apply` keeps it.
  await drafts.removeStaleDrafts()
  expect((await drafts.openDrafts(MAIN)).map(({ key }) => key)).toEqual([first])
})
