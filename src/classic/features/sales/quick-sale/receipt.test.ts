/*
 * Drives the receipt's state against a simulated server and clock, from the colours of a line up
 * to sales that must not be made twice. A shared helper signs in, takes a drawn photo and gives a
 * function that reads it by moving the clock; a reading that succeeds yields eight lines, one of
 * them without a product. Failures are ordered by path before the step they should hit, and a
 * second state on the same app plays the part of a reopened screen. Most checks end at the list of
 * sales on the server.
 */
import { expect, test, vi } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { base64Of } from '#core/photos/base64Of.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { readOcrItem } from '#data/sales/sale-entry/ocr/OcrSession.ts'
import { snacks } from '#kit/stack/snack.ts'
import { confidenceTone, matchLine, statusTone } from './itemTones.ts'
import { qualityOf } from './ReceiptPreviewWidget.tsx'
import { ReceiptState } from './ReceiptState.ts'

// The three words are the tone of the line, the tone of the match and the name of the match text.
// Without a product a line stays amber even at 80, and a confirmation turns it green even at 30,
// while the tone of the match doesn't move.
test.each<[JsonObject, string]>([
  [{ matched_product_id: 'p', match_confidence: 60, match_method: 'fuzzy' }, 'amber amber fuzzyMatch'],
  [{ matched_product_id: 'p', match_confidence: 40, match_method: 'odd' }, 'amber red matched'],
  [{ match_confidence: 80, match_method: 'exact' }, 'amber blue noMatch'],
  [{ matched_product_id: 'p', match_confidence: 30, is_confirmed: true }, 'green red matched'],
  [{ matched_product_id: 'p', match_confidence: 94.9, match_method: 'alias' }, 'blue blue aliasMatch'],
  [{ matched_product_id: 'p', match_confidence: 95, match_method: 'exact' }, 'green green exactMatch'],
])('the line %j is %s', (json, looks) => {
  const item = readOcrItem(new JsonFields(json), { sessionId: 's', now: new Date() })
  expect(`${statusTone(item)} ${confidenceTone(item.matchConfidence)} ${matchLine(item)}`).toBe(looks)
  // A confirmation outranks a rejection, so rejecting shows only on lines that aren't confirmed.
  if (!item.isConfirmed) expect(statusTone({ ...item, isRejected: true })).toBe('red')
})

test.each([
  [99_999, 'poor'],
  [100_000, 'fair'],
  [1_000_000, 'excellent'],
  [3_000_000, 'good'],
  [6_000_000, 'fair'],
])('a photo of %i bytes is %s', (bytes, label) => expect(qualityOf(bytes).label).toBe(label))

async function withReceipt() {
  // Holds one object per lock that keeps the phone awake; size 0 proves that they were all
  // released.
  const awake = new Set<object>()
  const phone = testApp({
    awake: () => {
      const lock = {}
      awake.add(lock)
      return () => void awake.delete(lock)
    },
  })
  await signIn(phone, '9000000003')
  const { app, world, clock, order } = phone
  const photo = new Blob([await drawRegisterPage('Receipt', { longSide: 200 }).bytes()])
  // No worker runs here.
  app.get(PhotoWorker).run = (async (job: string, file: Blob) => (job === 'base64' ? base64Of(file) : file)) as never
  const receipt = new ReceiptState(app, world.get(Shops).all[0]!.id)
  const leave = receipt.start()
  receipt.take(photo)
  // process isn't awaited, because it can end only when the clock is moved. The status waited for
  // is set after the upload, so the seconds that follow go to the asking, in steps that match its
  // rhythm of one question a second.
  const read = async (seconds = 5) => {
    void receipt.process()
    await vi.waitFor(() => expect(receipt.progress?.status).toBe('Processing receipt...'))
    for (let at = 0; at < seconds; at++) await clock.move(1000)
  }
  const jobs = (more: object) => order('jobs', { path: '/api/sales/ocr/sessions', ...more })
  /** Only by this list a sale is found that has just been made. */
  const newest = () => `/api/sales/daily-sales?shop_id=${world.get(Shops).all[0]!.id}&page_size=20`
  // Leaves out sales that didn't come from a receipt.
  const sales = () => world.get(DailySales).all.filter(({ ocrSessionId }) => ocrSessionId)
  return { ...phone, receipt, leave, read, jobs, newest, sales, awake }
}

