/*
 * Runs whole deliveries from the phone to the test backend and counts what ends up in the books.
 * The main concern is that one delivery is entered once, even if answers get lost, the app
 * restarts or photos fail. A ComparedSave stands for one entry: using it again, or resuming its id
 * in a newly opened app, is a further try of the same entry, while a new one is another delivery
 * even with an equal request. Further tests cover the question whether a bill is there already,
 * which is put through `isAnother`, and taking a purchase back.
 */
import { expect, test, vi } from 'vitest'
import { drawBankSlip } from '#backend/media/scenes.ts'
import { People } from '#backend/people/People.ts'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { footerCheck } from './footerCheck.ts'
import type { CreateStockPurchaseRequest } from './newPurchase.ts'
import { type PurchaseSave, StockPurchaseProvider } from './StockPurchaseProvider.ts'
import { StockPurchaseService } from './StockPurchaseService.ts'
import { sendPurchase } from './sendPurchase.ts'

const PATH = '/api/inventory/purchases'

/**
 * Signs somebody in and prepares a bill of 12 bottles for 1200, which is 1224 with the tax. The
 * default person's purchases are approved at once; those of 9000000003 stay pending.
 */
async function delivery(person = '9000000001') {
  const phone = testApp()
  await signIn(phone, person)
  const { app, world, clock } = phone
  const { id: shopId } = world.get(Shops).all[0]!
  const { product } = world.get(Shelves).of(shopId)[0]!
  const vendorId = world.get(Suppliers).all[0]!.id
  const items = [{ productId: product.id, quantity: 12, unitPrice: 100, totalPrice: 1200 }]
  const request = {
    shopId,
    vendorId,
    items,
    receiptNumber: 'D-7',
    receiptDate: businessToday(clock.now()) as BookingDay,
  }
  const sure: PurchaseSave = new ComparedSave(app)
  // Read anew at each call, and by the exact number, so entries without a number or under D-8
  // don't count.
  const booked = () => world.get(Purchases).all.filter(({ number }) => number === 'D-7')
  return { ...phone, request, sure, booked }
}

// With the tax, 1000.30 comes to 1020.306. A foot of 1020 matches as rounded rupees and 1020.31 as
// rounded paise, but 1020.32 is more than a paisa off and counts as short by the full 20.02, tax
// included. A foot of 0 is a total like others; undefined alone means unknown.
test.each([
  [[1000], undefined, 'unknown', 0, false],
  [[999.996], 1000, 'match', 0, false],
  [[1000], 1020, 'match', 0, true],
  [[1000.3], 1020, 'match', 0, true],
  [[1000.3], 1020.31, 'match', 0, true],
  [[1000.3], 1020.32, 'short', 20.02, false],
  [[5712], 5826.24, 'match', 0, true],
  [[1000, 0.5], 750, 'over', -250.5, false],
  [[], 0, 'match', 0, false],
] as const)('lines of %j with %s at the foot: %s', (lines, footer, state, diff, tcs) =>
  expect(footerCheck(lines, footer)).toEqual({ state, diff, tcs }),
)

test('a delivery whose answer is lost is found, and a second one of the same bill is another', async () => {
  const { app, request, sure, booked, order } = await delivery()
  // It equals the next one, and was there before.
  await sendPurchase(app, new ComparedSave(app), request)
  // With `cut` the backend does enter the purchase and just the answer is lost, so a blind second
  // try would book it twice.
  await order('fail', { path: PATH, method: 'POST', cut: true })
  const { end, purchase } = await sendPurchase(app, sure, request)
  expect([end, purchase?.status, booked().length]).toEqual(['saved', 'approved', 2])
  // The newest purchase stands first, so this shows that the new one was found and not its equal
  // from before.
  expect(purchase?.id).toBe(booked()[0]!.id)
  // One step for each of the two purchases: the one whose answer was lost has to mark the stock as
  // changed too.
  expect(app.get(StockTaazgi).revision).toBe(2)
})

test('a delivery in doubt isn’t taken for an equal one that was entered since', async () => {
  const { app, open, request, sure, booked, order } = await delivery()
  // Here the purchase doesn't reach the books, unlike with `cut`; the phone can't tell the two
  // apart and has to answer 'unknown'.
  await order('fail', { path: PATH, method: 'POST', status: 504 })
  expect((await sendPurchase(app, sure, request)).end).toBe('unknown')
  expect((await sendPurchase(app, new ComparedSave(app), request)).end).toBe('saved')
  const later = open()
  const kept: PurchaseSave = new ComparedSave(later)
  // The entry goes on in the new app with its old id and with what was noted before its first try.
  // The equal one entered since must not pass for it, so two are booked in the end.
  kept.resume(sure.saving.id, sure.before!)
  expect([(await sendPurchase(later, kept, request)).end, booked().length]).toEqual(['saved', 2])
})

