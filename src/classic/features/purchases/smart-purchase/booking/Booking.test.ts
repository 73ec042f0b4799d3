/*
 * Tests the booking of a read bill against a simulated server, from the first tap to the draft
 * that is left over. `manager` sets up one phone with a signed-in user; `read` takes a bill as far
 * as the review, and `visit` opens the app again on the same storage, as after a restart. Tests
 * order a fault, submit, and then compare what the server has booked with what the screen shows.
 * The last part tests `gateOf` alone, which lists what must be said before a booking.
 */
import { runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { StockPurchaseService } from '#data/stock/purchases/StockPurchaseService.ts'
import { eligibleRows } from '#data/stock/smart-purchase/applyRequest.ts'
import { parchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import { mayBeBooked, NOTHING_REVIEWED } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from '#data/stock/smart-purchase/SmartPurchaseDraftService.ts'
import { readPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { readSmartPurchaseResult } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { leavePurchase } from '../leavePurchase.ts'
import { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { PurchaseReview } from '../review/PurchaseReview.ts'
import { Booking, type BookingScreens } from './Booking.ts'
import { gateOf } from './gate.ts'

/**
 * The request that books. The tests aim their ordered faults and delays at it.
 */
const APPLY = { path: '/api/inventory/purchases/smart-purchase/apply', method: 'POST' }

/** A manager with a bill that was read. `visit` opens the screen anew, also after a restart. */
async function manager(pages = 1) {
  // Handed out as well, so that a test can take the network away in the middle.
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  await signIn(phone, '9000000003')
  const { platform, world, clock, order } = phone
  // Shared by all visits of one manager, so the calls add up across restarts. By default he agrees
  // to the gate and the photos, and closes the sheets for blocked rows and refusals without an
  // answer.
  const screens = {
    askGate: vi.fn<BookingScreens['askGate']>(async () => true),
    askPhotos: vi.fn<BookingScreens['askPhotos']>(async () => true),
    showBlocked: vi.fn<BookingScreens['showBlocked']>(async () => undefined),
    edit: vi.fn<BookingScreens['edit']>(async () => {}),
    showInkaar: vi.fn<BookingScreens['showInkaar']>(async () => undefined),
    tellSkipped: vi.fn<BookingScreens['tellSkipped']>(async () => {}),
    showHistory: vi.fn<BookingScreens['showHistory']>(async () => {}),
    enterByHand: vi.fn<BookingScreens['enterByHand']>(async () => {}),
  }
  /** What he says of each bill that may be the same; undefined: he closes the question. */
  const isSame = vi.fn<() => boolean | undefined>(() => false)
  // `drafts` is how many open drafts the test expects. The visit fails if that number isn't
  // reached, and resumes the first one if there is any.
  const visit = async (drafts = 0) => {
    const app = phone.open()
    // Asks `isSame` at each question, so a test can still set the answer after the visit.
    answerWritten(app, () => isSame())
    await app.get(ShopSelectionProvider).loadShops()
    const state = new PurchaseEntryState(app, {
      category: 'Whisky',
      day: '2026-01-05' as BookingDay,
      products: [],
      stock: new Map(),
    })
    // Kept and returned, because a test has to end the visit itself before it opens the next one.
    const leave = state.start()
    await vi.waitFor(() => expect(state.drafts).toHaveLength(drafts))
    if (state.drafts[0]) await state.resume(state.drafts[0])
    const close = vi.fn()
    const review = new PurchaseReview(app, state)
    review.start()
    return { state, leave, close, review, booking: new Booking({ app, state, review, screens, close }), app }
  }
  // Another `name` gives other paths and other contents, so a second bill isn't the same file as
  // the first.
  const read = async (name = 'a') => {
    const opened = await visit()
    const path = (at: number) => `purchase/${name}${at}.jpg`
    const bills = Array.from({ length: pages }, async (_, at) => {
      await platform.files.write(path(at), name + at)
      return parchaFile(path(at), (await platform.files.read(path(at)))!)
    })
    // Ordered before the reading starts, so that the job already takes its one second.
    await order('jobs', { path: '/api/inventory/purchases/smart-purchase/jobs', seconds: 1 })
    await opened.state.addPages('bill', await Promise.all(bills))
    // Not awaited, because the clock has to be moved while the reading is under way.
    void opened.state.read()
    await vi.waitFor(() => expect(opened.state.jobId).toBeTruthy())
    await clock.move(10_000)
    await vi.waitFor(() => expect(opened.state.phase).toBe('review'))
    return opened
  }
  // The world may hold purchases from the start, so only the difference counts. `booked` also
  // includes those that a test types in by hand through `StockPurchaseService`.
  const before = world.get(Purchases).all.length
  const booked = () => world.get(Purchases).all.length - before
  return { ...phone, connectivity, screens, isSame, visit, read, booked }
}

// With `cut` the server has booked and only its answer is lost; with 503 nothing was booked. The
// phone can't tell the two apart, so both must lock the purchase and end in exactly one booking.
test.each([{ cut: true }, { status: 503 }])('a booking without an answer is only sent again: %j', async (fault) => {
  const { read, visit, order, screens, booked } = await manager()
  const { app, state, booking, review, close, leave } = await read()
  await order('fail', { ...APPLY, ...fault })
  await booking.submit()
  expect(snacks.shown?.text).toBe('Not known yet whether this was saved.')
  const [row] = review.rows
  // Has no effect on a locked purchase: what is sent again must be what was sent before.
  review.skip(row!)
  expect([row!.userSkipped, state.isLocked]).toEqual([false, true])
  // A refusal of the second try says nothing about the first, so the lock has to stay.
  await order('fail', { ...APPLY, status: 403, body: { error: 'No' } })
  await booking.submit()
  expect([state.isLocked, booking.mustSeeHistory]).toEqual([true, false])
  // Nobody is asked whether he wants to throw it away.
  await leavePurchase(app, state, close)
  expect(close).toHaveBeenCalledOnce()
  leave()

  const again = await visit(1)
  // The lock outlives the restart, so it must be stored with the draft.
  expect(again.state.isLocked).toBe(true)
  await again.booking.submit()
  // Counted over both visits: sending again doesn't ask the gate a second time.
  expect(screens.askGate).toHaveBeenCalledOnce()
  expect(booked()).toBe(1)
  // After the cut the server knows the bill already, and the purchase ends as `pehle_se`. After
  // the 503 this try is the first to be booked, and it ends as `applied`.
  if (fault.cut) expect(screens.showInkaar.mock.lastCall![0]).toMatchObject({ kism: 'chadhChuka' })
  expect(again.close).toHaveBeenCalledWith(fault.cut ? 'pehle_se' : 'applied')
  again.leave()
  // Once it is settled, the draft is gone.
  await visit(0)
})

test('a bill that somebody has typed without its number is asked about, and booked only if it is another one', async () => {
  const { read, booked, visit, isSame } = await manager()
  const { app, state, booking, close, leave } = await read()
  // The same products and quantities as the bill, with made-up prices: the likeness has to be
  // found without a bill number.
  const items = eligibleRows({ result: state.result, added: [] }).map((row) => {
    const { resolvedProductId: productId = '', quantity = 0 } = rowValues(row)
    return { productId, quantity, unitPrice: 1, totalPrice: quantity }
  })
  const typed = { shopId: state.shop!.id, vendorId: state.result!.matchedVendorId, receiptDate: state.day, items }
  expect((await app.get(StockPurchaseService).createPurchaseRequest(typed, newEntryId())).success).toBe(true)
  // First he closes the question, then he says it is the same. After these two the default, false,
  // applies again.
  isSame.mockReturnValueOnce(undefined).mockReturnValueOnce(true)
  await booking.submit()
  // A closed question leaves everything open: no end, and no lock.
  expect([close.mock.calls, state.isLocked]).toEqual([[], false])
  await booking.submit()
  // The one booking is the typed purchase; the bill itself was not added.
  expect([booked(), close.mock.lastCall]).toEqual([1, ['pehle_se']])
  leave()
  // He may have been wrong.
  const again = await visit(1)
  await again.booking.submit()
  expect([booked(), again.close.mock.lastCall]).toEqual([2, ['applied']])
})

// All 16 combinations of age, way of writing the number, and supplier given or not.
test.each(
  [0, 3, 9, 29].flatMap((days) =>
    [true, false].flatMap((isAlike) => [true, false].map((hasSupplier) => ({ days, isAlike, hasSupplier }))),
  ),
)('a bill that was entered before is refused or asked about: %j', async ({ days, isAlike, hasSupplier }) => {
  const { read, screens, booked, world, clock, isSame } = await manager()
  const { app, state, booking } = await read()
  state.changeReview({ billNumber: 'INV-75327' })
  const items = eligibleRows({ result: state.result, added: [] }).map((row) => {
    const { resolvedProductId: productId = '', quantity = 0 } = rowValues(row)
    return { productId, quantity, unitPrice: 1, totalPrice: quantity }
  })
  // Unless `isAlike`, the number differs in case, separator and a leading zero, and must still be
  // recognised.
  const typed = {
    shopId: state.shop!.id,
    vendorId: hasSupplier ? state.result!.matchedVendorId : undefined,
    receiptNumber: isAlike ? 'INV-75327' : 'inv/075327',
    receiptDate: state.day,
    items,
  }
  await app.get(StockPurchaseService).createPurchaseRequest(typed, newEntryId())
  const purchases = world.get(Purchases)
  // Days in milliseconds: 3 days are 3 × 24 × 3,600,000 = 259,200,000.
  const createdAt = new Date(clock.now().getTime() - days * 24 * 3_600_000).toISOString()
  // Ages only the first purchase in the list, which has to be the one just typed.
  purchases.all = purchases.all.map((one, at) => (at === 0 ? { ...one, createdAt, receiptDate: createdAt } : one))
  isSame.mockReturnValue(true)
  await booking.submit()
  expect(booked()).toBe(1)
  // Exactly one of the two ways must be taken, either the question or the refusal, and never both.
  expect(isSame.mock.calls.length + screens.showInkaar.mock.calls.length).toBe(1)
})

test('a bill that somebody has typed since a try without an answer is asked about, and not booked beside it', async () => {
  const { read, order, booked, isSame } = await manager()
  const { app, state, booking, close } = await read()
  // Without a number the bill can be recognised only by its contents.
  state.result = { ...state.result!, invoiceNumber: undefined }
  await order('fail', { ...APPLY, status: 503 })
  // This try fails on the server before anything is booked. The purchase typed afterwards must be
  // noticed even though this is now a repeated try.
  await booking.submit()
  const items = eligibleRows({ result: state.result, added: [] }).map((row) => {
    const { resolvedProductId: productId = '', quantity = 0 } = rowValues(row)
    return { productId, quantity, unitPrice: 1, totalPrice: quantity }
  })
  const typed = { shopId: state.shop!.id, vendorId: state.result!.matchedVendorId, receiptDate: state.day, items }
  await app.get(StockPurchaseService).createPurchaseRequest(typed, newEntryId())
  isSame.mockReturnValue(true)
  await booking.submit()
  expect([booked(), close.mock.lastCall]).toEqual([1, ['pehle_se']])
})

test('a bill is booked only once somebody could look whether it is there already', async () => {
  const { read, order, screens, booked } = await manager()
  const { booking } = await read()
  // Fails the look at the existing purchases, not the booking. Without that look a duplicate could
  // go unseen, so nothing may be sent.
  await order('fail', { path: '/api/inventory/purchases', method: 'GET', status: 400 })
  await booking.submit()
  expect([booked(), snacks.shown?.text]).toEqual([0, 'Not saved. Check your network and try again.'])
  await booking.submit()
  // The fault hit one request only. The second tap books, and over both the gate was asked once.
  expect([booked(), screens.askGate.mock.calls.length]).toEqual([1, 1])
})

test('a bill that another window has entered by hand isn’t booked, also once it is edited here', async () => {
  const { read, visit, screens, booked } = await manager()
  const first = await read()
  // Both windows hold the same draft, each with its own state.
  const second = await visit(1)
  await first.booking.enterByHand()
  const { draftKey } = screens.enterByHand.mock.lastCall![0]
  const drafts = first.app.get(SmartPurchaseDraftService)
  // The second window edits, saves and submits. Saving must not overwrite the note that the bill
  // went in by hand, or it would be booked twice.
  const tryIt = async () => {
    second.review.skip(second.review.rows[0]!)
    await second.state.saveNow()
    await second.booking.submit()
    return [booked(), second.state.isKept]
  }
  // As that page does when it sends the purchase, and once it is in the books.
  await drafts.noteByHand(draftKey!, true)
  expect(await tryIt()).toEqual([0, true])
  // After a restart he is led to the history, and may go on.
  const { state, booking, leave } = await visit()
  // The bill was noted as sent by hand but not yet as booked, so it is uncertain: he is led to the
  // history, and the bill doesn't count as booked elsewhere.
  await vi.waitFor(() => expect(booking.mustSeeHistory).toBe(true))
  expect(state.isBookedElsewhere).toBe(false)
  leave()
  // Now it is certain, and the second window still may not book it.
  await drafts.markSubmitted(draftKey!)
  expect(await tryIt()).toEqual([0, true])
  second.leave()
  await visit(0)
})

test('a bill whose job is gone may be changed and entered by hand only after a look into the history', async () => {
  const { read, order, screens } = await manager()
  const { state, booking } = await read()
  await order('fail', { ...APPLY, status: 503 })
  await booking.submit()
  // The job is gone, but the earlier try without an answer may have been booked. So the lock stays
  // and the history is required.
  await order('fail', { ...APPLY, status: 404, body: { error: 'Job not found' } })
  await booking.submit()
  expect([state.isLocked, booking.mustSeeHistory]).toEqual([true, true])
  await booking.enterByHand()
  expect(screens.enterByHand).not.toHaveBeenCalled()
  await booking.seeHistory()
  expect(screens.showHistory).toHaveBeenCalledWith(state.shop!.id)
  // The look into the history is what lifts the lock.
  expect([state.isLocked, booking.mustSeeHistory]).toEqual([false, false])
  await order('fail', { ...APPLY, status: 404, body: { error: 'Job not found' } })
  await booking.submit()
  // The same 404 now leads straight to entry by hand, as no try is left uncertain. The draft's key
  // goes along so that the two stay linked.
  expect(screens.enterByHand).toHaveBeenCalledWith(expect.objectContaining({ draftKey: state.draftKey }))
})

test('an unconfirmed purchase opens again once he has looked for it, and is booked once', async () => {
  const { app, read, visit, order, booked } = await manager()
  const { state, booking, close, leave } = await read()
  // A success with an empty body proves nothing, so the purchase is kept as unverified instead of
  // finished.
  await order('fail', { ...APPLY, status: 200, body: {} })
  await booking.submit()
  expect(state.review.unverifiedApply).toMatchObject({ shopId: state.shop!.id })
  // Sending again is held back until he has looked into the history.
  await booking.submit()
  expect(booked()).toBe(0)
  await booking.seeHistory()
  await leavePurchase(app, state, close)
  expect(close).toHaveBeenCalledOnce()
  leave()
  const again = await visit(1)
  // The look was saved with the draft, so the next visit may book at once.
  expect(again.state.review.unverifiedApply).toBeUndefined()
  await again.booking.submit()
  expect([booked(), again.close.mock.calls]).toEqual([1, [['applied']]])
})

test('a bill that was sent and can’t be read any more is read anew only after a look into the history', async () => {
  const { app, read, visit, order, booked, platform } = await manager()
  const { state, booking, leave } = await read()
  await order('fail', { ...APPLY, cut: true })
  await booking.submit()
  leave()
  const drafts = platform.boxes.open('smart_purchase_drafts')
  const [[key, draft] = []] = await drafts.withPrefix('')
  // Puts a value that isn't a boolean into the stored rows, so that the result can't be read while
  // the rest of the draft can.
  await drafts.put(key!, String(draft).replace(/"user_skipped":false/g, '"user_skipped":"?"'))

  const lost = await visit(1)
  // The rows are lost, but not the knowledge that the bill was sent.
  expect([lost.state.result, lost.booking.mustSeeHistory, lost.state.isLocked]).toEqual([undefined, true, true])
  await lost.booking.seeHistory()
  await leavePurchase(app, lost.state, lost.close)
  lost.leave()
  const [again] = await app.get(SmartPurchaseDraftService).openDrafts(state.shop!.id)
  // The draft keeps its job, so the bill can be read anew. The one booking is the cut request,
  // which had reached the server.
  expect([again?.jobId, mayBeBooked(again!), booked()]).toEqual([state.jobId, false, 1])
})

test('one tap is one booking, its draft knows of it first, and nobody leaves meanwhile', async () => {
  const { app, read, visit, order, booked, clock, screens } = await manager()
  const { state, booking, close } = await read()
  await order('delay', { ...APPLY, ms: 8000 })
  // Both start before either has finished, as with a double tap.
  const both = [booking.submit(), booking.submit()]
  // The server has booked by now, while its answer is held back for 8 seconds.
  await vi.waitFor(() => expect(booked()).toBe(1))
  await booking.submit()
  await leavePurchase(app, state, close)
  expect(close).not.toHaveBeenCalled()
  // The browser dies here.
  const again = await visit(1)
  await again.booking.submit()
  expect(screens.showInkaar.mock.lastCall![0]).toMatchObject({ kism: 'chadhChuka' })
  await clock.move(8000)
  // The first app's late answers must not bring a second booking or another question.
  await Promise.all(both)
  expect([booked(), screens.askGate.mock.calls.length]).toEqual([1, 1])
})

test('what never left the phone is booked by one tap later', async () => {
  const { read, connectivity, booked, screens } = await manager()
  const { state, booking } = await read()
  connectivity.become('none')
  await booking.submit()
  connectivity.become('wifi')
  // Unlike a lost answer, a request that never went out leaves no doubt, so nothing is locked.
  expect([snacks.shown?.text, state.isLocked]).toEqual(['Not saved. Check your network and try again.', false])
  await booking.submit()
  expect([booked(), screens.askGate.mock.calls.length]).toEqual([1, 1])
})

test('no photo is asked for of a product that is made only with the purchase', async () => {
  const { read, screens, booked } = await manager()
  const { state, booking } = await read()
  const payload = { suggested_brand_name: 'New', suggested_size_ml: 750 }
  // The row says that it needs an image, but its product doesn't exist before the purchase is
  // booked, so there is nothing to attach a photo to yet.
  const made = { needs_image: true, onboarding_tier: 'fully_new', onboarding_payload: payload }
  state.setItems([readPurchaseItem(new JsonFields({ quantity_bottles: 12, amount: 1200, ...made }))])
  await booking.submit()
  expect([screens.askPhotos.mock.calls.length, booked()]).toEqual([0, 1])
})

test('the server’s positions count the rows that were sent', async () => {
  const { read, screens, booked } = await manager(2)
  const { booking, review } = await read()
  // Rows that lack a photo are skipped, so that the photo question doesn't come into play.
  for (const row of review.rows.filter((one) => one.needsImage)) review.skip(row)
  // This gap shifts every later row: the server's position for `twin` is lower than 19, and has to
  // be led back to the right row.
  review.skip(review.rows[1]!)
  // Of one nobody knows the price.
  review.change(review.rows[17]!, { userAmount: 1200 })
  const [first, twin] = [review.rows[0]!, review.rows[19]!]
  screens.showBlocked.mockImplementation(async (rows) => {
    expect(rows.map(({ row }) => row)).toEqual([first, twin])
    return { row: twin, keep: true }
  })
  await booking.submit()
  // Only the row he answered for gets the confirmation. It isn't sent by itself: the next tap
  // takes it along.
  expect([...twin.confirmedWarnings]).toEqual(['duplicate_product'])
  expect(booked()).toBe(0)
  await booking.submit()
  expect(booked()).toBe(1)
})

test('what the server alone doubts can be accepted as it is', async () => {
  const { read, screens, booked } = await manager()
  const { booking, review } = await read()
  const [row] = review.rows
  // A cost that doesn't fit the amount. The server finds this, and its code must end up among the
  // row's confirmed warnings.
  review.change(row!, { userCostPrice: 9999 })
  screens.showBlocked.mockImplementation(async () => ({ row: row!, keep: true }))
  await booking.submit()
  expect([[...row!.confirmedWarnings], booked()]).toEqual([['math_fail'], 0])
  await booking.submit()
  expect(booked()).toBe(1)
})

test('a bill number that is taken is written anew, and nobody is asked twice', async () => {
  const { read, screens, booked } = await manager()
  const first = await read()
  const number = first.state.result!.invoiceNumber!
  await first.booking.submit()
  first.leave()
  const { state, booking, close } = await read('b')
  state.changeReview({ billNumber: number })
  // Answers the refusal once with a new number, and the same tap goes on with it.
  screens.showInkaar.mockResolvedValueOnce({ openList: false, newBillNumber: 'B-2' })
  await booking.submit()
  expect(screens.showInkaar.mock.lastCall).toMatchObject([{ kism: 'numberPehle' }, number])
  // Two bookings and two gate questions, one for each bill: the new number doesn't ask again.
  expect([booked(), screens.askGate.mock.calls.length, close.mock.calls]).toEqual([2, 2, [['applied']]])
})

test('a bill whose number was read wrong is looked for again under the right one', async () => {
  const { read, screens, booked, isSame } = await manager()
  const first = await read()
  // The first bill takes the wrongly read number, so the second one is refused under it.
  first.state.changeReview({ billNumber: 'INV-7532' })
  await first.booking.submit()
  const { state, booking, app } = await read('b')
  const items = eligibleRows({ result: state.result, added: [] }).map(() => ({
    ...{ productId: state.result!.items[0]!.productId!, quantity: 1, unitPrice: 1, totalPrice: 1 },
  }))
  // Already in the books under the right number, only written with another separator.
  const typed = { shopId: state.shop!.id, receiptNumber: 'INV/75327', receiptDate: state.day, items }
  await app.get(StockPurchaseService).createPurchaseRequest(typed, newEntryId())
  state.changeReview({ billNumber: 'INV-7532' })
  screens.showInkaar.mockResolvedValueOnce({ openList: false, newBillNumber: 'INV-75327' })
  isSame.mockReturnValue(true)
  await booking.submit()
  // The new number has to go through the search again. It finds the typed purchase, so the two
  // bookings are the first bill and the typed one.
  expect([booked(), isSame.mock.calls.length, screens.askGate.mock.calls.length]).toEqual([2, 1, 2])
})

// No date, no date at all in the text, an impossible month and day, one far ahead, and one written
// in another order and years back.
test.each([undefined, 'Sunday', '2026-13-45', '2062-01-03', '03-01-2016'])(
  'a bill with the date "%s" is booked on the day that its page names',
  async (invoiceDate) => {
    const { read, world } = await manager()
    const { state, booking } = await read()
    state.result = { ...state.result!, invoiceDate }
    // Another day than the one `visit` sets, so the test can't pass by the default.
    state.day = '2026-01-03' as BookingDay
    await booking.submit()
    const purchases = world.get(Purchases)
    expect(purchases.dayOf(purchases.all[0]!)).toBe('2026-01-03')
  },
)

/**
 * A complete row without anything odd. `json` comes last, so each case overrides just what it is
 * about.
 */
const rowOf = (json: object) => ({ quantity_bottles: 12, product_id: 'a', amount: 1200, ...json })
const flag = (kind: string, severity = 'block') => ({
  cross_val_flags: [{ kind, severity, bill_value: 1, gate_pass_value: 2 }],
})

// Each case gives the sections in their order and how many points must be confirmed. A section may
// need no confirmation: "only hints" has three and requires none. In "sums", 2 cases of 12 make 24
// bottles while the row says 12. In "what blocks", the product ids differ so that no duplicate
// joins in.
test.each<[string, items: object[], more: object, keys: string[], required: number]>([
  ['nothing odd', [rowOf({})], {}, [], 0],
  ['nobody will be owed', [rowOf({})], { matched_vendor_id: '' }, ['no_vendor'], 1],
  ['only hints', [rowOf({}), rowOf({ amount: 0 })], { invoice_number: ' ' }, ['inv', 'dupe', 'zero'], 0],
  [
    'sums',
    [rowOf({ ...flag('x', 'warn'), quantity_unit: 'cases', quantity_raw: 2, bottles_per_case: 12 })],
    { invoice_number: '' },
    ['math', 'inv'],
    2,
  ],
  ['a variant, however mild', [rowOf(flag('variant_mismatch', 'warn'))], {}, ['variant'], 1],
  [
    'what blocks',
    [
      rowOf(flag('quantity_disputed')),
      rowOf({ product_id: 'b', ...flag('pack_size_violation') }),
      rowOf({ product_id: 'c', ...flag('x') }),
    ],
    {},
    ['qty_disputed', 'pack', 'flags'],
    3,
  ],
  [
    'the whole bill',
    [rowOf({})],
    {
      validation: {
        reconciliation_flags: [
          { kind: 'y', severity: 'block' },
          { kind: 'seen', severity: 'block' },
        ],
      },
    },
    ['recon'],
    1,
  ],
  [
    'bottles that weren’t read',
    [rowOf({}), rowOf({ product_id: 'b', quantity_bottles: 0, quantity_unit: 'cases', quantity_raw: 2 })],
    {},
    ['no_bottles'],
    1,
  ],
  [
    'a row that isn’t sent, and one that is made',
    [rowOf({ product_id: null }), rowOf({ product_id: null, onboarding_tier: 'fully_new', onboarding_payload: {} })],
    {},
    ['unmatched'],
    1,
  ],
])('what is to be said before a booking: %s', (_, items, more, keys, required) => {
  const result = readSmartPurchaseResult(
    new JsonFields({ invoice_number: 'A', matched_vendor_id: 'v', ...more, items }),
  )
  // `seen` is confirmed already, so in "the whole bill" only `y` is left to confirm.
  const gate = gateOf(testApp().app.get(Bhasha), {
    result,
    added: [],
    review: { ...NOTHING_REVIEWED, confirmedReconciliations: ['seen'] },
  })
  expect(gate.sections.map(({ key }) => key)).toEqual(keys)
  expect(gate.required).toHaveLength(required)
})

test('rows added by hand count, and of many that are left out four are named', () => {
  // An empty product id links to nothing, so none of these five rows can be booked.
  const left = ['A', 'B', 'C', 'D', ''].map((brand_name) => rowOf({ brand_name, product_id: '', size: '90' }))
  const result = readSmartPurchaseResult(new JsonFields({ items: left }))
  const added = [readPurchaseItem(new JsonFields(rowOf({})))]
  runInAction(() => Object.assign(result.items[0]!, { confirmedWarnings: new Set() }))
  const { count, sections } = gateOf(testApp().app.get(Bhasha), { result, added, review: NOTHING_REVIEWED })
  // Only the row added by hand counts.
  expect(count).toBe(1)
  // Four rows are named and the rest is summed up: 5 − 4 = 1 more.
  expect(sections.at(-1)).toMatchObject({
    title: '5 rows not linked to any product — will be skipped',
    lines: ['• A (90)', '• B (90)', '• C (90)', '• D (90)', '…and 1 more.', expect.stringMatching('Go back')],
  })
})
