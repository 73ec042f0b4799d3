import type { Clock } from './Clock.ts'

/** The real time, wherever the code runs: page, worker or Node. */
export const systemClock: Clock = {
  now: () => new Date(),
  wait: (ms) => new Promise((done) => setTimeout(done, ms)),
  after: (ms, work) => {
    const timer = setTimeout(work, ms)
    return () => clearTimeout(timer)
  },
  every: (ms, work) => {
    const timer = setInterval(work, ms)
    return () => clearInterval(timer)
  },
}
