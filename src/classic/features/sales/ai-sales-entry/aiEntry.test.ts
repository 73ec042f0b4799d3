/*
 * Takes AiEntryState through whole visits on a test phone and checks what becomes of a reading:
 * handed over, kept, offered again, booked, thrown away or cancelled. The summary screen is a
 * mock, so its calls show when a reading was offered and its resolved value plays the user's
 * choice there. A test visits, sends photos and then moves the clock, because jobs get on only as
 * that time passes. A visit opens the app anew unless it is given one, so what it finds of an
 * earlier visit must have been kept outside the entry.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Jobs } from '#backend/jobs/Jobs.ts'
import type { summariseReading } from '#classic/features/sales/sales-summary/screens.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { saleBody, totalOfItems } from '#data/sales/sale-entry/SaleRequest.ts'
import { createSale } from '#data/sales/sale-entry/saleEntryCalls.ts'
import { AI_ENTRY_JOB, enteredReadings } from '#data/sales/smart-sale/enteredReadings.ts'
import { findUnreviewed } from '#data/sales/smart-sale/findUnreviewed.ts'
import { snacks } from '#kit/stack/snack.ts'
import { type AiEntryInput, AiEntryState } from './AiEntryState.ts'

const JOBS = '/api/sales/smart-sale/jobs'
/**
 * The category is free text here. It reaches the summary as 'non_beer', while the size goes
 * through unchanged.
 */
const whisky: AiEntryInput = { category: 'Whisky', size: '750ML', date: '2026-01-04' as BookingDay }
const beer: AiEntryInput = { category: 'Beer', date: '2026-01-05' as BookingDay }

/**
 * vi.mock is lifted above the imports, so its factory needs a mock that exists by then. An
 * ordinary const would not be initialised yet.
 */
const summary = vi.hoisted(() => vi.fn<typeof summariseReading>())
vi.mock('#classic/features/sales/sales-summary/screens.ts', async (original) => ({
  ...(await original<object>()),
  summariseReading: summary,
}))
// By default the summary is left without booking. The void matters: the chain returns the mock,
// which is a function, and vitest would call a function returned from beforeEach as a cleanup.
beforeEach(() => void summary.mockReset().mockResolvedValue(undefined))

async function signedIn() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { clock, world, platform } = phone
  /** A visit to the screen, also after a restart. */
  const visit = async (input = whisky, app = phone.open()) => {
    await app.get(ShopSelectionProvider).loadShops()
    const onSubmitted = vi.fn()
    const entry = new AiEntryState(app, input, onSubmitted)
    const leave = entry.start()
    return { app, entry, leave, onSubmitted, shops: app.get(ShopSelectionProvider) }
  }
  /** With two photos that this phone can't make smaller. */
  const send = async ({ entry }: { entry: AiEntryState }, pages = 'ab') => {
    // One file for each letter: 'ab' gives two photos, 'abcdefgh' eight.
    const photos = [...pages].map((page) => new File([page], 'page.jpg'))
    platform.camera.chooseFiles = async () => photos
    // Photos stay in the entry after a reading or a stop, so a second send would otherwise add to
    // the first one's.
    while (entry.photos.length) entry.remove(0)
    await entry.add('gallery')
    // Not awaited, so that the test can move the clock or stop the job while it runs. The status
    // tells when it has got that far.
    void entry.process()
    await vi.waitFor(() => expect(entry.status).toMatch(/Queued|Uploading/))
  }
  // Seconds in, milliseconds to the clock: wait(5) moves it by 5000.
  return { ...phone, visit, send, jobs: world.get(Jobs), wait: (seconds: number) => clock.move(seconds * 1000) }
}

test('what was asked for one shop is handed over under it, and offered until it is booked', async () => {
  const { visit, send, wait, jobs } = await signedIn()
  const first = await visit()
  const [shop, other] = first.shops.shops
  first.shops.selectShop(shop!)
  await send(first)
  // The shop is changed while the job is running. The sale expected below still names the first
  // shop.
  first.shops.selectShop(other!)
  const sale = { shopId: shop!.id, shopName: shop!.name, day: '2026-01-04', category: 'non_beer', size: '750ML' }
  // Each try moves the clock five seconds further, so the test needn't know how many of them the
  // job takes.
  await vi.waitFor(async () => {
    await wait(5)
    expect(summary).toHaveBeenCalledWith({ ...sale, result: expect.anything(), jobId: jobs.all[0]!.id })
  })
  // Leaving the summary without booking brings back the upload step with both photos still there.
  expect([first.entry.phase, first.entry.photos.length]).toEqual(['upload', 2])
  first.leave()

  // He looks at another sale. Its screen stays when the first one is booked from there.
  summary.mockResolvedValue('submitted')
  const second = await visit(beer)
  // The beer visit sends nothing. This second call is the whisky reading from before, now answered
  // with 'submitted'.
  await vi.waitFor(() => expect(summary).toHaveBeenCalledTimes(2))
  expect(summary.mock.lastCall![0]).toMatchObject({ ...sale, jobId: jobs.all[0]!.id })
  expect(snacks.shown?.text).toBe('Your AI extraction is ready.')
  expect(second.onSubmitted).not.toHaveBeenCalled()

  // Back at the whisky sale, ten more seconds bring no third call, since booking has removed the
  // reading.
  await visit()
  await wait(10)
  expect(summary).toHaveBeenCalledTimes(2)
})

