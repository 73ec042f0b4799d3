/*
 * Drives the scan store through a test app whose clock, network and server answers the tests
 * control. `manager` signs in, picks a shop and hands out helpers that add pages, submit and wait.
 * Reading and sending go on in the background, so a test orders a failure or delay first, starts
 * the work, and then lets `passUntil` move the clock until the state it needs is there. The last
 * two tests need no app: they call the record and answer functions directly.
 */
import { expect, test } from 'vitest'
import { drawBankSlip } from '#backend/media/scenes.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { KeptFiles } from '#core/files/KeptFiles.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { stockSentBy } from '#data/stock/register/StockJaanch.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { scanFolder } from './StockScanFiles.ts'
import { StockScanStore } from './StockScanStore.ts'
import {
  NO_ANSWER,
  newSetup,
  type RejectedRowRef,
  readSetup,
  type StockScanSetup,
  setupJson,
  sheetOf,
} from './scanRecords.ts'
import { acceptedAs, submitRefusal } from './submitAnswer.ts'

const SETUP = '/api/inventory/stocks/smart-setup'
const [JOBS, SUBMIT] = [`${SETUP}/jobs`, `${SETUP}/submit`]
const [MANAGER, STRANGER] = ['9000000003', '9000000010']

async function manager() {
  // Made here and handed to the app, so that a test can switch the network off and on later
  // through the same object.
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  await signIn(phone, MANAGER)
  await phone.app.get(ShopSelectionProvider).loadShops()
  const shopId = phone.world.get(Shops).all[6]!.id
  const { app, clock, order, world } = phone
  // Asks the server for its state as JSON, so jobs and desk records appear with their wire names,
  // such as `desk_records`.
  const held = async () => (await world.fetch(new Request('http://localhost/standin/world'))).json()
  // Moves the clock second by second until the condition gives something truthy, and fails after
  // 500 moves instead of hanging. A count works too: `passUntil(posts)` ends at the first upload.
  const passUntil = async (isSo: () => unknown) => {
    for (let step = 0; !(await isSo()); step++) {
      expect(step, 'this never comes').toBeLessThan(500)
      await clock.move(1000)
      // A short real pause: moving the test clock alone doesn't give pending file and network work
      // its turn.
      await new Promise((done) => setTimeout(done, 2))
    }
  }
  // Counts on over all calls of `add`, so no two pages of a phone share a file. The tests rely on
  // it: the third page made is `pg_3.jpg`.
  let made = 0
  /** Pages that a camera has just written into the shop's folder. */
  const add = async (kind: string, count: number, store = app.get(StockScanStore)) => {
    const pages = Array.from({ length: count }, () => {
      const path = `${scanFolder(shopId)}/pg_${++made}.jpg`
      const about = { width: 1500, height: 2000, bytes: 9, source: 'camera', mime: 'image/jpeg' } as const
      return { ...about, path, orientation: undefined, binarised: false, upscaleSkipped: false }
    })
    for (const { path } of pages) await phone.platform.files.write(path, `page ${path}`)
    await store.addPages(shopId, kind, pages)
    return pages
  }
  // Looks the sheet up anew on every call. A sheet kept in a variable would not show later
  // changes, as the records are replaced and not altered.
  const sheet = (kind: string, store = app.get(StockScanStore)) => sheetOf(store.setupFor(shopId), kind)
  // Gives a condition for `passUntil`, not an answer: to ask at once, call it twice, as in
  // `isRead('beer')()`.
  const isRead = (kind: string) => () => sheet(kind).status === 'done'
  const submit = async (anyway = false) => {
    let isOver = false
    const sent: StockScanSetup[] = []
    // Not awaited here, since the store may be waiting for time that only `passUntil` lets pass.
    // `finally` ends the wait after a failure too. The callback is the sign of success: if it
    // never runs, the helper gives undefined.
    void app
      .get(StockScanStore)
      .submit(shopId, anyway, (setup) => sent.push(setup))
      .finally(() => {
        isOver = true
      })
    await passUntil(() => isOver)
    return sent[0]
  }
  // Compares the whole call, so the GET requests that ask after a job don't count as uploads.
  const posts = () => phone.sent.filter((call) => call === `POST ${JOBS}`).length
  return { ...phone, connectivity, shopId, held, passUntil, add, sheet, isRead, submit, posts, order }
}

