/*
 * Checks a bill's way from rows as read to a purchase that is booked, refused or entered by hand.
 * The first tests build rows in memory and look at which are sent and what the request says; a
 * table then turns replies of the server into outcomes, each for a first try and for a repeated
 * one. The last tests sign in on a test app, let the service submit and follow a job, and compare
 * the backend's shelves, purchases and supplier accounts before and after. Rows are changed in
 * place between calls, so the order of steps within a test matters.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import type { ServerReply } from '#core/server/ServerRequest.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { applyOutcome } from './applyOutcome.ts'
import { applyRequest, type CheckedPurchase, isEligible } from './applyRequest.ts'
import { handOver } from './handOver.ts'
import { parchaFile } from './ParchaFile.ts'
import { createBillVendor } from './reviewCalls.ts'
import { saidPrice } from './rowValues.ts'
import { NOTHING_REVIEWED } from './SmartPurchaseDraft.ts'
import { purchaseItem, readPurchaseItem, type SmartPurchaseItem } from './SmartPurchaseItem.ts'
import { readSmartPurchaseResult } from './SmartPurchaseResult.ts'
import { SmartPurchaseService } from './SmartPurchaseService.ts'
import { billReadingTexts } from './texts/index.ts'

/**
 * A row without a product is eligible with both fields; the tier alone isn't enough, as the last
 * case of the first table shows. The request carries the two on unchanged.
 */
const NEW = {
  onboarding_tier: 'fully_new',
  onboarding_payload: { suggested_brand_name: 'New', suggested_size_ml: 750 },
}
/**
 * Twelve bottles unless `json` names another quantity. What the user decided is laid over the item
 * after reading, so it can't be taken for something the server said.
 */
const row = (json: JsonObject, decided: Partial<SmartPurchaseItem> = {}) =>
  Object.assign(readPurchaseItem(new JsonFields({ quantity_bottles: 12, ...json })), decided)

/**
 * One MobX action: whatever is derived from the item sees all the changes together, not a
 * half-made decision.
 */
const decide = (item: SmartPurchaseItem, change: Partial<SmartPurchaseItem>) =>
  runInAction(() => Object.assign(item, change))

/**
 * The result goes through the same reader as an answer of the server, so its defaults apply here
 * too. `more` comes last: a `result` in it replaces the one made from `json`.
 */
const checked = (json: JsonObject, more: Partial<CheckedPurchase> = {}): CheckedPurchase => ({
  jobId: 'j',
  shopId: 's',
  day: '2026-01-05' as BookingDay,
  result: readSmartPurchaseResult(new JsonFields({ status: 'success', ...json })),
  added: [],
  review: NOTHING_REVIEWED,
  bills: [],
  gatePasses: [],
  ...more,
})

// A corrected quantity beats the one that was read, in both directions: 0 over 12 keeps a row
// back, 5 over 0 sends it. An empty product id counts as none.
test.each([
  ['found', row({ product_id: 'a' }), true],
  ['skipped', row({ product_id: 'a' }, { userSkipped: true }), false],
  ['corrected to no bottle', row({ product_id: 'a' }, { userQuantity: 0 }), false],
  ['read as none and corrected', row({ product_id: 'a', quantity_bottles: 0 }, { userQuantity: 5 }), true],
  ['without a product', row({ product_id: '' }), false],
  ['new to the shop', row(NEW), true],
  ['new, but nobody knows from what', row({ onboarding_tier: 'fully_new' }), false],
])('whether a row is sent: %s', (_, item, expected) => {
  expect(isEligible(item)).toBe(expected)
})

test('what an added row comes to is sent to the paisa', () => {
  // In floating point this product is 14284.199999999999. The matcher compares numbers exactly, so
  // the test fails if the amount goes out unrounded.
  const added = row({ product_id: 'a' }, { userAmount: 12 * 1190.35 })
  expect(applyRequest(checked({}, { added: [added] })).items).toMatchObject([{ amount: 14284.2 }])
})

test('no more bottles are missing than the bill names', () => {
  const purchase = checked({ items: [{ product_id: 'a', quantity_bottles: 24 }] })
  // The limit is the corrected 6, not the 24 that were read. One of the 6 is broken, which leaves
  // 5 that can have come short, so the 10 is cut to 5.
  decide(purchase.result!.items[0]!, { userQuantity: 6, userLeakageQty: 1, userShortReceivedQty: 10 })
  expect(applyRequest(purchase).items).toMatchObject([{ bottles: 6, leakage_qty: 1, short_received_qty: 5 }])
})

