/*
 * Follows smart sales from their photos through reading, editing and storing to their end, on a
 * test phone whose clock and server answers the tests control. Most cases open a work through
 * SaleWorks, read its photos and then look at the stored drafts, often from a restarted app that
 * shares nothing with the first but what was kept. Others check when findUnreviewed offers a
 * reading that reached no sale, and how drafts are keyed, converted from an older form, found by
 * size and expired.
 */
import { expect, test, vi } from 'vitest'
import { demoId } from '#backend/demo.ts'
import type { App } from '#core/App.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { AI_ENTRY_JOB } from './enteredReadings.ts'
import { findUnreviewed } from './findUnreviewed.ts'
import type { SalePhoto, SalePlace } from './SaleWork.ts'
import { SaleWorks } from './SaleWorks.ts'
import { draftKey, draftSize, readSmartSaleDraft, type SmartSaleDraft, storedForm } from './SmartSaleDraft.ts'
import { SmartSaleDraftService } from './SmartSaleDraftService.ts'
import { readSmartSaleResult } from './SmartSaleResult.ts'
import { SmartSaleService } from './SmartSaleService.ts'

const PROCESS = '/api/sales/smart-sale/process'
const shopOf = (name: string) => ({ id: demoId(`Balaji Wines ${name}`), name: `Balaji Wines ${name}` })

/**
 * Signs in on a new test phone and gives helpers bound to one shop, day and category, so a test
 * names only what differs. `open` takes the app because several tests open the same sale from a
 * second one.
 */
async function manager() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const day = businessToday(phone.clock.now()) as BookingDay
  const place: SalePlace = { shop: shopOf('Main Road'), day, category: 'non_beer' }
  const photo = async (name: string): Promise<SalePhoto> => {
    const file = new Blob([name])
    await phone.platform.files.write(name, file)
    // A name with "dark" in it stands for a photo that the user keeps in spite of its quality.
    return { path: name, file, isKeptAnyway: name.includes('dark') }
  }
  const open = (app: App, other: Partial<SalePlace> = {}, size?: string) =>
    app.get(SaleWorks).open({ ...place, ...other }, size)
  const drafts = (app = phone.app) => app.get(SmartSaleDraftService).getUserSmartSaleDrafts()
  return { ...phone, restart: phone.open, open, photo, place, drafts }
}

test('a reading goes to the sale that has asked for it, and is there again after a restart', async () => {
  const { app, open, photo, place, order, clock, restart, drafts } = await manager()
  const work = await open(app)
  work.setPhotos([await photo('page 1'), await photo('dark page')])
  work.change({ cash: 500, notes: 'two shifts', quantities: { 0: 7 }, snapshot: { idempotency_key: 'first' } })
  // The answer takes 5 seconds, which leaves time to open another sale while the reading is under
  // way; the clock later moves 6 seconds to let it in.
  await order('delay', { path: PROCESS, ms: 5000 })
  const process = vi.spyOn(app.get(SmartSaleService), 'processSmartSale')
  const reading = work.read()
  // Indices count from 0, so the second photo, the dark one, is 1.
  expect(process.mock.lastCall?.[1]).toEqual({ quality_override_indices: '1' })
  const other = await open(app, { shop: shopOf('Station Road') })
  await clock.move(6000)
  expect(await reading).toBe(true)
  expect(other).toMatchObject({ result: undefined, photos: [], review: { cash: 0 } })
  expect(await open(app)).toBe(work)
  // Cash and notes belong to the sale and outlive a reading. Quantities go by a row's place, so
  // the 7 typed for row 0 would fall on whatever row the new reading puts there.
  expect(work.review).toMatchObject({ cash: 500, notes: 'two shifts', quantities: {} })
  const { idempotency_key: key } = work.review.snapshot!
  // New rows need a new key: under the old one the server could answer for the rows sent first.
  expect(key).not.toBe('first')

  const again = restart()
  const found = await open(again)
  // Nothing here has called save, yet the restarted app must find the rows, the edits and the very
  // key that the reading brought.
  expect(found).toMatchObject({
    hasRows: true,
    review: { cash: 500, snapshot: { idempotency_key: key } },
    photos: [{}, { isKeptAnyway: true }],
  })
  expect(found.result).toEqual(work.result)
  // Guessed rows must come back as well: edits go by the place in the whole result, so one row
  // less would shift those after it.
  expect(found.result!.extractedItems.some(({ source }) => source === 'setup_rescue')).toBe(true)
  await found.end()
  expect(await drafts(again)).toEqual([])
  expect((await open(again, { ...place })).photos).toEqual([])
})

