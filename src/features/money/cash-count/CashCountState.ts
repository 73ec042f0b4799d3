import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { NOTES } from '#core/money/notes.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { CashCountApi } from '#data/money/cash/count/CashCountApi.ts'
import { CashCountDraft } from '#data/money/cash/count/CashCountDraft.ts'
import type { CashCountReceipt } from '#data/money/cash/count/CashCountReceipt.ts'
import { type CashCountScope, storageKey } from '#data/money/cash/count/CashCountScope.ts'
import { type CashCountPurpose, type CountedNotes, type Note, notesFrom } from '#data/money/cash/count/CountedNotes.ts'
import { keepCount, recordedCounts } from '#data/money/cash/count/recordedCounts.ts'
import { SecureCashCountDraftStore } from '#data/money/cash/count/SecureCashCountDraftStore.ts'
import { askWhetherToGoOn } from './askWhetherToGoOn.ts'

const PAUSE_MS = 350
const LONGEST_MS = 30_000
const NIGHT_MS = 4 * 3_600_000

/** How the count stands. "draft" is also the end of the key of its text, "count.draft". */
export type CountStatus = 'draft' | 'saving' | 'storage_error' | 'unavailable' | 'connection_error'

/** One count for one group of one shop. The phone keeps it until the server has proved that it has it. */
export class CashCountState extends InApp {
  draft: CashCountDraft
  /** What stands in the fields. */
  typed: ReadonlyMap<Note, string> = new Map()
  receipt: CashCountReceipt | undefined = undefined
  status: CountStatus = 'draft'
  /** A count that was kept from the last time is still being read, or the user is asked about it. */
  isLoading = true
  work: 'saving' | 'sending' | undefined = undefined
  isReviewing = false
  isLeaving = false
  readonly entered: Work
  readonly #begunOn: IsoDay
  /** The count was opened for this very day, and stays with it over midnight. */
  readonly #given: IsoDay | undefined
  /** When he last typed, or said which count he goes on with. */
  #touchedAt = 0
  readonly #key: string
  readonly #scope: CashCountScope
  readonly #generation: number
  readonly #api = this.app.get(CashCountApi)
  readonly #store = this.app.get(SecureCashCountDraftStore)
  readonly #recorded: ReturnType<typeof recordedCounts>
  readonly #saving: DelayedSave
  #restored: Promise<void> = Promise.resolve()

  constructor(app: App, scope: CashCountScope, day?: IsoDay) {
    super(app)
    const { clock } = app.platform
    this.#scope = scope
    this.#key = storageKey(scope)
    this.#generation = app.session.generation
    this.#recorded = recordedCounts(app)
    this.#given = day
    this.#begunOn = this.#newDay
    this.draft = CashCountDraft.new(this.#begunOn)
    this.entered = new Work(() => ({ notes: this.receipt ? [] : [...this.draft.notes] }))
    makeState(this, {
      draft: observableRef,
      typed: observableRef,
      receipt: observableRef,
      today: false,
      evening: false,
      start: false,
    })
    this.#saving = new DelayedSave(PAUSE_MS, () => this.write(), clock, this.entered)
  }

  /** The server's day: a phone that is an hour ahead would count tonight's cash for tomorrow. */
  get today(): IsoDay {
    return this.app.get(ServerClock).today
  }

  /** The day of last night's cash, also after midnight. */
  get evening(): IsoDay {
    return this.app.get(ServerClock).evening
  }

  /** The day that a new count takes. */
  get #newDay(): IsoDay {
    return this.#given ?? this.evening
  }

  /** Whether anything may change now. */
  get isFree(): boolean {
    return !this.isLoading && !this.work && !this.isLeaving && !this.receipt
  }

  get hasTrouble(): boolean {
    return this.status !== 'draft' && this.status !== 'saving'
  }

  start(): () => void {
    this.#restored = this.restore()
    const { lifecycle } = this.app.platform
    return endAll([
      this.#saving.saveOnLeaving(lifecycle),
      lifecycle.onChange((now) => void (now === 'front' && this.comeBack())),
    ])
  }

  private async restore() {
    const kept = await this.readKept()
    const draft = kept instanceof CashCountDraft && (await this.goesOnWith(kept)) ? kept : this.draft
    runInAction(() => {
      if (kept === 'unreadable') this.status = 'storage_error'
      this.show(draft)
    })
  }

