import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Lifecycle } from '#platform/lifecycle/Lifecycle.ts'

/** Saves once the user has paused, and at once before the page may go. */
export class DelayedSave {
  private readonly ms: number
  private readonly save: () => Promise<void>
  private readonly clock: Clock
  private stopTimer: (() => void) | undefined
  /** Failed, and neither given up nor followed by another one. */
  private hasFailed = false
  private last: Promise<void> = Promise.resolve()

  constructor(milliseconds: number, save: () => Promise<void>, clock: Clock = browserClock()) {
    this.ms = milliseconds
    this.save = save
    this.clock = clock
  }

  soon(): void {
    this.stopTimer?.()
    this.stopTimer = this.clock.after(this.ms, () => void this.now().catch(() => {}))
  }

  /** Ends when everything is saved. The write begins in this very call: a page that goes gives no second moment. */
  now(): Promise<void> {
    if (!this.stopTimer && !this.hasFailed) return this.last
    this.cancel()
    const saving = this.save()
    this.last = saving
    saving.catch(() => {
      this.hasFailed ||= this.last === saving
    })
    return saving
  }

  /** What was last written here is given up. */
  cancel(): void {
    this.stopTimer?.()
    this.stopTimer = undefined
    this.hasFailed = false
    this.last = Promise.resolve()
  }

  /** A phone gives no other warning. The answer is for the end of the form, and saves what it has last. */
  saveOnLeaving(lifecycle: Lifecycle): () => void {
    const save = () => void this.now().catch(() => {})
    const stop = lifecycle.onLeaving(save)
    return () => {
      stop()
      save()
    }
  }
}