test('a receipt is one sale, though the answer was lost', async () => {
  const { app, receipt, read, sales, order, awake, world, newest } = await withReceipt()
  await read()
  await vi.waitFor(() => expect(receipt.items).toHaveLength(8))
  expect(awake.size).toBe(0)
  receipt.reject(receipt.items[0]!)
  receipt.reject(receipt.items[1]!)
  for (const item of receipt.items.slice(2)) receipt.confirm(item)
  await order('fail', { path: '/api/sales/ocr/sessions', method: 'POST', times: 1, status: 503 })
  // The lines were not confirmed: nothing can be there.
  expect(await receipt.createSale()).toBeUndefined()
  // A refused entry isn't locked, so the same lines can be sent again.
  expect(receipt.entry.saving.state).toBe('refused')
  const { sessionId } = receipt.items[0]!
  await order('fail', { path: `/api/sales/ocr/sessions/${sessionId}/quick-sale`, cut: true })
  // With the answer cut and the list of new sales failing too, nothing tells whether the sale
  // exists: the outcome is unknown.
  await order('fail', { path: newest() })
  expect(await receipt.createSale()).toBeUndefined()
  // Tried on a rejected line while the entry is locked, so it must change nothing.
  receipt.confirm(receipt.items[0]!)
  expect([receipt.entry.saving.state, receipt.items[0]!.isConfirmed]).toEqual(['unknown', false])

  // The app was closed meanwhile: the same lines wait, and no second sale is made of them.
  const shopId = world.get(Shops).all[0]!.id
  const reopened = new ReceiptState(app, shopId)
  reopened.start()
  await vi.waitFor(() => expect(reopened.entry.saving.state).toBe('unknown'))
  const said = ({ items }: ReceiptState) =>
    items.map(({ id, isConfirmed, isRejected }) => [id, isConfirmed, isRejected])
  expect(said(reopened)).toEqual(said(receipt))
  // Two taps at once: one gets the sale, with its id alone since the first answer was lost, and
  // the other gets nothing.
  const [sale, again] = await Promise.all([reopened.createSale(), reopened.createSale()])
  expect([sale, again]).toEqual([{ id: sales()[0]!.id }, undefined])
  // The line without a product stays out, the one without a number is one bottle.
  expect(sales().map(({ status, lines }) => [status, lines.length])).toEqual([['pending', 5]])
  const told = world
    .get(Chats)
    .groups.flatMap(({ messages }) => messages)
    .filter(({ metadata }) => metadata?.record_id === sales()[0]!.id)
  expect(told).toHaveLength(1)
  expect(await new RememberedJob(app, `quick-sale|${shopId}`).read()).toBeUndefined()
})

test('what didn’t arrive can be corrected: a line that he has taken out since isn’t sold', async () => {
  const { receipt, read, sales, order } = await withReceipt()
  await read()
  await vi.waitFor(() => expect(receipt.items).toHaveLength(8))
  for (const item of receipt.items) receipt.confirm(item)
  await order('fail', { path: `/api/sales/ocr/sessions/${receipt.items[0]!.sessionId}/quick-sale`, status: 502 })
  expect(await receipt.createSale()).toBeUndefined()
  // Unlocks the lines; without it the rejection below would be ignored.
  await receipt.entry.correct()
  const [line] = receipt.items.filter(({ matchedProductId }) => matchedProductId)
  // The line was confirmed before and keeps that flag, so the rejection has to win when the sale
  // is put together.
  receipt.reject(line!)
  expect(await receipt.createSale()).toMatchObject({ id: sales()[0]!.id })
  expect(sales().map(({ lines }) => lines.some(({ productId }) => productId === line!.matchedProductId))).toEqual([
    false,
  ])
})

test('a receipt that the server has forgotten meanwhile makes room for the next one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { app, world, receipt, read, sales, order } = await withReceipt()
  await read()
  await vi.waitFor(() => expect(receipt.items).toHaveLength(8))
  const session = `/api/sales/ocr/sessions/${receipt.items[0]!.sessionId}`
  await order('fail', { path: `${session}/quick-sale`, status: 502 })
  // No line has been confirmed by hand, yet the sale is sent: at least one counts as accepted just
  // as it was read.
  expect(await receipt.createSale()).toBeUndefined()
  const reopened = new ReceiptState(app, world.get(Shops).all[0]!.id)
  reopened.start()
  await vi.waitFor(() => expect(reopened.entry.saving.state).toBe('unknown'))
  // A 404 on this step settles the matter, so the entry ends as refused and not as unknown.
  await order('fail', { path: `${session}/confirm`, status: 404 })
  expect(await reopened.createSale()).toBeUndefined()
  expect([reopened.entry.saving.state, sales()]).toEqual(['refused', []])
})

test('two windows that bring the same receipt back sell it once', async () => {
  const { app, world, receipt, read, sales, order } = await withReceipt()
  await read()
  await vi.waitFor(() => expect(receipt.items).toHaveLength(8))
  for (const item of receipt.items) receipt.confirm(item)
  await order('fail', { path: `/api/sales/ocr/sessions/${receipt.items[0]!.sessionId}/quick-sale`, status: 502 })
  expect(await receipt.createSale()).toBeUndefined()
  const windows = [1, 2].map(() => new ReceiptState(app, world.get(Shops).all[0]!.id))
  for (const window of windows) window.start()
  await vi.waitFor(() => expect(windows.map(({ entry }) => entry.saving.state)).toEqual(['unknown', 'unknown']))
  const leftOpen = new ReceiptState(app, world.get(Shops).all[0]!.id)
  leftOpen.start()
  // Brought back before the other two sell, so that it still holds the unsettled receipt
  // afterwards.
  await vi.waitFor(() => expect(leftOpen.entry.saving.state).toBe('unknown'))
  await Promise.all(windows.map((window) => window.createSale()))
  expect(sales()).toHaveLength(1)

  // The next receipt is on its way by now: forgotten, it would be photographed and sold again.
  const sent = new RememberedJob(app, `quick-sale|${world.get(Shops).all[0]!.id}`)
  await sent.keep('{"sessionId":"next"}')
  // The window left open is told of the sale that exists and leaves the record of the next receipt
  // alone.
  expect([await leftOpen.createSale(), await sent.read()]).toEqual([{ id: sales()[0]!.id }, '{"sessionId":"next"}'])
})

