import { reaction, runInAction } from 'mobx'
import type { App } from '../App.ts'
import { DelayedSave } from '../drafts/DelayedSave.ts'
import { Work } from '../drafts/Work.ts'
import { InApp } from '../InApp.ts'
import { JsonFields, type JsonObject } from '../json/JsonFields.ts'
import { sameJson } from '../json/sameJson.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { makeState } from '../makeState.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { ServerClock } from '../server/ServerClock.ts'
import { AlreadyWritten, type SameEntry } from './AlreadyWritten.ts'
import { AsideEntry } from './AsideEntry.ts'
import { EntryBooks } from './EntryBooks.ts'
import type { EntryId } from './EntryId.ts'
import type { EntryInDoubt } from './EntryInDoubt.ts'
import { EntryKeeping } from './EntryKeeping.ts'
import type { EntryRules } from './EntryRules.ts'
import { EntryShelf, type LyingEntryAt } from './EntryShelf.ts'
import { FormDay } from './FormDay.ts'
import type { EntryTry, KeptEntry, LyingEntry } from './KeptEntry.ts'
import { readKeptPhotos } from './KeptPhoto.ts'
import { SentOnce } from './SentOnce.ts'
import { NO_LOCK, SAME_ENTRY, SENT_ELSEWHERE, SureSave, type TryEnd } from './SureSave.ts'
import { tryOnce } from './tryOnce.ts'

const PAUSE_MS = 500

/**
 * Something new for the books, from its first letter until its end is known. It owns its id, its day, what the phone keeps,
 * and all tries that may still arrive: however late they do, the server books one. It looks by itself, and never sends by
 * itself.
 */
export class Entry<E, Before = readonly string[]> extends InApp implements EntryInDoubt {
  readonly saving: SureSave
  readonly day: FormDay
  /** What would be lost with the form. */
  readonly work: Work
  /** Ends when what lay on the phone is back. */
  readonly ready: Promise<void>
  isReady = false
  known: EntryInDoubt['known'] = undefined
  /** Another window has ended it: only there its user reads how. */
  isElsewhere = false
  /** Since when it lies on the phone, if the form began with it. */
  lyingSince: Date | undefined = undefined
  readonly #rules: EntryRules<E, Before>
  readonly #clock = this.app.get(ServerClock)
  readonly #once = new SentOnce(this.app)
  readonly #books: EntryBooks<E, Before>
  readonly #later: DelayedSave
  readonly #waits: boolean
  readonly #shelf: EntryShelf<E, Before> | undefined
  readonly #aside: AsideEntry<E, Before>
  readonly #keeping: EntryKeeping<E, Before>
  /** All that may still arrive, the oldest first. */
  #tries: readonly EntryTry<E, Before>[] = []
  #isInDoubt = false
  /** What he has called the same, until something is typed again. */
  #there: readonly string[] | undefined
  /** The one that is in the books. */
  #found: EntryTry<E, Before> | undefined
  #heard: string
  #isClosed = false
  #stopHearing = () => {}
  /** A form may have a second page over its first one. */
  #openPages = 0

