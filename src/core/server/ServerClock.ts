import type { Clock } from '#platform/clock/Clock.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'
import type { App } from '../App.ts'

const KEPT = 'server_clock_ahead'
const MINUTE_MS = 60_000

/** The time as the server has it: what it has noted can't be compared with a phone's clock, which may be wrong by hours. */
export class ServerClock {
  readonly #phone: Clock
  readonly #preferences: Preferences
  #ahead: number

  /** A clock that is wrong stays so: until the first answer the last start's difference holds. */
  constructor(app: App) {
    this.#phone = app.platform.clock
    this.#preferences = app.platform.preferences
    this.#ahead = this.#kept
  }

  /** Never later than it is there: by as much as an answer is on its way, and a second. */
  now(): Date {
    return new Date(this.#phone.now().getTime() + this.#ahead)
  }

  /** From the headers of each answer. A server on another origin has to allow the app to read "Date". */
  hear(headers: Headers) {
    const time = Date.parse(headers.get('Date') ?? '')
    if (Number.isNaN(time)) return
    this.#ahead = time - this.#phone.now().getTime()
    if (Math.abs(this.#ahead - this.#kept) > MINUTE_MS) this.#preferences.setString(KEPT, `${this.#ahead}`)
  }

  get #kept(): number {
    return Number(this.#preferences.getString(KEPT)) || 0
  }
}