test('a delivery is found also when the app has died with its draft right after it was saved', async () => {
  const { open, app, request, sure, booked, order } = await delivery()
  expect((await sendPurchase(app, sure, request)).end).toBe('saved')
  const later = open()
  const kept: PurchaseSave = new ComparedSave(later)
  kept.resume(sure.saving.id, sure.before!)
  // Its number is taken: told as refused, he would enter it again under another one.
  await order('fail', { path: PATH, method: 'POST', status: 409 })
  // The 409 alone would read as a refusal. The purchase is found in the books instead, so the end
  // is 'saved' and there is still one.
  expect([(await sendPurchase(later, kept, request)).end, booked().length]).toEqual(['saved', 1])
})

test('a purchase that was made counts as made, also when its answer can’t be read', async () => {
  const { app, request, order } = await delivery()
  // The status of 201 settles that it was made; items of 7 merely make the body unreadable.
  // Reported as failed, it would be entered a second time.
  await order('fail', { path: PATH, method: 'POST', status: 201, body: { data: { id: 'x', items: 7 } } })
  expect(await app.get(StockPurchaseService).createPurchaseRequest(request, newEntryId())).toMatchObject({
    success: true,
  })
})

test('a bill goes with all its photos, or not at all; what has arrived needn’t go again', async () => {
  const { app, request, sure, booked, sent, order } = await delivery()
  const picture = new Blob([await drawBankSlip('1').bytes()], { type: 'image/jpeg' })
  // The seventh has an address already, so it isn't uploaded but still has to appear among the
  // photos of the purchase.
  const photos = Array.from({ length: 7 }, (_, at) => ({ photo: picture, address: at === 6 ? '/known' : undefined }))
  photos.push({ photo: new Blob(['no picture']), address: undefined })
  // One photo that can't be used holds back the purchase. The six good ones have their address
  // written into these same objects, which the next try relies on.
  expect(await sendPurchase(app, sure, request, { photos })).toEqual({ missing: 1 })
  expect(booked()).toEqual([])
  photos.pop()
  // Would hit an upload in the second try. None is made, since no photo is left without an
  // address.
  await order('fail', { path: `${PATH}/upload-images` })
  expect(await sendPurchase(app, sure, request, { photos })).toMatchObject({ end: 'saved' })
  expect(booked()[0]!.photos).toHaveLength(7)
  expect(booked()[0]!.photos.at(-1)).toBe('/known')
  // Both calls belong to the first try.
  expect(sent.filter((call) => call.endsWith('upload-images'))).toHaveLength(2)
})

test('one’s own purchase is taken back once; it is listed under the day of its bill', async () => {
  const { app, world, request, sure, order } = await delivery('9000000003')
  const provider = app.get(StockPurchaseProvider)
  const { purchase } = await provider.submitPurchaseRequest(sure, {
    ...request,
    receiptDate: '2025-12-02' as BookingDay,
  })
  expect(purchase?.status).toBe('pending')
  // Loses the answer to the cancellation, which must still end as 'saved'.
  await order('fail', { path: PATH, method: 'POST', cut: true })
  expect(await provider.cancelPurchase(new SureSave(app, undefined), purchase!)).toBe('saved')
  // The range is the one day printed on the bill, not the day of entry.
  const listed = await provider.allPurchases({ shopId: request.shopId, from: '2025-12-02', to: '2025-12-02' })
  expect(listed?.find(({ id }) => id === purchase!.id)?.status).toBe('cancelled')
  // A pending purchase of somebody else, so that the 403 is due to who made it and not to its
  // status.
  const other = world
    .get(Purchases)
    .all.find(
      ({ status, createdBy }) => status === 'pending' && createdBy !== world.get(People).known('9000000003').id,
    )!
  expect((await app.get(StockPurchaseService).cancelPurchase(other.id, newEntryId())).statusCode).toBe(403)
})