  /** For a count that has stood open since last night: its notes and its day would pass for tonight's. */
  private async comeBack() {
    const { draft } = this
    const away = this.app.platform.clock.now().getTime() - this.#touchedAt
    if (!this.isFree || draft.notes.size === 0 || away < NIGHT_MS) return
    this.isLoading = true
    const goesOn = await this.goesOnWith(draft)
    runInAction(() => this.show(goesOn ? draft : CashCountDraft.new(this.#newDay)))
  }

  private async goesOnWith(draft: CashCountDraft): Promise<boolean> {
    if (draft.businessDate === this.#newDay) return true
    // Without a note it is only what remains of cleared fields.
    return draft.notes.size > 0 && askWhetherToGoOn(this.app, draft, this.#newDay)
  }

  private show(draft: CashCountDraft) {
    if (draft !== this.draft) this.isReviewing = false
    this.draft = draft
    this.#touchedAt = this.app.platform.clock.now().getTime()
    this.fillFields()
    this.isLoading = false
  }

  private async readKept(): Promise<CashCountDraft | 'unreadable' | undefined> {
    try {
      const text = await this.#store.read(this.#key)
      return text === undefined ? undefined : (CashCountDraft.fromJsonString(text) ?? 'unreadable')
    } catch (error) {
      AppLogger.error('A count could not be read', error)
      return 'unreadable'
    }
  }

  private fillFields() {
    this.typed = new Map([...this.draft.notes].map(([note, count]) => [note, String(count)]))
  }

  private async write() {
    const { draft } = this
    const end = (status: CountStatus) =>
      runInAction(() => {
        if (draft === this.draft) this.status = status
      })
    try {
      await this.#store.write(this.#key, draft)
      end('draft')
    } catch (error) {
      end('storage_error')
      throw error
    }
  }

  /** Each change makes another count, which is written to the phone when the user pauses. */
  type(note: Note, text: string) {
    if (!this.isFree) return
    this.typed = new Map([...this.typed, [note, text]])
    this.edit({ notes: notesFrom((one) => countIn(this.typed.get(one))) })
  }

  async change(changed: { businessDate?: IsoDay; purpose?: CashCountPurpose; notes?: CountedNotes }): Promise<void> {
    if (!this.isFree) return
    this.edit(changed)
    this.fillFields()
    await this.save()
  }

  /** For a user who has looked, and found no cash. */
  zeroAll(): Promise<void> {
    return this.change({ notes: notesFrom(() => 0) })
  }

  private edit(changed: Parameters<CashCountDraft['copyWith']>[0]) {
    const { notes, businessDate } = this.draft
    // An empty form that has stood open since another day takes today's.
    const isOld = notes.size === 0 && businessDate === this.#begunOn
    this.draft = this.draft.copyWith({ ...(isOld && { businessDate: this.#newDay }), ...changed })
    this.#touchedAt = this.app.platform.clock.now().getTime()
    this.isReviewing = false
    this.status = 'saving'
    this.#saving.soon()
  }

  /** Answers whether the count is on the phone now. */
  private async save(): Promise<boolean> {
    this.work = 'saving'
    try {
      await this.#saving.now()
      return true
    } catch {
      return false
    } finally {
      runInAction(() => {
        this.work = undefined
      })
    }
  }

  async review(): Promise<void> {
    if (!this.isFree || !this.draft.isValid) return
    const isSaved = await this.save()
    runInAction(() => {
      this.isReviewing = isSaved
    })
  }

  editAgain() {
    if (this.isFree) this.isReviewing = false
  }

  /** The same count may be sent again and again: the server recognises it. */
  async submit(): Promise<CashCountReceipt | undefined> {
    if (!this.isFree || !this.draft.isValid || !(await this.save())) return undefined
    const { draft } = this
    runInAction(() => {
      this.work = 'sending'
    })
    const end = await this.send(draft)
    runInAction(() => {
      this.work = undefined
      if (typeof end === 'string') this.status = end
      else this.receipt = end
    })
    if (typeof end === 'string') return undefined
    this.#saving.cancel()
    await keepCount(this.#recorded, this.#scope.actorId, end).catch(() => {})
    void this.#recorded.dropExpired().catch(() => {})
    await this.#store.clearIfMatches(this.#key, draft.clientCountId).catch(() => {})
    return end
  }

  private async send(draft: CashCountDraft): Promise<CashCountReceipt | CountStatus> {
    const { promise: late, resolve } = Promise.withResolvers<CountStatus>()
    const cancel = this.app.platform.clock.after(LONGEST_MS, () => resolve('connection_error'))
    const sent = this.#api.record(this.#scope, draft, this.#generation)
    const end = await Promise.race([sent.then((receipt) => receipt ?? ('unavailable' as const)), late])
    cancel()
    return end
  }

  /** Answers whether the user may leave: only once the count is on the phone. Sending it goes on without him. */
  async leave(): Promise<boolean> {
    if (this.isLeaving) return false
    this.isLeaving = true
    try {
      await this.#restored
      await this.#saving.now()
      return true
    } catch {
      return false
    } finally {
      runInAction(() => {
        this.isLeaving = false
      })
    }
  }
}

const countIn = (text = ''): number | undefined => (text.trim() === '' ? undefined : Number(text))

/** What stands in the panel's list: all notes, or those that were counted. */
export const notesShown = ({ draft, isReviewing, receipt }: CashCountState): readonly Note[] =>
  isReviewing || receipt ? [...draft.notes.keys()] : NOTES
