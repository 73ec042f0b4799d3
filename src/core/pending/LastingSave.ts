import type { App } from '../App.ts'
import type { JsonFields } from '../json/JsonFields.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { ServerClock } from '../server/ServerClock.ts'
import type { EqualEntry } from './EqualEntry.ts'
import { type HeldWrite, PendingWrites } from './PendingWrites.ts'
import { type Look, SENT_ELSEWHERE, SureSave } from './SureSave.ts'

interface LastingRules<E> {
  /** Which form it is, and where: "expense" and a shop's id. */
  readonly form: string
  readonly place: string
  /** The ids that were in its list when it opened. */
  readonly known?: Iterable<string> | undefined
  readonly read: (json: JsonFields) => E
  readonly send: (entry: E) => Promise<ApiResponse>
  /** What the server has of it; `since` is its time when the entry was first sent. */
  readonly look: (entry: E, since: Date) => ReturnType<Look>
  /** What a colleague has entered since then: he may have been asked to, because this one didn't go through. */
  readonly equal?: (entry: E, since: Date) => Promise<EqualEntry | undefined>
}

interface Sent<E> {
  readonly id: string
  readonly entry: E
  readonly since: Date
  /** As for an `Attempt` of a `SureSave`. */
  readonly phoneTime: Date | undefined
  readonly known: readonly string[] | undefined
}

/** Taking them off the phone may last longer than it takes to open the next form. */
const givenUp = new Set<string>()

/**
 * A `SureSave` that outlives the app. What is sent lies on the phone until its end is known, and a form that is opened
 * after a reload begins with it: an empty one would have the same money entered again.
 */
export class LastingSave<E> {
  readonly saving: SureSave
  readonly #app: App
  readonly #rules: LastingRules<E>
  readonly #known: readonly string[] | undefined
  readonly #pending: PendingWrites<string, Sent<E>>
  readonly #key: string
  #sent: Sent<E> | undefined
  #isKept = false
  /** What it began with has ended in another window. */
  #isElsewhere = false
  #lookingBack: Promise<E | undefined> | undefined
  #turn: { readonly come: Promise<HeldWrite<Sent<E>>>; readonly end: () => void } | undefined

