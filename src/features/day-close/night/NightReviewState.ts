/*
 * Holds one night's money form: notes, UPI receipts and expenses as typed text, and how far its
 * sending has come. start comes first, since run refuses steps while the form is closed; it loads
 * the client and the day. check turns the fields into a draft, submit sends it, and recover looks
 * up an entry whose fate is unknown. Loading, sending and looking up go through run, which turns
 * errors into a status. What the server answers ends in take or receive, which keep status,
 * receipt and sent in step.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { CorrectionNightClient, type NightDay } from '#data/day-close/night/CorrectionNightClient.ts'
import {
  MOST_NIGHT_ROWS,
  type NightAmountEntry,
  NightDraft,
  type NightFields,
  rowFaults,
} from '#data/day-close/night/NightDraft.ts'
import { type NightCode, NightFailure, nightNeeds } from '#data/day-close/night/NightFailure.ts'
import { type NightReceipt, rowsOf } from '#data/day-close/night/readNightReceipt.ts'
import type { NightReviewInput } from './doors.ts'

/**
 * The code of a failure is itself a status, so this one value also tells what went wrong.
 */
export type NightStatus = 'loading' | 'ready' | 'existing' | 'received' | NightCode

/** One field. While somebody types, nothing else is drawn anew. */
export class NightInput {
  text: string
  /** Found wrong when the form was to be sent, and not touched since. */
  isWrong = false

