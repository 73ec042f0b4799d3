/*
 * Checks that one day's sale isn't written twice by accident, whichever ways it is entered. Each
 * door drives the real form state of one way of entry against a test backend, and `twoPeople`
 * gives two signed-in apps that share this backend. The tests then compare two numbers: how many
 * sheets were added, and how many questions about a sale already written came up. `answerWritten`
 * sets the answer in advance: with true the sale isn't written again, with false it is.
 */
import { expect, test } from 'vitest'
import { png } from '#backend/media/png.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { ReceiptState } from '#classic/features/sales/quick-sale/ReceiptState.ts'
import { makeSummary, type Summary } from '#classic/features/sales/sales-summary/makeSummary.ts'
import { SalesSummaryState } from '#classic/features/sales/sales-summary/SalesSummaryState.ts'
import { ResultState } from '#classic/features/sales/smart-sale/result/ResultState.ts'
import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { base64Of } from '#core/photos/base64Of.ts'
import { MANAGER, OWNER, signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import { OCRService } from '#data/sales/sale-entry/ocr/OCRService.ts'
import type { OCRExtractedItem } from '#data/sales/sale-entry/ocr/OcrSession.ts'
import { writtenSales } from '#data/sales/sales/writtenSales.ts'
import { SaleWorks } from '#data/sales/smart-sale/SaleWorks.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'

/**
 * The job id of the checked register. The last test asks under the same id, which is how the form
 * finds that the question has been answered.
 */
const READING = 'reading'

/** One day's sale, as a receipt has it: the stand-in says what stands there. */
interface Sold {
  readonly shop: { readonly id: string; readonly name: string }
  readonly day: BookingDay
  readonly receipt: readonly OCRExtractedItem[]
}

/**
 * An item without a matched product is dropped. One without a quantity counts as 1 bottle, one
 * without a price as 0 rupees.
 */
const bottlesOf = ({ receipt }: Sold) =>
  receipt.flatMap(({ matchedProductId: id, parsedQuantity: quantity = 1, parsedPrice: price = 0 }) =>
    id ? [{ id, quantity, price }] : [],
  )

/**
 * Puts the same bottles into the shape of a server's answer, so that all doors enter the same
 * sale: 2 bottles at 150 give an amount of 300.
 */
const readingOf = (sold: Sold) => {
  const rows = bottlesOf(sold).map(({ id: product_id, quantity, price: image_rate }) => {
    return { product_id, quantity, image_rate, amount: quantity * image_rate, opening_stock: 999 }
  })
  return readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: rows }))
}

/** Each way by which a sale comes into the books. Answers whether it has been sent. */
const doors: Readonly<Record<string, (app: App, sold: Sold) => Promise<unknown>>> = {
  typed: async (app, sold) => {
    const list = new ProductProvider(app)
    await list.loadProducts({ shopId: sold.shop.id, limit: 4000 })
    const form = new DailySalesProvider(app, { shopId: sold.shop.id, day: sold.day })
    // The draft comes first: it may bring back a save whose outcome is unknown. Such a form is
    // locked, and is sent again as it was instead of being filled anew.
    await form.restoreDraft()
    if (!form.saving.locked)
      form.setItems(new Map(bottlesOf(sold).map(({ id, quantity }) => [id, quantity])), list.products)
    return form.submit()
  },
  'from photos': async (app, sold) => {
    const work = await app.get(SaleWorks).open({ ...sold, category: 'non_beer' })
    // On a second try the work may still have its result, which must stay as it is.
    if (!work.result) work.take(readingOf(sold))
    const form = new ResultState(app, work, work.result!)
    form.start()
    await form.entry.ready
    if (!form.isLocked) form.fillCash()
    // Nobody is there to tap, so the form's own warnings and confirmations are answered here.
    return form.submit({ warn: async () => {}, confirm: async () => true })
  },
  'from a checked register': async (app, sold) => {
    const sale = { shopId: sold.shop.id, shopName: '', day: sold.day, category: 'non_beer', size: '750ML' } as const
    const reading = { of: 'reading', ...sale, jobId: READING, result: readingOf(sold) } as const
    const form = new SalesSummaryState(app, (await makeSummary(app, reading)) as Summary)
    await form.entry!.ready
    return form.submit(async () => true)
  },
  'from a receipt': async (app, sold) => {
    const form = new ReceiptState(app, sold.shop.id)
    form.start()
    await form.entry.ready
    if (!form.entry.saving.locked) form.items = sold.receipt
    return form.createSale()
  },
}

/**
 * Owner and manager each get an app, the second built on the first. The receipt is really uploaded
 * and read, so its items carry the session id that the receipt's door needs.
 */
