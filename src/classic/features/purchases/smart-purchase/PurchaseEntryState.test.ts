/*
 * Checks that a bill survives what happens around its reading: another shop, a slow server, a
 * stop, a restart, another user. `executive` signs in on a simulated phone and hands out the steps
 * that the tests share. A typical test visits, sends pages, leaves, and visits again to see what
 * the draft has kept. Time passes on the simulated clock, so a test has to move it before a
 * reading can end.
 */
import { runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { Jobs } from '#backend/jobs/Jobs.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { parchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { leavePurchase } from './leavePurchase.ts'
import { PurchaseEntryState } from './PurchaseEntryState.ts'

const JOBS = '/api/inventory/purchases/smart-purchase/jobs'
const EXECUTIVE = '9000000005'

async function executive() {
  const phone = testApp()
  await signIn(phone, EXECUTIVE)
  const { platform, world, clock } = phone
  /** A visit to the screen, also after a restart. `bills` tells how many drafts it offers. */
  const visit = async (drafts = 0, app = phone.open()) => {
    // The shops are loaded before the state is made, because its constructor takes the shop that
    // is selected at that moment.
    const shops = app.get(ShopSelectionProvider)
    await shops.loadShops()
    const state = new PurchaseEntryState(app, {
      category: 'Beer',
      day: '2026-01-05' as BookingDay,
      products: [],
      stock: new Map(),
    })
    const leave = state.start()
    // `start` looks for drafts without being awaited, so the visit waits until as many are offered
    // as the test expects.
    await vi.waitFor(() => expect(state.drafts).toHaveLength(drafts))
    return { app, state, shops, leave }
  }
  const page = async (name: string) => {
    const path = `purchase/${name}.jpg`
    // The file has to be on the disk: a draft keeps paths, and `resume` reads the pages from them
    // again.
    await platform.files.write(path, name)
    return parchaFile(path, (await platform.files.read(path))!)
  }
  /** Until the server has the pages. */
  const send = async (state: PurchaseEntryState, ...names: string[]) => {
    await state.addPages('bill', await Promise.all(names.map(page)))
    // Not awaited, as `read` ends with the rows or a failure, and for that the clock must first
    // move on.
    void state.read()
    await vi.waitFor(() => expect(state.jobId).toBeTruthy())
    // `keepJob` saves without waiting. Here the job's id is surely in the draft before a test
    // leaves.
    await state.saveNow()
  }
  const photos = async () => (await platform.files.list('purchase')).map(({ path }) => path)
  const wait = (seconds: number) => clock.move(1000 * seconds)
  /** The clock goes on meanwhile, in small steps: on a busy machine an answer comes late, and may not run out of time. */
  const comesTo = (state: PurchaseEntryState, phase: PurchaseEntryState['phase']) =>
    vi.waitFor(async () => {
      await wait(1)
      expect(state.phase).toBe(phase)
    })
  return { ...phone, visit, page, send, photos, jobs: world.get(Jobs), wait, comesTo }
}

test('the goods stay those of the shop with which the bill began', async () => {
  const { visit, send, comesTo, jobs } = await executive()
  const { state, shops, leave } = await visit()
  const [first, second] = shops.shops
  const shop = state.shop!
  // Another shop is chosen between the visit and the reading. The job must still go to the first
  // one, while the next visit starts with the new one and is offered no draft there.
  shops.selectShop(shop.id === first!.id ? second! : first!)
  await send(state, 'a')
  await comesTo(state, 'review')
  expect(jobs.all.map(({ shopId }) => shopId)).toEqual([shop.id])
  leave()
  const again = await visit()
  expect(again.state.shop!.id).not.toBe(shop.id)
})

test('a reading that takes too long is found again, and no second bill of the day pushes it out', async () => {
  const { visit, send, wait, comesTo, order, jobs } = await executive()
  await order('jobs', { path: JOBS, seconds: 400 })
  const first = await visit()
  await send(first.state, 'a', 'b')
  // The job takes 400 seconds, so after 370 the phone has given up and the server hasn't finished.
  // With 'stillReading' the state keeps `jobId`, by which the job can be followed later.
  await wait(370)
  await comesTo(first.state, 'error')
  expect(first.state.failure!.code).toBe('stillReading')
  first.leave()

  const second = await visit(1)
  await send(second.state, 'c')
  second.leave()

  const third = await visit(2)
  // Told apart by its pages: the first bill has two, 'a' and 'b', the second has one.
  const draft = third.state.drafts.find(({ billPaths }) => billPaths.length === 2)!
  void third.state.resume(draft)
  await vi.waitFor(() => expect(third.state.phase).toBe('processing'))
  await wait(60)
  await comesTo(third.state, 'review')
  expect(third.state.result?.items).toHaveLength(40)
  // One job for each bill: `resume` has followed the old job and not sent its pages a second time.
  expect(jobs.all).toHaveLength(2)
})

test('what was stopped or thrown away stays so', async () => {
  const { visit, send, wait, photos } = await executive()
  const { state, leave } = await visit()
  await send(state, 'a')
  state.stop()
  // Time for the server to finish the job; its rows must not show up after the stop.
  await wait(20)
  expect([state.phase, state.result, state.bills.length]).toEqual(['upload', undefined, 1])
  leave()

  const again = await visit(1)
  await again.state.resume(again.state.drafts[0]!)
  // `stop` has cleared the job's id, so the bill comes back with its page and without a reading.
  // The photo stays on the disk until `discard`.
  expect([again.state.phase, again.state.jobId, again.state.bills.length]).toEqual(['upload', undefined, 1])
  expect(await photos()).toEqual(['purchase/a.jpg'])
  await again.state.discard()
  again.leave()
  expect(await photos()).toEqual([])
  await visit(0)
})

test('pages that have reached nobody go out again by one tap, and a stop ends their upload', async () => {
  const { visit, page, comesTo, order, jobs } = await executive()
  const { state, app } = await visit()
  await state.addPages('bill', [await page('a')])
  await order('fail', { path: JOBS, times: 3, cut: true })
  void state.read()
  await comesTo(state, 'error')
  // Watched from here on, so that the cut requests before don't count and the one call seen is the
  // upload of the retry.
  const sending = vi.spyOn(app.platform, 'fetch')
  await order('delay', { path: JOBS, ms: 5000 })
  // Emptied so that a length of 1 can only mean the job that the retry creates.
  jobs.all.length = 0
  void state.retry()
  // The server has them, and only its answer is late: it would else read them in the place of the next ones.
  await vi.waitFor(() => expect(jobs.all).toHaveLength(1))
  state.stop()
  expect(sending.mock.calls.map(([{ signal }]) => signal.aborted)).toEqual([true])
  expect(state.phase).toBe('upload')

  // What the server has read in vain can be changed first.
  await order('jobs', { path: JOBS, end: 'failed', seconds: 1 })
  jobs.all.length = 0
  void state.read()
  await comesTo(state, 'error')
  await state.retry()
  expect(state.phase).toBe('upload')
})

test('what was decided about the rows outlives the app, and an unconfirmed booking opens by itself', async () => {
  const { visit, send, wait, comesTo } = await executive()
  const first = await visit()
  await send(first.state, 'a', 'b')
  await comesTo(first.state, 'review')
  const row = first.state.result!.items[3]!
  // The row is changed directly, which asks for no save; `changeReview` below does, and the draft
  // then takes the decisions about all rows along.
  runInAction(() => {
    row.userSkipped = true
  })
  first.state.changeReview({ billNumber: 'B-7', more: { added_items: [1] } })
  // The page goes before the pause is over.
  first.leave()

  const second = await visit(1)
  await second.state.resume(second.state.drafts[0]!)
  expect(second.state.result!.items[3]!.userSkipped).toBe(true)
  expect(second.state.review).toMatchObject({ billNumber: 'B-7', more: { added_items: [1] } })
  const { id: shopId, name: shopName } = second.state.shop!
  // This change is saved after a pause, so the first `leavePurchase` finds it not yet kept and
  // doesn't close. After `saveNow` the second one does.
  second.state.changeReview({ unverifiedApply: { shopId, shopName, date: '2026-01-04' } })

  // Nobody leaves before it is kept.
  const close = vi.fn()
  await leavePurchase(second.app, second.state, close)
  expect(close).not.toHaveBeenCalled()
  await second.state.saveNow()
  await leavePurchase(second.app, second.state, close)
  expect(close).toHaveBeenCalledOnce()
  second.leave()

  await wait(30 * 3600)
  // The draft isn't offered in the list, because `#findDrafts` resumes an unconfirmed booking
  // itself. `drafts` is empty from the start, so the wait below is for that resume.
  const third = await visit(0)
  await vi.waitFor(() => expect(third.state.review.unverifiedApply?.shopId).toBe(shopId))
  expect([third.state.phase, third.state.isKept]).toEqual(['review', true])
  await third.state.markSubmitted()
  third.leave()
  await visit(0)
})

test('nothing of one person’s bill reaches the next one', async () => {
  const phone = await executive()
  const { app, visit, send, wait } = phone
  // Uses the phone's own window, since it is this window's session that ends below while the job
  // is running.
  const { state } = await visit(0, app)
  await send(state, 'a')
  await app.session.clearSession()
  await signIn(phone, '9000000003')
  await wait(20)
  expect(state.result).toBeUndefined()
  await visit(0)
  await app.session.clearSession()
  await signIn(phone, EXECUTIVE)
  // The executive's bill was kept under the first user all along: the other one was offered
  // nothing, and here it is back.
  await visit(1)
})