test('rows count only for the photos and the size from which they were read', async () => {
  const { app, open, photo } = await manager()
  const works = app.get(SaleWorks)
  const work = await open(app, {}, '750ML')
  const [first, second] = [await photo('page 1'), await photo('page 2')]
  work.setPhotos([first])
  await work.read()
  expect(work.hasRows).toBe(true)
  work.setPhotos([first, second])
  // One more photo makes the rows incomplete, so they stop counting although the result came from
  // a page that is still there.
  expect(work.hasRows).toBe(false)
  work.setPhotos([first])
  // The next page may be photographed before anybody says of which size it is.
  work.setPhotos([first, second])
  // Only the page that has given no rows goes along to the new size; the first stays behind with
  // the rows that were read from it.
  const small = await works.resize(work, '180ML')
  expect(small).toMatchObject({ size: '180ML', photos: [second], result: undefined })
  await small.read()
  await small.end()
  // Ending the small sale leaves the large one alone: going back gives the same object, with its
  // one photo and its rows.
  expect(await works.resize(small, '750ML')).toBe(work)
  expect([work.hasRows, work.photos]).toEqual([true, [first]])
  work.clearPhotos()
  expect(work.result).toBeUndefined()
})

test('photos that were read under a wrong size needn’t be taken again', async () => {
  const { app, open, photo } = await manager()
  const work = await open(app, {}, '180ML')
  const photos = [await photo('page')]
  work.setPhotos(photos)
  // The result is put in by hand so that its row says 750 ML while the sale was opened for 180ML.
  work.take(readSmartSaleResult(new JsonFields({ extracted_items: [{ size: '750 ML', quantity: 1 }] })))
  // Unlike in the test before, a photo that was already read moves too, as its row is of the size
  // now chosen. Its rows don't count there until it is read again.
  expect(await app.get(SaleWorks).resize(work, '750ML')).toMatchObject({ photos, hasRows: false })
})

test('each category and size has its own draft, which moves with the size and goes with the sale', async () => {
  const { app, open, photo, drafts } = await manager()
  const works = app.get(SaleWorks)
  const [spirits, beer] = [await open(app), await open(app, { category: 'beer' })]
  for (const work of [spirits, beer]) {
    work.setPhotos([await photo(work.category)])
    await work.read()
    await work.save()
  }
  expect((await drafts()).map(({ category }) => category).sort()).toEqual(['beer', 'non_beer'])
  await works.resize(spirits, '750 ML')
  await spirits.save()
  // Still two: the size changes the key, so the draft stored without one has to go, or the same
  // sale would be listed twice.
  expect(await drafts()).toHaveLength(2)
  await spirits.end()
  expect((await drafts()).map(({ category }) => category)).toEqual(['beer'])
})

test('a sale that ends leaves the next one of its day, which another window has begun since', async () => {
  const { app, open, photo, restart, drafts } = await manager()
  const work = await open(app)
  work.setPhotos([await photo('page 1')])
  await work.read()
  await work.save()
  const other = restart()
  // The second app ends the sale while the first still holds it in memory with its old photo.
  await (await open(other)).end()
  const next = await open(other)
  next.setPhotos([await photo('page 2')])
  await next.read()
  await next.save()
  // Both sales have the same user, shop, day, category and size, hence the same draft key.
  // Deleting by key alone would take page 2 with it, so the end of the old sale must spare a draft
  // that isn't its own.
  await work.end()
  expect(await drafts(other)).toMatchObject([{ photoPaths: ['page 2'] }])
  expect((await open(restart())).photos).toHaveLength(1)
  // Who sees it in the first window may throw it away there.
  await app.get(SaleWorks).discard((await drafts())[0]!)
  expect(await drafts()).toEqual([])
})