test('a bill that is there already is asked about, also his own: by its number, or by its goods and sum', async () => {
  const { app, clock, request, booked } = await delivery()
  // Each call is a new entry with its own save. It returns the end, followed by the amounts of the
  // purchases that were asked about, in their order.
  const send = async (typed: Partial<CreateStockPurchaseRequest>, isAnother = false) => {
    const asked: unknown[] = []
    const sure: PurchaseSave = new ComparedSave(app)
    sure.saving.isAnother = async (equal) => {
      asked.push(equal.amount)
      return isAnother
    }
    const { end } = await sendPurchase(app, sure, { ...request, ...typed })
    return [end, ...asked]
  }
  const fewer = request.items.map((item) => ({ ...item, quantity: 6, totalPrice: 600 }))
  const dearer = request.items.map((item) => ({ ...item, totalPrice: 1300 }))
  expect(await send({ printedTotal: 1200 })).toEqual(['saved'])
  // The number is compared without regard to case and blanks, and is enough although the goods
  // differ. Without a number the same 12 bottles are enough, whether the sum is 1224 or 1326
  // against the booked 1200.
  for (const same of [
    { items: fewer, receiptNumber: 'd-7 ' },
    { receiptNumber: '' },
    { items: dearer, receiptNumber: '' },
  ]) {
    expect(await send(same)).toEqual(['refused', 1200])
  }
  // Six bottles for 612 equal neither goods nor sum of the first bill. D-8 has the same goods, but
  // two different numbers make two bills.
  expect([await send({ items: fewer, receiptNumber: '' }), await send({ receiptNumber: 'D-8' })]).toEqual([
    ['saved'],
    ['saved'],
  ])
  expect(booked()).toHaveLength(1)
  // Each of them may be the one that is meant.
  expect(await send({ items: fewer }, true)).toEqual(['saved', 612, 1200])
  // The paper has lain around.
  await clock.move(20 * 86_400_000)
  const later = businessToday(clock.now()) as BookingDay
  // After 20 days goods no longer count, as they do so for 3 days around the bill. The number
  // still does, for up to 30. The newer D-7 over 612 comes first, and the answer no ends it before
  // the one over 1200 is asked about.
  expect(await send({ receiptDate: later, items: dearer })).toEqual(['refused', 612])
})

test('a bill that didn’t arrive is asked about again when a colleague has entered it meanwhile', async () => {
  const { app, world, request, sure, booked, order } = await delivery()
  sure.saving.isAnother = async () => false
  await order('fail', { path: PATH, method: 'POST', status: 504 })
  expect(await sendPurchase(app, sure, request)).toEqual({ end: 'unknown' })
  const fewer = request.items.map((item) => ({ ...item, quantity: 6, totalPrice: 600 }))
  await sendPurchase(app, new ComparedSave(app), { ...request, items: fewer })
  const createdBy = world.get(People).known('9000000003').id
  const purchases = world.get(Purchases)
  // Both entries come from this phone, so the booked one is handed to another person to pass for a
  // colleague's.
  purchases.all = purchases.all.map((one) => (one.number === 'D-7' ? { ...one, createdBy } : one))
  // The retry must ask again and not rely on the first check, made when the books were still
  // without this bill. The one purchase left is the colleague's.
  expect(await sendPurchase(app, sure, request)).toEqual({ end: 'refused' })
  expect(booked()).toHaveLength(1)
})

test('a bill that came back is noted as on its way also when its user first left open whether a colleague’s is the same', async () => {
  const { app, world, request, sure, booked } = await delivery()
  const fewer = request.items.map((item) => ({ ...item, quantity: 6, totalPrice: 600 }))
  await sendPurchase(app, new ComparedSave(app), { ...request, items: fewer })
  const createdBy = world.get(People).known('9000000003').id
  const purchases = world.get(Purchases)
  purchases.all = purchases.all.map((one) => (one.number === 'D-7' ? { ...one, createdBy } : one))
  // First the user leaves the question open, then he says that it is another bill.
  const answers = [undefined, true]
  const keep = vi.fn(async () => {})
  sure.saving.isAnother = async () => answers.shift()
  sure.keep = keep
  // Resumed with an empty list, as a draft is that comes back after an earlier try.
  sure.resume(sure.saving.id, [])
  // While the question is open nothing is sent, so nothing may be kept as on its way. After the
  // yes `keep` has to run once.
  expect([await sendPurchase(app, sure, request), keep.mock.calls.length]).toEqual([{ end: 'unknown' }, 0])
  expect((await sendPurchase(app, sure, request)).end).toBe('saved')
  expect([keep.mock.calls.length, booked().length]).toEqual([1, 2])
})
