import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'

/** However often it is asked: one run at a time, and one more after it. */
export class RunOnceMore {
  private readonly work: () => Promise<void>
  private readonly delayMs: number
  private readonly clock: Clock
  private running: Promise<void> = Promise.resolve()
  private next: Promise<void> | undefined

  constructor(work: () => Promise<void>, delayMs = 0, clock: Clock = browserClock()) {
    this.work = work
    this.delayMs = delayMs
    this.clock = clock
  }

  /** Ends with a run that began after this call, and fails as it does. */
  ask(): Promise<void> {
    this.next ??= this.runNext()
    return this.next
  }

  private async runNext(): Promise<void> {
    await Promise.all([this.running, this.delayMs > 0 && this.clock.wait(this.delayMs)])
    this.next = undefined
    const run = this.work()
    this.running = run.catch(() => {})
    await run
  }
}
