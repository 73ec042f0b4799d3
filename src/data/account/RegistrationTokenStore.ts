import type { App } from '#core/App.ts'
import type { Clock } from '#platform/clock/Clock.ts'

const LIVES_MS = 900_000

/** The proof of a phone number that a new account is opened with. It never leaves memory. */
export class RegistrationTokenStore {
  private readonly clock: Clock
  private stored: { token: string; at: number } | undefined

  constructor(app: App) {
    this.clock = app.platform.clock
  }

  get current(): string | undefined {
    if (this.stored && this.clock.now().getTime() - this.stored.at >= LIVES_MS) this.stored = undefined
    return this.stored?.token
  }

  keep(token: string) {
    this.stored = { token, at: this.clock.now().getTime() }
  }

  clear() {
    this.stored = undefined
  }
}