test('a register is read sheet by sheet, and the desk files each once', async () => {
  const { app, add, sheet, passUntil, isRead, submit, order, held, shopId, platform } = await manager()
  const store = app.get(StockScanStore)
  await add('750', 2)
  await add('beer', 7)
  // Seven pages are offered and five stay, which is the most a sheet takes. Nothing can be
  // submitted while the sheets are still unread.
  expect([sheet('beer').pages.length, store.canSubmit(shopId)]).toEqual([5, false])
  await passUntil(() => isRead('beer')() && isRead('750')())
  expect(sheet('750').results.map(({ rows }) => rows > 5)).toEqual([true, true])
  expect(new Set(sheet('750').items.map(({ size }) => Number.parseInt(String(size), 10)))).toEqual(new Set([750]))
  expect(sheet('750').items[0]).toMatchObject({ submitted_by: 'app_scanner', category_name: 'English' })

  // Three pages of beer: two of their rows are doubtful.
  await store.deletePage(shopId, 'beer', 4)
  // Deleted from the back, so that no index shifts under the next call: of the pages 0 to 4, 0 and
  // 1 stay.
  await store.deletePage(shopId, 'beer', 3)
  await store.deletePage(shopId, 'beer', 2)
  await passUntil(isRead('beer'))
  // The first send is cut off, and a single `submit` still has to get through. The two records
  // expected below show that the repeat files nothing twice.
  await order('fail', { path: SUBMIT, cut: true, times: 1 })
  const sent = await submit()
  expect(sent).toMatchObject({ sentAll: true, submit: { status: 'sent', serverStatus: 'pending_approval' } })
  const { desk_records: records, stock_setups: setups } = await held()
  expect(records.map(({ category }: { category: string }) => category)).toEqual(['beer', 'non_beer'])
  expect([setups[shopId], platform.preferences.getString(stockSentBy(shopId))]).toEqual(['submitted', 'true'])
  // Once the desk has everything, neither the setup nor a photo may stay in the shop's folder.
  expect([store.unsentSetups, await platform.files.list(scanFolder(shopId))]).toEqual([[], []])
})

test('pages that change while they are on their way are read as they are at the end', async () => {
  const { app, add, sheet, passUntil, isRead, order, held, shopId, open, posts } = await manager()
  const store = app.get(StockScanStore)
  // The first upload is both slow and cut off, which leaves time to change the pages while it is
  // under way.
  await order('fail', { path: JOBS, method: 'POST', cut: true })
  await order('delay', { path: JOBS, method: 'POST', ms: 5000 })
  await add('180', 3)
  await passUntil(posts)
  // Pages 1, 2, 3 become 3, 1, 2 by the move; deleting index 1 then leaves 3 and 2.
  await store.movePage(shopId, '180', 2, 0)
  await store.deletePage(shopId, '180', 1)
  expect(sheet('180')).toMatchObject({ stale: true, pages: [{ file: 'pg_3.jpg' }, { file: 'pg_2.jpg' }] })
  await passUntil(isRead('180'))
  const { jobs } = await held()
  // The server did read the three old pages, but the sheet must end up with the second job, which
  // has the two current ones.
  expect(jobs.map(({ result }: { result: { page_row_counts: [] } }) => result.page_row_counts.length)).toEqual([3, 2])
  expect(sheet('180').jobId).toBe(jobs[1].id)

  // The app died between the change and the answer.
  const files = app.platform.files
  const path = `${scanFolder(shopId)}/setup.json`
  const json = JSON.parse(await (await files.read(path))!.text())
  // Writes the state a crash would leave: an upload under way, marked stale, with one page fewer
  // than the server was given.
  json.sheets['180'] = {
    ...json.sheets['180'],
    status: 'uploading',
    stale: true,
    pages: json.sheets['180'].pages.slice(1),
  }
  await files.write(path, JSON.stringify(json))
  const later = open().get(StockScanStore)
  // The second app starts from the stored file. It must not take over the old job but send the one
  // page left, which makes the third job.
  void later.drain(true)
  await passUntil(() => sheet('180', later).status === 'done')
  expect(sheet('180', later)).toMatchObject({ results: [{}], pages: [{ file: 'pg_2.jpg' }] })
  expect((await held()).jobs).toHaveLength(3)
})

