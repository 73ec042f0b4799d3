import type { Clock } from './Clock.ts'

/** Browsers run a timer at once when it is set further ahead than this. */
const LONGEST_MS = 2 ** 31 - 1

export function browserClock(): Clock {
  const after = (ms: number, work: () => void) => {
    let timer: ReturnType<typeof setTimeout>
    const wait = (left: number) => {
      timer = setTimeout(() => (left > LONGEST_MS ? wait(left - LONGEST_MS) : work()), Math.min(left, LONGEST_MS))
    }
    wait(ms)
    return () => clearTimeout(timer)
  }
  return {
    now: () => new Date(),
    wait: (ms) => new Promise((done) => void after(ms, done)),
    after,
    every: (ms, work) => {
      const timer = setInterval(work, ms)
      return () => clearInterval(timer)
    },
  }
}
