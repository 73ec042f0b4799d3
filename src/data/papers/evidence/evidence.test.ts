/*
 * Drives the evidence calls, the approval store and the record readers through a test app whose
 * clock can be moved and whose requests can be made to fail. The first tests follow a paper from
 * announcement through upload and commit to the day's bundle, and check who is refused. The middle
 * ones feed plain JSON to the readers, and the last ones cover capabilities and approving. Steps
 * within a test build on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import { demoId } from '#backend/demo.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { CapabilitiesPaathak } from '#unopened/papers/evidence/CapabilitiesPaathak.ts'
import { EvidenceSwitch, ShopHaalStore } from '#unopened/papers/evidence/ShopHaalStore.ts'
import { DayClosingService } from '#unopened/sales/day-close/DayClosingService.ts'
import { EvidenceHttpApi } from './EvidenceHttpApi.ts'
import { type EvidenceResult, errorOfStatus, evidenceCodes, readEvidenceError } from './EvidenceResult.ts'
import { readCommitResult, readEvidenceLine, readEvidenceMeta } from './evidenceRecords.ts'

const SHOP = demoId('Balaji Wines Main Road')

async function manager() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  // Signing in makes calls of its own. Emptying the list afterwards lets a test compare sent with
  // exactly what it caused.
  phone.sent.length = 0
  const groups = phone.app.get(ChatGroupsController)
  return { ...phone, api: phone.app.get(EvidenceHttpApi), groups }
}

/**
 * Puts the whole error into the message, so a failed step shows the server's code and not just a
 * missing value.
 */
function unwrapped<T>(result: EvidenceResult<T>): T {
  if (!result.ok) throw new Error(JSON.stringify(result.error))
  return result.value
}

test('a paper is announced, brought and sealed, and a lost answer seals it once', async () => {
  const { app, api, order, clock } = await manager()
  const photo = new Blob(['a photographed page'])
  // Hash and size come from the blob itself, because the commit is refused when what arrived
  // differs from what was announced.
  const page = { pageNo: 1, sha256: await sha256(photo), bytes: photo.size, mime: 'image/jpeg' }
  const paper = { shopId: SHOP, groupId: null, pages: [page], capturedAt: clock.now() }
  // A page that died after this left nothing but an announcement.
  unwrapped(await api.createEvidence(paper))
  // The same paper may be announced again because the first announcement was never sealed. After
  // the commit the same call is refused as a duplicate.
  const { evidenceId, uploads } = unwrapped(await api.createEvidence(paper))
  // Nothing has been uploaded yet, so sealing at this point fails as a hash mismatch.
  expect(await api.commit(evidenceId, [page])).toMatchObject({ ok: false, error: { code: 'evidHashMismatch' } })
  expect(await api.uploadPage(uploads[0]!.url, photo)).toBe(204)

  // The request reaches the server but its answer is cut off, so the app sees 'offline' although
  // the paper is sealed.
  await order('fail', { path: `/api/v1/evidence/${evidenceId}/commit`, cut: true })
  // Both commits carry this key, which marks the second as a repeat of the first.
  const key = 'the first tap'
  expect(await api.commit(evidenceId, [page], { key })).toMatchObject({ ok: false, error: { code: 'offline' } })
  // Noted before the clock moves on by 5 seconds, so the two attempts can be told apart by their
  // time.
  const committedAt = clock.now()
  await clock.move(5000)
  const committed = unwrapped(await api.commit(evidenceId, [page], { key }))
  expect(committed.state).toBe('pendingUpload')
  const status = unwrapped(await api.getStatus(evidenceId))
  // recordedAt is the time of the first attempt, not 5 seconds later: the commit with the lost
  // answer did the sealing and the repeat added nothing.
  expect(status).toMatchObject({ state: 'recorded', messageId: committed.messageId, recordedAt: committedAt })
  expect(unwrapped(await api.getMeta(evidenceId))).toMatchObject({ sha256: page.sha256, submittedByName: /./ })
  expect(unwrapped(await api.getLines(evidenceId)).footer).toEqual({ printedTotal: 8660 })
  const today = businessToday(clock.now())
  // Before the day is closed there is no bundle and the answer is 404. Saving the closing, 3 notes
  // of 500 making 1500, brings it into being.
  expect(await api.getDayBundle(SHOP, today)).toMatchObject({ ok: false, error: { httpStatus: 404 } })
  await app.get(DayClosingService).save({ shopId: SHOP, date: today, cashDenominations: { 500: 3 }, cashTotal: 1500 })
  // One page, in spite of two announcements and two commits that reached the server.
  expect(unwrapped(await api.getDayBundle(SHOP, today)).pages).toHaveLength(1)

  const again = await api.createEvidence(paper)
  // The key is in snake case because details are passed on untouched. It points to the message
  // that already carries the paper.
  const details = { pointer_message_id: status.messageId }
  expect(again).toMatchObject({ ok: false, error: { code: 'evidDedup', severity: 'info', details } })
})

