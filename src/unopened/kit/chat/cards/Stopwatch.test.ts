/*
 * Drives a Stopwatch with a hand-set tick counter, clock and lifecycle, so that sleeping and
 * resetting the clock can be told apart by exact numbers.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { Stopwatch } from './Stopwatch.ts'

test('time counts through a sleep, and no clock that is set anew counts', () => {
  const [clock, lifecycle] = [testClock(), testLifecycle()]
  let ticks = 0
  const watch = new Stopwatch({ clock, lifecycle }, () => ticks)
  const setClock = (ms: number) => clock.set(new Date(clock.now().getTime() + ms))
  // The clock leaps an hour while in view, yet only the 5000 ticks count.
  ticks = 5000
  setClock(3_600_000)
  expect(watch.ms).toBe(5000)

  // Out of sight the clock gains 60,000 and the ticks 1000, so 59,000 were missed: 6000 + 59,000 =
  // 65,000.
  lifecycle.become('hidden')
  ticks += 1000
  setClock(60_000)
  lifecycle.become('front')
  expect(watch.ms).toBe(65_000)

  // The clock goes back, which would make the missed time negative; it is held at 0, so just the
  // 1000 ticks are added to 65,000.
  lifecycle.become('hidden')
  ticks += 1000
  setClock(-3_600_000)
  lifecycle.become('front')
  expect(watch.ms).toBe(66_000)
})