test('a sale of which nobody knows whether it is booked gets no new rows, and stays', async () => {
  const { app, open, photo, clock, restart } = await manager()
  const work = await open(app)
  work.setPhotos([await photo('page 1')])
  await work.read()
  const { result } = work
  // A payload in the snapshot says that the sale was sent and no answer has settled it. New rows
  // could then differ from what the server may have booked.
  work.change({ snapshot: { sent_payload: '{}' } })
  await work.save()
  await work.read()
  expect(work.result).toBe(result)
  // 26 hours is beyond the 25 after which a draft otherwise ends, so it is the sent payload that
  // keeps this one.
  await clock.move(26 * 3_600_000)
  const later = restart()
  await later.get(SmartSaleDraftService).cleanupExpiredDrafts()
  expect(await later.get(SmartSaleDraftService).getUserSmartSaleDrafts()).toHaveLength(1)
})

test('another person finds nothing of it', async () => {
  const phone = await manager()
  const work = await phone.open(phone.app)
  work.setPhotos([await phone.photo('page 1')])
  await work.read()
  await phone.app.session.clearSession()
  await signIn(phone, '9000000002')
  expect(await phone.drafts()).toEqual([])
  // The shop, day and category are the same, but draft keys begin with the user's id, and the work
  // held in memory mustn't be handed on either.
  expect(await phone.open(phone.app)).toMatchObject({ photos: [], result: undefined })
})

const lost = async () => {
  const phone = await manager()
  const { shop, day, category } = phone.place
  // The connection is cut, so the phone gets no rows, while the server still lists the reading as
  // a job. Calling the service directly also means that no work on the phone knows of it.
  await phone.order('fail', { path: PROCESS, cut: true })
  const photos = [new Blob(['page'])]
  const pages = { category, date: day, photos, shopId: shop.id, shopName: shop.name, size: '750ML' }
  await phone.app.get(SmartSaleService).processSmartSale(pages)
  await phone.clock.move(60_000)
  return phone
}

test('a reading that nobody has looked at is offered for two hours', async () => {
  const { app, clock, place } = await lost()
  const found = await findUnreviewed(app)
  expect(found).toMatchObject({ shopId: place.shop.id, day: place.day, category: 'non_beer', size: '750ML' })
  // With the minute that `lost` has already let pass, the reading is now older than two hours.
  await clock.move(7_200_000)
  expect(await findUnreviewed(app)).toBeUndefined()
})

// Each case starts from a reading that would be offered and adds one reason for silence. Doubt is
// such a reason too: when the daily sales can't be read, an offer might lead to the same sale
// being booked twice.
test.each([
  ['the sale is booked', ({ order, place }) => order('sheet', { shop_id: place.shop.id, date: place.day })],
  ['nobody knows that', ({ order }) => order('fail', { path: '/api/sales/daily-sales', times: 9, status: 403 })],
  [
    'the AI entry has it',
    async ({ app }) => {
      const { data } = await app.get(SmartSaleService).listSmartSaleJobs()
      // The job's id is kept under the AI entry's own key, which marks the reading as taken there.
      await new RememberedJob(app, AI_ENTRY_JOB).keep(JSON.stringify({ jobId: data![0]!.id }))
    },
  ],
  [
    'its rows are here',
    async ({ app, open, photo }) => {
      // The size has to be that of the lost reading, 750ML, for these rows to stand for it.
      const work = await open(app, {}, '750ML')
      work.setPhotos([await photo('page')])
      await work.read()
    },
  ],
] as [string, (phone: Awaited<ReturnType<typeof lost>>) => Promise<unknown>][])(
  'no reading is offered when %s',
  async (_, happens) => {
    const phone = await lost()
    await happens(phone)
    expect(await findUnreviewed(phone.app)).toBeUndefined()
  },
)

