/*
 * Checks that a bill read by the server becomes a purchase with the right sum and number however
 * it is booked, and that a paper entered twice is noticed. `readBill` takes a test app as far as
 * the review of a prepared result. From there a test calls `booking.submit()`, or `byHand` for the
 * summary of the quantity form. `rowsOf` makes the rows of a result from goods on the shelf, and
 * `typeBill` enters the same kind of rows without using the review.
 */
import { runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import type { World } from '#backend/World.ts'
import { QuantityState } from '#classic/features/purchases/purchase-by-hand/QuantityState.ts'
import { SlipState } from '#classic/features/purchases/slip-entry/SlipState.ts'
import { Booking, type BookingScreens } from '#classic/features/purchases/smart-purchase/booking/Booking.ts'
import { PurchaseEntryState } from '#classic/features/purchases/smart-purchase/PurchaseEntryState.ts'
import { PurchaseReview } from '#classic/features/purchases/smart-purchase/review/PurchaseReview.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { MANAGER, signIn, testApp } from '#core/testApp.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { parchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { SmartPurchaseService } from '#data/stock/smart-purchase/SmartPurchaseService.ts'

const JOBS = '/api/inventory/purchases/smart-purchase/jobs'

/** The page of a bill of which the server has read that. */
async function readBill(result: object, phone = testApp(), day = '2026-01-05') {
  const { app, order, clock } = phone
  await signIn(phone, MANAGER)
  await app.get(ShopSelectionProvider).loadShops()
  const about = { category: 'Whisky', day: day as BookingDay, products: [], stock: new Map() }
  const state = new PurchaseEntryState(app, about)
  await order('jobs', { path: JOBS, seconds: 0, result })
  const bills = [parchaFile('a.jpg', new Blob([day]))]
  const service = app.get(SmartPurchaseService)
  const { data: jobId } = await service.submitPurchaseJob({ ...about, bills, gatePasses: [], shopId: state.shop!.id })
  // Following starts before the clock moves and is awaited after it. Awaited first, it would hold
  // up the very line that lets time pass.
  const following = service.followPurchaseJob(jobId!)
  await clock.move(4000)
  const read = await following
  runInAction(() => Object.assign(state, { jobId, result: read.data, phase: 'review' }))
  const review = new PurchaseReview(app, state)
  const enterByHand = vi.fn<BookingScreens['enterByHand']>(async () => {})
  const isSame = vi.fn(() => true)
  answerWritten(app, () => isSame())
  // Just two screens are given and the cast hides that: a booking that called another one would
  // fail on an undefined function.
  const screens = { askGate: async () => true, enterByHand } as Partial<BookingScreens> as BookingScreens
  const booking = new Booking({ app, state, review, screens, close: () => {} })
  const byHand = async () => {
    await booking.enterByHand()
    // The quantity form starts from what `booking` handed to the mocked screen, so this works only
    // once the booking has got as far as calling it.
    const counted = new QuantityState(app, enterByHand.mock.lastCall![0])
    await counted.findMissing()
    const summary = counted.toSummary()
    // The photo of this test is none.
    summary.setBill([])
    return summary
  }
  return { ...phone, review, booking, byHand, isSame }
}

/** Rows of 12 bottles each. */
function rowsOf(world: World, amounts: readonly number[], products = amounts.length) {
  const shelf = world.get(Shelves).of(world.get(Shops).all[0]!.id)
  const goods = shelf.filter(({ bottles }) => bottles > 0)
  return amounts.map((amount, at) => {
    // The remainder deals the goods out again from the start: with three amounts and `products` 2,
    // rows 1 and 3 share `goods[0]` and row 2 gets `goods[1]`.
    const { id, name, size } = goods[at % products]!.product
    const found = { status: 'matched', product_id: id, matched_brand_name: name, db_cost_price: 144 }
    return { row_number: at + 1, brand_name: name, size, quantity_bottles: 12, amount, ...found }
  })
}

/**
 * `owed` equals the `total_amount` of the foot in each case, even where rows and tax don't lead
 * there: 1728 + 35 is 1763, yet the bill with freight is owed for 2263. The 9064 is there because
 * 12 bottles don't divide it into a whole rate.
 */
const BILLS: readonly [string, amounts: readonly number[], foot: object, owed: number, rate?: number][] = [
  ['with tax', [1728, 600], { sub_total: 2328, tax_amount: 47, total_amount: 2375 }, 2375],
  ['with another tax', [1728, 600], { sub_total: 2328, tax_amount: 116.4, total_amount: 2444.4 }, 2444.4],
  ['without tax', [1728, 600], { sub_total: 2328, total_amount: 2328 }, 2328],
  ['that doesn’t divide', [9064], { sub_total: 9064, total_amount: 9064 }, 9064],
  ['with rounded rows and freight', [1727.98], { sub_total: 1728, tax_amount: 35, total_amount: 2263 }, 2263],
  ['less a discount', [1727.98], { sub_total: 1728, total_amount: 1628 }, 1628],
  ['with freight and no tax', [1728, 600], { sub_total: 2328, total_amount: 2828 }, 2828],
  ['with free bottles', [1728, 0], { sub_total: 1728, total_amount: 1728 }, 1728],
  ['with free bottles that have a rate', [1728, 0], { sub_total: 1728, total_amount: 1728 }, 1728, 144],
  ['with free bottles and no subtotal', [1728, 0, 0, 0], { tax_amount: 35, total_amount: 1763 }, 1763],
  ['with free bottles of the same', [1728, 600, 0], { sub_total: 2328, total_amount: 2328 }, 2328],
]

test.each(
  BILLS.flatMap(([name, amounts, foot, owed, rate = 0]) =>
    (['submitted', 'merged', 'entered by hand'] as const).map((way) => [way, name, amounts, foot, owed, rate] as const),
  ),
)('a read bill is owed for its foot, %s: %s', async (way, _, amounts, foot, owed, rate_per_bottle) => {
  // This world only lends ids and names. `readBill` makes a test app of its own below, so they fit
  // only while each `testApp()` starts with the same suppliers and goods.
  const { world } = testApp()
  const { id: matched_vendor_id, name: matched_vendor_name } = world.get(Suppliers).all[0]!
  const items = rowsOf(world, amounts, 2).map((row) => ({ ...row, rate_per_bottle }))
  const head = { status: 'success', invoice_number: 'F-1', matched_vendor_id, matched_vendor_name }
  const { review, booking, byHand, ...phone } = await readBill({ ...head, ...foot, items })
  if (way === 'entered by hand') {
    const summary = await byHand()
    expect([summary.vendor?.id, summary.number, summary.totals.total]).toEqual([matched_vendor_id, 'F-1', owed])
    await summary.submit()
  } else {
    const [first] = review.rows
    if (way === 'merged') for (const place of review.twinsOf(first!)) review.mergeInto(first!, place)
    for (const row of review.rows) review.confirm(row, 'duplicate_product')
    await booking.submit()
  }
  // The purchase lies in the world of the app that `readBill` made, not in `world` above. The new
  // one is expected first in the list, which the number F-1 confirms.
  const purchases = phone.world.get(Purchases)
  const [purchase] = purchases.all
  expect([purchase!.number, purchases.toJson(purchase!).total_amount]).toEqual(['F-1', owed])
})

test('who enters a read bill by hand is told when a row of it is missing', async () => {
  const { world } = testApp()
  const [first, second] = rowsOf(world, [1728, 16_128])
  // Without a count in bottles the 16,128 of this row is not added up, so 1,728 stands against the
  // subtotal of 17,856. The 357 between subtotal and total plays no part in the warning.
  const unread = { ...second, quantity_bottles: null, quantity_raw: 2, quantity_unit: 'cases' }
  const bill = { status: 'success', invoice_number: 'F-2', sub_total: 17_856, total_amount: 18_213 }
  const { byHand } = await readBill({ ...bill, items: [first, unread] })
  expect((await byHand()).warnings).toEqual(['The items add up to ₹1,728, the bill says ₹17,856.'])
  const whole = await readBill({ ...bill, items: [first, second] })
  expect((await whole.byHand()).warnings).toEqual([])
})

test('what is left of a bill with freight and no tax is owed without either', async () => {
  const { world } = testApp()
  const [first, second] = rowsOf(world, [1440, 1440])
  const items = [first, { ...second, status: 'not_found', product_id: null }]
  // The total is 535 above the subtotal. Once the row without a product has dropped out, 1440 is
  // owed, with no share of that 535.
  const { byHand } = await readBill({ status: 'success', sub_total: 2880, total_amount: 3415, items })
  expect((await byHand()).totals.total).toBe(1440)
})

async function typeBill({ app, world }: ReturnType<typeof testApp>, vendorId: string, amounts: readonly number[]) {
  const shop = app.get(ShopSelectionProvider).shops[0]!
  const form = new SlipState(app, { shopId: shop.id, shopName: '' })
  await form.entry.ready
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: shop.id, limit: 4000 })
  for (const [at, { product_id }] of rowsOf(world, amounts).entries()) {
    const line = form.add(list.products.find(({ id }) => id === product_id)!)
    line.setBottles(12)
    // The rate is per bottle: 1728, 600 and 480 become 144, 50 and 40.
    line.setRate(amounts[at]! / 12)
  }
  form.setVendor({ id: vendorId, name: '' })
  // Has to follow the lines, because it copies the sum they have reached; set earlier, the foot
  // would disagree with them.
  form.setFooter(form.totals.total)
  await form.save()
}

