/*
 * Drives photo uploads, the polling of jobs, the remembered job and the upload id through a test
 * phone whose clock moves only by order. An upload or a poll is started without waiting for it,
 * then the clock is moved past its waits, and only then is its result awaited. Awaiting it first
 * would block, since the waits in between end by that clock.
 */
import { expect, test, vi } from 'vitest'
import { demoId } from '#backend/demo.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { ServerTransport } from '../server/ServerTransport.ts'
import { signIn, testApp } from '../testApp.ts'
import { followJob } from './followJob.ts'
import { RememberedJob } from './RememberedJob.ts'
import type { PhotoJob } from './submitPhotoJob.ts'
import { submitPhotoJob } from './submitPhotoJob.ts'
import { uploadIdFor } from './uploadId.ts'
import {
  always,
  unlessLostAfterFiveFailures,
  unlessLostFromSixthPoll,
  untilSixthNotFound,
  type WhenMissed,
} from './whenMissed.ts'

/**
 * The upload, the ordered failures and the count of sent calls must all name the same path, or a
 * failure would hit nothing.
 */
const PATH = '/api/sales/smart-sale/jobs'

/**
 * Gives `submit` the phone's own clock, so the waits between tries end when a test moves it.
 */
async function signedIn() {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const submit = (onProgress?: PhotoJob['onProgress']) =>
    submitPhotoJob(phone.app.get(ServerTransport), {
      path: PATH,
      fields: [
        ['shop_id', demoId('Balaji Wines Main Road')],
        ['upload_id', 'pages-1'],
      ],
      files: [{ field: 'images', name: 'image_1.jpg', data: new Blob(['page']) }],
      onProgress,
      clock: phone.clock,
    })
  return { ...phone, submit }
}

test('an upload whose line is lost is tried again after 2 and 5 seconds, and stays one job', async () => {
  const { submit, order, clock, world } = await signedIn()
  await order('fail', { path: PATH, times: 2, cut: true })
  const progress = vi.fn()
  const submitted = submit(progress)
  // Still inside the first wait of 2000 ms: attempt 2 is reported when its wait begins, not when
  // it is sent.
  await clock.move(1900)
  expect(progress.mock.lastCall).toEqual([1, 2, 2])
  // 1900 + 5200 = 7100 ms, just past both waits (2000 + 5000), so the third try has gone out.
  await clock.move(5200)
  const { success, data } = await submitted
  // The report of success passes no attempt, hence the `undefined` at the end.
  expect([success, progress.mock.calls.map(([, , attempt]) => attempt)]).toEqual([true, [2, 3, undefined]])
  const { jobs } = await (await world.fetch(new Request('http://localhost/standin/world'))).json()
  // The whole list is compared, so a second job left by a cut try would show.
  expect(jobs.map((job: { id: string }) => job.id)).toEqual([data])
})

// `submitPhotoJob` reads the server's generation once, before its first try, and sends every later
// try with that same one.
test('photos are never tried again in another user’s name', async () => {
  const phone = await signedIn()
  await phone.order('fail', { path: PATH, cut: true })
  const submitted = phone.submit()
  // The change of user must fall inside the 2000 ms wait, after the first try and before the
  // second is due.
  await phone.clock.move(1000)
  await phone.app.session.clearSession()
  await signIn(phone, '9000000010')
  // Long enough for both waits, so a repeated upload would have had time to show up in `sent`.
  await phone.clock.move(10_000)
  expect((await submitted).success).toBe(false)
  expect(phone.sent.filter((call) => call === `POST ${PATH}`)).toHaveLength(1)
})

test('an answered refusal is never tried again', async () => {
  const { submit, order, sent } = await signedIn()
  await order('fail', { path: PATH, status: 503, body: {} })
  // Counts from here, so calls made while signing in don't matter.
  const before = sent.length
  // Any answer leaves the loop at once, whatever its status; only "offline" and "timeout" lead to
  // another try.
  expect(await submit()).toMatchObject({ success: false, statusCode: 503 })
  expect(sent.length - before).toBe(1)
})