test('a checked bill is written with what says something, the added goods last', () => {
  // The first row has a product and a bottle, so nothing but the user's skipping keeps it out. The
  // second has a gate pass brand that differs from the bill's, and the third has no product id but
  // can be made new.
  const items = [
    { brand_name: 'SKIPPED', product_id: 'x', quantity_bottles: 1, duty_per_bottle: 0 },
    {
      ...{ brand_name: 'OLD FORT', size: '750ml', size_ml: 750, product_id: 'a', matched_brand_name: 'Old Fort' },
      ...{ quantity_raw: 2, quantity_unit: 'cases', bottles_per_case: 12, quantity_bottles: 24, amount: 12000 },
      ...{ duty_per_bottle: 50, cross_val_flags: [{ kind: 'brand_disagreement', gate_pass_value: 'Fort Gold' }] },
    },
    { brand_name: 'NEW', quantity_bottles: 6, ...NEW },
  ]
  // `kept` is true for the second page alone, and the request names that page by its index from 0,
  // hence [1].
  const page = (kept: boolean) => parchaFile('a.jpg', new Blob(), kept)
  // The reviewed number A-2 must win over A-1, while the date stays as the bill prints it,
  // although the purchase has a day of its own. The total of 0 says nothing and is left out; the
  // tax of 20 is sent.
  const purchase = checked(
    { items, invoice_number: 'A-1', invoice_date: '05/01/26', matched_vendor_id: 'v', total_amount: 0, tax_amount: 20 },
    {
      added: [purchaseItem({ brandName: 'Coral', userAddedProductId: 'c', userQuantity: 3, quantityBottles: 3 })],
      review: { ...NOTHING_REVIEWED, billNumber: 'A-2', confirmedReconciliations: ['subtotal_mismatch'] },
      bills: [page(false), page(true)],
    },
  )
  const [skipped, corrected] = purchase.result!.items
  decide(skipped!, { userSkipped: true })
  // The cost price follows the corrected quantity: 12000 / 20 = 600, where the 24 bottles read
  // would give 500. Broken and short bottles are told separately and reduce neither `bottles` nor
  // the price. The cases stay at the 2 that were read.
  decide(corrected!, {
    userQuantity: 20,
    userLeakageQty: 1,
    userShortReceivedQty: 2,
    promotedGatePassBrand: true,
  })
  // toEqual passes over keys that are undefined, but any other extra key fails, so this also pins
  // down what is left out.
  expect(applyRequest(purchase)).toEqual({
    job_id: 'j',
    shop_id: 's',
    vendor_id: 'v',
    invoice_number: 'A-2',
    invoice_date: '05/01/26',
    items: [
      {
        ...{ product_id: 'a', brand_name: 'Fort Gold', size_text: '750ml', size_ml: 750, cases: 2, bottles: 20 },
        ...{ quantity_unit: 'cases', bottles_per_case: 12, cost_price: 600, amount: 12000, duty_fee: 50 },
        ...{ original_ai_brand: 'OLD FORT', original_ai_qty: 24, original_product_id: 'a', was_corrected: true },
        ...{ leakage_qty: 1, short_received_qty: 2 },
      },
      expect.objectContaining({ product_id: '', brand_name: 'NEW', cases: 0, ...NEW }),
      expect.objectContaining({ product_id: 'c', bottles: 3 }),
    ],
    tax_amount: 20,
    user_confirmed_reconciliations: ['subtotal_mismatch'],
    quality_override_indices_bills: [1],
  })
  // Without a job, supplier or printed date, the first two are left out and the purchase's own day
  // serves as invoice date. `items` stays, though empty.
  const empty = checked({}, { jobId: '' })
  expect(applyRequest(empty)).toEqual({ shop_id: 's', invoice_date: '2026-01-05', items: [] })
})

/**
 * An undefined `json` stands for a body that isn't JSON, such as a gateway's page.
 */