test('without a network a sheet is tried four times, and goes by itself when it is back', async () => {
  const { app, connectivity, add, sheet, passUntil, isRead, clock, open, order, posts } = await manager()
  connectivity.kind = 'none'
  const start = clock.now().getTime()
  await add('90', 1)
  await passUntil(() => sheet('90').parked)
  // Four tries fit into less than three minutes; after that the sheet is parked and stops trying.
  expect([sheet('90').attempts, clock.now().getTime() - start < 180_000]).toEqual([4, true])
  const later = open().get(StockScanStore)
  await later.open()
  expect(sheet('90', later)).toMatchObject({ status: 'queued', parked: true, pages: [{}] })
  // More than a week passes and the sweep runs. It has to spare the photo of a waiting sheet, or
  // the sheet couldn't be read below.
  await clock.move(8 * 86_400_000)
  await app.get(KeptFiles).sweep()
  await order('fail', { path: JOBS, method: 'POST', cut: true })
  connectivity.become('wifi')
  await passUntil(isRead('90'))
  // One upload that was cut off and one that worked. The four tries without a network never left
  // the phone and don't count.
  expect(posts()).toBe(2)
  // One that waits for its next try holds up no other.
  await order('fail', { path: JOBS, method: 'POST', status: 503, times: 3 })
  await add('375', 1)
  // After three failures this sheet waits for its fourth try. The next one must be read within a
  // minute while this one is still queued.
  await passUntil(() => sheet('375').attempts === 3)
  const before = clock.now().getTime()
  await add('750', 1)
  await passUntil(isRead('750'))
  expect([clock.now().getTime() - before < 60_000, sheet('375').status]).toEqual([true, 'queued'])
})

// Each row holds a failure for the jobs path and the fields the sheet must then show. A 401 costs
// no attempt, a 502 while asking after the job keeps its id, and repeated 404s drop it.
test.each([
  [
    'is refused for good',
    { method: 'POST', status: 413, body: { error: 'Too large' } },
    { status: 'refused', error: 'Too large' },
  ],
  ['waits for another sign-in', { method: 'POST', status: 401, times: 9 }, { status: 'queued', attempts: 0 }],
  [
    'keeps its job when the server stumbles',
    { method: 'GET', status: 502 },
    { status: 'queued', attempts: 1, jobId: expect.anything() },
  ],
  [
    'is given up when the job is lost',
    { method: 'GET', status: 404, times: 6 },
    { status: 'failed', jobId: undefined },
  ],
])('a sheet %s', async (_, failure, expected) => {
  const { add, sheet, passUntil, order, posts } = await manager()
  await order('fail', { path: JOBS, ...failure })
  await add('beer', 1)
  // Needed before the wait for the status: a new sheet is already `queued`, so the rows that
  // expect this would pass before anything was sent.
  await passUntil(posts)
  await passUntil(() => sheet('beer').status === expected.status)
  expect(sheet('beer')).toMatchObject(expected)
})