interface Shown {
  status: string
}
const running = new ApiResponse<Shown>({ success: true, statusCode: 200, data: { status: 'processing' } })
const finished = new ApiResponse<Shown>({ success: true, statusCode: 200, data: { status: 'done' } })
/**
 * The 404 makes `isNotFound` true in `followJob`; the 503 below counts as a failure, but not as an
 * unknown job.
 */
const lost = new ApiResponse<Shown>({ success: false, statusCode: 404 })
const fault = new ApiResponse<Shown>({ success: false, statusCode: 503 })

/** Follows a job that answers so, the last answer for ever. */
async function follow(answers: readonly ApiResponse<Shown>[], whenMissed: WhenMissed, limits = {}) {
  const { clock } = testApp()
  let polls = 0
  // `polls++` both picks the answer and counts the calls. `[fault, lost]` gives one fault, then
  // `lost` for every later poll.
  const end = followJob(async () => answers[Math.min(polls++, answers.length - 1)]!, {
    whenMissed,
    stopped: () => false,
    clock,
    maxPolls: 20,
    ...limits,
  })
  // Twenty polls at the default 3 seconds take 60 seconds, so this outlasts each case.
  await clock.move(120_000)
  return { ...(await end), polls }
}

// Polls count from 0, so a sale's rule `poll >= 5` ends at the sixth call. For the register the
// first fault counts too: five `lost` after it make six failures in a row. For the scan, a running
// answer resets `failuresInRow` but not `notFound`, which reaches 1, 2 and 3 at calls 1, 3 and 5,
// then 6 at call 8.
test.each([
  ['a sale from the sixth poll on', unlessLostFromSixthPoll, [lost], { end: 'missing', polls: 6 }],
  ['a purchase never', always, [lost], { end: 'stillRunning', polls: 20 }],
  [
    'a register after more than five failures',
    unlessLostAfterFiveFailures,
    [fault, lost],
    { end: 'missing', polls: 6 },
  ],
  ['a register not for other faults', unlessLostAfterFiveFailures, [fault], { end: 'stillRunning', polls: 20 }],
  [
    'a scan at the sixth not found',
    untilSixthNotFound,
    [lost, running, lost, running, lost],
    { end: 'missing', polls: 8 },
  ],
])('an unknown job is given up: %s', async (_, whenMissed, answers, expected) => {
  expect(await follow(answers, whenMissed)).toMatchObject(expected)
})

test('a phone that slept through the whole time looks once more', async () => {
  // The first answer comes after 3 seconds, past the limit of 1, and still counts because the time
  // is checked after the poll.
  expect(await follow([finished], always, { maxSeconds: 1 })).toMatchObject({ end: 'done', polls: 1 })
  // Polls come at 3, 6, 9 and 12 seconds; 9 is below the limit of 10, so a fourth is made.
  expect(await follow([running], always, { maxSeconds: 10 })).toMatchObject({ end: 'stillRunning', polls: 4 })
})

test('a job is remembered for the one who began it', async () => {
  const phone = await signedIn()
  const remembered = new RememberedJob(phone.app, 'ai_sales_active_job_id')
  await remembered.keep('job-1')
  await phone.app.session.clearSession()
  await signIn(phone, '9000000007')
  // The same object serves both users, since it builds its key from the session's owner at each
  // call.
  expect(await remembered.read()).toBeUndefined()
  await phone.app.session.clearSession()
  await signIn(phone, '9000000006')
  // A new object has nothing in memory, so the id must come from the box.
  expect(await new RememberedJob(phone.open(), 'ai_sales_active_job_id').read()).toBe('job-1')
})

test('the same pages have the same id, in another order another', async () => {
  const [first, second] = [new Uint8Array([1]), new Uint8Array([2])]
  // The page hashes are joined in the order given, which is why swapping the pages changes the id.
  const id = await uploadIdFor([first, second], 's1', 'beer')
  // The first 32 of the digest's 64 hex digits, cut into 8-4-4-4-12. Only the form is checked, as
  // the digits are whatever the digest gives.
  expect(id).toMatch(/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/)
  expect(await uploadIdFor([first, second], 's1', 'beer')).toBe(id)
  expect(await uploadIdFor([second, first], 's1', 'beer')).not.toBe(id)
})
