import { observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import { endAll } from '#core/async/endAll.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { AlreadyWritten, type WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { CorrectionNightClient, type NightDay } from '#data/desk/day-close/night/CorrectionNightClient.ts'
import {
  fittingLabel,
  MOST_NIGHT_ROWS,
  type NightAmountEntry,
  NightDraft,
  type NightFields,
  NO_EXPENSES,
  rowFaults,
} from '#data/desk/day-close/night/NightDraft.ts'
import { type NightCode, NightFailure, nightNeeds } from '#data/desk/day-close/night/NightFailure.ts'
import { type NightReceipt, rowsOf } from '#data/desk/day-close/night/readNightReceipt.ts'
import { expensesOfNight, type ReportedNight } from '#data/desk/day-close/night/reportedNight.ts'
import { typedNightKey, typedNights } from '#data/desk/day-close/night/typedNights.ts'
import type { NightReviewInput } from './doors.ts'

const PAUSE_MS = 500

type Reported = NonNullable<ReportedNight['reported']>
type NightStatus = 'loading' | 'ready' | 'existing' | 'received' | NightCode

/** One field. While somebody types, nothing else is drawn anew. */
export class NightInput {
  text: string
  /** Found wrong when the form was to be sent, and not touched since. */
  isWrong = false

  constructor(text = '') {
    this.text = text
    makeState(this)
  }

  type(text: string) {
    this.text = text
    this.isWrong = false
  }
}

export interface NightRow {
  readonly id: number
  readonly label: NightInput
  readonly amount: NightInput
}

let rowsMade = 0
const newRow = ({ label, amount }: Partial<NightAmountEntry> = {}): NightRow => {
  rowsMade += 1
  return { id: rowsMade, label: new NightInput(label), amount: new NightInput(amount) }
}

/** The UPI receipts, or the expenses. */
export class NightSection {
  rows: readonly NightRow[]
  /** There were none. Its rows are hidden then, and not read. */
  isNone = false

  /** What the first row is called unless he says otherwise. */
  readonly #usual: string

  constructor(usual = '') {
    this.#usual = usual
    this.rows = [this.#first]
    makeState(this, { rows: observableRef })
  }

  get #first() {
    return newRow({ label: this.#usual })
  }

  get mayAdd(): boolean {
    return this.rows.length < MOST_NIGHT_ROWS
  }

  add() {
    if (this.mayAdd) this.rows = [...this.rows, newRow()]
  }

  remove({ id }: NightRow) {
    this.rows = this.rows.filter((row) => row.id !== id)
  }

  tick(isNone: boolean) {
    this.isNone = isNone
  }

  fill(entries: readonly NightAmountEntry[], isNone = false) {
    const isTyped = entries.some(({ label, amount }) => label.trim() || amount.trim())
    this.rows = isTyped ? entries.map(newRow) : [this.#first]
    this.isNone = isNone
  }

  /** In place of what stood under that label, and of rows without an amount. */
  put({ label, amount }: NightAmountEntry) {
    const others = this.entries.filter((row) => row.amount.trim() && row.label !== label)
    this.fill([...others, { label, amount }])
  }

  get entries(): NightAmountEntry[] {
    return this.isNone ? [] : this.typed
  }

  /** Hidden ones too: the tick may have been a slip of the finger. */
  get typed(): NightAmountEntry[] {
    return this.rows.map(({ label, amount }) => ({ label: label.text, amount: amount.text }))
  }

  markFaults() {
    if (this.isNone) return
    rowFaults(this.entries).forEach(({ label, amount }, index) => {
      const row = this.rows[index]!
      row.label.isWrong = label
      row.amount.isWrong = amount
    })
  }
}

/** One night's form: typed, sent once, and looked up again when nobody knows what has become of it. */
export class NightReviewState extends InApp {
  status: NightStatus = 'loading'
  acceptsNightInput = false
  /** What the server holds, as long as nobody changes it. */
  receipt: NightReceipt | undefined = undefined
  /**
   * unknown: it was sent, and must be looked up before anything else. repeat: it wasn't there, but may still arrive, so
   * only this very form can be sent again.
   */
  sent: 'unknown' | 'repeat' | undefined = undefined
  /** The last try has ended without saving anything, perhaps because no server was reached. */
  notSaved: 'refused' | 'unanswered' | undefined = undefined
  isCounted = false
  /** The form can't go without it. */
  isCountedMissing = false
  readonly notes: ReadonlyMap<number, NightInput> = new Map(NIGHT_NOTES.map((note) => [note, new NightInput()]))
  readonly upi = new NightSection('UPI')
  readonly expenses = new NightSection()
  readonly work: Work
  readonly #action: Action
  readonly #input: NightReviewInput
  readonly #typed: ReturnType<typeof typedNights>
  readonly #key: string
  readonly #saving: DelayedSave
  #client: CorrectionNightClient | undefined
  /** The version that was here when the form was filled in; none where the night had none. */
  #seenVersion: string | undefined
  /** Changes of the saved night that were begun and never sent. */
  #begun: NightFields | undefined
  #isOpen = false
  readonly #stillCurrent = () => this.#isOpen && this.#input.stillCurrent()
  /** Ask it at each step. */
  readonly isActive = () => this.#stillCurrent() && this.#input.isEnabled()

  constructor(app: App, input: NightReviewInput) {
    super(app)
    this.#input = input
    this.#action = new Action(app)
    this.#typed = typedNights(app)
    this.#key = typedNightKey(input.scope)
    const { clock } = app.platform
    const save = () =>
      this.#typed.save(this.#key, {
        fields: this.#typedFields,
        replaces: this.#seenVersion,
        savedAt: clock.now(),
      })
    this.work = new Work(() => ({ ...this.#typedFields }))
    makeState(this, { receipt: observableRef, notes: false, upi: false, expenses: false, isActive: false })
    this.#saving = new DelayedSave(PAUSE_MS, save, clock, this.work)
  }

  start(): () => void {
    this.#isOpen = true
    void this.load()
    void this.#typed.dropExpired().catch(() => {})
    const { connectivity, lifecycle } = this.app.platform
    return endAll([
      connectivity.onChange((kind) => kind !== 'none' && !this.#client && void this.load()),
      reaction(
        () => this.draft.fields,
        () => this.#saving.soon(),
      ),
      this.#saving.saveOnLeaving(lifecycle),
      () => {
        this.#isOpen = false
      },
    ])
  }

  get busy(): boolean {
    return this.#action.busy
  }

  get isLocked(): boolean {
    return this.busy || this.sent !== undefined
  }

  private get openStatus(): NightStatus {
    return this.acceptsNightInput ? 'ready' : 'held'
  }

  private load(): Promise<unknown> {
    const { scope, isEnabled } = this.#input
    return this.run(async () => {
      this.status = 'loading'
      const client = await CorrectionNightClient.open(this.app, { scope, stillCurrent: this.#stillCurrent, isEnabled })
      const day = await client.loadDay()
      const typed = await this.#typed.get(this.#key).catch(() => undefined)
      client.ensureUsable()
      this.#client = client
      this.take(day, 'existing')
      if (!typed || day.unsaved || typed.replaces !== day.receipt?.version) return
      // Whoever comes back looks at the count again before he confirms it.
      const begun = { ...typed.fields, expenseRows: withoutNone(typed.fields.expenseRows), counted: false }
      if (day.receipt) this.#begun = begun
      else this.fill(begun)
    })
  }

  /** What the notes come to, in rupees. */
  get cash(): number {
    return [...this.notes].reduce((sum, [note, { text }]) => sum + note * (typedCount(text) ?? 0), 0)
  }

  /** The form, when it can be sent. */
  check(): NightDraft | undefined {
    const draft = this.draft
    try {
      draft.formValues()
      if (this.status === 'invalid') this.status = 'ready'
      return draft
    } catch {
      this.status = 'invalid'
      this.isCountedMissing = !this.isCounted
      this.upi.markFaults()
      this.expenses.markFaults()
      return undefined
    }
  }

  submit(draft: NightDraft): Promise<unknown> {
    return this.run(async () => {
      nightNeeds(!this.receipt && this.sent !== 'unknown', 'uncertain')
      const client = this.#client!
      try {
        this.receive((await this.lookFirst(client)) ?? (await client.submitNight(draft)), 'received')
      } catch (error) {
        await this.settle(client, error)
      }
    })
  }

  /**
   * Somebody may have counted the same night meanwhile: his figures would be gone, and nobody here has seen them.
   * Answers the form that is to go out again, when it has arrived by now.
   */
  private async lookFirst(client: CorrectionNightClient): Promise<NightReceipt | undefined> {
    const { receipt, unsaved } = await client.look()
    if (this.sent === 'repeat' && receipt && !unsaved) return receipt
    nightNeeds(receipt?.version === this.#seenVersion, 'changed')
    return undefined
  }

  /** "Check saved entry". */
  recover(): Promise<unknown> {
    return this.run(async () => this.take(await this.#client!.look(), 'received'))
  }

  /** Back into the fields, for a new version. */
  edit() {
    this.fill(this.#begun ?? this.savedFields)
    this.receipt = undefined
    this.status = 'ready'
  }

  /**
   * Into the fields; the user still says that the cash is counted. Each report has a row of its own: two salesmen may each
   * have told of their own sales.
   */
  async fillIn({ counted, reported }: ReportedNight, names: { readonly upi: string; readonly expenses: string }) {
    if (counted) {
      const counts = new Map<number, number>(counted.notes)
      for (const [note, input] of this.notes) input.type(String(counts.get(note) || ''))
      this.tickCounted(false)
    }
    if (!reported) return
    await this.#takeOver(this.upi, names.upi, reported, reported.upiTotal)
    await this.#takeOver(this.expenses, names.expenses, reported, expensesOfNight(reported))
  }

  /** What he has typed himself stays. It may be in the report's sum, and would count twice. */
  async #takeOver(section: NightSection, name: string, { by, actorId }: Reported, paise: number | undefined) {
    if (paise === undefined) return
    const typed = section.entries.filter(({ amount }) => amount.trim())
    if (paise === 0) {
      if (typed.length === 0) section.fill([], true)
      return
    }
    const label = fittingLabel([name, by].filter(Boolean).join(' · '), '')!
    const isTold = (row: NightAmountEntry) => row.label === label || row.label.startsWith(`${name} · `)
    const amount = paise / 100
    const there = typed
      .filter((row) => !isTold(row))
      .map((row) => {
        const id = `${row.label} ${row.amount}`
        return { id, amount: Number(row.amount) || 0, details: [row.label], isOwn: true, isLikely: true }
      })
    const rest = (same: readonly WrittenEntry[]) =>
      Math.max(0, sumRupees([amount, ...same.map((one) => -(one.amount ?? 0))]))
    const entry = `${this.#key}:${actorId}:${name}:${paise}`
    const same = await this.app.get(AlreadyWritten).sameIn(entry, { mine: { amount }, there, rest })
    const left = same && rest(same)
    if (left && !this.isLocked) runInAction(() => section.put({ label, amount: String(left) }))
  }

  private get savedFields(): NightFields {
    const { formValues } = this.receipt!
    const section = (name: string) => {
      const value = formValues[name]
      return isJsonObject(value) ? value : {}
    }
    const noteCounts = Object.fromEntries(rowsOf(section('denominations')).map(({ label, amount }) => [label, amount]))
    const upiRows = rowsOf(section('upi'))
    const expenseRows = withoutNone(rowsOf(section('expenses')))
    return { noteCounts, upiRows, expenseRows, counted: false, upiNone: false, expensesNone: false }
  }

  typeNote(note: number, text: string) {
    this.notes.get(note)?.type(text)
  }

  tickCounted(isCounted: boolean) {
    this.isCounted = isCounted
    this.isCountedMissing = false
  }

  private get draft(): NightDraft {
    return new NightDraft({
      noteCounts: Object.fromEntries([...this.notes].map(([note, { text }]) => [note, text])),
      upiRows: this.upi.entries,
      expenseRows: this.expenses.entries,
      counted: this.isCounted,
      upiNone: this.upi.isNone,
      expensesNone: this.expenses.isNone,
    })
  }

  get #typedFields(): NightFields {
    return { ...this.draft.fields, upiRows: this.upi.typed, expenseRows: this.expenses.typed }
  }

  /** After a try that has failed: what is left of it on the phone, and on the server once that is done with it. */
  private async settle(client: CorrectionNightClient, error: unknown) {
    const code = codeOf(error)
    const isUnanswered = error instanceof NightFailure && error.isUnanswered
    const left = await client.readPending()
    const day = left?.isDone ? await client.look().catch(() => undefined) : undefined
    if (day && this.showStored(day, 'received')) return
    runInAction(() => {
      this.sent = left && !day ? 'unknown' : undefined
      this.notSaved = this.sent ? undefined : isUnanswered ? 'unanswered' : 'refused'
      this.status = code === 'uncertain' && !this.sent ? this.openStatus : code
    })
  }

  private take(day: NightDay, found: 'existing' | 'received') {
    if (this.showStored(day, found)) return
    const { unsaved, receipt } = day
    this.#seenVersion = receipt?.version
    this.sent = unsaved && !unsaved.isDone ? 'repeat' : undefined
    if (unsaved) this.fill(unsaved.fields)
    this.status = this.openStatus
  }

  /** What the day holds, unless a newer form can still be sent. */
  private showStored({ acceptsNightInput, receipt, unsaved }: NightDay, found: 'existing' | 'received'): boolean {
    this.acceptsNightInput = acceptsNightInput
    if (!receipt || (unsaved && acceptsNightInput)) return false
    // The day was closed with an older form: what was sent last isn't in it.
    this.receive(receipt, unsaved ? 'held' : found)
    return true
  }

  private receive(receipt: NightReceipt, status: 'existing' | 'received' | 'held') {
    this.receipt = receipt
    this.#seenVersion = receipt.version
    this.sent = undefined
    this.status = status
    this.#saving.cancel()
    this.#begun = undefined
    if (status !== 'existing') void this.#typed.remove(this.#key).catch(() => {})
    this.#input.onRecorded(receipt)
  }

  private fill({ noteCounts, upiRows, expenseRows, counted, upiNone, expensesNone }: NightFields) {
    for (const [note, input] of this.notes) input.type(noteCounts[note] ?? '')
    this.upi.fill(upiRows, upiNone)
    this.expenses.fill(expenseRows, expensesNone)
    this.tickCounted(counted)
  }

  private run(step: () => Promise<void>): Promise<unknown> {
    this.notSaved = undefined
    return this.#action.run(async () => {
      try {
        nightNeeds(this.isActive(), 'disabled')
        await step()
      } catch (error) {
        if (!(error instanceof NightFailure)) AppLogger.error('A night’s form has failed', error)
        if (this.#isOpen) this.fail(codeOf(error))
      }
      return true
    })
  }

  private fail(code: NightCode) {
    this.status = code
  }
}

/** Also of what the version before has kept: there a saved night without expenses came back as one of ₹0. */
const withoutNone = (rows: readonly NightAmountEntry[]) => rows.filter(({ label }) => label !== NO_EXPENSES)

const codeOf = (error: unknown): NightCode => (error instanceof NightFailure ? error.code : 'unavailable')
