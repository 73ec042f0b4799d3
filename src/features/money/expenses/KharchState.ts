import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { rupeesToType } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { ExpenseCategories } from '#data/money/expenses/ExpenseCategories.ts'
import { categoryCodeOf, headNameFor, type V2Mad } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { type ExpenseSave, expenseSave, writeExpense } from '#data/money/expenses/writeExpense.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { ExpenseInput } from './screens.ts'

const MOST_RUPEES = 10_000_000

/** A field that is missing or wrong, and the words for it. Each try to save makes a new one. */
export interface Missing {
  readonly field: 'shop' | 'amount' | 'head'
  readonly text: string
}

/** One expense of a shop, paid in cash or by UPI. */
export class KharchState extends InApp {
  amount = ''
  note = ''
  shopId: string
  headKey = ''
  mode: 'cash' | 'upi' = 'cash'
  missing: Missing | undefined = undefined
  readonly work: Work
  readonly categories: ExpenseCategories
  readonly entryDay: FormDay
  readonly #saving: ExpenseSave
  readonly #nameFor = (name: string) => headNameFor(name, this.texts)

  constructor(app: App, shopId: string, rest?: ExpenseInput['rest']) {
    super(app)
    this.shopId = shopId
    if (rest) this.amount = rupeesToType(rest.amount)
    this.entryDay = new FormDay(app, { kept: rest?.day }).begin()
    this.categories = new ExpenseCategories(app)
    this.#saving = expenseSave(app, 'expense', this.#nameFor)
    this.work = new Work(() => {
      const { amount, note, shopId, headKey, mode } = this
      return { amount, note, shopId, headKey, mode }
    })
    makeState(this, { categories: false, missing: observableRef, entryDay: false })
  }

  /** Brings back an expense that was being sent when the app ended. */
  start() {
    void this.categories.load()
    void this.bringBack()
  }

  async bringBack(): Promise<void> {
    const sent = await this.#saving.bringBack()
    if (!sent) return
    const { shopId, notes = '', category } = sent
    this.categories.bringBack(category)
    this.entryDay.choose(sent.day)
    this.change({
      shopId,
      amount: `${sent.amount}`,
      note: notes,
      mode: sent.paymentMethod === 'upi' ? 'upi' : 'cash',
      headKey: categoryCodeOf(category.name) ?? `id:${category.id}`,
    })
  }

  get saving(): SureSave {
    return this.#saving.saving
  }

  change(fields: Partial<Pick<this, 'amount' | 'note' | 'shopId' | 'headKey' | 'mode'>>) {
    Object.assign(this, fields)
    this.missing = undefined
  }

  /** Answers the amount in rupees once it is in the books. */
  async save(): Promise<number | undefined> {
    const amount = this.rupees
    const head = this.categories.heads.find(({ key }) => key === this.headKey)
    // An expense that may have arrived was complete, and isn't checked again.
    if (!this.saving.locked) this.missing = this.findMissing(amount, head)
    if (this.missing || !amount || !head) return undefined
    const note = this.note.trim()
    const end = await writeExpense(this.app, this.#saving, {
      category: () => this.categories.ensure(head),
      shopId: this.shopId,
      amount,
      description: note || head.label,
      day: () => this.entryDay.day,
      paymentMethod: this.mode,
      notes: note,
      nameFor: this.#nameFor,
    })
    return end === 'saved' ? amount : undefined
  }

  get rupees(): number | undefined {
    return readTypedRupees(this.amount, { max: MOST_RUPEES })
  }

  private get texts() {
    return this.app.get(Bhasha).of(expenseTexts)
  }

  private findMissing(amount: number | undefined, head: V2Mad | undefined): Missing | undefined {
    if (!this.shopId) return { field: 'shop', text: this.texts.chooseShop }
    if (!amount) return { field: 'amount', text: this.app.get(Bhasha).of(dayReportTexts).validAmount }
    return head ? undefined : { field: 'head', text: this.texts.chooseWhatFor }
  }
}