// The two numbers are how many later sheets are added and by how many days the sale is moved.
test.each([
  ['colleagues have sent many sheets since', 30, 0],
  ['its sale stands under the receipt’s own day', 0, -5],
])('a receipt whose answer was lost isn’t sold again because %s', async (_, newer, dated) => {
  const { app, world, clock, receipt, read, sales, order, newest } = await withReceipt()
  await read()
  await vi.waitFor(() => expect(receipt.items).toHaveLength(8))
  for (const item of receipt.items) receipt.confirm(item)
  await order('fail', { path: `/api/sales/ocr/sessions/${receipt.items[0]!.sessionId}/quick-sale`, cut: true })
  await order('fail', { path: newest() })
  expect(await receipt.createSale()).toBeUndefined()
  const shopId = world.get(Shops).all[0]!.id
  const createdAt = new Date(clock.now().getTime() + 60_000).toISOString()
  const day = businessToday(clock.now())
  // Thirty sheets made a minute later are more than the twenty of one page, so a search of the
  // newest page alone would miss the sale.
  for (let at = 0; at < newer; at++) world.get(DailySales).add({ shopId, day, amount: 500, createdAt })
  // The second case moves the sale five days back, the first leaves its day as it is.
  world.get(DailySales).replace(sales()[0]!, { day: addDays(day, dated) })
  const reopened = new ReceiptState(app, shopId)
  reopened.start()
  await vi.waitFor(() => expect(reopened.entry.saving.state).toBe('unknown'))
  expect(await reopened.createSale()).toEqual({ id: sales()[0]!.id })
  expect(sales()).toHaveLength(1)
})

test('confirmed lines without a product are told before the sale, and so is its day', async () => {
  const { clock, receipt, read, order } = await withReceipt()
  await read()
  await vi.waitFor(() => expect(receipt.items).toHaveLength(8))
  for (const item of receipt.items) receipt.confirm(item)
  expect([receipt.withoutProduct, receipt.day]).toEqual([1, businessToday(clock.now())])
  // The next try may be after midnight.
  await order('fail', { path: '/api/sales/ocr/sessions', method: 'POST', times: 1, status: 503 })
  await receipt.createSale()
  // One day in milliseconds. The refused entry is open again, so day gives today and no longer the
  // day of the failed try.
  await clock.move(86_400_000)
  expect(receipt.day).toBe(businessToday(clock.now()))
  receipt.reject(receipt.items.find(({ matchedProductId }) => !matchedProductId)!)
  expect(receipt.withoutProduct).toBe(0)
})

test('nothing that isn’t confirmed is sold', async () => {
  const { receipt, read, sales } = await withReceipt()
  await read()
  await vi.waitFor(() => expect(receipt.items).toHaveLength(8))
  for (const item of receipt.items) receipt.reject(item)
  // Ends before anything is sent, as no accepted line is left.
  expect(await receipt.createSale()).toBeUndefined()
  expect([snacks.shown?.text, sales()]).toEqual(['No items confirmed', []])
})

test('a reading that fails, is cancelled or never ends leaves the photo', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { receipt, read, jobs, clock, awake, order } = await withReceipt()
  await jobs({ end: 'failed' })
  await read()
  await vi.waitFor(() => expect(receipt.progress).toBeUndefined())
  expect(snacks.shown?.text).toBe('Failed to process image: Exception: Processing failed')

  // Stops in the middle of the asking. The ten seconds after the cancellation let late answers
  // arrive, which must change neither lines nor photo.
  await read(2)
  receipt.cancel()
  expect([snacks.shown?.text, receipt.progress]).toEqual(['Processing cancelled', undefined])
  await clock.move(10_000)
  expect([receipt.items, receipt.photo !== undefined, awake.size]).toEqual([[], true, 0])

  await jobs({ seconds: 1000 })
  // The questions fail from here on, so the number of answers doesn't grow and only the 120
  // seconds can end the wait; the 130 below go past them. The path with its closing slash spares
  // the call that creates the session.
  await order('fail', { path: '/api/sales/ocr/sessions/', times: 1e6 })
  await read(130)
  await vi.waitFor(() => expect(receipt.progress).toBeUndefined())
  expect(snacks.shown?.text).toBe('Failed to process image: Exception: Processing timeout')
  expect(awake.size).toBe(0)
})
