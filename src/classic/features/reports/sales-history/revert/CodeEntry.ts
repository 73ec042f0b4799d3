import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type RevertOtpResponse, secondsLeft } from '#data/sales/sale-entry/revertCode.ts'

const RESEND_AFTER_MS = 30_000

/**
 * Two codes that are typed while they hold, by the clock of the server, which has said until when. Time is read off it: a
 * hidden page's timers sleep.
 */
export class CodeEntry extends InApp {
  email = ''
  phone = ''
  private now: Date
  readonly #clock = this.app.get(ServerClock)
  readonly #phone = this.app.platform.clock
  readonly #codes: RevertOtpResponse
  readonly #resendFrom: Date | undefined

  /** `resendFrom`: new codes can't be asked for earlier. */
  constructor(app: App, codes: RevertOtpResponse, resendFrom: Date | undefined) {
    super(app)
    this.#codes = codes
    this.#resendFrom = resendFrom
    this.now = this.#clock.now()
    makeState<this, 'now'>(this, { now: observableRef })
  }

  start(): () => void {
    return this.#phone.every(1000, this.look)
  }

  look() {
    this.now = this.#clock.now()
  }

  get secondsLeft(): number {
    return secondsLeft(this.#codes, this.now)
  }
  get isExpired(): boolean {
    return this.secondsLeft === 0
  }
  get isComplete(): boolean {
    return this.email.length === 6 && this.phone.length === 6
  }
  get resendIn(): number {
    const from = this.#resendFrom?.getTime() ?? 0
    return Math.max(0, Math.ceil((from - this.now.getTime()) / 1000))
  }

  typeEmail(code: string) {
    this.email = code
  }
  typePhone(code: string) {
    this.phone = code
  }

  /** From when on the codes after these may be asked for; undefined: it is too early for these. */
  resend(): Date | undefined {
    this.look()
    return this.resendIn > 0 ? undefined : new Date(this.now.getTime() + RESEND_AFTER_MS)
  }
}

/** The masked addresses to which the codes went; '' for one that the server doesn't name. */
export const sentTo = (message: string) => ({
  email: /[\w.+-]*\*+[\w.*+-]*@[\w*-]+(\.[\w-]+)+/.exec(message)?.[0] ?? '',
  phone: /\+?\d*\*+\d+(?![\w.*]*@)/.exec(message)?.[0] ?? '',
})