test('nothing goes in another firm’s name, and he goes on when he is back', async () => {
  const phone = await manager()
  const { app, add, sheet, passUntil, isRead, connectivity, posts } = phone
  connectivity.kind = 'none'
  await add('beer', 1)
  // Two failures, not four, so that the sheet is still trying and not parked when the user
  // changes.
  await passUntil(() => sheet('beer').attempts === 2)
  await app.session.clearSession()
  connectivity.kind = 'wifi'
  await signIn(phone, STRANGER)
  void app.get(StockScanStore).drain(true)
  // Gives the other user's session more than three minutes in which an upload could go out; none
  // may.
  for (let second = 0; second < 200; second++) await phone.clock.move(1000)
  expect([posts(), sheet('beer').status]).toEqual([0, 'queued'])
  await app.session.clearSession()
  await signIn(phone, MANAGER)
  void app.get(StockScanStore).drain(true)
  await passUntil(isRead('beer'))
  expect(posts()).toBe(1)
})

test('rows that the desk refuses are checked by a photo or read again, or sent as they are', async () => {
  const { app, add, passUntil, isRead, submit, shopId, held, order, connectivity } = await manager()
  const store = app.get(StockScanStore)
  await add('180', 3)
  await passUntil(isRead('180'))
  // Undefined: the desk refused, so the callback never ran.
  expect(await submit()).toBeUndefined()
  const view = () => store.setupFor(shopId).submit
  expect(view()).toMatchObject({ status: 'unverified', unverifiedCount: 2, rejected: [{ page: 3 }, { page: 3 }] })
  expect(store.canSendAnyway(shopId)).toBe(true)
  const [first, second] = view().rejected as [RejectedRowRef, RejectedRowRef]
  const photo = new Blob([await drawBankSlip('1', 300).bytes()], { type: 'image/jpeg' })
  expect(await store.verifyRowByPhoto(shopId, first, photo)).toBeUndefined()
  // The first reread meets this failure and hands back the server's message; the second works and
  // gives undefined.
  await order('fail', { path: `${SETUP}/rows`, status: 500, body: { message: 'Busy' } })
  expect(await store.rereadRow(shopId, second)).toBe('Busy')
  expect(await store.rereadRow(shopId, second)).toBeUndefined()
  expect(view().rejected).toMatchObject([{ verified: true }, { reread: true }])
  // One row was checked by photo and the other read again, so an ordinary submit is enough.
  expect((await submit())?.sentAll).toBe(true)
  const [record] = (await held()).desk_records
  const rowOf = ({ page, rowNumber }: RejectedRowRef) =>
    record.rows.find((row: Record<string, unknown>) => row.page_number === page && row.row_number === rowNumber)
  expect(rowOf(first)).toMatchObject({ verified_via_image: true, verified_via_image_front: true })
  expect(rowOf(second).brand_name).not.toBe(second.brandName)

  await add('750', 3)
  await passUntil(isRead('750'))
  await submit()
  // It never leaves the phone, and isn't spent.
  connectivity.become('none')
  await submit(true)
  connectivity.become('wifi')
  // An ordinary send brings a fresh refusal, and the offer to send anyway must still stand.
  await submit()
  expect(store.canSendAnyway(shopId)).toBe(true)
  // Answers the forced send with the same error text as before. That counts as `sameAgain`, and
  // the offer is withdrawn.
  await order('fail', { path: SUBMIT, status: 422, body: { error: view().error, rejected_rows: [] } })
  await submit(true)
  expect([view().sameAgain, store.canSendAnyway(shopId)]).toEqual([true, false])
  // Changing the order of the pages has the sheet read anew, after which a refusal may be
  // overridden again.
  await store.movePage(shopId, '750', 0, 1)
  await passUntil(isRead('750'))
  await submit()
  expect((await submit(true))?.sentAll).toBe(true)
  expect((await held()).desk_records.at(-1).precheck_override).toBe(true)
})

