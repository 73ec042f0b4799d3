/*
 * Tries how a delivery gets into the books when answers are lost, late or unreadable, and also
 * checks bill footers, photo uploads and cancelling. `delivery` signs somebody in and builds a
 * request from the shops, shelves and suppliers of the simulated server. A test then sets up a
 * failure with `order`, which has to come before the call it is meant for, and saves through
 * `begin`. What the client reports is compared with what `booked` finds on the server's side.
 */
import { expect, test } from 'vitest'
import { drawBankSlip } from '#backend/media/scenes.ts'
import { People } from '#backend/people/People.ts'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { type BillPhoto, uploadBill } from './billPhotos.ts'
import { footerCheck } from './footerCheck.ts'
import { PurchaseBooking } from './PurchaseBooking.ts'
import { StockPurchaseProvider } from './StockPurchaseProvider.ts'
import { StockPurchaseService } from './StockPurchaseService.ts'

const PATH = '/api/inventory/purchases'

async function delivery(person = '9000000001') {
  const phone = testApp()
  await signIn(phone, person)
  const { app, world, clock } = phone
  const { id: shopId } = world.get(Shops).all[0]!
  const { product } = world.get(Shelves).of(shopId)[0]!
  const vendorId = world.get(Suppliers).all[0]!.id
  const items = [{ productId: product.id, quantity: 12, unitPrice: 100, totalPrice: 1200 }]
  const receiptDate = businessToday(clock.now()) as BookingDay
  const request = { shopId, vendorId, items, receiptNumber: 'D-7', receiptDate }
  // Each call stands for a new form: two of them enter the same request twice, while calling one
  // `save` again is a further try of the same delivery.
  const begin = () => {
    const made = new PurchaseBooking(app)
    return { made, ...entryOf(app, made.booking) }
  }
  const booked = () => world.get(Purchases).all.filter(({ number }) => number === 'D-7')
  return { ...phone, request, begin, booked }
}

// `diff` is the foot minus the lines: 750 − 1000.5 = −250.5. A foot that is 2% higher also
// matches, with `tcs` true: 1000.3 × 1.02 = 1020.306, so 1020.31 and the rounded 1020 pass, but
// 1020.32 is short by 20.02, counted from the bare lines.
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
  const { app, begin, request, booked, order } = await delivery()
  answerWritten(app, false)
  // It equals the next one, and was there before.
  await begin().save(request)
  // With `cut` the server enters the purchase and only the answer is lost, so the booking has to
  // find it by looking.
  await order('fail', { path: PATH, method: 'POST', cut: true })
  const { made, save } = begin()
  expect([await save(request), made.purchase?.status, booked().length]).toEqual(['saved', 'approved', 2])
  // The newest purchase stands first, so this is the second delivery and not its equal from
  // before.
  expect(made.purchase?.id).toBe(booked()[0]!.id)
  // One raise for each saved delivery; the one found by looking counts like the one that was
  // answered.
  expect(app.get(StockTaazgi).revision).toBe(2)
})

test('a delivery in doubt isn’t taken for an equal one that was entered since, nor for a colleague’s', async () => {
  const { app, begin, request, booked, order, world } = await delivery()
  answerWritten(app, false)
  const first = begin()
  // A 504 doesn't tell whether the purchase was entered, so the form can't say more than
  // 'unknown'.
  await order('fail', { path: PATH, method: 'POST', status: 504 })
  expect(await first.save(request)).toBe('unknown')
  await begin().save(request)
  const createdBy = world.get(People).known('9000000003').id
  const purchases = world.get(Purchases)
  purchases.enter({ ...booked()[0]!, number: 'D-7' }, world.get(People).withId(createdBy)!)
  // By now the books hold two equals, one noted for another entry and one made by a colleague.
  // Taking either for its own would leave the count at 2; the repeated try has to add the third.
  expect([await first.save(request), booked().length]).toEqual(['saved', 3])
})