  constructor(app: App, rules: LastingRules<E>) {
    this.#app = app
    this.#rules = rules
    this.#known = rules.known && [...rules.known]
    this.saving = new SureSave(app, this.#known)
    this.#key = [rules.form, app.session.owner, rules.place].join('|')
    this.#pending = new PendingWrites(app, {
      keyOf: (key) => key,
      read: (json): Sent<E> => ({
        id: json.required('text', 'id'),
        since: json.required('dateTime', 'since'),
        phoneTime: json.dateTime('phoneTime'),
        known: json.value('known') === undefined ? undefined : json.texts('known'),
        entry: json.object('entry', rules.read)!,
      }),
      // A form that nobody could send any more would help no one.
      replacesUnreadable: true,
    })
  }

  /** What was on its way when the app ended. It is locked, and the next tap looks first. */
  bringBack(): Promise<E | undefined> {
    this.#lookingBack ??= this.#bringBack()
    return this.#lookingBack
  }

  /** `read` answers what to send, or why nothing can be sent. */
  async save(read: () => Promise<E | ApiResponse>) {
    const { saving } = this
    const wasLocked = saving.locked
    await this.#lookingBack
    // It came back in this very moment, and he hasn't seen it yet.
    if (saving.locked !== wasLocked || saving.state === 'saving') return undefined
    const end = await saving.save(
      () => this.#begin(read),
      () => this.#look(),
    )
    // Before another window has its turn: it would send what is refused here, and entered again.
    if (end === 'saved' || end === 'refused') await this.#forget(await this.#turn?.come)
    this.#turn?.end()
    this.#turn = undefined
    return end
  }

  /** Whoever leaves a form that may have been sent is told to look for it, and the next one begins empty. */
  leave(): void {
    if (this.saving.isCurrent && this.saving.state === 'unknown') void this.#forget()
  }

  async #bringBack(): Promise<E | undefined> {
    const lying = await this.#pending.read(this.#key)
    if (typeof lying === 'string' || !this.saving.isCurrent || this.saving.locked) return undefined
    const sent = lying.found
    if (givenUp.has(sent.id)) return undefined
    this.#sent = sent
    this.#isKept = true
    this.saving.resume(
      () => this.#sendAgain(sent),
      () => this.#look(),
      { since: sent.since, phoneTime: sent.phoneTime, known: sent.known && new Set(sent.known) },
    )
    return sent.entry
  }

  async #begin(read: () => Promise<E | ApiResponse>): Promise<ApiResponse> {
    if (this.#isElsewhere) return ApiResponse.notSent(SENT_ELSEWHERE)
    if (this.#sent) return this.#sendAgain(this.#sent)
    const entry = await read()
    if (entry instanceof ApiResponse) return entry
    const phoneTime = this.#app.platform.clock.now()
    const since = this.#app.get(ServerClock).at(phoneTime)
    const sent = { id: crypto.randomUUID(), entry, since, phoneTime, known: this.#known }
    const begun = this.saving.isCurrent ? await this.#pending.begin(this.#key, sent) : 'occupied'
    if (begun === 'occupied') return ApiResponse.notSent(SENT_ELSEWHERE)
    if (begun === 'failed') AppLogger.error('An entry is sent that the phone can’t keep')
    this.#sent = sent
    this.#isKept = begun === 'started'
    return this.#send(sent)
  }

  #sendAgain = async (sent: Sent<E>) => {
    const hindrance = await this.saving.unlessAnother(() => this.#rules.equal?.(sent.entry, this.#since(sent)))
    return hindrance ?? this.#send(sent)
  }

  #send = (sent: Sent<E>) =>
    this.#alone(async () =>
      (await this.#hasEndedElsewhere(sent)) ? ApiResponse.notSent(SENT_ELSEWHERE) : this.#rules.send(sent.entry),
    )

  /** Another window has brought it back, too, and knows its end: only there he is told what to do now. */
  async #hasEndedElsewhere({ id }: Sent<E>): Promise<boolean> {
    const lying = this.#isKept ? await this.#pending.read(this.#key) : 'blocked'
    this.#isElsewhere = typeof lying === 'string' ? lying === 'none' : lying.found.id !== id
    return this.#isElsewhere
  }

  /**
   * From the first look or try until it has ended no other window does the same: it may have brought the entry back, too,
   * and if both looked before either sends, both would send.
   */
  async #alone<T>(step: () => Promise<T>): Promise<T> {
    this.#turn ??= this.#takeTurn()
    await this.#turn.come
    return step()
  }

  #takeTurn() {
    const come = Promise.withResolvers<HeldWrite<Sent<E>>>()
    const over = Promise.withResolvers<void>()
    const hold = (held: HeldWrite<Sent<E>>) => {
      come.resolve(held)
      return over.promise
    }
    this.#pending.exclusive(this.#key, hold).catch(come.reject)
    return { come: come.promise, end: over.resolve }
  }

  async #look(): ReturnType<Look> {
    const sent = this.#sent
    if (!sent) return { isDone: false }
    return this.#alone(() => this.#rules.look(sent.entry, this.#since(sent)))
  }

  /** By a clock that had just jumped ahead it would look for what came later. */
  #since({ since, phoneTime }: Sent<E>): Date {
    const asKnownNow = phoneTime && this.#app.get(ServerClock).at(phoneTime)
    return asKnownNow && asKnownNow < since ? asKnownNow : since
  }

  /** `held`: given during its turn, which nobody else can have meanwhile. */
  async #forget(held?: HeldWrite<Sent<E>>): Promise<void> {
    const sent = this.#sent
    this.#sent = undefined
    if (!sent) return
    givenUp.add(sent.id)
    await (held ? held.clear(sent.id) : this.#pending.clear(this.#key, sent.id))
  }
}