test('while the register is being sent, its pages stay as they are', async () => {
  const { app, add, passUntil, isRead, sheet, submit, order, shopId, platform, open } = await manager()
  const store = app.get(StockScanStore)
  await add('beer', 1)
  await passUntil(isRead('beer'))
  await order('delay', { path: SUBMIT, ms: 4000 })
  await order('fail', { path: SUBMIT, status: 400, body: { error: 'Closed' } })
  let isOver = false
  // Calls the store itself and not the helper, which would return only when sending is over; this
  // test has to act in between.
  void store
    .submit(shopId, false, () => {})
    .finally(() => {
      isOver = true
    })
  await passUntil(() => store.setupFor(shopId).submit.status === 'sending')
  const [late] = await add('750', 1)
  await store.deletePage(shopId, 'beer', 0)
  await passUntil(() => isOver)
  // Both changes made during sending came to nothing: the beer page is still there and the new
  // page wasn't taken.
  expect([sheet('beer').pages.length, sheet('750').pages.length]).toEqual([1, 0])
  expect(store.setupFor(shopId).submit).toMatchObject({ status: 'error', error: 'Closed' })
  // He may look for it: it goes with the next sweep.
  expect(await platform.files.read(late!.path)).toBeDefined()

  // Another window knows nothing of it: its page begins the next register.
  const other = open().get(StockScanStore)
  await other.open()
  await order('delay', { path: SUBMIT, ms: 4000 })
  const sent = submit()
  await passUntil(() => store.setupFor(shopId).submit.status === 'sending')
  // Started while the first window is still sending, and awaited only afterwards. The page must
  // land in the next register, and its file must outlive the clearing of the old one.
  const adding = add('750', 1, other)
  expect((await sent)?.sentAll).toBe(true)
  const [next] = await adding
  expect([sheet('beer').pages.length, sheet('750', other).pages.length]).toEqual([0, 1])
  expect(await platform.files.read(next!.path)).toBeDefined()
})

test('a sheet that may have reached the desk stays as it is until the desk answers, and is there once', async () => {
  const { connectivity, add, passUntil, isRead, sheet, submit, order, held } = await manager()
  await add('beer', 1)
  await passUntil(isRead('beer'))
  connectivity.become('none')
  await submit()
  // It never left the phone.
  await add('beer', 1)
  connectivity.become('wifi')
  await passUntil(isRead('beer'))
  // Two cuts in a row use up what one `submit` tries, so it ends without knowing whether the desk
  // has the sheet.
  await order('fail', { path: SUBMIT, cut: true, times: 2 })
  expect(await submit()).toBeUndefined()
  await add('750', 1)
  await add('beer', 1)
  await passUntil(isRead('750'))
  // Beer has two pages, not three: the last one was turned away because the sheet is in doubt. The
  // 750 sheet was never sent and takes its page.
  expect([sheet('beer').pages.length, sheet('750').pages.length]).toEqual([2, 1])
  expect((await submit())?.sentAll).toBe(true)
  expect((await held()).desk_records).toMatchObject([{ category: 'beer' }, { category: 'non_beer' }])
})

test.each([
  ['never leaves the phone', undefined],
  ['comes too soon', { status: 429 }],
])('a sheet in doubt stays locked when the next try %s', async (_, failure) => {
  const { connectivity, add, passUntil, isRead, sheet, submit, order, held } = await manager()
  await add('beer', 1)
  await passUntil(isRead('beer'))
  // Puts the sheet in doubt. The next try certainly doesn't reach the desk's register, but that
  // says nothing about the earlier one, so the lock must stay.
  await order('fail', { path: SUBMIT, cut: true, times: 2 })
  await submit()
  if (failure) await order('fail', { path: SUBMIT, ...failure })
  else connectivity.become('none')
  await submit()
  connectivity.become('wifi')
  await add('beer', 1)
  expect(sheet('beer').pages).toHaveLength(1)
  expect((await held()).desk_records).toHaveLength(1)
})