test('a purchase that was made counts as made, also when its answer can’t be read', async () => {
  const { app, request, order } = await delivery()
  // `items` is a number here instead of a list, so the purchase can't be read. `success` must hold
  // all the same, because `PurchaseBooking` then looks for the purchase among the equal ones.
  await order('fail', { path: PATH, method: 'POST', status: 201, body: { data: { id: 'x', items: 7 } } })
  expect(await app.get(StockPurchaseService).createPurchaseRequest(request, newEntryId())).toMatchObject({
    success: true,
  })
})

test('a busy shop’s bill is entered on a slow line, too, though a month of purchases is looked through', async () => {
  const { begin, request, order, world, clock } = await delivery()
  const purchases = world.get(Purchases)
  const [one] = purchases.all
  const createdAt = clock.now().toISOString()
  const many = Array.from({ length: 400 }, (_, at) => ({
    ...one!,
    id: `m${at}`,
    number: `M-${at}`,
    createdAt,
    receiptDate: createdAt,
  }))
  purchases.all = [...many, ...purchases.all]
  // Every page of the list takes 1.2 seconds of the simulated clock, so reading many pages one
  // after another adds up.
  await order('delay', { path: PATH, method: 'GET', ms: 1200, times: 99 })
  let end: string | undefined
  // Not awaited: the delayed answers need the clock, which moves only in the loop below, so
  // waiting here would never end.
  void begin()
    .save(request)
    .then((how) => {
      end = how
    })
  // `settle` comes first, so that work already under way can go on before the next second passes.
  // After 60 seconds `end` is still undefined if the save hangs, and the test fails.
  for (let second = 0; second < 60 && !end; second++) {
    await settle()
    await clock.move(1000)
  }
  expect(end).toBe('saved')
})

test('a bill goes with all its photos, or not at all; what has arrived needn’t go again', async () => {
  const { app, sent, order } = await delivery()
  const picture = new Blob([await drawBankSlip('1').bytes()], { type: 'image/jpeg' })
  // Six photos still have to go; the seventh has its address already and must keep it.
  const photos: BillPhoto[] = Array.from({ length: 7 }, (_, at) => ({
    photo: picture,
    address: at === 6 ? '/known' : undefined,
  }))
  photos.push({ photo: new Blob(['no picture']), address: undefined })
  expect(await uploadBill(app, photos)).toBe(1)
  photos.pop()
  await order('fail', { path: `${PATH}/upload-images` })
  expect(await uploadBill(app, photos)).toBe(0)
  // The addresses are noted in the list that was passed in. Seven different ones show that equal
  // pictures aren't merged.
  expect([new Set(photos.map(({ address }) => address)).size, photos.at(-1)?.address]).toEqual([7, '/known'])
  expect(sent.filter((call) => call.endsWith('upload-images'))).toHaveLength(2)
})

test('one’s own purchase is taken back once; it is listed under the day of its bill', async () => {
  const { app, world, begin, request, order } = await delivery('9000000003')
  const provider = app.get(StockPurchaseProvider)
  const { made, save } = begin()
  await save({ ...request, receiptDate: '2025-12-02' as BookingDay })
  const { purchase } = made
  expect(purchase?.status).toBe('pending')
  // The answer to the cancelling gets lost too, and it still has to end as 'saved' and be listed
  // as cancelled.
  await order('fail', { path: PATH, method: 'POST', cut: true })
  expect(await provider.cancelPurchase(new SureSave(app), purchase!)).toBe('saved')
  const listed = await provider.allPurchases({ shopId: request.shopId, from: '2025-12-02', to: '2025-12-02' })
  expect(listed?.find(({ id }) => id === purchase!.id)?.status).toBe('cancelled')
  // A pending purchase of somebody else, so that the refusal comes from whose it is and not from
  // its status.
  const other = world
    .get(Purchases)
    .all.find(
      ({ status, createdBy }) => status === 'pending' && createdBy !== world.get(People).known('9000000003').id,
    )!
  expect((await app.get(StockPurchaseService).cancelPurchase(other.id, newEntryId())).statusCode).toBe(403)
})
