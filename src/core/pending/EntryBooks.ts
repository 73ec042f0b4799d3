import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { ServerClock } from '../server/ServerClock.ts'
import { AlreadyWritten, type Around, type WrittenEntry } from './AlreadyWritten.ts'
import type { SentTry } from './Booking.ts'
import type { EntryRules } from './EntryRules.ts'
import { type BookingDay, FormDay } from './FormDay.ts'
import type { EntryTry } from './KeptEntry.ts'
import type { SentOnce } from './SentOnce.ts'

/** What to send, and what the books had of it right before. */
interface Made<E, Before> {
  readonly request: E
  readonly before: Before
  readonly around: Around | ApiResponse | undefined
}

const LOOK_MS = 20_000

/** What the server has of one entry, as its rules read it. Nothing is sent from here. */
export class EntryBooks<E, Before> extends InApp {
  /** What its user was last told to compare is about this one. */
  compared: EntryTry<E, Before> | undefined = undefined
  readonly #rules: EntryRules<E, Before>
  readonly #once: SentOnce
  readonly #clock = this.app.get(ServerClock)

  constructor(app: App, rules: EntryRules<E, Before>, once: SentOnce) {
    super(app)
    this.#rules = rules
    this.#once = once
  }

  get hasList(): boolean {
    return this.#rules.look !== undefined
  }

  /** An answer says why nothing can be sent. */
  async make(on: FormDay): Promise<Made<E, Before> | ApiResponse> {
    const { day } = on
    const request = await this.#rules.request(on, false)
    if (request instanceof ApiResponse) return request
    const [before, around] = await Promise.all([
      this.#soon(() => this.#rules.before(request)),
      this.#soon(async () => this.#rules.around?.(request)),
    ])
    // Without it nobody could tell later whether it has arrived. The other list may say why, such as a shop that isn't his.
    if (before === undefined) return around instanceof ApiResponse ? around : ApiResponse.notSent()
    // The server's answer has told that the phone's date is wrong.
    return on.day === day ? { request, before, around } : this.make(on)
  }

  /**
   * Before each try its user says whether the books have it already. `tries`: all that have left. `made`: what goes out for
   * the first time; else the last one goes again.
   */
  async whyNot(tries: readonly EntryTry<E, Before>[], made?: Pick<Made<E, Before>, 'request' | 'around'>) {
    const { around: list, takeOut, ask } = this.#rules
    const request = made ? made.request : tries.at(-1)!.request!
    const first = made ? undefined : this.sent(tries.at(-1)!)
    const find = async () => {
      const found = made ? made.around : await this.#soon(async () => list?.(request, first))
      if (!found || found instanceof ApiResponse) return found
      // What he has entered since the first one may be his way round it.
      const since = tries[0]?.since
      const isSince = ({ at }: WrittenEntry) => Boolean(since && at && at >= since)
      const there = found.there.map((one) => (isSince(one) ? { ...one, isOwn: false } : one))
      return { ...found, there, rest: takeOut && found.rest }
    }
    const refusal = list && (await this.app.get(AlreadyWritten).whyNot(this.#once.id, find))
    return refusal ?? ask?.(request, first)
  }

  /**
   * Which of the tries is there, the newest first. A text: only its user can tell. undefined: nobody can say. No list: it
   * counts by its id.
   */
  async find(tries: readonly EntryTry<E, Before>[]): Promise<EntryTry<E, Before> | string | false | undefined> {
    if (!this.hasList) return false
    const all: (string | false | undefined)[] = []
    for (const one of tries.toReversed()) {
      const seen = await this.#soon(() => this.#rules.look!(one.request!, this.sent(one)))
      if (seen === true) return one
      if (typeof seen === 'string' && !all.some(Boolean)) this.compared = one
      all.push(seen)
    }
    return all.includes(undefined) ? undefined : (all.find((seen) => seen !== false) ?? false)
  }

  /** None of the tries is there, as its user says: what is there now was there before. undefined: nobody can say. */
  async notAmong(tries: readonly EntryTry<E, Before>[]): Promise<readonly EntryTry<E, Before>[] | undefined> {
    const anew = await Promise.all(
      tries.map(async (one) => ({ ...one, before: await this.#soon(() => this.#rules.before(one.request!)) })),
    )
    return anew.some(({ before }) => before === undefined) ? undefined : anew
  }

  sent({ before, since }: EntryTry<E, Before>): SentTry<Before> {
    return { id: this.#once.id, before, since, me: this.app.session.getUserId() }
  }

  /** He may have corrected nothing but its day. */
  dayOf({ day: kept }: EntryTry<E, Before>): BookingDay {
    const { day: rules } = this.#rules
    const day = new FormDay(this.app, rules === 'none' ? {} : rules)
    day.bringBack(kept)
    return day.day
  }

  /** Older versions have kept what was typed, not what was sent. */
  async complete(tries: readonly EntryTry<E, Before>[], day: FormDay): Promise<readonly EntryTry<E, Before>[]> {
    if (tries.every(({ request }) => request)) return tries
    const request = await this.#rules.request(day, true)
    if (request instanceof ApiResponse) throw new Error('What was sent can’t be made anew')
    return tries.map((one) => ({ ...one, request: one.request ?? request }))
  }

  tellSaved(): void {
    try {
      this.#rules.onSaved?.()
    } catch (error) {
      AppLogger.error('An entry is saved, and a view has failed over it', error)
    }
  }

  async #soon<T>(ask: () => Promise<T>): Promise<T | undefined> {
    const late = Promise.withResolvers<undefined>()
    const cancel = this.#clock.after(LOOK_MS, () => late.resolve(undefined))
    try {
      return await Promise.race([ask(), late.promise])
    } catch (error) {
      AppLogger.error('Nobody could look what the server has', error)
      return undefined
    } finally {
      cancel()
    }
  }
}