test.each([
  ['for which the server has stopped waiting', { status: 408 }],
  ['whose answer can’t be read', { status: 200, body: 'Sign in to this Wi-Fi' }],
])('a sheet %s stays as it is: it may have arrived', async (_, failure) => {
  const { add, passUntil, isRead, sheet, submit, order } = await manager()
  await add('beer', 1)
  await passUntil(isRead('beer'))
  // Neither answer tells whether the rows were filed, so the page added below must be turned away.
  await order('fail', { path: SUBMIT, ...failure })
  await submit()
  await add('beer', 1)
  expect(sheet('beer').pages).toHaveLength(1)
})

test('a sheet that was sent anyway, and may still arrive, goes anyway once more: refused, it would be free to change', async () => {
  const { add, passUntil, isRead, submit, order, held, clock } = await manager()
  await add('180', 3)
  await passUntil(isRead('180'))
  await submit()
  // Holds the request back before the desk handles it, so the forced send ends with no record
  // there.
  await order('delay', { path: SUBMIT, before: true, ms: 400_000 })
  await submit(true)
  expect((await held()).desk_records).toHaveLength(0)
  // Submitted without the flag, yet it goes through, because the sheet remembers that it was sent
  // anyway.
  expect((await submit())?.sentAll).toBe(true)
  // Now the held request arrives as well, and there must still be one record.
  await clock.move(400_000)
  expect((await held()).desk_records).toHaveLength(1)
})

test('a register that the desk had when the app died makes room for the next one', async () => {
  const { add, passUntil, isRead, shopId, platform, open } = await manager()
  await add('beer', 1)
  await passUntil(isRead('beer'))
  const path = `${scanFolder(shopId)}/setup.json`
  const json = JSON.parse(await (await platform.files.read(path))!.text())
  // The state after a crash between the desk's yes and the clearing up: marked as sent, with its
  // page still in the folder.
  await platform.files.write(path, JSON.stringify({ ...json, sent_all: true }))
  await open().get(StockScanStore).open()
  await expect.poll(() => platform.files.list(scanFolder(shopId))).toEqual([])
  expect(platform.preferences.getString(stockSentBy(shopId))).toBe('true')
})

test('two windows that add pages lose none, and one of them sends each sheet', async () => {
  const { open, add, sheet, passUntil, isRead, posts } = await manager()
  const other = open().get(StockScanStore)
  await other.open()
  // Three additions at once from two stores on the same files; if one overwrote the other's setup,
  // fewer than four beer pages would be left.
  await Promise.all([add('beer', 2), add('beer', 2, other), add('180', 1, other)])
  expect(sheet('beer').pages).toHaveLength(4)
  await passUntil(() => isRead('beer')() && isRead('180')())
  expect(sheet('beer').results).toHaveLength(4)
  // The other window has to learn of the finished sheet from what is stored, without an upload of
  // its own.
  const sent = posts()
  await passUntil(() => sheet('180', other).status === 'done')
  expect(posts()).toBe(sent)
})

test('pages that another window adds quickly are all shown', async () => {
  const { open, add, sheet, connectivity } = await manager()
  connectivity.become('none')
  await add('beer', 1)
  await settle()
  const { platform } = open()
  let slow = Promise.resolve()
  const read = async (path: string) => {
    // Holds back only the second window's reading of this file, so that more pages arrive while a
    // refresh is still under way.
    if (path.endsWith('queue.json')) await slow
    return platform.files.read(path)
  }
  const other = new App({ ...platform, files: { ...platform.files, read } }).get(StockScanStore)
  await other.open()
  const { promise, resolve } = Promise.withResolvers<void>()
  // Set only after `open`, which would otherwise wait for it too.
  slow = promise
  for (const _ of 'ab') {
    await add('beer', 1)
    await settle()
  }
  resolve()
  await settle()
  expect(sheet('beer', other).pages).toHaveLength(3)
})

