import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'

const LOOK_EVERY_MS = 60_000

/** Runs the work once, when the clock's date has changed. The answer cancels it. */
export function atNextMidnight(work: () => void, clock: Pick<Clock, 'now' | 'after'> = browserClock()): () => void {
  const now = clock.now()
  const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1).getTime()
  let cancel = () => {}
  const look = () => {
    const left = midnight - clock.now().getTime()
    // Timers stand still while the phone sleeps: a single long one would end hours late.
    if (left > 0) cancel = clock.after(Math.min(left, LOOK_EVERY_MS), look)
    else work()
  }
  look()
  return () => cancel()
}
