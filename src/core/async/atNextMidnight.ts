import { reaction } from 'mobx'
import type { Clock } from '#platform/clock/Clock.ts'
import { addDays, phoneToday, startOfDay } from '../time/businessDay.ts'

const LOOK_EVERY_MS = 60_000

/** Runs the work once, when the clock's date has changed: at midnight, or since the clock was wrong. The answer cancels it. */
export function atNextMidnight(work: () => void, clock: Pick<Clock, 'now' | 'after'>): () => void {
  const today = phoneToday(clock.now())
  const midnight = startOfDay(addDays(today, 1)).getTime()
  let cancel = () => {}
  const look = () => {
    cancel()
    const now = clock.now()
    // Timers stand still while the phone sleeps: a single long one would end hours late.
    if (phoneToday(now) === today) cancel = clock.after(Math.min(midnight - now.getTime(), LOOK_EVERY_MS), look)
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
