import type { Clock } from '#platform/clock/Clock.ts'
import type { App } from '../App.ts'

/** The time as the server has it: what it has noted can't be compared with a phone's clock, which may be wrong by hours. */
export class ServerClock {
  readonly #phone: Clock
  #ahead = 0

  constructor(app: App) {
    this.#phone = app.platform.clock
  }

  /** Never later than it is there: by as much as an answer is on its way, and a second. */
  now(): Date {
    return new Date(this.#phone.now().getTime() + this.#ahead)
  }

  /** From the headers of each answer. A server on another origin has to allow the app to read "Date". */
  hear(headers: Headers) {
    const time = Date.parse(headers.get('Date') ?? '')
    if (!Number.isNaN(time)) this.#ahead = time - this.#phone.now().getTime()
  }
}
