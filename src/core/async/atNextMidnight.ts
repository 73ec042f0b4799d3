import { reaction } from 'mobx'
import type { Clock } from '#platform/clock/Clock.ts'
import { businessToday, phoneToday } from '../time/businessDay.ts'

const LOOK_EVERY_MS = 60_000

/** Runs the work once, when the clock's date has changed: at midnight, or since the clock was wrong. The answer cancels it. */
export function atNextMidnight(work: () => void, clock: Pick<Clock, 'now' | 'after'>): () => void {
  // Views name the shop's days, and say of moments whether they were today for the phone.
  const daysAt = (now: Date) => businessToday(now) + phoneToday(now)
  const today = daysAt(clock.now())
  let cancel = () => {}
  const look = () => {
    cancel()
    const now = clock.now()
    // Timers stand still while the phone sleeps: a single long one would end hours late.
    if (daysAt(now) === today) cancel = clock.after(LOOK_EVERY_MS - (now.getTime() % LOOK_EVERY_MS), look)
    else {
      end()
      work()
    }
  }
  const stop = reaction(() => clock.now().getTime(), look)
  const end = () => {
    stop()
    cancel()
  }
  look()
  return end
}
