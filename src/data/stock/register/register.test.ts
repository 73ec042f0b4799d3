import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { readSmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { canRetry, type DaudJob, joinJobs, needsTeam, readHaalat, writeHaalat } from './DaudHaalat.ts'
import { deskRow } from './deskRow.ts'
import { KeptPages } from './KeptPages.ts'
import { planPhotoJobs } from './planPhotoJobs.ts'
import { RegisterDaud } from './RegisterDaud.ts'
import { RegisterUpload, type RegisterWish } from './RegisterUpload.ts'

/**
 * Also the common start of both paths below, by which one test finds every call of this feature
 * among those sent.
 */
const SETUP = '/api/inventory/stocks/smart-setup'
const [JOBS, SUBMIT] = [`${SETUP}/jobs`, `${SETUP}/submit`]
const MANAGER = '9000000003'

/**
 * The content is made of name and place while the file name is the same for all, so asking again
 * gives the same pages: three of 'beer' are the earlier two and one new one.
 */
const pagesNamed = (name: string, count: number) =>
  Array.from({ length: count }, (_, at) => new File([`${name} ${at}`], 'image.jpg'))

/**
 * Signs a manager in on a fresh phone and returns it with helpers bound to one shop. A form may be
 * opened in another app, which is how the tests play a restart or a second window.
 */
async function manager() {
  const phone = testApp()
  await signIn(phone, MANAGER)
  const shopId = phone.world.get(Shops).all[6]!.id
  const held = async () => (await phone.world.fetch(new Request('http://localhost/standin/world'))).json()
  const form = async (wish: Partial<RegisterWish> = {}, app = phone.app) => {
    const upload = new RegisterUpload(app, { shopId, ...wish })
    await upload.load()
    return upload
  }
  /** On a busy machine the work takes longer than its clock says. */
  const passUntil = async (isSo: () => unknown) => {
    // Each round moves the clock by three seconds and then yields for 5 real milliseconds, so that
    // pending promises can settle. There is no limit here: a condition that never comes true ends
    // with the test's own timeout.
    while (!(await isSo())) {
      await phone.clock.move(3000)
      await new Promise((done) => setTimeout(done, 5))
    }
  }
  // The send can't simply be awaited, as it may wait for a clock that nobody moves. The flag is
  // set on failure too, so the loop ends and the rejection reaches the caller.
  const send = async (upload: RegisterUpload) => {
    let isOver = false
    const sent = upload.send('not sent', 'sent elsewhere').finally(() => {
      isOver = true
    })
    await passUntil(() => isOver)
    return sent
  }
  /** Of each job: with the desk, given up, or neither. */
  const ends = async () =>
    ((await phone.app.get(RegisterDaud).statusFor(shopId))?.jobs ?? []).map(({ bhejDiya, gira, vargh }) => [
      vargh,
      gira ? 'unread' : bhejDiya ? 'sent' : 'open',
    ])
  // With no jobs at all this is true at once, so it says something only after a send.
  const haveEnded = async () => (await ends()).every(([, end]) => end !== 'open')
  // The set chosen last is where later pages go: after this, add() puts them with the non-beer
  // ones.
  const fill = async (upload: RegisterUpload, beer: number, others: number) => {
    await upload.choose('beer')
    await upload.add(pagesNamed('beer', beer))
    await upload.choose('non_beer')
    await upload.add(pagesNamed('other', others))
  }
  // One entry per record at the desk, repeats included, so a reading handed over twice would show.
  const recordsOf = async () => (await held()).desk_records.map((record: { sessionId: string }) => record.sessionId)
  return { ...phone, shopId, held, form, passUntil, send, fill, ends, haveEnded, recordsOf }
}

test('both sets go in groups of five, once, and their rows reach the desk by themselves', async () => {
  const { app, held, form, passUntil, send, fill, order, ends, haveEnded, recordsOf } = await manager()
  const onFull = vi.fn()
  const upload = await form({ onFull })
  await fill(upload, 8, 0)
  // Of eight beer pages five fit, and the other three are reported through onFull. Without a page
  // of the other set the form can't be sent.
  expect([upload.pageCount('beer'), upload.canSend, upload.missingSet]).toEqual([5, false, 'non_beer'])
  expect(onFull.mock.calls).toEqual([['beer', 3]])
  await upload.add(pagesNamed('other', 7))
  // The calls are cut, yet there must be three jobs afterwards and not four: a repeated call must
  // not start its group a second time.
  await order('fail', { path: JOBS, method: 'POST', cut: true })
  await order('fail', { path: SUBMIT, method: 'POST', cut: true })
  expect([await send(upload), upload.isDone]).toEqual([true, true])
  const { jobs } = await held()
  expect(jobs.map(({ result }: { result: { page_row_counts: [] } }) => result.page_row_counts.length)).toEqual([
    5, 5, 2,
  ])
  // The answer to the first was lost: it waits for a quarter of an hour, or for the next start.
  await passUntil(async () => (await recordsOf()).length === 3 && (await ends())[2]?.[1] === 'sent')
  expect((await ends()).map(([, end]) => end)).toEqual(['open', 'sent', 'sent'])
  const runs = app.get(RegisterDaud)
  // Without force the lost hand-over is still too recent to be repeated; with true it is tried at
  // once.
  await runs.resumeAll()
  expect(await haveEnded()).toBe(false)
  await runs.resumeAll(true)
  await passUntil(haveEnded)
  // Three records with three different ids: the repeated submit has not left a second record of
  // the same reading.
  const records = await recordsOf()
  expect([records.length, new Set(records).size]).toEqual([3, 3])
  // A finished register opens as done, but a photo that comes along with the opening makes it a
  // form to be sent again.
  expect((await form()).isDone).toBe(true)
  expect((await form({ photos: pagesNamed('late', 1) })).isDone).toBe(false)
})

test('after a restart the pages are there that were chosen and not sent, and no others go', async () => {
  const { app, open, form, send, fill, order, sent } = await manager()
  const upload = await form()
  await fill(upload, 5, 2)
  const posts = () => sent.filter((call) => call === `POST ${JOBS}`).length
  // The second group is refused.
  await order('fail', { path: JOBS, method: 'POST', status: 200, body: { job_id: 'first' } })
  await order('fail', { path: JOBS, method: 'POST', status: 503, body: {} })
  expect([await send(upload), upload.sending.error]).toEqual([undefined, 'not sent'])
  expect([upload.sentPages('beer'), upload.picked.non_beer.length, posts()]).toEqual([5, 2, 2])
  upload.leave()
  const later = await form({}, open())
  expect([later.sentPages('beer'), later.pageCount('non_beer'), later.canSend]).toEqual([5, 2, true])
  await later.choose('non_beer')
  // Out of habit, the same ones again.
  await later.add(pagesNamed('other', 2))
  // One page is left after this. Had the repeated pair been added, there would be three.
  await later.remove('non_beer', later.picked.non_beer[0]!)
  later.leave()
  const last = await form({}, open())
  // The third post carries the remaining page alone; the beer group is not posted again.
  expect([last.pageCount('non_beer'), await send(last), posts()]).toEqual([1, true, 3])
  last.leave()
  expect((await form({}, open())).isDone).toBe(true)
  // Once everything has gone, no copies of the pages may stay on the phone's disk.
  expect(await app.platform.files.list('register')).toEqual([])
})

test('pages that have gone are passed over when they are chosen again, also after a restart and when all are sent', async () => {
  const { open, form, send, fill, order, held, sent, passUntil } = await manager()
  const upload = await form()
  await fill(upload, 2, 1)
  await order('delay', { path: JOBS, method: 'POST', ms: 9000 })
  // Sent without the helper, because the refusal must be ordered while the first group is still on
  // its way. The delay holds that call open, and the poll sees it leave before the next order is
  // placed.
  const sending = upload.send('not sent', 'sent elsewhere')
  await expect.poll(() => sent).toContain(`POST ${JOBS}`)
  await order('fail', { path: JOBS, method: 'POST', status: 503, body: {} })
  await passUntil(() => !upload.sending.busy)
  await sending
  await upload.choose('beer')
  await upload.add(pagesNamed('beer', 3))
  // Two of the three beer pages went with the first group, so one is picked and the set counts
  // three.
  expect([upload.sentPages('beer'), upload.picked.beer.length, upload.pageCount('beer')]).toEqual([2, 1, 3])
  upload.leave()
  const later = await form({}, open())
  await later.add(pagesNamed('beer', 3))
  // The new app knows the two sent pages by what the first one stored, and the third from its kept
  // copy.
  expect([later.chosen.beer.map(later.isSent), later.pageCount('beer')]).toEqual([[true, true, false], 3])
  expect(await send(later)).toBe(true)
  const more = await form({ again: true, pages: 'beer' })
  // Reversed, so that a page must be known by its content and not by its place in the list.
  await more.add(pagesNamed('beer', 4).toReversed())
  expect(more.picked.beer).toHaveLength(1)
  await send(more)
  const { jobs } = await held()
  // Two beer pages before the refusal, then one beer and one other page, then the fourth beer
  // page.
  expect(jobs.map(({ result }: { result: { page_row_counts: [] } }) => result.page_row_counts.length)).toEqual([
    2, 1, 1, 1,
  ])
})

test('nobody waits for a phone that still deletes its copies, and what he sends meanwhile is remembered', async () => {
  const { open, form, passUntil, send, fill, order } = await manager()
  const { promise: deleted, resolve: endDeleting } = Promise.withResolvers<void>()
  // The first drop hangs until endDeleting() is called; later ones run as usual. This holds the
  // first form between having sent its pages and having cleaned up.
  const drop = vi.spyOn(KeptPages.prototype, 'drop').mockReturnValueOnce(deleted)
  const upload = await form()
  await fill(upload, 1, 1)
  const sending = upload.send('not sent', 'sent elsewhere')
  expect(upload.isSending).toBe(true)
  await passUntil(() => upload.isDone)
  // The form is done for the user although its promise is still pending.
  expect([upload.sending.busy, upload.isSending]).toEqual([true, false])
  upload.leave()
  const more = await form({ again: true, pages: 'non_beer' })
  await more.add(pagesNamed('more', 6))
  // Of six pages five are accepted and the sixth is refused, so the second form leaves a record of
  // its own while the first is still cleaning up.
  await order('fail', { path: JOBS, method: 'POST', status: 200, body: { job_id: 'first' } })
  await order('fail', { path: JOBS, method: 'POST', status: 503, body: {} })
  expect(await send(more)).toBeUndefined()
  // The first form finishes now. SentPages.forget compares the stored text with its own before
  // deleting, and the newer record of five pages must survive.
  endDeleting()
  await sending
  drop.mockRestore()
  more.leave()
  const last = await form({ again: true }, open())
  expect([last.sentPages('non_beer'), last.picked.non_beer.length]).toEqual([5, 1])
})

test('a photo from a group lies in one set, however fast both are tapped, and waits for one when it can’t be kept', async () => {
  const { app, form } = await manager()
  const upload = await form({ photos: pagesNamed('sorted', 1) })
  // With a full disk the photo stays loose and belongs to no set, rather than being counted
  // without a copy.
  const write = vi.spyOn(app.platform.files, 'write').mockRejectedValue(new Error('full'))
  await upload.choose('beer')
  expect([upload.loose.length, upload.pageCount('beer')]).toEqual([1, 0])
  write.mockRestore()
  // Both calls start before either has ended: the first takes the photo, and the second finds none
  // left.
  await Promise.all([upload.choose('beer'), upload.choose('non_beer')])
  expect([upload.loose.length, upload.pageCount('beer'), upload.pageCount('non_beer')]).toEqual([0, 1, 0])
})

test('unread pages stay until others of their set are sent, which is enough', async () => {
  const { form, passUntil, send, fill, order, ends, haveEnded, recordsOf } = await manager()
  const upload = await form()
  await fill(upload, 2, 1)
  // The order counts for one job, and beer goes first, so the beer page group is the one that
  // can't be read.
  await order('jobs', { path: JOBS, end: 'failed' })
  await send(upload)
  await passUntil(haveEnded)
  expect(await ends()).toEqual([
    ['beer', 'unread'],
    ['non_beer', 'sent'],
  ])
  const again = await form({ again: true })
  // The unread group keeps the register from being done, and nothing is chosen yet that could be
  // sent.
  expect([again.isDone, again.canSend]).toEqual([false, false])
  again.choose('beer')
  // The very same photos: the server reads them anew.
  await again.add(pagesNamed('beer', 2))
  expect(await send(again)).toBe(true)
  await passUntil(haveEnded)
  // The new beer job replaces the unread one and stands at the end, behind the non-beer job that
  // stayed.
  expect(await ends()).toEqual([
    ['non_beer', 'sent'],
    ['beer', 'sent'],
  ])
  expect(await recordsOf()).toHaveLength(2)
})

test.each([
  ['somebody from another firm', '9000000010'],
  ['a colleague of the same shop', '9000000004'],
])('nothing goes out in the name of %s', async (_, other) => {
  const phone = await manager()
  const { app, form, passUntil, send, fill, sent, order, haveEnded, recordsOf } = phone
  const upload = await form()
  await fill(upload, 1, 1)
  // A reading that takes a minute is still open when the session ends.
  await order('jobs', { path: JOBS, seconds: 60 })
  await send(upload)
  // The next question is refused, and ends the session here.
  await order('sessions/end', { phone: MANAGER })
  await passUntil(() => !app.session.owner)
  await signIn(phone, other)
  // Taken after the sign-in, so the count below covers just what the other person's session sends.
  const before = sent.length
  const end = app.get(RegisterDaud).start()
  const started = phone.clock.now().getTime()
  // Measured by the phone's clock: more than the minute of the reading passes with no call to the
  // setup paths.
  await passUntil(() => phone.clock.now().getTime() - started > 60_000)
  expect(sent.slice(before).filter((call) => call.includes(SETUP))).toEqual([])
  end()
  await app.session.clearSession()
  await signIn(phone, MANAGER)
  // Back under the manager's own name the same jobs go on, and both reach the desk.
  app.get(RegisterDaud).start()
  await passUntil(haveEnded)
  expect(await recordsOf()).toHaveLength(2)
})

test('rows of somebody who never comes back are asked for again', async () => {
  const { app, form, send, fill, order, ends } = await manager()
  const upload = await form()
  await fill(upload, 1, 1)
  // One order per job, so that both are still being read when the session ends.
  for (const _ of 'ab') await order('jobs', { path: JOBS, seconds: 900 })
  await send(upload)
  // Read before the session is cleared, as the jobs are later discarded by this owner.
  const { owner = '' } = app.session
  await app.session.clearSession()
  // Another owner's name must leave these jobs open; the right one marks both as unread.
  await app.get(RegisterDaud).discardAllOf('somebody/else')
  expect((await ends()).map(([, end]) => end)).toEqual(['open', 'open'])
  await app.get(RegisterDaud).discardAllOf(owner)
  expect((await ends()).map(([, end]) => end)).toEqual(['unread', 'unread'])
})

test('pages that take long hold up no others', async () => {
  const { form, passUntil, send, fill, order, ends, recordsOf } = await manager()
  const upload = await form()
  await fill(upload, 1, 1)
  // Just the first job, the beer, is slow; the non-beer one is read at the usual pace.
  await order('jobs', { path: JOBS, seconds: 900 })
  await send(upload)
  await passUntil(async () => (await ends())[1]?.[1] === 'sent')
  expect([(await ends())[0], (await recordsOf()).length]).toEqual([['beer', 'open'], 1])
  const more = await form({ again: true, pages: 'non_beer' })
  await more.add(pagesNamed('later', 1))
  await send(more)
  // Jobs of a later send are appended, so the new one is third, and it too overtakes the slow
  // beer.
  await passUntil(async () => (await ends())[2]?.[1] === 'sent')
  expect([(await ends())[0], (await recordsOf()).length]).toEqual([['beer', 'open'], 2])
  await passUntil(async () => (await ends())[0]?.[1] === 'sent')
})

test('two windows hand each reading over once', async () => {
  const { app, open, shopId, form, passUntil, send, fill, sent, haveEnded, recordsOf } = await manager()
  const upload = await form()
  await fill(upload, 1, 1)
  await send(upload)
  const other = open()
  // Both apps are forced to resume at the same moment, the case in which each could submit the
  // same reading.
  await Promise.all([app, other].map((one) => one.get(RegisterDaud).resumeAll(true)))
  await passUntil(haveEnded)
  // The other one's turn comes now.
  await app.platform.locks.exclusive(`register_daud:${shopId}`, async () => {})
  expect(sent.filter((call) => call === `POST ${SUBMIT}`)).toHaveLength(2)
  expect(await recordsOf()).toHaveLength(2)
})

test('a register that another window has sent meanwhile is not joined by other pages unasked', async () => {
  const { open, form, send, fill, ends } = await manager()
  // Both forms are loaded before anything is sent, so the second doesn't know of the first one's
  // send.
  const [first, second] = [await form(), await form({}, open())]
  await fill(first, 1, 1)
  for (const set of ['beer', 'non_beer'] as const) {
    await second.choose(set)
    await second.add(pagesNamed('again', 1))
  }
  expect(await send(first)).toBe(true)
  // The refused send adds no job: there are still the two of the first window.
  expect([await send(second), second.sending.error, (await ends()).length]).toEqual([undefined, 'sent elsewhere', 2])
  // Opened again, it waits for him to decide.
  second.leave()
  const later = await form({}, open())
  // The kept pages make the form open as not done, and sending it now is a decision: two more jobs
  // join the two.
  expect([later.isDone, later.pageCount('beer'), await send(later), (await ends()).length]).toEqual([false, 1, true, 4])
})

// The fields override a job tried once today without an answer. Force skips the waiting time but
// neither a refusal such as 422 nor the limit of eight tries a day. Exactly fifteen minutes is
// already enough, and a last try that lies in the future doesn't block.
test.each<[string, { minutes?: number; bhejStatus?: number; koshishAaj?: number }, boolean, boolean]>([
  ['refused', { bhejStatus: 422 }, true, false],
  ['signed out', { bhejStatus: 401 }, true, true],
  ['too many at once', { bhejStatus: 429 }, true, true],
  ['still on its way', { bhejStatus: 408 }, true, true],
  ['ten minutes ago', { minutes: 10 }, false, false],
  ['a quarter of an hour ago', { minutes: 15 }, false, true],
  ['by a clock that was a day ahead', { minutes: -1440 }, false, true],
  ['eight times today', { minutes: 60, koshishAaj: 8 }, true, false],
])('a send that failed, %s', (_, { minutes = 0, ...failed }, force, expected) => {
  // Months count from 0, so this is the day in koshishDin, and koshishAaj counts as today's tries.
  const now = new Date(2026, 2, 5, 18)
  const job = { koshishDin: '2026-03-05', koshishAaj: 1, koshishKul: 1, bhejStatus: 0, ...failed } as DaudJob
  expect(canRetry({ ...job, aakhriKoshishAt: new Date(now.getTime() - minutes * 60_000) }, now, force)).toBe(expected)
})

test('the record outlives a restart, and new pages join it', () => {
  const now = new Date(2026, 2, 5, 18)
  const job = (jobId: string, vargh: string, dikhOffset: number) => ({ jobId, vargh, dikhOffset, panne: 5 })
  const to = { shopId: 's', stockColumn: 'opening', now, owner: 'me' }
  const state = joinJobs(undefined, [job('a', 'beer', 0), job('b', 'non_beer', 5), job('c', 'non_beer', 10)], to)
  // Writing and reading back must lose no field, or a restart would change the jobs.
  expect(readHaalat(writeHaalat(state), now)).toEqual(state)
  // A record with a job that can't be read gives undefined as a whole, not a state with fewer
  // jobs.
  expect(readHaalat('{"shop_id":"s","jobs":[{"job_id":"a","panne":"5"}]}', now)).toBeUndefined()
  const failed = { ...state, jobs: state.jobs.map((one) => ({ ...one, gira: one.jobId !== 'c', bhejStatus: 422 })) }
  const joined = joinJobs(failed, [job('c', 'non_beer', 0), job('d', 'non_beer', 5)], { ...to, owner: 'colleague' })
  // a stays, as no new beer came. b had fallen and gives way to the new non-beer jobs. c comes in
  // again with 0 but keeps its place at 10, and passes to the colleague.
  expect(joined.jobs.map(({ jobId, dikhOffset, owner }) => [jobId, dikhOffset, owner])).toEqual([
    ['a', 0, 'me'],
    ['c', 10, 'colleague'],
    ['d', 10, 'colleague'],
  ])
  // Refused once, and sent again by hand.
  expect(canRetry(joined.jobs[1]!, now, false)).toBe(true)
  expect([failed, joined].map((one) => needsTeam(one, now))).toEqual([true, false])
  // The same jobs, still open a day later, are a case for the team.
  expect(needsTeam(joined, new Date(2026, 2, 6, 18))).toBe(true)
})

test('a register is read whatever kind its figures have, and each row keeps all its columns', () => {
  // Text is read as a number, 4.9 is cut to 4, and true counts as 0. The null stock_quantity lets
  // quantity_bottles supply the 12.
  const row = { stock_quantity: null, quantity_bottles: '12', opening: 4.9, rate: '120.50', master_mrp: true }
  const { items, pageRowCounts, sizeMismatchSkippedPages } = readSmartStockResult(
    new JsonFields({
      items: [{ ...row, brand_name: ' Old Fort ', field_confidence: { opening: 'x' } }, { field_confidence: [] }],
      page_row_counts: [3, '4', 4.9],
      size_mismatch_skipped_pages: [{ detected_size: '', detected_size_ml: 750 }, {}],
    }),
  )
  expect(items[0]).toMatchObject({
    quantity: 12,
    opening: 4,
    rate: 120.5,
    masterMrp: 0,
    fieldConfidence: { opening: 0 },
  })
  // A page count with a fraction becomes 0, unlike the opening stock. An empty size is made up
  // from the millilitres, if there are any.
  expect([pageRowCounts, sizeMismatchSkippedPages.map(({ size }) => size)]).toEqual([
    [3, 4, 0],
    ['750ml', ''],
  ])
  const sent = deskRow(items[0]!, 'beer')
  expect(sent).toMatchObject({ brand_name: 'Old Fort', category_name: 'Beer', mrp: 0, total: 0, page_number: 0 })
  // The second item's confidence is an empty list, so the key is left out instead of being sent
  // empty.
  expect('field_confidence' in deskRow(items[1]!, 'beer')).toBe(false)
  // Items that are no list are an error, not an empty register.
  expect(() => readSmartStockResult(new JsonFields({ items: {} }))).toThrow()
})

test('pages are grouped by five, beer first', () => {
  // Seven beer pages make groups of 5 and 2, at offsets 0 and 5. Page numbers start again at 0 for
  // the other set, while its offset goes on at 7.
  expect(planPhotoJobs(7, 3).map(({ vargh, panne, dikhOffset }) => [vargh, panne, dikhOffset])).toEqual([
    ['beer', [0, 1, 2, 3, 4], 0],
    ['beer', [5, 6], 5],
    ['non_beer', [0, 1, 2], 7],
  ])
})
