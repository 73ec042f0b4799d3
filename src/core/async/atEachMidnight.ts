import { reaction } from 'mobx'
import type { Clock } from '#platform/clock/Clock.ts'
import { businessToday, phoneToday } from '../time/businessDay.ts'

const LOOK_EVERY_MS = 60_000

/** Runs the work whenever the clock's date has changed: at midnight, or since the clock was wrong. The answer ends it. */
export function atEachMidnight(work: () => void, clock: Pick<Clock, 'now' | 'after'>): () => void {
  // Views name the shop's days, and say of moments whether they were today for the phone.
  const daysAt = (now: Date) => businessToday(now) + phoneToday(now)
  let today = daysAt(clock.now())
  let cancel = () => {}
  const look = () => {
    cancel()
    const now = clock.now()
    // Timers stand still while the phone sleeps: a single long one would end hours late.
    cancel = clock.after(LOOK_EVERY_MS - (now.getTime() % LOOK_EVERY_MS), look)
    if (daysAt(now) === today) return
    today = daysAt(now)
    work()
  }
  const stop = reaction(() => clock.now().getTime(), look)
  look()
  return () => {
    stop()
    cancel()
  }
}