  constructor(text = '') {
    this.text = text
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /**
   * Takes the mark away without judging the new text; that waits for the next check.
   */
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

/**
 * Shared by all sections, so that no two rows get the same id. Rows are removed by it, as two of
 * them may hold the same text.
 */
let rowsMade = 0
const newRow = ({ label, amount }: Partial<NightAmountEntry> = {}): NightRow => {
  rowsMade += 1
  return { id: rowsMade, label: new NightInput(label), amount: new NightInput(amount) }
}

/** The UPI receipts, or the expenses. */
export class NightSection {
  rows: readonly NightRow[] = [newRow()]
  /** There were none. Its rows are hidden then, and not read. */
  isNone = false

  constructor() {
    makeAutoObservable(this, { rows: observableRef }, { autoBind: true })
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
    // An empty list still gives one blank row to type in.
    this.rows = entries.length > 0 ? entries.map(newRow) : [newRow()]
    this.isNone = isNone
  }

  get entries(): NightAmountEntry[] {
    // Hidden rows keep their text, and count again once the tick is taken away.
    return this.isNone ? [] : this.rows.map(({ label, amount }) => ({ label: label.text, amount: amount.text }))
  }

  markFaults() {
    if (this.isNone) return
    // Faults are matched to rows by index, so entries must keep the order and number of the rows.
    rowFaults(this.entries).forEach(({ label, amount }, index) => {
      const row = this.rows[index]!
      row.label.isWrong = label
      row.amount.isWrong = amount
    })
  }
}

/** One night's form: typed, sent once, and looked up again when nobody knows what has become of it. */
export class NightReviewState {
  status: NightStatus = 'loading'
  acceptsNightInput = false
  /** What the server holds, as long as nobody changes it. */
  receipt: NightReceipt | undefined = undefined
  /**
   * unknown: it was sent, and must be looked up before anything else. repeat: it wasn't there, but may still arrive, so
   * only this very form can be sent again.
   */
  sent: 'unknown' | 'repeat' | undefined = undefined
  /** The last try has ended without saving anything. */
  isNotSaved = false
  isCounted = false
  /** The form can't go without it. */
  isCountedMissing = false
  /**
   * The inputs are made once and stay; fill only changes their text. So the map itself needn't be
   * observable.
   */
  readonly notes: ReadonlyMap<number, NightInput> = new Map(NIGHT_NOTES.map((note) => [note, new NightInput()]))
  readonly upi = new NightSection()
  readonly expenses = new NightSection()
  readonly #action: Action
  readonly #app: App
  readonly #input: NightReviewInput
  #client: CorrectionNightClient | undefined
  #isOpen = false
  /**
   * The client gets this too, and can so learn that the form has been closed.
   */
  readonly #stillCurrent = () => this.#isOpen && this.#input.stillCurrent()
  /** Ask it at each step. */
  readonly isActive = () => this.#stillCurrent() && this.#input.isEnabled()

  constructor(app: App, input: NightReviewInput) {
    this.#app = app
    this.#input = input
    this.#action = new Action(app)
    makeAutoObservable(
      this,
      { receipt: observableRef, notes: false, upi: false, expenses: false, isActive: false },
      { autoBind: true },
    )
  }

  start(): () => void {
    this.#isOpen = true
    void this.load()
    // Call it when the form goes. A step still running may end, but its error no longer changes
    // the status.
    return () => {
      this.#isOpen = false
    }
  }

  get busy(): boolean {
    return this.#action.busy
  }

  /**
   * Once sent is 'unknown' or 'repeat', the fields must stay what they were at sending.
   */
  get isLocked(): boolean {
    return this.busy || this.sent !== undefined
  }

  private load(): Promise<unknown> {
    const { scope, isEnabled } = this.#input
    return this.run(async () => {
      const client = await CorrectionNightClient.open(this.#app, { scope, stillCurrent: this.#stillCurrent, isEnabled })
      const day = await client.loadDay()
      // Set only after the day has loaded: submit and recover rely on a load that went through.
      this.#client = client
      this.take(day, 'existing')
    })
  }

  /** The form, when it can be sent. */
  check(): NightDraft | undefined {
    const draft = this.draft
    try {
      // Called for its throw alone: a form with faults ends in the catch, where they are marked.
      draft.formValues()
      // Other statuses stay, as a form without faults doesn't settle them.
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
      // A second sending could enter the night twice, so it is refused while a receipt is held or
      // the first one's fate is unknown. 'repeat' passes, with the same form.
      nightNeeds(!this.receipt && this.sent !== 'unknown', 'uncertain')
      const client = this.#client!
      try {
        this.receive(await client.submitNight(draft), 'received')
      } catch (error) {
        await this.settle(client, codeOf(error))
      }
    })
  }

  /** "Check saved entry". */
  recover(): Promise<unknown> {
    return this.run(async () => this.take(await this.#client!.look(), 'received'))
  }

  /** Back into the fields, for a new version. */
  edit() {
    const { formValues } = this.receipt!
    const section = (name: string) => {
      const value = formValues[name]
      return isJsonObject(value) ? value : {}
    }
    const noteCounts = Object.fromEntries(rowsOf(section('denominations')).map(({ label, amount }) => [label, amount]))
    const [upiRows, expenseRows] = [rowsOf(section('upi')), rowsOf(section('expenses'))]
    // The tick for the count isn't taken over: it must be given anew for the new version. A
    // section without rows comes back as one blank row, not as "none".
    this.fill({ noteCounts, upiRows, expenseRows, counted: false, upiNone: false, expensesNone: false })
    this.receipt = undefined
    this.status = 'ready'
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

  /** After a try that has failed: what is left of it on the phone, and on the server once that is done with it. */
  private async settle(client: CorrectionNightClient, code: NightCode) {
    const left = await client.readPending()
    // The server is asked only when the entry left behind is done. If that look fails, day is
    // undefined and the entry counts as unknown below.
    const day = left?.isDone ? await client.look().catch(() => undefined) : undefined
    if (day?.receipt && !day.unsaved) return this.receive(day.receipt, 'received')
    // After an await the code has left the action that MobX put around the method, so these
    // changes need their own.
    runInAction(() => {
      this.sent = left && !day ? 'unknown' : undefined
      this.isNotSaved = !this.sent
      // With 'uncertain' and nothing left behind, sent is undefined, isNotSaved true and the
      // status 'ready': the user may send again. With an unfinished entry left, sent is 'unknown'
      // and the status stays 'uncertain'.
      this.status = code === 'uncertain' && !this.sent ? 'ready' : code
    })
  }

  private take({ acceptsNightInput, receipt, unsaved }: NightDay, found: 'existing' | 'received') {
    this.acceptsNightInput = acceptsNightInput
    this.sent = unsaved && !unsaved.isDone ? 'repeat' : undefined
    // A receipt counts only when no unsaved entry stands beside it; otherwise the unsaved fields
    // go back into the form.
    if (receipt && !unsaved) return this.receive(receipt, found)
    if (unsaved) this.fill(unsaved.fields)
    this.status = acceptsNightInput ? 'ready' : 'held'
  }

  private receive(receipt: NightReceipt, status: 'existing' | 'received') {
    this.receipt = receipt
    this.sent = undefined
    this.status = status
    // Told for a receipt found at loading too, not just for one newly sent.
    this.#input.onRecorded(receipt)
  }

  private fill({ noteCounts, upiRows, expenseRows, counted, upiNone, expensesNone }: NightFields) {
    for (const [note, input] of this.notes) input.type(noteCounts[note] ?? '')
    this.upi.fill(upiRows, upiNone)
    this.expenses.fill(expenseRows, expensesNone)
    this.tickCounted(counted)
  }

  private run(step: () => Promise<void>): Promise<unknown> {
    this.isNotSaved = false
    return this.#action.run(async () => {
      try {
        // Inside the try, so that a refusal also ends as a status, here 'disabled'.
        nightNeeds(this.isActive(), 'disabled')
        await step()
      } catch (error) {
        // A NightFailure brings its own code and isn't logged. Anything else is logged and becomes
        // 'unavailable'.
        if (!(error instanceof NightFailure)) AppLogger.error('A night’s form has failed', error)
        if (this.#isOpen) this.fail(codeOf(error))
      }
      // Reached after a caught failure too, so the outcome must be read from status.
      return true
    })
  }

  private fail(code: NightCode) {
    this.status = code
  }
}

const codeOf = (error: unknown): NightCode => (error instanceof NightFailure ? error.code : 'unavailable')
