import type { Clock } from './Clock.ts'

/** Stands still until a test moves it. */
interface TestClock extends Clock {
  /** Moves on, running in order what falls due, and lets promises settle between. */
  move(ms: number): Promise<void>
  set(now: Date): void
}

const aMoment = () => new Promise<void>((done) => setTimeout(done, 0))

/** `settle` ends when everything that was begun has come to where it waits for the clock. */
export function testClock(start: Date = new Date('2026-01-15T06:30:00Z'), settle = aMoment): TestClock {
  let now = start.getTime()
  const timers = new Set<{ at: number; work: () => void }>()
  const after = (ms: number, work: () => void) => {
    const timer = { at: now + ms, work }
    timers.add(timer)
    return () => void timers.delete(timer)
  }
  return {
    now: () => new Date(now),
    wait: (ms) => new Promise((done) => void after(ms, done)),
    after,
    every: (ms, work) => {
      let cancel = () => {}
      const next = () => {
        cancel = after(ms, () => {
          next()
          work()
        })
      }
      next()
      return () => cancel()
    },
    move: async (ms) => {
      const end = now + ms
      await settle()
      for (;;) {
        const due = [...timers].filter((timer) => timer.at <= end).sort((a, b) => a.at - b.at)[0]
        if (!due) break
        timers.delete(due)
        now = Math.max(now, due.at)
        due.work()
        await settle()
      }
      now = end
    },
    set: (time) => {
      now = time.getTime()
    },
  }
}