test('a reading that isn’t booked is offered again after another one was', async () => {
  const { visit, send, wait, jobs } = await signedIn()
  const first = await visit()
  await send(first)
  await vi.waitFor(async () => {
    await wait(5)
    expect(first.entry.phase).toBe('upload')
    expect(summary).toHaveBeenCalledTimes(1)
  })
  summary.mockResolvedValue('submitted')
  // Made without start(), on the app of the first visit, so that its one call to the summary comes
  // from its own photo.
  const second = { entry: new AiEntryState(first.app, beer, () => {}) }
  await send(second, 'c')
  await vi.waitFor(async () => {
    await wait(5)
    expect(summary).toHaveBeenCalledTimes(2)
  })
  // Versions before have kept a single one.
  const [kept] = await enteredReadings(first.app)
  // Writes the kept reading back as a bare object instead of a list. The visit that follows must
  // still find it.
  await new RememberedJob(first.app, AI_ENTRY_JOB).keep(JSON.stringify(kept))
  await visit()
  await vi.waitFor(() => expect(summary).toHaveBeenCalledTimes(3))
  // The calls by job: the first reading, the second one that was booked, then the first again.
  expect(summary.mock.calls.map(([{ jobId }]) => jobId)).toEqual([0, 1, 0].map((at) => jobs.all[at]!.id))
})

// The parameter is the answer to whether the booked sale is the same one. Yes drops the reading:
// one call in all and none kept. No keeps it: one call from sending and one from each of the two
// visits make three, with one kept.
test.each([true, false])(
  'a reading that was left behind, and is in the books, is asked about once: %s',
  async (isSame) => {
    const { visit, send, wait } = await signedIn()
    const first = await visit()
    await send(first)
    await vi.waitFor(async () => {
      await wait(5)
      expect(summary).toHaveBeenCalledTimes(1)
    })
    first.leave()
    const { shopId, day, result } = summary.mock.lastCall![0]
    // Items without a product can't be booked and are left out. The others get their total from
    // quantity times rate.
    const items = result.extractedItems.flatMap(({ productId, quantity, rate: unitPrice }) =>
      productId ? [{ productId, quantity, unitPrice, totalAmount: quantity * unitPrice }] : [],
    )
    // All of it is paid in cash, so that the payments add up to the items.
    const paid = { cash: totalOfItems(items), card: 0, upi: 0, credit: 0 }
    // Booked one day after the day of the reading, 5 January instead of the 4th. The question has
    // to come all the same.
    const sheet = { shopId, day: addDays(day, 1) as BookingDay, items, paid, expenses: [], notes: '', imageUrls: [] }
    await createSale(first.app.get(ApiClient), saleBody(sheet), newEntryId())
    // The first visit asks once, the second not at all, whichever answer was given.
    for (const times of [1, 0]) {
      const app = first.app
      const asked = answerWritten(app, isSame)
      const { leave } = await visit(beer, app)
      await vi.waitFor(async () => expect(asked).toHaveLength(times))
      await wait(5)
      leave()
    }
    expect([summary.mock.calls.length, (await enteredReadings(first.app)).length]).toEqual(isSame ? [1, 0] : [3, 1])
  },
)

test('a reading that was thrown away is offered nowhere again', async () => {
  const { visit, send, wait, jobs, app } = await signedIn()
  const { entry, leave, shops } = await visit()
  shops.selectShop(shops.shops[0]!)
  await send({ entry })
  await vi.waitFor(async () => {
    await wait(5)
    expect(entry.ready[0]?.jobId).toBe(jobs.all[0]!.id)
  })
  // Opening the reading from the list is the second call to the summary. The first came by itself
  // when the job was done.
  entry.check(entry.ready[0]!)
  await vi.waitFor(() => expect(summary).toHaveBeenCalledTimes(2))
  await vi.waitFor(() => expect(entry.phase).toBe('upload'))
  // Nothing is reported as unreviewed even before the discard, while this entry is still open. The
  // last line checks the same after it has been left.
  expect(await findUnreviewed(app)).toBeUndefined()
  entry.discard()
  leave()
  await visit(beer)
  await wait(10)
  expect([summary.mock.calls.length, await findUnreviewed(app)]).toEqual([2, undefined])
})

