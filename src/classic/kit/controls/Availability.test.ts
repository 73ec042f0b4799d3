/*
 * Tests the availability check with a clock moved by hand and answers given by hand, so each test
 * sets the order of typing, pause and reply. The list of calls shows how often the server was
 * really asked. After an answer or a failure, `clock.move(0)` is awaited so that it can reach the
 * field before the state is read.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { Availability } from './Availability.ts'

/** Each number waits for its answer until the test gives it. */
function server() {
  const clock = testClock()
  const field = new Availability<string>(clock, 800)
  const calls: string[] = []
  // By key, so a test can answer an earlier text after a later one has been typed.
  const waiting = new Map<string, { resolve: (answer: string) => void; reject: () => void }>()
  const ask = (key: string) => {
    calls.push(key)
    return new Promise<string>((resolve, reject) => waiting.set(key, { resolve, reject }))
  }
  const type = (key: string) => field.check({ key, ask: () => ask(key), whenFailed: 'no network' })
  // A running check comes before any answer in what counts as shown.
  const shown = () => (field.isChecking ? 'checking' : field.answer)
  return { clock, field, calls, waiting, type, shown }
}

test('asks once, after the typing has paused', async () => {
  const { clock, calls, waiting, type, shown } = server()
  type('1')
  await clock.move(799)
  type('12')
  // 1598 ms after '1' but only 799 after '12': each new text starts the pause again.
  await clock.move(799)
  expect([calls, shown()]).toEqual([[], 'checking'])
  await clock.move(1)
  waiting.get('12')?.resolve('free')
  await clock.move(0)
  // Typed again after its answer: this comes from the kept answers, without a second call.
  type('12')
  expect([calls, shown()]).toEqual([['12'], 'free'])
})

test('changed while the check runs and changed back: the right answer, with one call for each number', async () => {
  const { clock, calls, waiting, type, shown } = server()
  type('A')
  await clock.move(800)
  type('B')
  await clock.move(800)
  // The first call for 'A' is still out, so this waits for it and starts no other.
  type('A')
  // Comes while 'A' stands there: kept for later, but not shown.
  waiting.get('B')?.resolve('B is taken')
  await clock.move(800)
  expect(shown()).toBe('checking')
  waiting.get('A')?.resolve('A is free')
  await clock.move(0)
  expect(shown()).toBe('A is free')
  type('B')
  expect([shown(), calls]).toEqual(['B is taken', ['A', 'B']])
})

test('a failure says nothing about another number, and is tried anew', async () => {
  const { clock, field, calls, waiting, type, shown } = server()
  type('A')
  await clock.move(800)
  type('B')
  // The failure of 'A' must not end the check of 'B', which is still in its pause.
  waiting.get('A')?.reject()
  await clock.move(0)
  expect(shown()).toBe('checking')
  await clock.move(800)
  waiting.get('B')?.reject()
  await clock.move(0)
  expect(shown()).toBe('no network')
  // Forgets the present text along with the message. As a failure isn't kept as an answer, the
  // same 'B' is then asked a second time.
  field.clear()
  expect(shown()).toBeUndefined()
  type('B')
  await clock.move(800)
  expect(calls).toEqual(['A', 'B', 'B'])
})
