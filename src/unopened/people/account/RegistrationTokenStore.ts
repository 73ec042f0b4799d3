import type { App } from '#core/App.ts'
import { tenIndianDigits } from '#core/phone/indianMobile.ts'
import type { Clock } from '#platform/clock/Clock.ts'

const LIVES_MS = 900_000

/**
 * The proof of a phone number that a new account is opened with. It never leaves memory, and whoever signs in or asks for
 * another number doesn't get it: he would open his firm under a stranger's.
 */
export class RegistrationTokenStore {
  private readonly clock: Clock
  private stored: { phone: string; token: string; at: number } | undefined

  constructor(app: App) {
    this.clock = app.platform.clock
    app.session.onChange(() => this.clear())
  }

  tokenOf(phone: string): string | undefined {
    if (this.stored && this.clock.now().getTime() - this.stored.at >= LIVES_MS) this.clear()
    return this.stored?.phone === plain(phone) ? this.stored.token : undefined
  }

  keep(phone: string, token: string) {
    this.stored = { phone: plain(phone), token, at: this.clock.now().getTime() }
  }

  clear() {
    this.stored = undefined
  }
}

/** "+91 98765 43210" and "9876543210" are one number. */
const plain = (phone: string) => tenIndianDigits(phone) ?? phone