test('nobody reads or seals the papers of another firm', async () => {
  const { api, app, world, clock } = await manager()
  // No photo is needed behind this hash, since this test uploads nothing.
  const page = { pageNo: 1, sha256: 'a'.repeat(64), bytes: 1, mime: 'image/jpeg' }
  const paper = { shopId: SHOP, groupId: null, pages: [page], capturedAt: clock.now() }
  const { evidenceId } = unwrapped(await api.createEvidence(paper))
  // Another user signs in on the same phone, so the api taken earlier now speaks for that user.
  await signIn({ app, world }, '9000000010')
  // All three calls start as the array is built and are then awaited in turn. Announcing the very
  // same paper is among them and must be refused for the role.
  for (const call of [api.getMeta(evidenceId), api.createEvidence(paper), api.getApprovalCards(SHOP)]) {
    expect(await call).toMatchObject({ ok: false, error: { code: 'roleForbidden', httpStatus: 403 } })
  }
})

test('an identifier leads nowhere else, and no page goes to an unsafe address', async () => {
  const { api, sent } = await manager()
  expect(await api.getMeta('../capabilities')).toMatchObject({ ok: false, error: { code: 'anjaan', httpStatus: 404 } })
  // The slash went out as %2F, so the identifier stayed a single path segment and did not reach
  // the capabilities address.
  expect(sent).toEqual(['GET /api/v1/evidence/..%2Fcapabilities'])
  // A bad upload address rejects the promise; it does not come back as a result with ok false.
  await expect(api.uploadPage('http://elsewhere.example/1', new Blob(['a']))).rejects.toThrow('Unsafe')
})

test('each code has its severity, unless the server says another', () => {
  const severity = (error: object) => {
    // The 409 has no part in the outcome, since severity depends on the code and on the server's
    // own word.
    const read = readEvidenceError(new JsonFields(error), 409)
    return `${read.code} ${read.severity}`
  }
  // The list follows the order of evidenceCodes, so a new code needs its line at the same place.
  // 'NEW' stands for a word the app does not know and reads like UNKNOWN.
  expect([...Object.keys(evidenceCodes), 'NEW'].map((code) => severity({ code }))).toEqual([
    'offline warn',
    'serverUnavailable warn',
    'tokenExpired warn',
    'roleForbidden error',
    'evidDedup info',
    'evidHashMismatch error',
    'sodSelfApprove error',
    'laneRedNoChatApproval error',
    'undoWindowExpired info',
    'decisionConsumed error',
    'bundleMismatch alarm',
    'nightQuietHours warn',
    'anjaan error',
    'anjaan error',
  ])
  expect(severity({ code: 'BUNDLE_MISMATCH', severity: 'warn' })).toBe('bundleMismatch warn')
  // 404 is below 500 and has no case of its own, hence 'anjaan'; 503 counts as the server being
  // unavailable.
  expect([401, 403, 404, 503].map((status) => errorOfStatus(status).code)).toEqual([
    'tokenExpired',
    'roleForbidden',
    'anjaan',
    'serverUnavailable',
  ])
})

test('records read what older servers write', () => {
  const meta = (json: object) => readEvidenceMeta(new JsonFields(json))
  const hash = 'a'.repeat(64)
  // The entry 'page' is no object and is skipped, which leaves one page, and its hash serves for
  // the whole paper.
  expect(meta({ pages: [{ sha256: hash }, 'page'] })).toMatchObject({ sha256: hash, pageCount: 1 })
  // A hash of 63 characters is dropped, and with no pages listed the count is still 1.
  expect(meta({ sha256: hash.slice(1), submitted_by_name: 'Suresh' })).toMatchObject({
    sha256: undefined,
    pageCount: 1,
    submittedByName: 'Suresh',
  })
  // Older names are accepted: 'padha' is tried before 'provenance', and 'amount' serves when
  // 'value' is missing. The text 'true' does not count as true, and the number 6 becomes the text
  // '6'.
  expect(
    readEvidenceLine(new JsonFields({ padha: 'a', provenance: 'b', amount: 4, printed: 'true', read: 6 })),
  ).toEqual({
    lineNo: undefined,
    item: '',
    read: '6',
    printed: false,
    source: 'a',
    value: 4,
  })
  expect(readCommitResult(new JsonFields({ state: 'else' })).state).toBe('safeNotRecorded')
  // A time that is missing counts as none, but a number in its place is a fault and throws.
  expect(() => readCommitResult(new JsonFields({ recorded_at: 5 }))).toThrow()
})

