/*
 * Holds what is typed into a day's report as observable state. The constructor and fill() spread
 * the texts of an EarlierReport over one FormField each and a list of expense rows, and typed
 * gathers them again as plain strings. A field asks the surrounding form for its problem by name,
 * and in a row also by the row's place in the list. Typing, and the methods that change rows,
 * method or count, end by calling the form's onChange; fill() does not.
 */
import { computed, makeAutoObservable, observableRef, observableShallow } from 'mobx'
import { makeState } from '#core/makeState.ts'
import type { DeclCountLink, ExpenseMethod } from '#data/money/day-reports/DeclDraft.ts'
import { DIGITAL_PROVIDERS, type DigitalProvider } from '#data/money/day-reports/declChecks.ts'
import { type DeclError, MOST_REPORTED_EXPENSES } from '#data/money/day-reports/declProblems.ts'
import type { EarlierReport } from './earlierReport.ts'
import { FormField } from './FormField.ts'
import type { TypedReport } from './typedReports.ts'

export interface ExpenseRow {
  readonly id: number
  readonly purpose: FormField
  readonly amount: FormField
  method: ExpenseMethod
}

interface Form {
  readonly problemOf: (field: string, index?: number) => DeclError | undefined
  readonly onChange: () => void
}

type Filled = Omit<EarlierReport, 'digital'> & { readonly digital: ReadonlyMap<string, string> }

const ALWAYS_SHOWN: readonly DigitalProvider[] = ['upi', 'paytm']

/** All that can be typed into a day's report, whichever day it is of. */
export class ReportFields {
  readonly cash: FormField
  readonly handedOver: FormField
  readonly note: FormField
  readonly digital: ReadonlyMap<DigitalProvider, FormField>
  rows: ExpenseRow[] = []
  countLink: DeclCountLink | undefined
  showAllApps: boolean
  readonly #form: Form
  #rowsMade = 0

  constructor(before: EarlierReport, form: Form) {
    this.#form = form
    this.cash = this.newField('cash_received', before.cash)
    this.handedOver = this.newField('handed_over', before.handedOver)
    this.note = this.newField('note', before.note, false)
    this.digital = new Map(
      DIGITAL_PROVIDERS.map((one) => [one, this.newField(`digital.${one}`, before.digital.get(one))]),
    )
    // An amount under another provider must be visible from the start: a report with a "phonepe"
    // entry opens with the full list.
    this.showAllApps = [...before.digital.keys()].some((one) => !ALWAYS_SHOWN.includes(one))
    this.rows = before.expenses.map((one) => this.newRow(one))
    this.countLink = before.countLink
    // Rows are tracked as a list only, because newRow makes each row observable by itself.
    makeState<this, 'newField' | 'newRow'>(this, {
      cash: false,
      handedOver: false,
      note: false,
      digital: false,
      rows: observableShallow,
      countLink: observableRef,
      newField: false,
      newRow: false,
    })
  }

  get shownProviders(): readonly DigitalProvider[] {
    return this.showAllApps ? DIGITAL_PROVIDERS : ALWAYS_SHOWN
  }

  get mayAddRow(): boolean {
    return this.rows.length < MOST_REPORTED_EXPENSES
  }

  /** Whether nothing is typed. A count of notes comes back by itself. */
  get isEmpty(): boolean {
    // A chosen method doesn't count: an added row with two blank fields still leaves the report
    // empty.
    const ofRows = this.rows.flatMap(({ purpose, amount }) => [purpose, amount])
    return [this.cash, this.handedOver, this.note, ...this.digital.values(), ...ofRows].every((field) => field.isEmpty)
  }

  /** What stands in the fields, as a draft keeps it. */
  get typed(): Pick<TypedReport, 'cash' | 'handedOver' | 'note' | 'digital' | 'expenses' | 'countLink'> {
    return {
      cash: this.cash.text,
      handedOver: this.handedOver.text,
      note: this.note.text,
      digital: [...this.digital].map(([provider, { text: amount }]) => ({ provider, amount })),
      expenses: this.rows.map(({ purpose, amount, method }) => ({
        purpose: purpose.text,
        amount: amount.text,
        method,
      })),
      countLink: this.countLink,
    }
  }

  /**
   * Sets the texts directly and not through type(), so onChange isn't called.
   */
  fill({ cash, handedOver, note, digital, expenses, countLink }: Filled) {
    this.cash.text = cash
    this.handedOver.text = handedOver
    this.note.text = note
    // A provider that the new values lack is blanked, or its old amount would stay.
    for (const [provider, field] of this.digital) field.text = digital.get(provider) ?? ''
    // Opens the full list but never closes it again; a provider with an empty text doesn't open
    // it.
    this.showAllApps ||= DIGITAL_PROVIDERS.some((one) => digital.get(one) && !ALWAYS_SHOWN.includes(one))
    this.rows = expenses.map((one) => this.newRow(one))
    this.countLink = countLink
  }

  addRow() {
    if (this.mayAddRow) this.rows.push(this.newRow())
    this.#form.onChange()
  }

  removeRow(row: ExpenseRow) {
    this.rows = this.rows.filter(({ id }) => id !== row.id)
    this.#form.onChange()
  }

  setMethod(row: ExpenseRow, method: ExpenseMethod) {
    row.method = method
    this.#form.onChange()
  }

  showMoreApps() {
    this.showAllApps = true
  }

  /** The notes that somebody has counted for this report; undefined takes them off. */
  setCount(link: DeclCountLink | undefined) {
    this.countLink = link
    this.#form.onChange()
  }

  private newField(name: string, text = '', isAmount = true, index?: () => number): FormField {
    return new FormField({
      text,
      isAmount,
      problem: () => this.#form.problemOf(name, index?.()),
      onChange: () => this.#form.onChange(),
    })
  }

  private newRow(before?: EarlierReport['expenses'][number]): ExpenseRow {
    // Counted up and not taken from the list's length, so no id comes twice: after rows 1, 2 and
    // 3, with 2 removed, the next is 4.
    this.#rowsMade += 1
    const id = this.#rowsMade
    // Problems are looked up by place, and places shift: with row 1 of rows 1, 2 and 3 removed,
    // row 3 moves from place 2 to 1. As a computed value it alerts a field only when its own place
    // changes. A row outside the list gets -1.
    const place = computed(() => this.rows.findIndex((row) => row.id === id))
    const index = () => place.get()
    const row: ExpenseRow = {
      id,
      purpose: this.newField('expenses.purpose', before?.purpose, false, index),
      amount: this.newField('expenses.amount', before?.amount, true, index),
      method: before?.method ?? 'cash',
    }
    return makeAutoObservable(row, { id: false, purpose: false, amount: false })
  }
}
