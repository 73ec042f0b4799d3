/*
 * Keeps one observable flag that Root reads: the session's expiry raises it, and the clock or the
 * notice's button lowers it.
 */
import type { App } from '#core/App.ts'
import { makeState } from '#core/makeState.ts'
import type { Clock } from '#platform/clock/Clock.ts'

const SHOWN_MS = 2000

/** Tells why somebody is suddenly at the login. */
export class SessionExpiry {
  isShown = false
  readonly #clock: Clock

  constructor(app: App) {
    this.#clock = app.platform.clock
    // Must come before show is handed over: show and close are passed without their object and
    // rely on being bound.
    makeState(this)
    app.session.onExpired(this.show)
  }

  private show() {
    this.isShown = true
    this.#clock.after(SHOWN_MS, this.close)
  }

  close() {
    this.isShown = false
  }
}
