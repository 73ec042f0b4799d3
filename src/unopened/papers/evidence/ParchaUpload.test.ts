/*
 * Drives a ParchaUpload against the demo backend, and checks haalatFor on its own. The test holds
 * the clock and the connection, and order makes chosen calls fail, so each loss happens at a known
 * step. What the phone believes is read from upload.haalat, what the server holds from recorded(),
 * and what went over the wire from count().
 */
import { expect, test } from 'vitest'
import { demoId } from '#backend/demo.ts'
import { Evidence } from '#backend/evidence/Evidence.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { errorOfStatus } from '#data/papers/evidence/EvidenceResult.ts'
import type { CommitResult } from '#data/papers/evidence/evidenceRecords.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { haalatFor } from './ParchaHaalat.ts'
import { ParchaUpload } from './ParchaUpload.ts'

const PAGES = '/api/v1/evidence-pages'
const ANNOUNCE = 'POST /api/v1/evidence'

async function slip() {
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  await signIn(phone, '9000000003')
  await phone.platform.files.write('slip.jpg', new Blob(['a photographed slip']))
  // Forgets the calls made by signing in, so that counts begin with the upload.
  phone.sent.length = 0
  const given = { shopId: demoId('Balaji Wines Main Road'), groupId: null, photo: 'slip.jpg' }
  const upload = new ParchaUpload(phone.app, given)
  const percents: number[] = []
  /** With the time that its pauses take. */
  const until = async (work: Promise<void>) => {
    // Pauses between tries end only when the clock is moved, so simply awaiting such work would
    // hang. Each turn lets pending work settle, notes the percentage and moves on by two seconds.
    let isOver = false
    void work.then(() => {
      isOver = true
    })
    while (!isOver) {
      await settle()
      if (upload.haalat.kind === 'chalRaha') percents.push(upload.haalat.percent)
      if (!isOver) await phone.clock.move(2000)
    }
  }
  // Counts every committed paper on the server and not just this slip, so a 2 below doesn't mean
  // that it was recorded twice.
  const recorded = () => phone.world.get(Evidence).papers.filter(({ committedAt }) => committedAt).length
  // Matches by beginning, so longer addresses count as well.
  const count = (call: string) => phone.sent.filter((one) => one.startsWith(call)).length
  return { ...phone, connectivity, upload, given, percents, until, recorded, count }
}

test('what each answer makes of a slip', () => {
  // Anything but 'recorded' is held and not yet recorded, 'pendingUpload' included.
  const result = (state: CommitResult['state']) =>
    haalatFor({ result: { state, recordedAt: undefined, sha256Short: undefined, messageId: undefined, pageCount: 1 } })
  const error = (code: 'evidDedup' | 'evidHashMismatch' | 'anjaan', details = {}) =>
    haalatFor({ error: { ...errorOfStatus(409), code, details } })
  expect([haalatFor({}), result('pendingUpload'), result('safeNotRecorded'), result('recorded')]).toMatchObject([
    { kind: 'chalRaha', percent: 0 },
    { kind: 'surakshitDarjBaki' },
    { kind: 'surakshitDarjBaki' },
    { kind: 'darj' },
  ])
  expect([error('evidDedup'), error('evidHashMismatch'), error('anjaan')]).toMatchObject([
    { kind: 'dedup' },
    { kind: 'hashBemel', attempt: 1, maxAttempts: 3 },
    { kind: 'kadam1Gira' },
  ])
  // Whole numbers are made of what the server says: 2.7 becomes 2. Without details it is attempt 1
  // of 3, as above.
  expect(error('evidHashMismatch', { attempt: 2.7, max_attempts: 5 })).toMatchObject({ attempt: 2, maxAttempts: 5 })
})

test('a slip is brought, sealed, and followed until it is recorded; the same one again is a duplicate', async () => {
  const { app, upload, given, order, clock, recorded, percents, until } = await slip()
  // Two refusals with 503 are outlived by further tries, unlike the 404 in the next test, which
  // ends the upload after one PUT.
  await order('fail', { path: PAGES, status: 503, times: 2 })
  await until(upload.start())
  expect(percents).toEqual(expect.arrayContaining([30, 60]))
  expect(upload.haalat.kind).toBe('surakshitDarjBaki')
  await clock.move(15_000)
  await settle()
  expect([upload.haalat.kind, recorded()]).toEqual(['darj', 2])
  const again = new ParchaUpload(app, given)
  await again.start()
  expect([again.haalat.kind, again.pointerMessageId]).toEqual(['dedup', expect.stringMatching(/-/)])
  // For a duplicate there is nothing left to send, so sending now changes nothing.
  await again.abhiBhejen()
  expect(again.haalat.kind).toBe('dedup')
})

test('a refused photo fails at once, and its next try is announced anew', async () => {
  const { upload, order, count, recorded } = await slip()
  await order('fail', { path: PAGES, status: 404 })
  await upload.start()
  expect([upload.haalat.kind, count('PUT')]).toEqual(['kadam1Gira', 1])
  await upload.abhiBhejen()
  // Three calls match: two announcements, and the commit, whose address begins the same way.
  expect([upload.haalat.kind, recorded(), count(ANNOUNCE)]).toEqual(['surakshitDarjBaki', 2, 3])
})

test.each(['online again', 'send now'])(
  'lost before the photo and after the sealing, it is recorded once: %s',
  async (how) => {
    const { upload, connectivity, order, until, recorded, count } = await slip()
    const goOn = async () => {
      if (how === 'send now') return until(upload.abhiBhejen())
      // Losing the connection and getting it back has to set the upload going by itself. There is
      // no promise to await here, so a few turns let it finish.
      connectivity.become('none')
      connectivity.become('mobile')
      for (let turn = 0; turn < 3; turn++) await settle()
    }
    await order('fail', { path: PAGES, cut: true, times: 3 })
    await until(upload.start())
    expect(upload.haalat).toMatchObject({ kind: 'kadam1Gira', error: { code: 'offline' } })
    // The answer is cut and not the work: the server has recorded the slip while the phone still
    // believes that it failed.
    await order('fail', { path: `/api/v1/evidence/${upload.evidenceRef}/commit`, cut: true })
    await goOn()
    expect([upload.haalat.kind, recorded()]).toEqual(['kadam1Gira', 2])
    await goOn()
    // Four PUTs are the three that were cut and the one that arrived. The last go sends no photo
    // again, and the count on the server stays the same.
    expect([upload.haalat.kind, recorded(), count('PUT')]).toEqual(['surakshitDarjBaki', 2, 4])
  },
)

test('the state is asked for twenty times, and never for another person', async () => {
  const { app, upload, order, clock, count } = await slip()
  await upload.start()
  const status = `/api/v1/evidence/${upload.evidenceRef}`
  await order('fail', { path: status, method: 'GET', status: 500, times: 99 })
  // 23 rounds go beyond the limit of twenty, so the count shows that the asking stops.
  for (let tick = 0; tick < 23; tick++) {
    await clock.move(15_000)
    await settle()
  }
  expect(count(`GET ${status}`)).toBe(20)
  await app.session.clearSession()
  // This answer would make it 'darj', but the session has ended, so it is ignored.
  upload.applyEvidenceResult({ ...upload.lastResult!, state: 'recorded' })
  expect(upload.haalat.kind).toBe('surakshitDarjBaki')
})
