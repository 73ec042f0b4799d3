import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { OtpRequestPolicy } from '#data/people/phone-code/OtpRequestPolicy.ts'
import { ResendCountdown } from '#data/people/phone-code/ResendCountdown.ts'

/** active: no code was sent yet. */
export type OTPTimerState = 'active' | 'cooldown' | 'canResend' | 'expired'

const CODE_LIVES_SECONDS = 600
const RESEND_AFTER_SECONDS = 30

/** How long a sent code lives, and when another one may be asked for. */
export class OTPTimerService extends InApp {
  private wasSent = false
  readonly #clock = this.app.get(ServerClock)
  readonly #policy = this.app.get(OtpRequestPolicy)
  readonly #life: ResendCountdown
  readonly #pause: ResendCountdown

  constructor(app: App) {
    super(app)
    this.#life = new ResendCountdown(app.platform.clock)
    this.#pause = new ResendCountdown(app.platform.clock)
    makeState(this)
  }

  get remainingSeconds(): number {
    return this.#life.secondsLeft
  }

  get cooldownSeconds(): number {
    return this.#pause.secondsLeft
  }

  get state(): OTPTimerState {
    if (!this.wasSent) return 'active'
    if (this.remainingSeconds < 1) return 'expired'
    return this.cooldownSeconds > 0 ? 'cooldown' : 'canResend'
  }

  /** A code was sent that the server takes until then, by its own clock. It never lives longer than ten minutes. */
  start(expiresAt: Date) {
    this.wasSent = true
    const seconds = Math.floor((expiresAt.getTime() - this.#clock.now().getTime()) / 1000)
    this.#life.start(Math.min(CODE_LIVES_SECONDS, Math.max(0, seconds)))
    if (seconds < 1) this.#life.stop()
    this.backendCooldown(RESEND_AFTER_SECONDS)
  }

  /** The server says how long to wait. The phone's own pause between two codes is never cut short. */
  backendCooldown(seconds: number) {
    this.#pause.start(Math.max(seconds, this.#policy.currentPause?.seconds ?? 0))
  }

  stop() {
    this.#life.stop()
    this.#pause.stop()
  }
}