const answered = (status: number, json: unknown): ServerReply => {
  const text = json === undefined ? '<html>' : JSON.stringify(json)
  return { answered: true, status, json, text, headers: new Headers(), bytes: new Uint8Array() }
}
const unanswered = (mayHaveArrived: boolean): ServerReply => ({
  answered: false,
  reason: 'offline',
  mayHaveArrived,
})
/**
 * Further fields of the refusal may be there without failing the case, such as a hint taken from
 * the message.
 */
const refused = (kism: string, more = {}) => ({ end: 'refusal', inkaar: expect.objectContaining({ kism, ...more }) })
/**
 * Shared by two cases that differ in the purchase number: with one the bill is entered, with a
 * blank one it is still being entered.
 */
const DUPLICATE = { error: 'duplicate_receipt', message: 'There' }

// The last member is the outcome when an earlier try may be booked; without it, both tries must
// end alike. They differ where the reply doesn't concern the purchase itself: a 403 is an error at
// first, but after an earlier try it leaves open whether that one was booked. A 409 with an empty
// object falls back to a duplicate by invoice number.
test.each<[string, ServerReply, first: object, repeat?: object]>([
  ['booked', answered(201, { purchase_id: 'p', purchase_number: 'P-1' }), { end: 'booked' }],
  [
    'booked, and little of the rest can be read',
    answered(200, { purchase_id: 'p', skipped_items: 'x' }),
    { end: 'booked' },
  ],
  ['no purchase named', answered(200, { purchase_id: ' ' }), { end: 'unconfirmed' }],
  ['no JSON', answered(200, undefined), { end: 'unconfirmed' }],
  ['never left', unanswered(false), { end: 'error', failure: { mayHaveArrived: false } }, { end: 'unknown' }],
  ['lost', unanswered(true), { end: 'unknown' }],
  ['a gateway', answered(503, undefined), { end: 'unknown' }],
  ['accepted for later', answered(202, {}), { end: 'unknown' }],
  [
    'who asks isn’t known',
    answered(401, { error: 'No' }),
    { end: 'error', failure: { said: 'No' } },
    { end: 'unknown' },
  ],
  ['not allowed', answered(403, { error: 'No' }), { end: 'error' }, { end: 'unknown' }],
  ['too often', answered(429, {}), { end: 'error' }, { end: 'unknown' }],
  ['a job that is gone', answered(404, { error: 'Gone' }), { end: 'manual' }],
  [
    'rows',
    answered(422, { rejected_rows: ['x', { position: 2 }] }),
    { end: 'rows', rows: [{ position: 2, productName: '' }] },
  ],
  ['no rows named', answered(422, {}), { end: 'error', failure: { statusCode: 422 } }],
  [
    'photos',
    answered(409, { error: 'image_required', image_required_products: [{ product_id: 'a' }] }),
    { end: 'photos', products: [{ missingFront: true, missingBack: false }] },
  ],
  [
    'entered',
    answered(409, { ...DUPLICATE, reason: 'same_job', purchase_number: 'P-1' }),
    refused('chadhChuka', { purchaseNumber: 'P-1' }),
  ],
  ['being entered', answered(409, { ...DUPLICATE, reason: 'same_job', purchase_number: ' ' }), refused('chadhRaha')],
  ['a known number', answered(409, {}), refused('numberPehle')],
  [
    'another refusal',
    answered(409, { error: 'closed', hint: 'The day is closed' }),
    refused('anjaan', { hint: 'The day is closed' }),
  ],
  ['a proxy’s 409', answered(409, undefined), { end: 'error' }, { end: 'unknown' }],
  ['another shop', answered(400, { error: 'job_shop_mismatch' }), refused('dukaanAlag')],
  [
    'a wrong request',
    answered(400, { error: 'Wrong' }),
    { end: 'error', failure: { said: 'Wrong', mayHaveArrived: true } },
  ],
])('how a booking ends: %s', (_, reply, first, repeat = first) => {
  expect(applyOutcome(reply, false)).toMatchObject(first)
  expect(applyOutcome(reply, true)).toMatchObject(repeat)
})