test.each([
  ['thrown away', async ({ app, drafts }) => app.get(SaleWorks).discard((await drafts())[0]!)],
  [
    'thrown away after a restart',
    async ({ restart, drafts }) =>
      restart()
        .get(SaleWorks)
        .discard((await drafts())[0]!),
  ],
  ['cleared with its photos', async ({ open, app }) => (await open(app)).clearPhotos()],
  [
    'read once more, and thrown away then',
    async ({ open, app, photo }) => {
      const work = await open(app)
      work.setPhotos([await photo('page 2')])
      // This makes a second reading for the same sale. Ending it has to settle the first one too,
      // or that would be offered in its place.
      await work.read()
      await work.end()
    },
  ],
] as [string, (phone: Awaited<ReturnType<typeof manager>>) => Promise<unknown>][])(
  'a reading isn’t offered again once it was %s',
  async (_, happens) => {
    const phone = await manager()
    const work = await phone.open(phone.app)
    work.setPhotos([await phone.photo('page 1')])
    await work.read()
    await work.save()
    // The same minute as in `lost`, where the reading is offered afterwards, so its age can't be
    // why nothing is found here.
    await phone.clock.move(60_000)
    await happens(phone)
    await work.flush()
    // Asked from a restarted app, so that it isn't only the first one's memory that holds the
    // reading back.
    expect(await findUnreviewed(phone.restart())).toBeUndefined()
  },
)

/**
 * The moment is fixed so that two readings of one draft can be compared whole; months count from
 * 0, so 2 is March.
 */
const read = (json: object) => readSmartSaleDraft(new JsonFields(json), new Date(Date.UTC(2025, 2, 5, 6)))

test('a draft of an older form opens, and a new one reads back', () => {
  const old = {
    key: 'u1:s9:2025-03-05:750',
    sale_date: '2025-03-05T18:20:00.000',
    size: '750ML',
    result_json: { extracted_items: [{ opening_stock: 10, receipt: 2, total_stock: 99 }] },
    edited_quantities: { 3: 4, x: 'y' },
    image_paths: ['a.jpg'],
    screen_state_snapshot: 'none',
  }
  const draft = read(old)
  // The old key names no category, which makes it non_beer; the time is cut from the sale's date;
  // and the quantity under "x" is dropped, as that is no row's place.
  expect(draft).toMatchObject({ day: '2025-03-05', category: 'non_beer', review: { quantities: { 3: 4 } } })
  // Text where an object belongs counts as no snapshot and doesn't spoil the rest of the draft.
  expect(draft.review.snapshot).toBeUndefined()
  expect(read(storedForm(draft))).toEqual(draft)
})

test('keys tell sizes apart, however they are written', () => {
  // Sizes come down to millilitres as bare digits: a half bottle is 375 and a litre 1000. Blank
  // and undefined both give the empty size, so they share one key.
  expect(['750 ML', '180ml', 'Half Bottle', '1 Ltr', '  ', undefined].map(draftSize)).toEqual([
    '750',
    '180',
    '375',
    '1000',
    '',
    '',
  ])
  const sale = { shopId: 's9', day: '2025-03-05' as BookingDay, category: 'beer' } as const
  expect(draftKey('u1', { ...sale, size: '650 ML' })).toBe('u1:s9:2025-03-05:beer:650')
})

test('the draft of a selection is found by its size, and ends after 25 whole hours', async () => {
  const { app, clock, place } = await manager()
  const drafts = app.get(SmartSaleDraftService)
  const userId = app.session.getUserId()!
  const selection = { shopId: place.shop.id, day: place.day, category: place.category }
  // The notes serve as a label that tells which draft was found.
  const save = (size: string | undefined, notes: string) => {
    const key = draftKey(userId, { ...selection, size })
    const draft: SmartSaleDraft = { ...read({ key, notes, size }), ...selection, userId, savedAt: clock.now() }
    return drafts.saveDraft(draft)
  }
  const find = async (size?: string) => (await drafts.findDraftForSelection({ ...selection, size }))?.review.notes
  await save('180ML', 'small')
  await clock.move(1000)
  await save('750ML', 'large')
  // Without a size the draft saved last wins, here by one second. A size matches however it is
  // written, and one that has no draft finds nothing.
  expect([await find(), await find('180 ml'), await find('90ML')]).toEqual(['large', 'small', undefined])
  await save(undefined, 'all')
  // A draft without a size covers them all, so now even 90ML finds one.
  expect([await find(), await find('90ML')]).toEqual(['all', 'all'])
  await clock.move(25 * 3_600_000 - 60_000)
  expect(await find()).toBe('all')
  // A minute before its end the draft still opens for its own selection, but is no longer brought
  // up unasked.
  expect(await drafts.latestUnsavedDraft()).toBeUndefined()
  // This makes exactly 25 hours since the last save, and the limit itself already counts as
  // expired.
  await clock.move(60_000)
  expect(await find()).toBeUndefined()
})