  /** To be made once the form stands as its user first sees it. */
  constructor(app: App, rules: EntryRules<E, Before>) {
    super(app)
    const { form, typed, day, waits, place, older = [] } = rules
    this.#rules = rules
    this.saving = new SureSave(app)
    this.saving.entry = this
    this.#books = new EntryBooks(app, rules, this.#once)
    this.saving.comesBack = form !== 'none'
    this.day = new FormDay(app, day === 'none' ? {} : day)
    this.work = new Work(() => typed.read())
    this.#heard = this.#readAll()
    if (!place && form !== 'none') {
      this.#shelf = new EntryShelf(app, { form, older, read: rules.read, photosIn: typed.photosIn })
    }
    this.#aside = new AsideEntry(app, this.#shelf)
    this.#keeping = new EntryKeeping(app, place ?? this.#shelf?.newPlace())
    this.#waits = waits !== false && this.#shelf !== undefined
    const keep = () => this.#keepTyped()
    this.#later = new DelayedSave(PAUSE_MS, keep, app.platform.clock, this.#waits ? this.work : undefined)
    makeState(this, { saving: false, day: false, work: false, ready: false, id: false })
    this.ready = this.#lookBack()
    // The form's fields aren't observed before its own `makeState`.
    queueMicrotask(this.#hear)
  }

  get id(): EntryId {
    return this.#once.id
  }

  /** Another window has sent what this form began with: what lies on the phone is that one's. */
  get isSentElsewhere(): boolean {
    return this.#once.isSentElsewhere
  }

  /** It lies on the phone's disk as it was last sent. */
  get isKept(): boolean {
    return this.#keeping.isKept
  }

  /** He has called his last one the same as what was there, and may have it back. */
  get hasAside(): boolean {
    return this.#aside.lying !== undefined
  }

  get hasList(): boolean {
    return this.#books.hasList
  }

  get mayCorrect(): boolean {
    return this.hasList && (this.#rules.typed.isWhole?.() ?? true)
  }

  /**
   * Books it. In doubt it looks first, and sends the same again only when it isn't there. Answers how that has ended;
   * undefined for a second tap, and when nothing was done.
   */
  async save(): Promise<'saved' | 'refused' | 'unknown' | undefined> {
    const { saving } = this
    if (saving.state === 'saving' || saving.state === 'saved' || !saving.isCurrent) return undefined
    this.#heed()
    void this.#later.now().catch(() => {})
    const wasReady = this.isReady
    const end = await saving.run(async (): Promise<TryEnd> => {
      await this.ready
      // It has come back during this very tap, and its user hasn't seen it yet.
      if (!wasReady && this.lyingSince) return this.#isInDoubt ? 'unknown' : 'idle'
      return this.#found ? this.#end() : this.#alone(() => (this.#isInDoubt ? this.#again() : this.#first()))
    })
    return end === 'idle' || (!wasReady && this.lyingSince) ? undefined : end
  }

  async look(): Promise<boolean | undefined> {
    await this.ready
    if (this.saving.state !== 'unknown' || !this.hasList) return undefined
    if (this.#found) return true
    const found = await this.#books.find(this.#tries)
    // He has tapped meanwhile.
    if (this.saving.state !== 'unknown' || !this.saving.isCurrent) return undefined
    if (isTry(found)) {
      await this.#take(found)
      return true
    }
    this.#note(found)
    return found === false ? false : undefined
  }

  async correct(): Promise<void> {
    if (this.saving.state !== 'unknown' || !this.mayCorrect || this.#found) return
    this.#isInDoubt = false
    this.day.free()
    this.#note(undefined)
    this.saving.stand('idle')
    // At once: after a restart the old request would stand beside what he has typed since.
    await this.#write()
  }

  async drop(): Promise<void> {
    if (this.saving.state === 'saving') return
    const over = this.#forget()
    this.#rules.typed.bringBack(new JsonFields(this.work.start), [], false)
    this.day.startOver()
    this.#beginAnew()
    await over
  }

  /** The form stays open, and takes another entry: to be called once its fields are empty. */
  beginAnew(): void {
    // What the form itself keeps may be the next one already.
    if (this.#shelf && this.saving.state !== 'saved' && !this.#there) void this.#forget()
    this.#beginAnew()
  }

  async say(isThere: boolean): Promise<void> {
    if (this.saving.state !== 'unknown') return
    if (isThere) {
      // He may have corrected it since: then the fields go back to what is there.
      const { compared } = this.#books
      await this.#take(this.#tries.find((one) => one === compared) ?? this.#tries.at(-1)!)
      return
    }
    const anew = await this.#books.notAmong(this.#tries)
    if (this.saving.state !== 'unknown' || !anew) return
    this.#tries = anew
    await this.#write()
    await this.look()
  }

  /** "Write it after all": it is back in the fields, and he isn't asked about the same again. */
  async takeAside(): Promise<void> {
    if (this.work.isBegun || this.saving.state !== 'idle') return
    const aside = await this.#aside.take()
    if (aside) await this.#beginWith(aside)
  }

  /** The form goes on with another entry over the same fields: this one would write them under its own name. */
  close(): void {
    this.#leave()
    this.#isClosed = true
    this.#stopHearing()
  }

  /** With what lay at the form's own `place`. Its fields are there already. */
  goOn({ id, isInDoubt, tries, day, savedAt }: LyingEntry<E, Before>): void {
    this.#once.bringBack({ id, isSent: isInDoubt || tries.length > 0 })
    this.#tries = tries
    this.#isInDoubt = isInDoubt
    this.lyingSince = savedAt
    this.#keeping.isKept = true
    if (day) this.day.bringBack(day)
    if (!isInDoubt) this.day.free()
    // While he taps, `save` says how it stands.
    if (this.saving.state !== 'saving') this.saving.stand(isInDoubt ? 'unknown' : 'idle')
  }

  /** `SureFields` calls it. The answer is for the end of the form. */
  keepOnLeaving(): () => void {
    const stop = this.app.platform.lifecycle.onLeaving(this.#leave)
    this.#openPages += 1
    this.#hear()
    return () => {
      stop()
      this.#leave()
      this.#openPages -= 1
      if (this.#openPages > 0) return
      // What is typed may be read together with the app's language, which would hold the form for ever.
      this.#stopHearing()
      // He was asked whether he gives up what he corrects.
      const isGivenUp = this.#tries.length > 0 && !this.saving.locked && this.#there === undefined
      if (this.#shelf && !this.#waits && isGivenUp) void (this.#isBackInDoubt ? this.#leaveInDoubt() : this.#forget())
    }
  }

  #hear = () => {
    this.#stopHearing()
    if (!this.#isClosed) this.#stopHearing = reaction(this.#readAll, this.#heed, { fireImmediately: true })
  }

  #readAll = () => `${this.work.text} ${this.day.picked}`

  #heed = () => {
    const now = this.#readAll()
    if (now === this.#heard) return
    this.#heard = now
    if (this.saving.locked) return
    this.#there = undefined
    // A choice with which no form would begin, such as that of a supplier, doesn't fix the day either.
    const { begins = this.#isMeant } = this.#rules
    if (this.work.isBegun && begins(new JsonFields(this.work.read()))) this.day.begin()
    else if (this.#tries.length === 0) this.day.forget()
    if (this.#waits) this.#later.soon()
  }

  #leave = () => {
    // A letter may have come in this very tick.
    this.#heed()
    void this.#later.now().catch(() => {})
  }

  #beginAnew() {
    if (this.#shelf) this.#keeping.place = this.#shelf.newPlace()
    this.#later.cancel()
    this.#tries = []
    this.#found = undefined
    this.#isInDoubt = false
    this.#there = undefined
    this.#once.beginAnew()
    this.work.beginAnew()
    this.day.forget()
    this.#heard = this.#readAll()
    this.known = undefined
    this.#keeping.isKept = false
    this.isElsewhere = false
    this.lyingSince = undefined
    this.saving.stand('idle')
  }

  /** Whether this form may begin with what lies there. */
  #isMeant = (typed: JsonFields): boolean => {
    const { waits } = this.#rules
    return typeof waits === 'function' ? waits(typed) : true
  }

  async #lookBack(): Promise<void> {
    const lying = await this.#shelf
      ?.first((typed) => this.#waits && this.#isMeant(typed))
      .catch((error) => {
        AppLogger.error('Nobody knows what lies on the phone for this form', error)
        return undefined
      })
    const aside = lying?.aside
    if (lying?.lost) this.saving.loseEarlier()
    // What he has typed meanwhile stays, and the older one waits for the next form.
    if (lying?.found && !this.work.isBegun && !this.#isClosed && this.saving.isCurrent)
      await this.#beginWith(lying.found)
    runInAction(() => {
      if (!lying?.found && aside && this.#isMeant(new JsonFields(aside.kept.typed))) {
        this.#aside.lying = aside
      }
      this.isReady = true
    })
  }

  async #beginWith({ key, kept }: LyingEntryAt<E, Before>) {
    this.#keeping.place = this.#shelf!.placeAt(key)
    try {
      await this.#bringBack(kept, kept.isInDoubt)
      this.goOn(kept)
      this.#tries = await this.#books.complete(this.#tries, this.day)
      this.#heard = this.#readAll()
      if (!this.work.isBegun && this.#tries.length === 0) this.day.forget()
    } catch (error) {
      AppLogger.error('What was entered can’t be read any more', error)
      this.saving.loseEarlier()
      await this.drop()
    }
  }

  async #bringBack({ typed, day }: Pick<EntryTry<E, Before>, 'typed' | 'day'>, isInDoubt: boolean) {
    const fields = new JsonFields(typed)
    const photos = await readKeptPhotos(this.app.platform.files, this.#rules.typed.photosIn?.(fields) ?? [])
    runInAction(() => {
      this.#rules.typed.bringBack(fields, photos, isInDoubt)
      this.day.bringBack(day)
    })
  }

  /** In one window at a time. Where the phone refuses a lock, nothing has left. */
  async #alone(step: () => Promise<TryEnd>): Promise<TryEnd> {
    const end = await this.#keeping.alone(async () => (this.saving.isCurrent ? step() : 'unknown'))
    return end ?? (this.#isInDoubt ? 'unknown' : ApiResponse.notSent(NO_LOCK))
  }

  /** What hasn't left yet, or was corrected since. Until it leaves nothing is in doubt: the next tap would send the old one. */
  async #first(): Promise<TryEnd> {
    const earlier = this.#tries.length > 0 && (await this.#books.find(this.#tries))
    if (isTry(earlier)) return this.#came(earlier)
    if (earlier === undefined) return ApiResponse.notSent()
    if (earlier) {
      // It has the same id: if the first try is there, the server would say yes to this one, and keep that.
      this.#note(earlier)
      return 'unknown'
    }
    if (this.isElsewhere || this.#once.isSentElsewhere) return this.#endedElsewhere()
    const made = await this.#books.make(this.day)
    if (made instanceof ApiResponse) return made
    const { around: _, ...request } = made
    const refusal = await this.#books.whyNot(this.#tries, made)
    if (refusal) return this.#unlessSame(refusal)
    if (!this.saving.isCurrent) return 'unknown'
    this.#once.sending()
    this.day.hold()
    const typed: JsonObject = JSON.parse(this.work.text)
    const one = { ...request, typed, day: this.day.kept, since: this.#clock.sentNow() }
    this.#tries = [...this.#tries, one]
    this.#isInDoubt = true
    await this.#write()
    return this.#send(one, false)
  }

  /** The same once more, word for word, whatever the form holds by now. */
  async #again(): Promise<TryEnd> {
    const found = await this.#books.find(this.#tries)
    if (isTry(found)) return this.#came(found)
    this.#note(this.hasList ? found : undefined)
    if (found !== false) return 'unknown'
    if (!(await this.#keeping.liesHere(this.id))) return this.#endedElsewhere()
    const refusal = await this.#books.whyNot(this.#tries)
    if (refusal) return refusal.code === SAME_ENTRY ? this.#unlessSame(refusal) : 'unknown'
    if (!this.saving.isCurrent) return 'unknown'
    this.#once.sending()
    return this.#send(this.#tries.at(-1)!, true)
  }

  async #send(one: EntryTry<E, Before>, mayBeDone: boolean): Promise<TryEnd> {
    let found: EntryTry<E, Before> | string | false | undefined = false
    const send = () => this.#rules.send(one.request!, this.id, this.#books.sent(one))
    const isDone = async () => {
      found = await this.#books.find(this.#tries)
      return isTry(found) || (found === false ? false : undefined)
    }
    const end = await tryOnce({ mayBeDone, send, isDone })
    if (end === 'saved') {
      // The server may have taken it for one of those before, which has the same id.
      if (!isTry(found) && this.#tries.length > 1) found = await this.#books.find(this.#tries)
      if (isTry(found)) return this.#came(found)
      if (found === undefined || (found && this.#books.compared !== one)) {
        this.#note(found)
        return 'unknown'
      }
      return this.#end()
    }
    this.#note(this.hasList && end === 'unknown' ? found : undefined)
    if (!(end instanceof ApiResponse)) return end
    // Only a clear no takes a try away. The first one may still come after a no to the second.
    const isOver = !mayBeDone && (end.statusCode !== 409 || this.hasList)
    if (isOver) this.#tries = this.#tries.filter((other) => other !== one)
    if (this.#tries.length === 0) {
      // Other windows, which may have begun with the same, go on taking it for sent.
      const { id } = this
      this.#once.beginAnew()
      await this.app.get(AlreadyWritten).rename(id, this.id)
      this.day.free()
    }
    this.#isInDoubt = false
    // Where half-typed work doesn't wait, a later form would begin with what was refused, and with its day.
    if (this.#isBackInDoubt) await this.#leaveInDoubt()
    else await this.#write(this.#waits || !this.#shelf)
    return end
  }

  /**
   * He may have said that the books have it already. Its id stays, and so do its tries: the first one may still come, and
   * brought back it counts once.
   */
  async #unlessSame(refusal: ApiResponse) {
    if (refusal.code !== SAME_ENTRY) return refusal
    const { same, rest } = refusal.data as SameEntry
    const { place, takeOut } = this.#rules
    this.#isInDoubt = false
    if (rest > 0) {
      runInAction(() => takeOut?.(same))
      await this.#write()
      return refusal
    }
    const there = same.map(({ id }) => id)
    if (place) await (place.putAside ? place.putAside(there) : this.#forget())
    else {
      this.#there = there
      await this.#write()
      await this.#aside.drop()
    }
    this.work.kept(this.work.text)
    return refusal
  }

  #endedElsewhere() {
    runInAction(() => {
      this.isElsewhere = true
    })
    this.#isInDoubt = false
    return ApiResponse.notSent(SENT_ELSEWHERE)
  }

  async #end(): Promise<'saved'> {
    await this.#forget()
    await this.#aside.drop()
    this.work.kept(this.work.text)
    this.#books.tellSaved()
    return 'saved'
  }

  #note(found: string | false | undefined) {
    runInAction(() => {
      this.known = found === false ? 'missing' : found === undefined ? undefined : { toCompare: found }
    })
  }

  /** Answers whether the fields show it already. Else they go back to it. */
  async #take(found: EntryTry<E, Before>): Promise<boolean> {
    const isShown = this.#isInDoubt
      ? found === this.#tries.at(-1)
      : sameJson(found.typed, JSON.parse(this.work.text)) && this.#books.dayOf(found) === this.day.day
    this.#found = found
    this.#isInDoubt = true
    if (isShown) return true
    await this.#bringBack(found, true)
    runInAction(() => {
      this.known = 'cameAsFirst'
    })
    return false
  }

  async #came(found: EntryTry<E, Before>) {
    return (await this.#take(found)) ? this.#end() : 'unknown'
  }

  get #kept(): KeptEntry<E, Before> {
    const [typed, savedAt] = [JSON.parse(this.work.text), this.app.platform.clock.now()]
    const state = { tries: this.#tries, isInDoubt: this.#isInDoubt, there: this.#there }
    return { id: this.id, typed, day: this.day.kept, ...state, savedAt }
  }

  get #isWhole(): boolean {
    return this.#rules.typed.isWhole?.() ?? true
  }

  async #keepTyped(): Promise<void | false> {
    const { saving, isElsewhere } = this
    if (saving.locked || !saving.isCurrent || isElsewhere || this.#once.isSentElsewhere || this.#isClosed)
      return undefined
    const isNothing = !this.work.isBegun && this.#tries.length === 0
    await this.#keeping.place!.write(isNothing ? undefined : this.#kept, this.id)
    return this.#isWhole ? undefined : false
  }

  get #isBackInDoubt(): boolean {
    return this.#rules.isOffered === true && this.#tries.length > 0 && !this.isElsewhere
  }

  /** As it was sent last, without what he has corrected since: under another id it could be booked twice. */
  #leaveInDoubt(): Promise<void> {
    const { typed, day } = this.#tries.at(-1)!
    return this.#write(true, { ...this.#kept, typed, day, isInDoubt: true })
  }

  /** How it stands. Whatever waits to be written would bring back what is settled by now. */
  async #write(
    mustLie = !this.#shelf || this.#waits || this.#tries.length > 0 || this.#there !== undefined,
    kept = this.#kept,
  ) {
    this.#later.cancel()
    await this.#keeping.write(mustLie ? kept : undefined, this.id)
    // Its user is asked before he leaves it.
    if (this.#shelf && (!this.#waits || !this.#isWhole)) this.work.kept('')
  }

  async #forget(): Promise<void> {
    this.#later.cancel()
    if (!this.isElsewhere) await this.#keeping.write(undefined, this.id)
  }
}

const isTry = <T extends object>(found: T | string | false | undefined): found is T => typeof found === 'object'