// Product a gets 12 + 5 = 17: rows of one product are added up, and the 2 broken bottles aren't
// taken off. b gets the corrected 7, and c the 12 of a row that the user mapped by hand. The last
// three rows are skipped, corrected to none, or without a product.
test('whoever enters the purchase by hand gets every bottle that has a product', () => {
  const rows = [
    row({ product_id: 'a', match_confidence: 0.9, db_cost_price: 100, rate_per_bottle: 101.5, warnings: ['w'] }),
    row(
      { product_id: 'a', match_confidence: 0.5, status: 'ambiguous', duty_per_bottle: 4 },
      { userQuantity: 5, userLeakageQty: 2 },
    ),
    row({ product_id: 'b', quantity_bottles: 0 }, { userQuantity: 7 }),
    row({ brand_name: 'X', status: 'not_found' }, { userAddedProductId: 'c', userAddedBrandName: 'Coral' }),
    row({ product_id: 'd' }, { userSkipped: true }),
    row({ product_id: 'e' }, { userQuantity: 0 }),
    row({}),
  ]
  const { quantities, meta } = handOver(testApp().app.get(Bhasha).of(billReadingTexts), rows)
  expect([...quantities]).toEqual([
    ['a', 17],
    ['b', 7],
    ['c', 12],
  ])
  // Two rows share this entry. The lower confidence of 0.9 and 0.5 stands, the cost comes from the
  // first row, the duty from the second, and the notes of both are joined.
  expect(meta.get('a')).toEqual({
    confidence: 0.5,
    costPrice: 100,
    dutyPerBottle: 4,
    notes: [
      'Didn’t arrive whole: 2 broken',
      'Invoice cost ₹100 differs from DB ₹100',
      'w',
      'Resolved from ambiguous match',
    ],
  })
  expect(meta.get('c')!.notes).toEqual(['Manually mapped: "X" → Coral'])
})

/** A bill that the server has read, on the phone of one who may approve purchases unless another number is given. */
async function readBill(phoneNumber = '9000000003', pages = 1) {
  const phone = testApp()
  // Signing in comes before any upload, because `submitPurchaseJob` takes note of the session and
  // stops once it has changed.
  await signIn(phone, phoneNumber)
  const { app, world, clock, order } = phone
  const service = app.get(SmartPurchaseService)
  const [shop] = world.get(Shops).all
  const read = async (name: string) => {
    await order('jobs', { path: '/api/inventory/purchases/smart-purchase/jobs', seconds: 0 })
    // The name goes into the bytes of each page, so bills read under different names have
    // different photos.
    const bills = Array.from({ length: pages }, (_, at) => parchaFile(`${at}.jpg`, new Blob([name + at])))
    const slips = { bills, gatePasses: [], day: '2026-01-05' as BookingDay, shopId: shop!.id }
    const { data: jobId } = await service.submitPurchaseJob(slips)
    // Not awaited yet: following runs on the app's clock, which the next line moves on.
    const following = service.followPurchaseJob(jobId!)
    await clock.move(4000)
    const { data: result } = await following
    return checked({}, { jobId, shopId: shop!.id, result: result!, bills })
  }
  // Looks at the shelf anew on each call, so it can be asked before and after a booking. A product
  // that isn't on the shelf makes it throw.
  const bottles = (productId: string) =>
    world
      .get(Shelves)
      .of(shop!.id)
      .find(({ product }) => product.id === productId)!.bottles
  return { ...phone, service, read, bottles, shop: shop!, purchases: world.get(Purchases) }
}

test('a booked bill is on the shelf and in the supplier’s account, once, without what came short or broken', async () => {
  const { service, read, bottles, purchases, world } = await readBill()
  const bill = await read('a')
  const [first] = bill.result!.items
  // 2 short and 1 broken: the shelf must gain 3 bottles fewer than the bill names.
  decide(first!, { userShortReceivedQty: 2, userLeakageQty: 1 })
  const [before, count] = [bottles(first!.productId!), purchases.all.length]
  const due = () => world.get(Suppliers).ledgerOf(bill.result!.matchedVendorId!).length
  const owed = due()
  const outcome = await service.applyPurchase(applyRequest(bill))
  expect(outcome).toMatchObject({ end: 'booked', saved: { itemsCreated: 12, skippedCount: 0 } })
  expect(bottles(first!.productId!)).toBe(before + first!.quantityBottles! - 3)
  // The same request again, as after a lost answer. The refusal names the purchase that is there,
  // and the counts below show that neither a purchase nor a claim was added.
  expect(await service.applyPurchase(applyRequest(bill), true)).toMatchObject(
    refused('chadhChuka', { purchaseNumber: purchases.all[0]!.purchaseNumber }),
  )
  expect([purchases.all.length, due()]).toEqual([count + 1, owed + 1])
  expect(purchases.all[0]).toMatchObject({ status: 'received' })

  const sameNumber = await read('b')
  // Another job with the first bill's number, so the refusal is about the number and not about the
  // job.
  const review = { ...NOTHING_REVIEWED, billNumber: bill.result!.invoiceNumber }
  expect(await service.applyPurchase(applyRequest({ ...sameNumber, review }))).toMatchObject(refused('numberPehle'))
  expect(await service.applyPurchase(applyRequest({ ...sameNumber, shopId: 'x' }))).toMatchObject(refused('dukaanAlag'))
})

