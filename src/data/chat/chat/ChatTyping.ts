/*
 * Keeps an observable map of users who are typing, each with an end time that `heard` pushes
 * forward and a shared timer checks.
 */
import { observable, runInAction } from 'mobx'
import type { Clock } from '#platform/clock/Clock.ts'

const SHOWN_MS = 4000
const SWEEP_MS = 1000

/** Who is writing just now. */
export class ChatTyping {
  /** By user id: until when. */
  readonly until = observable.map<string, number>()
  private readonly clock: Clock
  private stopSweep: (() => void) | undefined

  constructor(clock: Clock) {
    this.clock = clock
  }

  heard(userId: string): void {
    runInAction(() => this.until.set(userId, this.clock.now().getTime() + SHOWN_MS))
    // One timer serves all users, however often they are heard.
    this.stopSweep ??= this.clock.every(SWEEP_MS, () => this.sweep())
  }

  stop(): void {
    this.stopSweep?.()
    this.stopSweep = undefined
  }

  private sweep() {
    const now = this.clock.now().getTime()
    runInAction(() => {
      // Heard at 0, a user ends at 4000; the sweep at 4000 still keeps him, the one at 5000
      // removes him.
      for (const [userId, until] of this.until) if (until < now) this.until.delete(userId)
    })
    if (!this.until.size) this.stop()
  }
}