async function twoPeople() {
  const phone = testApp()
  const his = testApp({}, phone)
  await signIn(phone, OWNER)
  await signIn(his, MANAGER)
  const { app, world, clock } = phone
  const shop = world.get(Shops).all[0]!
  const image = await base64Of(new Blob([await png({ width: 2, height: 2, data: new Uint8ClampedArray(12) })]))
  const reading = app.get(OCRService)
  const receipt = { image, imageType: 'jpeg', sessionType: 'quick_sale', shopId: shop.id }
  const { data: session } = await reading.createOcrSession(receipt)
  // The reading is fetched only after the test clock has moved on by 20 seconds.
  await clock.move(20_000)
  const { data } = await reading.getOCRSession(session!.id)
  const items = data!.extractedItems.map((item) => ({ ...item, isConfirmed: true }))
  const sold: Sold = { shop, day: businessToday(clock.now()) as BookingDay, receipt: items }
  const sheets = () => world.get(DailySales).all.length
  // `sheets` counts anew at each call, while `before` stays at the count from before any door was
  // used.
  return { app, his: his.app, order: phone.order, world, clock, sold, sheets, before: sheets() }
}

const names = Object.keys(doors)
/**
 * Four doors make 16 ordered pairs, a door followed by itself included.
 */
const pairs = names.flatMap((first) => names.map((second) => [first, second] as const))

test.each(pairs)(
  'a sale that was entered %s, and again %s, is asked about once and is there once',
  async (first, second) => {
    const { app, his, sold, sheets, before } = await twoPeople()
    // Only the questions put to `app` are counted; his go unrecorded.
    answerWritten(his, false)
    const asked = answerWritten(app, true)
    await doors[first]!(his, sold)
    expect(sheets() - before).toBe(1)
    await doors[second]!(app, sold)
    expect([sheets() - before, asked.length]).toEqual([1, 1])
  },
)

// Without the pairs of a door with itself, 12 of the 16 are left.
test.each(pairs.filter(([first, second]) => first !== second))(
  'a sale that didn’t get through %s, and was entered %s, is there once when the first is tried again',
  async (first, second) => {
    const { app, order, world, sold, sheets, before } = await twoPeople()
    const asked = answerWritten(app, true)
    const ofReceipt = `/api/sales/ocr/sessions/${sold.receipt[0]!.sessionId}/quick-sale`
    // Whichever door comes first, its sale must fail, so the addresses of all of them are blocked.
    for (const path of ['/api/sales/daily-sales', '/api/sales/smart-sale', ofReceipt]) {
      await order('fail', { path, method: 'POST', status: 504 })
    }
    await doors[first]!(app, sold)
    world.switches.clear()
    // Nothing has been written yet, so there was nothing to ask about either.
    expect([sheets() - before, asked.length]).toEqual([0, 0])
    await doors[second]!(app, sold)
    expect(sheets() - before).toBe(1)
    // The same app tries again, so the door may meet its own locked save. By now the other door's
    // sale is in the books, and this brings up the one question.
    await doors[first]!(app, sold)
    expect([sheets() - before, asked.length]).toEqual([1, 1])
  },
)

test('a sale that was given up on its way, came late, and was typed anew with other numbers is asked about', async () => {
  const { app, world, sold, sheets, before, clock } = await twoPeople()
  const asked = answerWritten(app, true)
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: sold.shop.id, limit: 4000 })
  // A fresh form each time, with no draft restored. `more` is added to every quantity: with 1, a
  // row of 3 bottles becomes 4.
  const type = (more: number) => {
    const form = new DailySalesProvider(app, { shopId: sold.shop.id, day: sold.day })
    form.setItems(new Map(bottlesOf(sold).map(({ id, quantity }) => [id, quantity + more])), list.products)
    return form
  }
  // The request is held for 400 seconds before it reaches the server. After 200 the form has given
  // up waiting and can only say 'unknown'.
  world.switches.delay({ path: '/api/sales/daily-sales', method: 'POST', before: true, ms: 400_000 })
  const first = type(0)
  const sent = first.submit()
  await clock.move(200_000)
  expect(await sent).toBe('unknown')
  world.switches.clear()
  await first.entry!.drop()
  // Now 600 seconds have passed, so the held request has arrived although its entry was dropped:
  // one sheet, and no question yet.
  await clock.move(400_000)
  expect([sheets() - before, asked.length]).toEqual([1, 0])
  await type(1).submit()
  expect([sheets() - before, asked.length]).toEqual([1, 1])
})

test('who was asked about a reading when its page opened isn’t asked again when he sends it', async () => {
  const { app, his, sold, sheets, before } = await twoPeople()
  await doors.typed!(his, sold)
  const asked = answerWritten(app, false)
  const items = bottlesOf(sold).map(({ id: productId, quantity, price }) => {
    return { productId, quantity, totalAmount: quantity * price }
  })
  const marks = { shopId: sold.shop.id, day: sold.day, items }
  // Answered with false, the question gives no reason against writing, hence undefined.
  expect(await app.get(AlreadyWritten).whyNot(READING, () => writtenSales(app, marks))).toBeUndefined()
  await doors['from a checked register']!(app, sold)
  // Two sheets, as the answer allowed the second, and still the single question from before.
  expect([sheets() - before, asked.length]).toEqual([2, 1])
})