test('a bill of somebody who may not approve it waits, and one without a supplier makes nobody’s claim', async () => {
  const { service, read, bottles, purchases, world } = await readBill('9000000005')
  const bill = await read('a')
  const { matchedVendorId: _, ...result } = bill.result!
  const [first] = result.items
  // Taken before booking. A pending purchase must leave both the shelf and the suppliers' entries
  // as they were.
  const before = [bottles(first!.productId!), world.get(Suppliers).entries.length]
  await service.applyPurchase(applyRequest({ ...bill, result: { ...result, matchedVendorId: undefined } }))
  expect(purchases.all[0]!.status).toBe('pending')
  expect([bottles(first!.productId!), world.get(Suppliers).entries.length]).toEqual(before)
})

test('the server asks for photos, then for what nobody has confirmed, and makes the products that are new', async () => {
  const { service, read } = await readBill('9000000003', 2)
  const bill = await read('a')
  const { items } = bill.result!
  // Builds the request anew on each call, so every try carries the decisions made since the last
  // one.
  const apply = () => service.applyPurchase(applyRequest(bill))
  const unseen = items.find(({ needsImage }) => needsImage)!
  expect(await apply()).toMatchObject({ end: 'photos', products: [{ productId: unseen.productId }] })
  decide(unseen, { userSkipped: true })
  decide(items[1]!, { userSkipped: true })
  // The twentieth row has the first one's product. Two rows before it aren't sent: one is skipped, one has no product.
  const rows = [
    { position: 1, duplicatePartnerPositions: [18] },
    { position: 16, unconfirmedWarnings: ['zero_cost'] },
    { position: 18, duplicatePartnerPositions: [1] },
  ]
  // Positions count the rows sent, from 1. The row at index 17 is the bill's eighteenth; with two
  // before it left out, it is position 16.
  expect(await apply()).toMatchObject({ end: 'rows', rows })
  // Confirming one row of the pair is enough: its partner at position 18 isn't touched, and the
  // booking still goes through.
  decide(items[0]!, { confirmedWarnings: new Set(['duplicate_product']) })
  // A cost of 0 that the user has stated settles the `zero_cost` warning.
  decide(items[17]!, saidPrice(items[17]!, { cost: 0 }))
  expect(await apply()).toMatchObject({ end: 'booked', saved: { autoCreatedCount: 3 } })
})

test('the supplier of a bill is added once, by those who may', async () => {
  const { app, world } = await readBill()
  const vendor = { name: ' Nandi ', gst: '29AB', address: ' ', phone: '' }
  const { data } = await createBillVendor(app, vendor)
  expect(data).toMatchObject({ vendorName: 'Nandi', isNew: true })
  // The same GST number under another name finds the supplier already there, who isn't added
  // again.
  const again = await createBillVendor(app, { ...vendor, name: 'Nandi Wholesale' })
  expect(again.data).toMatchObject({ vendorId: data!.vendorId, isNew: false })
  expect((await createBillVendor(app, { ...vendor, name: ' ' })).statusCode).toBe(400)
  expect(world.get(Suppliers).all.filter(({ name }) => name === 'Nandi')).toHaveLength(1)
  // The same supplier details as before, so the refusal comes from who asks and not from what is
  // sent.
  const salesman = await readBill('9000000006')
  expect(await createBillVendor(salesman.app, vendor)).toMatchObject({ said: 'Only a manager can add a supplier' })
})