test('a black and white page is held on the phone unless the server allows it', async () => {
  const { app, add, sheet, passUntil, shopId, posts, platform } = await manager()
  const [page] = await add('375', 0).then(() => add('375', 1))
  await platform.files.write(`${scanFolder(shopId)}/grey.jpg`, 'grey')
  const grey = { ...page!, path: `${scanFolder(shopId)}/grey.jpg`, binarised: true }
  const store = app.get(StockScanStore)
  await store.replacePage(shopId, '375', 0, [grey])
  await passUntil(() => sheet('375').status === 'held')
  expect(await platform.files.read(page!.path)).toBeUndefined()
  // Counted only now, since the first page may already have been uploaded before it was replaced.
  // What matters is the single upload after the setting changes.
  const before = posts()
  app.get(AppConfig).apply({ settings: { 'image.allow_binarised': true } })
  await store.sendAgain(shopId, '375')
  await passUntil(() => sheet('375').status === 'done')
  expect(posts()).toBe(before + 1)
})

test('a stored scan comes back, and one with a wrong figure costs only itself', () => {
  const now = new Date(2026, 0, 5, 9, 30)
  const setup = newSetup('s/1', now)
  const json = JSON.parse(JSON.stringify(setupJson(setup)))
  // Going through JSON text drops the undefined fields, which is why `job_id`, `error` and the
  // like are missing here.
  expect(json.sheets.beer).toEqual({
    kind: 'beer',
    pages: [],
    status: 'none',
    attempts: 0,
    parked: false,
    stale: false,
    results: [],
    items: [],
    sent: false,
  })
  expect([json.created_at, scanFolder('s/1 b')]).toEqual(['2026-01-05T09:30:00.000', 'bv_stock_scan/s_1_b'])
  expect(readSetup(new JsonFields(json), new Date(0))).toEqual(setup)
  const read = (beer: object) => readSetup(new JsonFields({ ...json, sheets: { beer } }), now)!.sheets[0]!
  // A page without a file name is dropped, and so is the 7. The result 3 becomes an empty result
  // instead, so that later results keep their places.
  expect(read({ pages: [{ file: 'a.jpg' }, { w: 4 }, 7], results: [3], items: [{ a: 1 }, 2] })).toMatchObject({
    pages: [{ file: 'a.jpg', capturedAt: new Date(0), source: 'mlkit', width: 0 }],
    results: [{ rows: 0, mismatchSize: '' }],
    items: [{ a: 1 }],
  })
  expect(() => read({ attempts: 'two' })).toThrow()
  const sending = setupJson({ ...setup, submit: { ...NO_ANSWER, status: 'sending' } })
  expect(readSetup(new JsonFields(sending), now)?.submit.status).toBe('timeout')
})

const beer = newSetup('s1', new Date(0)).sheets[0]!

// Each row gives the HTTP status, the body, whether the desk took the sheet, and the status shown
// if not. Case and surrounding blanks don't matter in ` Applied `, while a 200 with another status
// is no yes. A 422 splits three ways: by its rows, by its code, or neither.
test.each([
  [200, { status: 'pending_approval' }, true, ''],
  [201, { status: ' Applied ' }, true, ''],
  [200, { status: 'processing' }, false, 'error'],
  [204, {}, false, 'error'],
  [422, { rejected_rows: [{ row_number: 3 }, {}, {}] }, false, 'unverified'],
  [422, { code: 'submit_refused' }, false, 'refused'],
  [422, {}, false, 'failed'],
  [401, {}, false, 'error'],
  [503, {}, false, 'noServer'],
  [0, {}, false, 'noServer'],
])('the desk answers %i %j', (status, body, isAccepted, view) => {
  const answer = { status, body, text: '', timedOut: false }
  expect(acceptedAs(answer) !== undefined).toBe(isAccepted)
  if (!isAccepted) expect(submitRefusal(beer, answer).status).toBe(view)
  // Empty rows count as well, so three entries give 3, and the code is filled in although the body
  // has none.
  if (view === 'unverified')
    expect(submitRefusal(beer, answer)).toMatchObject({ unverifiedCount: 3, code: 'unverified_rows' })
})
