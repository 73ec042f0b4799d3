import { DAY_MS } from '#core/time/businessDay.ts'
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import type { JsonFields } from '../json/JsonFields.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { type SentAt, ServerClock } from '../server/ServerClock.ts'
import { type EntryId, keptEntryId } from './EntryId.ts'
import type { EqualEntry } from './EqualEntry.ts'
import { type HeldWrite, PendingWrites } from './PendingWrites.ts'
import { type Look, SENT_ELSEWHERE, SureSave } from './SureSave.ts'

interface LastingRules<E> {
  /** The form's name, and what it was opened for: "expense" and a shop's id. The entry is kept under both. */
  readonly form: string
  readonly place: string
  /** Where the same entries may lie as well: what is unfinished there comes back here, too. */
  readonly other?: { readonly form?: string; readonly place?: string }
  /** The ids that were in the form's list when it opened. */
  readonly known?: Iterable<string> | undefined
  readonly read: (json: JsonFields) => E
  /** `id`: the same for each try, also after a restart. */
  readonly send: (entry: E, id: EntryId) => Promise<ApiResponse>
  /** What the server has of the entry, which was first sent after `since`, by the server's time. */
  readonly look: (entry: E, since: Date) => ReturnType<Look>
  /** A colleague's equal entry since then: the user may have asked him for it, because his own seemed to fail. */
  readonly equal?: (entry: E, since: Date) => Promise<EqualEntry | undefined>
}

interface Sent<E> extends SentAt {
  readonly id: EntryId
  readonly entry: E
  readonly known: readonly string[] | undefined
}

/**
 * The ids of entries that are settled or given up. Deleting one from the phone takes time, and a form that is opened
 * meanwhile must not begin with it.
 */
const givenUp = new Set<string>()
/**
 * A `SureSave` that outlives the app. The entry is kept on the phone until it is known what has become of it, and a
 * form that is opened after a reload begins with it: in an empty form the user would enter the same money again.
 */
export class LastingSave<E> extends InApp {
  readonly saving: SureSave
  readonly #rules: LastingRules<E>
  readonly #known: readonly string[] | undefined
  readonly #pending: PendingWrites<string, Sent<E>>
  #key: string
  #sent: Sent<E> | undefined
  #isKept = false
  /** Another window has settled the entry that this form holds: it must not be sent from here any more. */
  #isElsewhere = false
  #lookingBack: Promise<E | undefined> | undefined
  #turn: { readonly come: Promise<HeldWrite<Sent<E>>>; readonly end: () => void } | undefined