test('a job is found again after a restart without a network, and after the wait has run out', async () => {
  const { visit, send, wait, order } = await signedIn()
  // A job now takes 500 seconds, longer than the entry is willing to wait.
  await order('jobs', { path: JOBS, seconds: 500 })
  const first = await visit()
  await send(first)
  await vi.waitFor(() => expect(first.entry.status).toMatch('Queued —'))
  first.leave()

  // The next three calls for jobs are cut off. The new visit has to get over them and show the job
  // as processing.
  await order('fail', { path: JOBS, times: 3, cut: true })
  const { entry, leave } = await visit()
  await vi.waitFor(() => expect([entry.phase, entry.progress]).toEqual(['processing', 0.5]))
  await wait(370)
  expect([entry.phase, entry.error]).toEqual(['error', 'Extraction taking longer than expected.'])
  leave()

  await visit()
  // With the 370 seconds from before this makes 520, past the 500 that the job needs, so the
  // result is there for the third visit.
  await wait(150)
  await vi.waitFor(() => expect(summary).toHaveBeenCalled())
  expect(summary.mock.lastCall![0].result.extractedItems.length).toBeGreaterThan(5)
})

test('who stops it has it cancelled, also when its pages are still on their way', async () => {
  const { visit, send, wait, order, jobs } = await signedIn()
  const { entry, leave } = await visit()
  await send({ entry })
  await wait(1)
  entry.stop()
  await vi.waitFor(() => expect(jobs.all.map(({ isCanceled }) => isCanceled)).toEqual([true]))

  // The answer with the new job is held back for three seconds, so the stop comes before it. The
  // job must be cancelled once it is known.
  await order('delay', { path: JOBS, method: 'POST', ms: 3000 })
  await send({ entry }, 'cd')
  entry.stop()
  await wait(5)
  await vi.waitFor(() => expect(jobs.all.every(({ isCanceled }) => isCanceled)).toBe(true))
  // A stop is no failure: the photos stay and no error is shown.
  expect([entry.phase, entry.photos.length, entry.error]).toEqual(['upload', 2, ''])
  leave()

  await visit()
  await wait(10)
  expect(summary).not.toHaveBeenCalled()
})

test('a stop ends an upload whose pages are still leaving the phone', async () => {
  const { visit, send, platform, jobs } = await signedIn()
  let signal: AbortSignal | undefined
  const { fetch } = platform
  // Holds back only the upload and lets other requests through. The promise never resolves and is
  // rejected by an abort alone, so nothing but the stop can end it.
  platform.fetch = (request, onSent) => {
    if (!request.url.endsWith(JOBS)) return fetch(request, onSent)
    onSent?.(1)
    signal = request.signal
    return new Promise((_, reject) => request.signal.addEventListener('abort', reject))
  }
  const { entry } = await visit()
  await send({ entry })
  await vi.waitFor(() => expect(signal).toBeDefined())
  entry.stop()
  // The request was never passed on, so the backend has no job that would need cancelling.
  expect([signal!.aborted, jobs.all.length, entry.phase]).toEqual([true, 0, 'upload'])
})

test.each([
  [{ end: 'failed' }, 'The pages could not be read.'],
  [{ forget: true }, 'Job not found — it may have been cleaned up'],
  [{ result: 'odd' }, 'Job finished but no result attached.'],
])('a job that ends by %j says why, and isn’t offered again', async (how, why) => {
  const { visit, send, wait, order, sent } = await signedIn()
  await order('jobs', { path: JOBS, ...how })
  const visited = await visit()
  await send(visited)
  // The pages may still be on their way when the clock first moves.
  await vi.waitFor(async () => {
    await wait(5)
    expect([visited.entry.phase, visited.entry.error]).toEqual(['error', why])
  })
  // Marks how many calls were made so far. Of those after it, none may ask for jobs, which shows
  // that the ended one was forgotten.
  const asked = sent.length
  await visit()
  expect(sent.slice(asked).filter((call) => call.includes(JOBS))).toEqual([])
})

test('five photos are kept, and nobody else finds them or their job', async () => {
  const phone = await signedIn()
  const first = await phone.visit()
  await phone.send(first, 'abcdefgh')
  // Eight were chosen, and those beyond five are dropped.
  expect(first.entry.photos).toHaveLength(5)
  await phone.app.session.clearSession()
  await signIn(phone, '9000000002')
  await phone.visit()
  await phone.wait(20)
  expect(summary).not.toHaveBeenCalled()
})
