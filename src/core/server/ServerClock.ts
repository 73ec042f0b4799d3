import { createAtom } from 'mobx'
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
  /** By the phone's clock. */
  #heardAt = 0
  /** Changes when the phone's clock turns out to be wrong, or right again: views and reactions look once more. */
  readonly #found = createAtom('ServerClock')

  /** A clock that is wrong mostly stays so: until the first answer the last start's difference holds. */
  constructor(app: App) {
    this.#phone = app.platform.clock
    this.#preferences = app.platform.preferences
    const { ahead, at } = this.#kept
    const passed = this.#phone.now().getTime() - at
    // Set right meanwhile, it has gone back, or on by all that it was slow.
    const isSetAnew = passed < 0 || (ahead > 0 && passed >= ahead)
    this.#ahead = isSetAnew ? 0 : ahead
  }

  /** Never later than it is there: by as much as an answer is on its way, and a second. */
  now(): Date {
    return this.at(this.#phone.now())
  }

  /** For what the phone has noted by its own clock, such as when something was read. */
  at(phoneTime: Date): Date {
    this.#found.reportObserved()
    // It was fast, and has been set right: without a network the next answer may be hours away.
    const isSetBack = this.#phone.now().getTime() < this.#heardAt - MINUTE_MS
    return new Date(phoneTime.getTime() + (isSetBack ? 0 : this.#ahead))
  }

  after: Clock['after'] = (ms, work) => this.#phone.after(ms, work)

  /** From the headers of each answer. A server on another origin has to allow the app to read "Date". */
  hear(headers: Headers, askedAt: Date = this.#phone.now()) {
    const time = Date.parse(headers.get('Date') ?? '')
    if (Number.isNaN(time)) return
    const phone = this.#phone.now().getTime()
    const before = this.#ahead
    this.#heardAt = phone
    const [least, most] = [time - phone, time - askedAt.getTime()]
    // An answer that lay on the sleeping phone since last evening says little: it would still be evening.
    this.#ahead = most - least > MINUTE_MS ? Math.min(Math.max(before, least), most) : least
    const { ahead, at } = this.#kept
    const isWrong = Math.abs(this.#ahead) > MINUTE_MS
    const isOld = Math.abs(this.#ahead - ahead) > MINUTE_MS || (isWrong && Math.abs(phone - at) > MINUTE_MS)
    if (isOld) this.#preferences.setString(KEPT, `${this.#ahead} ${phone}`)
    if (Math.abs(this.#ahead - before) > MINUTE_MS) this.#found.reportChanged()
  }

  /** `at`: when it was measured, by the phone's clock. */
  get #kept(): { ahead: number; at: number } {
    const [ahead = 0, at = 0] = this.#preferences.getString(KEPT, '').split(' ').map(Number)
    return { ahead, at }
  }
}