  constructor(app: App, rules: LastingRules<E>) {
    super(app)
    this.#rules = rules
    this.#known = rules.known && [...rules.known]
    this.saving = new SureSave(app, this.#known)
    this.#key = this.#keyOf()
    this.#pending = new PendingWrites(app, {
      keyOf: (key) => key,
      read: (json): Sent<E> => ({
        id: keptEntryId(json.required('text', 'id')),
        since: json.required('dateTime', 'since'),
        // The version before kept only one of them.
        surely: json.dateTime('surely') ?? json.required('dateTime', 'since'),
        known: json.value('known') === undefined ? undefined : json.texts('known'),
        entry: json.object('entry', rules.read)!,
      }),
      // For a form that never calls `bringBack`.
      replacesUnreadable: true,
    })
  }

  /**
   * The entry that was being sent when the app ended. It is locked, and the next tap first asks whether it has arrived.
   */
  bringBack(): Promise<E | undefined> {
    this.#lookingBack ??= this.#bringBack()
    return this.#lookingBack
  }

  /** `read` answers what to send, or why nothing can be sent. */
  async save(read: () => Promise<E | ApiResponse>) {
    const { saving } = this
    const wasLocked = saving.locked
    await this.#lookingBack
    // The kept entry came back during this very tap. The user hasn't seen it yet, and meant what he had typed.
    if (saving.locked !== wasLocked || saving.state === 'saving') return undefined
    const end = await saving.save(
      () => this.#begin(read),
      () => this.#look(),
    )
    // Before another window gets its turn: that one would send the refused entry, while the user enters it anew.
    if (end === 'saved' || end === 'refused') await this.#forget(await this.#turn?.come)
    this.#turn?.end()
    this.#turn = undefined
    return end
  }

  #keyOf = ({ form = this.#rules.form, place = this.#rules.place }: LastingRules<E>['other'] = {}) =>
    [form, this.app.session.owner, place].join('|')

  async #bringBack(): Promise<E | undefined> {
    const { other } = this.#rules
    let lying = await this.#pending.read(this.#key)
    if (lying === 'none' && other) {
      const there = await this.#pending.read(this.#keyOf(other))
      if (typeof there !== 'string') {
        this.#key = this.#keyOf(other)
        lying = there
      }
    }
    // Told once, and then forgotten: otherwise the entry would block this form for ever.
    if (lying === 'blocked' && (await this.#pending.dropUnreadable(this.#key))) this.saving.loseEarlier()
    if (typeof lying === 'string' || !this.saving.isCurrent || this.saving.locked) return undefined
    const sent = lying.found
    if (givenUp.has(sent.id)) return undefined
    const first = { ...sent, known: sent.known && new Set(sent.known) }
    this.#sent = sent
    if (this.app.get(ServerClock).now().getTime() - sent.since.getTime() >= DAY_MS) {
      const found = await this.saving.find({ ...first, look: () => this.#rules.look(sent.entry, sent.since) })
      // After a day nobody finds out any more, and it would bar this form for ever.
      if (found === 'unclear') {
        this.saving.loseEarlier()
        await this.#forget()
        return undefined
      }
    }
    this.#keeps(true)
    this.saving.resume(
      sent.id,
      () => this.#sendAgain(sent),
      () => this.#look(),
      first,
    )
    return sent.entry
  }

  async #begin(read: () => Promise<E | ApiResponse>): Promise<ApiResponse> {
    const { once } = this.saving
    if (this.#isElsewhere || once.isSentElsewhere) return ApiResponse.notSent(SENT_ELSEWHERE)
    if (this.#sent) return this.#sendAgain(this.#sent)
    const entry = await read()
    if (entry instanceof ApiResponse) return entry
    once.sending()
    const sent = { id: once.id, entry, ...this.app.get(ServerClock).sentNow(), known: this.#known }
    const begun = this.saving.isCurrent ? await this.#pending.begin(this.#key, sent) : 'occupied'
    if (begun === 'occupied') return ApiResponse.notSent(SENT_ELSEWHERE)
    if (begun === 'failed') AppLogger.error('An entry is sent that the phone can’t keep')
    // A refused one is tried again under the same id.
    givenUp.delete(sent.id)
    this.#sent = sent
    this.#keeps(begun === 'started')
    return this.#send(sent)
  }

  #sendAgain = async (sent: Sent<E>) => {
    const hindrance = await this.saving.unlessAnother(() => this.#rules.equal?.(sent.entry, sent.since))
    return hindrance ?? this.#send(sent)
  }

  #send = (sent: Sent<E>) =>
    this.#alone(async () =>
      (await this.#hasEndedElsewhere(sent))
        ? ApiResponse.notSent(SENT_ELSEWHERE)
        : this.#rules.send(sent.entry, sent.id),
    )

  /**
   * Whether another window, which began with the same entry, has settled it. Only there the user reads how it ended.
   */
  async #hasEndedElsewhere({ id }: Sent<E>): Promise<boolean> {
    const lying = this.#isKept ? await this.#pending.read(this.#key) : 'blocked'
    this.#isElsewhere = typeof lying === 'string' ? lying === 'none' : lying.found.id !== id
    return this.#isElsewhere
  }

  /**
   * Keeps other windows out from the first look or try until the end is known. They may have begun with the same kept
   * entry, and if two windows looked before either sends, both would send.
   */
  async #alone<T>(step: (held: HeldWrite<Sent<E>>) => Promise<T>): Promise<T> {
    this.#turn ??= this.#takeTurn()
    return step(await this.#turn.come)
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
    return this.#alone(async (held) => {
      const seen = await this.#rules.look(sent.entry, sent.since)
      // Nobody will ever know: it ends with its form, and bars no other one.
      if (seen && 'isDone' in seen && seen.isDone === undefined) {
        await held.clear(sent.id)
        this.#keeps(false)
      }
      return seen
    })
  }

  #keeps(isKept: boolean) {
    this.#isKept = isKept
    this.saving.comesBack = isKept
  }

  /** `held`: given while this window has its turn, for whose end `clear` of `PendingWrites` would wait for ever. */
  async #forget(held?: HeldWrite<Sent<E>>): Promise<void> {
    const sent = this.#sent
    this.#sent = undefined
    if (!sent) return
    givenUp.add(sent.id)
    await (held ? held.clear(sent.id) : this.#pending.clear(this.#key, sent.id))
  }
}
