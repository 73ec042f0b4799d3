import { makeState } from '#core/makeState.ts'
import type { Clock } from '#platform/clock/Clock.ts'

/** How long no further code can be asked for. A browser may stop its timers, so the end counts and not the ticks. */
export class ResendCountdown {
  /** The phone service was asked too often, so even a longer wait may follow. */
  isPause = false
  private length = 0
  private end = 0
  private now = 0
  readonly #clock: Clock
  #stopTicking = () => {}

  constructor(clock: Clock) {
    this.#clock = clock
    makeState(this)
  }

  get secondsLeft(): number {
    const left = Math.ceil((this.end - this.now) / 1000)
    // More than the whole wait: the phone's clock was set back, and nobody waits for that.
    return left > this.length ? 0 : Math.max(0, left)
  }

  start(seconds: number, isPause = false) {
    this.stop()
    this.isPause = isPause
    this.length = seconds
    this.tick()
    this.end = this.now + seconds * 1000
    this.#stopTicking = this.#clock.every(1000, this.tick)
  }

  stop() {
    this.#stopTicking()
  }

  private tick() {
    this.now = this.#clock.now().getTime()
    if (this.length > 0 && this.end > 0 && this.secondsLeft === 0) this.stop()
  }
}
