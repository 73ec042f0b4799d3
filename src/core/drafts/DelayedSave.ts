import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Lifecycle } from '#platform/lifecycle/Lifecycle.ts'
import type { Work } from './Work.ts'

/** Saves once the user has paused, and at once before the page may go. */
export class DelayedSave {
  private readonly ms: number
  private readonly save: () => Promise<void | false>
  private readonly clock: Clock
  private readonly work: Work | undefined
  private stopTimer: (() => void) | undefined
  /** Failed, and neither given up nor followed by another one. */
  private hasFailed = false
  private last: Promise<void> = Promise.resolve()

  /** `work` is what `save` writes. false, or a throw: not all of it lies on the phone now. */
  constructor(milliseconds: number, save: () => Promise<void | false>, clock: Clock = browserClock(), work?: Work) {
    this.ms = milliseconds
    this.save = save
    this.clock = clock
    this.work = work
    if (!work) return
    work.keep = () => {
      // Also what was only brought back, or changed without a word here.
      this.soon()
      return this.now()
    }
  }

  soon(): void {
    // What was given up to be sent, and is refused, may lie nowhere.
    this.work?.kept('')
    this.stopTimer?.()
    this.stopTimer = this.clock.after(this.ms, () => void this.now().catch(() => {}))
  }

  /** Ends when everything is saved. The write begins in this very call: a page that goes gives no second moment. */
  now(): Promise<void> {
    if (!this.stopTimer && !this.hasFailed) return this.last
    this.stop()
    const text = this.work?.text ?? ''
    const saving = this.save().then((isWhole) => {
      if (isWhole !== false) this.work?.kept(text)
    })
    this.last = saving
    saving.catch(() => {
      this.hasFailed ||= this.last === saving
    })
    return saving
  }

  /** What was last written here is given up, or has gone another way: nobody has to keep it any more. */
  cancel(): void {
    this.stop()
    this.work?.kept(this.work.text)
  }

  private stop() {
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
