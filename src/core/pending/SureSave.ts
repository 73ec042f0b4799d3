import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import type { App } from '../App.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { isRefusal } from '../server/isRefusal.ts'
import { ServerClock } from '../server/ServerClock.ts'
import type { EqualEntry, IsAnother } from './EqualEntry.ts'

/** An entry as the server lists it. */
export interface ListedEntry {
  readonly id: string
  /** The user id of whoever made it, and when: where the server tells them. */
  readonly by?: string | undefined
  readonly at?: Date | undefined
}

/**
 * What the server has of what was sent: the entries that equal it, whoever made them and however old they are. Of a
 * change to something that exists, such as an approval, `isDone`. undefined, like a throw: it can't be said now.
 */
export type Look = () => Promise<readonly ListedEntry[] | Done | undefined>

interface Done {
  readonly isDone: boolean
}

type Send = () => Promise<ApiResponse>

interface Attempt {
  readonly send: Send
  readonly look: Look
  /** The server's time at the first tap. */
  readonly since: Date
  /** The phone's. Its clock may have jumped since the last answer, and only the next one tells. */
  readonly phoneTime?: Date | undefined
  /** The ids that were in the form's list before. */
  readonly known: ReadonlySet<string> | undefined
}

/** What tells an entry of an earlier start of the app from those before it. */
export type FirstTry = Pick<Attempt, 'since' | 'phoneTime' | 'known'>

/** `since`: what is older is another entry. `surely`: what is younger is this one. */
type Begin = Pick<Attempt, 'since' | 'known'> & { readonly surely: Date }

const LOOK_MS = 20_000
/** Less may be a slow answer's. */
const JUMP_MS = 120_000

/** Another window has sent what its form began with: sent from here as well it would be booked twice. */
export const SENT_ELSEWHERE = 'sent_elsewhere'
/** He means what a colleague has entered: nothing was sent, and nothing has failed. */
const SAME_ENTRY = 'same_entry'
/** He was asked, and has left it open. */
const NOT_SAID = 'not_said'

/**
 * One write of money or stock from an open form, whatever becomes of its answer. Another entry is another `SureSave`.
 *
 * saved: the server has it. refused: it hasn't, and the form may change and try again. unknown: nobody knows yet. Then
 * what was sent stays locked; the next tap looks first, and sends the same again only when it still isn't there.
 */
export class SureSave {
  state: 'idle' | 'saving' | 'saved' | 'refused' | 'unknown' = 'idle'
  /** What was answered instead of taking it; nothing when he has taken it back himself. */
  refusal: ApiResponse | undefined = undefined
  /** Given by a form that asks about a colleague's equal entry; without it nobody is asked. */
  isAnother: IsAnother | undefined = undefined
  #attempt: Attempt | undefined
  readonly #phone: Clock
  readonly #clock: ServerClock
  readonly #isCurrent: () => boolean
  readonly #me: string | undefined
  readonly #known: ReadonlySet<string> | undefined
  readonly #locks: Locks
  readonly #draft: string | undefined

  /**
   * `known`: the ids that were in the form's list when it opened; undefined when it had none. `draft`: what the form
   * begins with. Other windows may begin with it, too, and only one at a time looks and sends.
   */
  constructor(app: App, known: Iterable<string> | undefined, draft?: string) {
    this.#phone = app.platform.clock
    this.#clock = app.get(ServerClock)
    this.#isCurrent = app.session.sameAsNow()
    this.#me = app.session.getUserId()
    this.#known = known && new Set(known)
    this.#locks = app.platform.locks
    this.#draft = draft
    makeAutoObservable(this, { refusal: observableRef, isAnother: false }, { autoBind: true })
  }

  /** Nothing of the entry may change now: it is on its way, or may have arrived. */
  get locked(): boolean {
    return this.state !== 'idle' && this.state !== 'refused'
  }

  /** false once the session has changed: it concerns nobody here any more. */
  get isCurrent(): boolean {
    return this.#isCurrent()
  }

  /** Answers how it has ended; undefined for a second tap, and once somebody else has signed in. */
  async save(send: Send, look: Look): Promise<'saved' | 'refused' | 'unknown' | undefined> {
    if (this.state === 'saving' || this.state === 'saved' || !this.isCurrent) return undefined
    const mayBeThere = this.state === 'unknown'
    // What may have arrived goes out again as it was, whatever the form holds by now.
    if (!mayBeThere || !this.#attempt) {
      const phoneTime = this.#phone.now()
      this.#attempt = { send, look, since: this.#clock.at(phoneTime), phoneTime, known: this.#known }
    }
    return this.settle(() => (mayBeThere ? this.again() : this.first()))
  }

  /** Why it doesn't go out: a colleague has entered an equal one, and its user hasn't said that his is another. */
  async unlessAnother(find: () => EqualEntry | undefined | Promise<EqualEntry | undefined>) {
    const equal = this.isAnother && (await find())
    const isAnother = !equal || (await this.isAnother?.(equal))
    // Somebody else may have signed in while the list came, and it would go out in his name.
    if (isAnother && this.isCurrent) return undefined
    return ApiResponse.notSent(isAnother === false ? SAME_ENTRY : NOT_SAID)
  }

