/*
 * Tests the helpers that order, join, delay or drop asynchronous work. Most tests hold the work
 * open through steps or move a test clock by hand, so that each overlap happens at a chosen moment
 * and no real time has to pass.
 */
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { atEachMidnight } from './atEachMidnight.ts'
import { backOff } from './backOff.ts'
import { debounce } from './debounce.ts'
import { KeyedQueue } from './KeyedQueue.ts'
import { LatestLoad } from './LatestLoad.ts'
import { mapConcurrent } from './mapConcurrent.ts'
import { RunOnceMore } from './RunOnceMore.ts'
import { SingleFlight } from './SingleFlight.ts'

/** Work whose ends a test decides. */
function steps<T = void>() {
  // Filled in the order in which the work is called: open[0] settles the first call, and an entry
  // exists once its call has begun.
  const open: PromiseWithResolvers<T>[] = []
  const work = vi.fn(() => {
    const step = Promise.withResolvers<T>()
    open.push(step)
    return step.promise
  })
  return { work, open }
}

test('a load is wanted until a newer one, a drop, another session or a closed screen', () => {
  const session = { generation: 1 }
  let isShown = true
  const latest = new LatestLoad(session, () => isShown)
  const first = latest.start()
  expect(first()).toBe(true)
  // The second start raises the count from 1 to 2, so the first load, which remembers 1, is old at
  // once.
  const second = latest.start()
  expect([first(), second()]).toEqual([false, true])
  latest.drop()
  expect(second()).toBe(false)
  const third = latest.start()
  isShown = false
  expect(third()).toBe(false)
  // Shown again, so that the changed generation alone makes the third load unwanted.
  isShown = true
  session.generation = 2
  expect(third()).toBe(false)
  expect(latest.start()()).toBe(true)
})

test('who asks for the same joins the call under way, also in its failure; the next call is new', async () => {
  const flights = new SingleFlight<string, number>()
  const { work, open } = steps<number>()
  // Both calls for 'a' share open[0], which makes open[1] the one for 'b'. allSettled takes up the
  // rejections before they are caused.
  const both = Promise.allSettled([flights.run('a', work), flights.run('a', work)])
  const other = flights.run('b', work)
  open[0]!.reject(new Error('no line'))
  open[1]!.resolve(2)
  expect((await both).map((end) => end.status)).toEqual(['rejected', 'rejected'])
  expect(await other).toBe(2)
  // The failed flight has been removed from the map by now, so the same key calls the work anew,
  // as open[2].
  const again = flights.run('a', work)
  open[2]!.resolve(3)
  expect(await again).toBe(3)
  expect(work).toHaveBeenCalledTimes(3)
})

test('a burst costs one run and one more after it, and a failed run stops nothing', async () => {
  const clock = testClock()
  const { work, open } = steps()
  const refresh = new RunOnceMore(work, 250, clock)
  const first = Promise.allSettled([refresh.ask(), refresh.ask()])
  // One millisecond short of the 250 that a run waits for others to join.
  await clock.move(249)
  expect(work).not.toHaveBeenCalled()
  await clock.move(1)
  // The first run has begun, so these two share a second one, which also waits for the first to
  // end. That is why 1000 ms more still leave one call.
  const later = [refresh.ask(), refresh.ask()]
  await clock.move(1000)
  expect(work).toHaveBeenCalledTimes(1)
  open[0]!.reject(new Error('no line'))
  expect((await first).map((end) => end.status)).toEqual(['rejected', 'rejected'])
  // The second run starts a few promise steps after the first has failed, hence the waiting.
  await vi.waitFor(() => expect(work).toHaveBeenCalledTimes(2))
  open[1]!.resolve()
  await Promise.all(later)
  await clock.move(1000)
  expect(work).toHaveBeenCalledTimes(2)
})

test('steps of one key keep their order past a failure; another key doesn’t wait', async () => {
  const queue = new KeyedQueue()
  const { work, open } = steps<string>()
  const ended: string[] = []
  const first = queue.run('draft', work).catch(() => ended.push('failed'))
  const second = queue.run('draft', async () => ended.push('second'))
  // This ends while the first 'draft' step is still open, which shows that keys don't wait for
  // each other.
  await queue.run('other', async () => ended.push('other'))
  open[0]!.reject(new Error('full'))
  await Promise.all([first, second])
  expect(ended).toEqual(['other', 'failed', 'second'])
})

test('mapping keeps the order, runs four at once, and finishes the others before it fails', async () => {
  const { work, open } = steps<number>()
  const result = mapConcurrent([0, 1, 2, 3, 4, 5], work)
  expect(work).toHaveBeenCalledTimes(4)
  // Each end frees a place for one more: item 3 lets item 4 begin, and item 4 lets item 5 begin.
  open[3]!.resolve(3)
  await vi.waitFor(() => expect(work).toHaveBeenCalledTimes(5))
  open[4]!.resolve(4)
  await vi.waitFor(() => expect(work).toHaveBeenCalledTimes(6))
  // The rest end out of order, yet the result follows the order of the input.
  for (const index of [5, 2, 1, 0]) open[index]!.resolve(index)
  expect(await result).toEqual([0, 1, 2, 3, 4, 5])

  const done: number[] = []
  const failing = mapConcurrent([1, 2, 3, 4, 5, 6], async (item) => {
    if (item === 2) throw new Error('second')
    done.push(item)
  })
  await expect(failing).rejects.toThrow('second')
  // Items 5 and 6 lie beyond the first four and are done all the same, although item 2 has failed.
  expect(done).toEqual([1, 3, 4, 5, 6])
})

test('debounced work runs once with the last words, at once when flushed, and not when cancelled', async () => {
  const clock = testClock()
  const search = vi.fn()
  const ask = debounce(300, search, clock)
  ask('r')
  await clock.move(299)
  // Asked 1 ms before 'r' was due, which starts the 300 ms again, so 'r' is never searched.
  ask('rum')
  await clock.move(300)
  ask('beer')
  ask.flush()
  // Nothing is waiting after the first flush, so 'beer' is searched once.
  ask.flush()
  ask('gin')
  ask.cancel()
  await clock.move(1000)
  expect(search.mock.calls).toEqual([['rum'], ['beer']])
})

test('the pause grows with the failures and stays at the last', () => {
  // The list is in seconds and the answers in milliseconds; the ninth failure is past its end and
  // keeps the last pause, 5000.
  expect([1, 2, 3, 9].map(backOff([1, 2, 5]))).toEqual([1000, 2000, 5000, 5000])
})

test('midnight comes once a day, also for a phone whose timers slept past it', async () => {
  const clock = testClock(new Date(2026, 0, 15, 23, 50))
  const reload = vi.fn()
  const end = atEachMidnight(reload, clock)
  const cancelled = vi.fn()
  // Ended as soon as it was set up, so its callback must never run.
  atEachMidnight(cancelled, clock)()
  await clock.move(10 * 60_000 - 1)
  expect(reload).not.toHaveBeenCalled()
  await clock.move(1)
  expect(reload).toHaveBeenCalledOnce()

  await clock.move(60_000)
  // Jumps from one minute past midnight on the 16th to eight on the 17th. The midnight between
  // passes without its timer, and the callback has run for it within the next minute.
  clock.set(new Date(2026, 0, 17, 8))
  await clock.move(60_000)
  expect(reload).toHaveBeenCalledTimes(2)
  end()
  await clock.move(48 * 3_600_000)
  expect(reload).toHaveBeenCalledTimes(2)
  expect(cancelled).not.toHaveBeenCalled()
})
