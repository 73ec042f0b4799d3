/*
 * Drives `SureSave` through the ways a send can end, with a scripted send and scripted looks in
 * place of a server. `tap` saves once, checks the state, the lock and the number of looks, and
 * hands back the end with the number of sends. Doubt lives in the `SureSave`, so cases that start
 * from it tap twice on one form, and the others take a fresh one.
 */
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { type Look, NOT_SAID, SureSave } from './SureSave.ts'

const status = (statusCode: number) => new ApiResponse({ success: statusCode < 300, statusCode })
const nothing = new ApiResponse({ success: false })
const neverLeft = new ApiResponse({ success: false, mayHaveArrived: false })

const there: Look = async () => ({ isDone: true })
const absent: Look = async () => ({ isDone: false })
/**
 * Unlike `absent` this proves nothing: `isThere` gives undefined, as for `broken`, and a form in
 * doubt then sends nothing.
 */
const unseen: Look = async () => undefined
const broken: Look = () => Promise.reject(new Error('a fault of ours'))

/** A form that sends and looks as the test says. */
async function form() {
  const clock = testClock(new Date(2026, 0, 15, 9))
  const app = new App(testPlatform({ clock }))
  await app.session.saveSession({ token: 't', userId: 'me', userName: '', email: '', role: 'manager' })
  // Built after the sign-in: the constructor remembers the session of that moment, and `save` does
  // nothing once it is another.
  const saving = new SureSave(app)
  const send = vi.fn<() => Promise<ApiResponse>>()
  const look = vi.fn<Look>()
  const tap = async (answer: ApiResponse, ...seen: Look[]) => {
    send.mockClear().mockResolvedValue(answer)
    // Drops looks that an earlier tap has left over, so the count below is this tap's alone.
    look.mockReset()
    for (const one of seen) look.mockImplementationOnce(one)
    const end = await saving.save(send, look)
    expect([saving.state, saving.locked]).toEqual([end, end !== 'refused'])
    expect(look).toHaveBeenCalledTimes(seen.length)
    return [end, send.mock.calls.length]
  }
  return { app, clock, saving, send, look, tap }
}

test.each([
  ['a success', [status(201)], ['saved']],
  ['a refusal', [400, 403, 404, 422, 429].map(status), ['refused']],
  ['what never left the phone', [neverLeft], ['refused']],
  ['a conflict, or a fault of the server', [409, 500, 503].map(status), ['saved', 'refused', 'unknown']],
  ['no answer, or only a gateway’s', [nothing, ...[408, 502, 504].map(status)], ['saved', 'unknown', 'unknown']],
])('%s ends as it has to', async (_, answers, ends) => {
  // A single end means that the answer settles it and nobody may look. Three ends belong to a look
  // that finds it, misses it or can't tell: a missed 409 is refused, a missed 504 stays unknown.
  const looks = ends.length === 1 ? [[]] : [[there], [absent], [unseen]]
  for (const answer of answers) {
    for (const [at, seen] of looks.entries()) {
      expect(await (await form()).tap(answer, ...seen), `${answer.statusCode}`).toEqual([ends[at], 1])
    }
  }
})

// Each row gives the second tap's answer, its looks in order, then the end and the number of
// sends. The first look comes before sending, and only a clear `isDone: false` lets the entry go.
// With 409 and `[absent, there]` the entry goes out once, is refused, and is then found: saved, 1.
test.each<[string, ApiResponse, Look[], [string, number]]>([
  ['it has arrived meanwhile', nothing, [there], ['saved', 0]],
  ['nobody can look', nothing, [unseen], ['unknown', 0]],
  ['looking breaks', nothing, [broken], ['unknown', 0]],
  ['the second is taken', status(200), [absent], ['saved', 1]],
  ['the second is refused, because the first has arrived', status(409), [absent, there], ['saved', 1]],
  ['the second is refused', status(422), [absent, absent], ['refused', 1]],
  ['the second is refused, and nobody can look', status(422), [absent, unseen], ['unknown', 1]],
  // None of these answers says what has become of the first try.
  ['the second meets a fault', status(500), [absent, absent], ['unknown', 1]],
  ['the second isn’t listened to', status(429), [absent, absent], ['unknown', 1]],
  ['the second never leaves the phone', neverLeft, [absent], ['unknown', 1]],
])('after an unknown try: %s', async (_, answer, looks, end) => {
  const { tap } = await form()
  expect(await tap(nothing, absent)).toEqual(['unknown', 1])
  expect(await tap(answer, ...looks)).toEqual(end)
})

test('what may have arrived goes out again as it was, not as the form is by now', async () => {
  const { saving, tap } = await form()
  const first = vi.fn(async () => nothing)
  await saving.save(first, absent)
  // In doubt `save` keeps the first attempt with its own look. So the send and look of this tap
  // are never called, and its 200 counts for nothing.
  expect(await tap(status(200))).toEqual(['unknown', 0])
  expect(first).toHaveBeenCalledTimes(2)
})

test('what may have arrived stays in doubt when its user leaves open whether he means it', async () => {
  const { saving } = await form()
  // The first call loses its answer, the second sends nothing. That says nothing about the first,
  // so the doubt stays.
  const send = vi.fn(async (): Promise<ApiResponse> => ApiResponse.notSent(NOT_SAID)).mockResolvedValueOnce(nothing)
  expect([await saving.save(send, absent), await saving.save(send, absent)]).toEqual(['unknown', 'unknown'])
  expect(saving.refusal).toBeUndefined()
})

test('a second tap, one after it is saved, and one of somebody else do nothing', async () => {
  const { app, saving, send, look } = await form()
  const answer = Promise.withResolvers<ApiResponse>()
  send.mockReturnValue(answer.promise)
  const first = saving.save(send, look)
  // `save` sets the state before it first waits, so the second tap already meets 'saving'.
  expect([await saving.save(send, look), saving.state]).toEqual([undefined, 'saving'])
  answer.resolve(status(200))
  expect([await first, await saving.save(send, look), send.mock.calls.length]).toEqual(['saved', undefined, 1])

  const next = new SureSave(app)
  send.mockResolvedValue(nothing)
  // The session ends during the look, after the send has gone out: the count rises from 1 to 2,
  // but nobody is told the end. The tap after it stops at `isCurrent`.
  look.mockImplementation(async () => {
    await app.session.clearSession()
    return { isDone: false }
  })
  expect(await next.save(send, look)).toBeUndefined()
  expect([await next.save(send, look), send.mock.calls.length]).toEqual([undefined, 2])
})

test('looking ends, though no answer ever comes', async () => {
  const { clock, saving } = await form()
  const end = saving.save(
    async () => nothing,
    () => new Promise(() => {}),
  )
  // Just reaches `LOOK_MS`: the timer wins against a look that never settles.
  await clock.move(20_000)
  expect(await end).toBe('unknown')
})
