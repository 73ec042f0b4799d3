import { computed, createAtom } from 'mobx'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Lifecycle } from '#platform/lifecycle/Lifecycle.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'
import type { App } from '../App.ts'
import { atEachMidnight } from '../async/atEachMidnight.ts'
import { endAll } from '../async/endAll.ts'
import { businessToday, type IsoDay, NIGHT_MS } from '../time/businessDay.ts'

const KEPT = 'server_clock_ahead'
const MINUTE_MS = 60_000
const SECOND_MS = 1000

/**
 * The server's time. What the server has dated can't be compared with the phone's clock, which may be wrong by hours.
 */
export class ServerClock {
  readonly #phone: Clock
  readonly #preferences: Preferences
  #ahead: number
  /** When the last answer came, by the phone's clock. */
  #heardAt = 0
  /** The server's own time in that answer; 0 when there was none. */
  #lastTime: number
  /** Changes when the phone's clock turns out to be wrong, or right again: views and reactions look once more. */
  readonly #found = createAtom('ServerClock')
  #unsure: (() => void)[] = []
  readonly #today: { get(): IsoDay }
  readonly #evening: { get(): IsoDay }

  /**
   * Until the first answer the difference of the last start is used: a phone's clock that is wrong mostly stays wrong.
   */
  constructor(app: App) {
    this.#phone = app.platform.clock
    this.#preferences = app.platform.preferences
    const { ahead, at } = this.#kept
    const passed = this.#phone.now().getTime() - at
    // A clock that was set right since then has gone back, or forward by at least as much as it was slow.
    const isSetAnew = passed < 0 || (ahead > 0 && passed >= ahead)
    this.#ahead = isSetAnew ? 0 : ahead
    this.#lastTime = at + ahead
    this.#today = this.#dayAt(app.platform.lifecycle)
    this.#evening = this.#dayAt(app.platform.lifecycle, NIGHT_MS)
  }

  /**
   * The shop's day. On an open page it becomes the next one at midnight, with all that follows from it. An entry keeps the
   * day on which it was begun: see `FormDay`.
   */
  get today(): IsoDay {
    return this.#today.get()
  }

  /** Of which day the cash in the till is: a shop that closes after midnight still counts that of the evening before. */
  get evening(): IsoDay {
    return this.#evening.get()
  }

  /** Never later than the server's own time, but earlier by as long as an answer takes, and up to a second more. */
  now(): Date {
    return this.at(this.#phone.now())
  }

  /** The server's time at a moment that the phone has noted by its own clock, such as when something was read. */
  at(phoneTime: Date): Date {
    this.#found.reportObserved()
    // The phone's clock was fast, and has been set right. The old difference is wrong from now on, and without a
    // network the next answer may be hours away.
    const isSetBack = this.#phone.now().getTime() < this.#heardAt - MINUTE_MS
    return new Date(phoneTime.getTime() + (isSetBack ? 0 : this.#ahead))
  }

  /**
   * What time it is now, for who asks later. The server's next answer may show that the phone's clock is wrong, and from
   * then on it is certain: somebody may set the clock right meanwhile.
   */
  moment(): () => Date {
    const [phone, since] = [this.#phone.now(), this.#lastTime]
    let time = this.now()
    this.#unsure.push(() => {
      const isPossible = (moment: Date) => moment.getTime() >= since && moment <= this.now()
      const then = this.at(phone)
      if (isPossible(then)) time = then
      // The phone's clock was wrong, and somebody has set it right since: nearer than now nobody can tell.
      else if (!isPossible(time)) time = this.now()
    })
    return () => {
      this.#found.reportObserved()
      return time
    }
  }

  /**
   * After this moment is sent what goes now, for certain: so that it can be told from older equal entries. However the
   * phone's clock was changed, it is sent after the server's last answer.
   */
  sentNow(): Date {
    const now = this.now().getTime()
    const last = this.#lastTime || now
    // The answers tell whole seconds, and so do some entries.
    return new Date(now < last ? last : Math.min(last + 2 * SECOND_MS - 1, now))
  }

  after: Clock['after'] = (ms, work) => this.#phone.after(ms, work)

  #dayAt(lifecycle: Lifecycle, lateMs = 0) {
    const clock = { now: () => new Date(this.now().getTime() - lateMs), after: this.after }
    let stop = () => {}
    const midnight = createAtom(
      'midnight',
      () => {
        const renew = () => midnight.reportChanged()
        // Timers stand still while the phone sleeps.
        stop = endAll([
          atEachMidnight(renew, clock),
          lifecycle.onChange((state) => void (state === 'front' && renew())),
        ])
      },
      () => stop(),
    )
    return computed(() => {
      midnight.reportObserved()
      return businessToday(clock.now())
    })
  }

  /** From the headers of each answer. A server on another origin has to allow the app to read "Date". */
  hear(headers: Headers, askedAt: Date = this.#phone.now()) {
    const time = Date.parse(headers.get('Date') ?? '')
    if (Number.isNaN(time)) return
    const phone = this.#phone.now().getTime()
    const before = this.#ahead
    this.#heardAt = phone
    this.#lastTime = time
    const [least, most] = [time - phone, time - askedAt.getTime()]
    // If the phone slept before it read the answer, the answer's time may be hours old. Then it only says between which
    // bounds the difference lies.
    this.#ahead = most - least > MINUTE_MS ? Math.min(Math.max(before, least), most) : least
    const { ahead, at } = this.#kept
    const isOld = Math.abs(this.#ahead - ahead) > MINUTE_MS || Math.abs(phone - at) > MINUTE_MS
    if (isOld) this.#preferences.setString(KEPT, `${this.#ahead} ${phone}`)
    for (const settle of this.#unsure.splice(0)) settle()
    if (Math.abs(this.#ahead - before) > MINUTE_MS) this.#found.reportChanged()
  }

  /** The difference that was stored last; `at`: when it was measured, by the phone's clock. */
  get #kept(): { ahead: number; at: number } {
    const [ahead = 0, at = 0] = this.#preferences.getString(KEPT, '').split(' ').map(Number)
    return { ahead, at }
  }
}