  /**
   * For what was on its way when the app ended: it is locked, and the next tap looks first. A mere list won't do without
   * its first try: what arrived before would be taken for an older entry, and booked twice.
   */
  resume(send: Send, look: () => Promise<Done | undefined>): void
  resume(send: Send, look: Look, first: FirstTry): void
  resume(send: Send, look: Look, first: FirstTry = { since: this.#clock.now(), known: undefined }): void {
    this.#attempt = { send, look, ...first }
    this.state = 'unknown'
  }

  /** The same, where the next `save` brings what was sent, word for word, and a look that answers `isDone`. */
  resumeAsKept(): void {
    this.#attempt = undefined
    this.state = 'unknown'
  }

  private async settle(work: () => Promise<'saved' | 'unknown' | ApiResponse>) {
    this.state = 'saving'
    this.refusal = undefined
    const end = await this.alone(work)
    if (!this.isCurrent) return undefined
    return runInAction(() => {
      const isRefused = end instanceof ApiResponse && end.code !== SAME_ENTRY && end.code !== NOT_SAID
      this.refusal = isRefused ? end : undefined
      this.state = end instanceof ApiResponse ? 'refused' : end
      return this.state
    })
  }

  private alone<T>(work: () => Promise<T>): Promise<T | 'unknown'> {
    if (this.#draft === undefined) return work()
    // Somebody else may have signed in while another window had its turn.
    return this.#locks.exclusive(`sure-save:${this.#draft}`, async () => (this.isCurrent ? work() : 'unknown'))
  }

  private async first(): Promise<'saved' | 'unknown' | ApiResponse> {
    const response = await this.send()
    const came = whatCame(response)
    if (came === 'taken') return 'saved'
    // A conflict may be about this very entry: a browser repeats a write by itself when its line breaks.
    const isClear = came === 'refused' && response.statusCode !== 409
    if (isClear || came === 'notSent') return response
    const isThere = await this.isThere()
    if (isThere) return 'saved'
    return came !== 'nothing' && isThere === false ? response : 'unknown'
  }

  /** After a try that may still arrive: only the server's word about this entry ends it. */
  private async again(): Promise<'saved' | 'unknown' | ApiResponse> {
    const wasThere = await this.isThere()
    if (wasThere !== false || !this.isCurrent) return wasThere ? 'saved' : 'unknown'
    const response = await this.send()
    const came = whatCame(response)
    if (came === 'taken') return 'saved'
    if (response.code === SENT_ELSEWHERE || response.code === SAME_ENTRY) return response
    // The first try may still arrive. As a new entry it would go out without anybody looking for that one.
    if (response.code === NOT_SAID) return 'unknown'
    const isThere = await this.isThere()
    if (isThere) return 'saved'
    const isAboutIt = came === 'refused' && response.statusCode !== 401 && response.statusCode !== 429
    return isAboutIt && isThere === false ? response : 'unknown'
  }

  private async send(): Promise<ApiResponse> {
    try {
      return await this.#attempt!.send()
    } catch (error) {
      AppLogger.error('Nobody knows whether this was sent', error)
      return new ApiResponse({ success: false })
    }
  }

  /** undefined when it can't be said now. */
  private async isThere(): Promise<boolean | undefined> {
    const attempt = this.#attempt!
    const { promise: late, resolve } = Promise.withResolvers<undefined>()
    const cancel = this.#phone.after(LOOK_MS, () => resolve(undefined))
    try {
      const seen = await Promise.race([attempt.look(), late])
      if (!seen || 'isDone' in seen) return seen?.isDone
      const first = { ...this.beginOf(attempt), known: attempt.known }
      const ours = seen.map((entry) => this.isOurs(entry, first))
      return ours.includes(true) || (ours.includes(undefined) ? undefined : false)
    } catch (error) {
      AppLogger.error('Nobody could look whether this was saved', error)
      return undefined
    } finally {
      cancel()
    }
  }

  /** An equal entry of a colleague, or of an hour ago, is another one. */
  private isOurs({ id, by, at }: ListedEntry, { since, surely, known }: Begin): boolean | undefined {
    if (by !== undefined && by !== this.#me) return false
    if (known) return !known.has(id)
    if (by === undefined || at === undefined) return undefined
    // Some servers note whole seconds.
    const time = at.getTime() + 1000
    return time > surely.getTime() || (time > since.getTime() ? undefined : false)
  }

  /**
   * By a clock that had just jumped ahead, what has arrived would be older than its first try, and be sent again. One
   * that was put back, before it or since: an equal entry of that time may be this one, or another.
   */
  private beginOf({ since, phoneTime }: Attempt): Omit<Begin, 'known'> {
    const asKnownNow = phoneTime ? this.#clock.at(phoneTime) : since
    const jump = asKnownNow.getTime() - since.getTime()
    return { since: jump < -JUMP_MS ? asKnownNow : since, surely: Math.abs(jump) > JUMP_MS ? asKnownNow : since }
  }
}

function whatCame({ isSuccess, mayHaveArrived, statusCode = 0 }: ApiResponse) {
  if (isSuccess) return 'taken'
  if (!mayHaveArrived) return 'notSent'
  if (isRefusal(statusCode)) return 'refused'
  return statusCode >= 500 && statusCode !== 502 && statusCode !== 504 ? 'fault' : 'nothing'
}
