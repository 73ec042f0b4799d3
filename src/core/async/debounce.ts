import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'

export interface Debounced<A extends unknown[]> {
  (...given: A): void
  cancel(): void
  /** Runs what waits at once, as before the page goes. */
  flush(): void
}

/** Runs once the calls have paused for so long, with what the last one gave. */
export function debounce<A extends unknown[]>(
  ms: number,
  work: (...given: A) => void,
  clock: Clock = browserClock(),
): Debounced<A> {
  let stop = () => {}
  let waiting: A | undefined
  const cancel = () => {
    stop()
    waiting = undefined
  }
  const flush = () => {
    const given = waiting
    cancel()
    if (given) work(...given)
  }
  const call = (...given: A) => {
    stop()
    waiting = given
    stop = clock.after(ms, flush)
  }
  return Object.assign(call, { cancel, flush })
}