test('what approving may do is asked for every ten minutes, and a fault allows nothing', async () => {
  const { app, sent, clock, order } = await manager()
  const reader = app.get(CapabilitiesPaathak)
  // Two loads at once share one request. The second does not wait for it and gets the values that
  // allow nothing.
  const [, second] = await Promise.all([reader.load(), reader.load()])
  expect(second.greenLane).toBe(false)
  expect(reader.capabilities).toMatchObject({ greenLane: true, undoWindowMin: 10, nightQuietTo: '06:00' })
  // Nine minutes are within the ten, so the next load sends nothing and sent still holds one call.
  // Two more make eleven, and the load after that asks again.
  await clock.move(9 * 60_000)
  await reader.load()
  expect(sent).toHaveLength(1)
  await clock.move(2 * 60_000)
  await order('fail', { path: '/api/v1/capabilities', status: 500, body: {} })
  // The failed load yields greenLane false in spite of the earlier true. The next one succeeds
  // without force, so a failure is not kept for ten minutes.
  expect((await reader.load()).greenLane).toBe(false)
  expect((await reader.load()).greenLane).toBe(true)
  await order('fail', { path: '/api/v1/capabilities', status: 500, body: {} })
  await reader.load({ force: true })
  expect((await reader.load()).greenLane).toBe(true)
})

test('a day is approved and taken back, and while the switch is off nothing is asked', async () => {
  const { app, sent, groups, order } = await manager()
  const store = app.get(ShopHaalStore)
  await groups.refresh()
  await store.refresh({ force: true })
  // Other calls, such as the refresh of the groups, may be in the list; what counts is that none
  // went to a '/v1/' path.
  expect(sent.filter((call) => call.includes('/v1/'))).toEqual([])

  app.get(EvidenceSwitch).isOn = true
  await store.refresh({ force: true })
  const group = groups.groups.find(({ shopId }) => shopId)!
  const before = store.haalOf(group)
  expect(before).toMatchObject({ kind: 'dinBandNahi', pendingCount: 3, difference: 210 })
  // The order of the cards matters here: the first was sent in by somebody else, the second by the
  // signed-in manager, who may not approve it.
  const [others, own] = before.cards
  expect(await store.approve(group.shopId!, own!)).toMatchObject({ ok: false, error: { code: 'sodSelfApprove' } })
  expect(store.lastError?.code).toBe('sodSelfApprove')
  await store.approve(group.shopId!, others!)
  // The approved card stays in the list and merely stops counting as pending, 3 becoming 2. The
  // empty object asks for a third card without saying anything about it.
  expect(store.haalOf(group)).toMatchObject({
    pendingCount: 2,
    cards: [{ status: 'approved' }, { status: 'pending' }, {}],
  })
  await store.undo(group.shopId!, others!)
  // A successful undo restores the count and also clears the error left by the refused approval.
  expect([store.haalOf(group).pendingCount, store.lastError]).toEqual([3, undefined])

  // The approval's answer is lost, so the first try reports 'offline'. Approving the same card
  // again must then succeed, not be refused as a repeat.
  await order('fail', { path: `/api/v1/approvals/${others!.recordId}/approve`, cut: true })
  expect(await store.approve(group.shopId!, others!)).toMatchObject({ ok: false, error: { code: 'offline' } })
  expect(await store.approve(group.shopId!, others!)).toMatchObject({ ok: true, value: { status: 'approved' } })
  // Somebody else takes it back.
  await app.get(EvidenceHttpApi).undoApproval(others!.recordId)
  // The undo went past the store straight to the server, so the store learns of it by asking
  // again.
  await store.refresh({ force: true })
  expect(store.haalOf(group).pendingCount).toBe(3)
  await app.session.clearSession()
  // Without a session the store keeps nothing of the earlier user's day.
  expect(store.haalOf(group).kind).toBe('pataNahi')
})