const WAYS = ['submitted', 'entered by hand', 'typed'] as const
type Way = (typeof WAYS)[number]

/** Who types a bill can't say from when its paper is. */
const DAYS = { typed: '2026-01-13', others: '2026-01-03' }

test.each(WAYS.flatMap((first) => WAYS.flatMap((second) => [0, 1].map((left) => [first, second, left] as const))))(
  'a paper without a number that was %s and is %s days later is asked about; rows left out: %s',
  async (first, second, left) => {
    const phone = testApp()
    const { world } = phone
    const purchases = world.get(Purchases)
    const before = purchases.all.length
    // Both entries carry the date that suits the second way, as they stand for one paper. For
    // 'typed' that is the 13th, with the 15th and 19th as days of entry; otherwise the 3rd, with
    // the 5th and 9th.
    const invoice_date = second === 'typed' ? DAYS.typed : DAYS.others
    const enter = async (way: Way, day: string, amounts: readonly number[]) => {
      const paper = { status: 'success', invoice_date, matched_vendor_id: world.get(Suppliers).all[0]!.id }
      // Both entries share `phone`, so the second meets the purchase of the first. `isSame` is new
      // with each call, so its count covers a single entry.
      const { booking, byHand, isSame } = await readBill({ ...paper, items: rowsOf(world, amounts) }, phone, day)
      if (way === 'submitted') await booking.submit()
      if (way === 'entered by hand') await (await byHand()).submit()
      if (way === 'typed') await typeBill(phone, paper.matched_vendor_id, amounts)
      return [isSame.mock.calls.length, purchases.all.length - before]
    }
    const amounts = [1728, 600, 480]
    expect(await enter(first, addDays(invoice_date as IsoDay, 2), amounts)).toEqual([0, 1])
    // Asked once and answered with yes, the second entry adds no purchase: the count is still one
    // above `before`. With `left` 1 the amounts are just 600 and 480, and the question must come
    // all the same.
    expect(await enter(second, addDays(invoice_date as IsoDay, 6), amounts.slice(left))).toEqual([1, 1])
  },
)
