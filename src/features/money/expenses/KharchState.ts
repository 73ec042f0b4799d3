import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { rupeesToType } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import type { ExpenseCategory } from '#data/money/expenses/ExpenseCategory.ts'
import { ExpenseService } from '#data/money/expenses/ExpenseService.ts'
import {
  buildCategoryChoices,
  categoryCodeOf,
  categoryOfHead,
  type HeadCode,
  headNameFor,
  mergeCreatedCategories,
  serverNameOf,
  type V2Mad,
} from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { type ExpenseSave, expenseSave, notSent, writeExpense } from '#data/money/expenses/writeExpense.ts'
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
  private categories: readonly ExpenseCategory[] = []
  readonly #created = new Map<HeadCode, string>()
  /** Each new category is an entry of its own: he may choose another head after a refusal. */
  readonly #making = new Map<HeadCode, SentOnce>()
  /**
   * The category of an expense that was brought back. The list of categories may not have loaded, or lack it by now.
   */
  #sentOn: ExpenseCategory | undefined
  readonly entryDay: FormDay
  readonly #saving: ExpenseSave
  readonly #service = this.app.get(ExpenseService)
  readonly #nameFor = (name: string) => headNameFor(name, this.texts)

  constructor(app: App, shopId: string, rest?: ExpenseInput['rest']) {
    super(app)
    this.shopId = shopId
    if (rest) this.amount = rupeesToType(rest.amount)
    this.entryDay = new FormDay(app, { kept: rest?.day }).begin()
    this.#saving = expenseSave(app, 'expense', this.#nameFor)
    this.work = new Work(() => {
      const { amount, note, shopId, headKey, mode } = this
      return { amount, note, shopId, headKey, mode }
    })
    makeState<this, 'categories'>(this, { categories: observableRef, missing: observableRef, entryDay: false })
  }

  /** Brings back an expense that was being sent when the app ended. */
  start() {
    void this.loadCategories()
    void this.bringBack()
  }

  async bringBack(): Promise<void> {
    const sent = await this.#saving.bringBack()
    if (!sent) return
    const { shopId, notes = '', category } = sent
    this.#sentOn = category
    this.entryDay.choose(sent.day)
    this.take(this.categories)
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

  get heads(): readonly V2Mad[] {
    return buildCategoryChoices(this.categories, this.texts)
  }

  change(fields: Partial<Pick<this, 'amount' | 'note' | 'shopId' | 'headKey' | 'mode'>>) {
    Object.assign(this, fields)
    this.missing = undefined
  }

  /** If the categories can't be loaded, the usual heads are there all the same. */
  async loadCategories(): Promise<ApiResponse<ExpenseCategory[]>> {
    const response = await this.#service.getCategories()
    if (response.data) this.take(response.data)
    return response
  }

  /** Answers the amount in rupees once it is in the books. */
  async save(): Promise<number | undefined> {
    const amount = this.rupees
    const head = this.heads.find(({ key }) => key === this.headKey)
    // An expense that may have arrived was complete, and isn't checked again.
    if (!this.saving.locked) this.missing = this.findMissing(amount, head)
    if (this.missing || !amount || !head) return undefined
    const note = this.note.trim()
    const end = await writeExpense(this.app, this.#saving, {
      category: () => this.ensureCategory(head),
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

  /**
   * The first expense on a usual head makes its category. If the answer is lost or a colleague was faster, it is
   * listed.
   */
  private async ensureCategory({ code, category }: V2Mad): Promise<ExpenseCategory | ApiResponse> {
    if (category) return category
    if (!code) return noCategory
    // The form's list may be late or have failed, and a second category for the same would split its costs.
    const before = await this.loadCategories()
    if (!before.data) return notSent(before)
    const known = categoryOfHead(code, this.categories)
    if (known) return known
    const name = serverNameOf(code)
    const { id } = getOrMake(this.#making, code, () => new SentOnce(this.app))
    const made = await this.#service.createCategory(name, `code:${code}`, id)
    if (made.success && made.data) {
      this.#created.set(code, made.data)
      this.take(this.categories)
      return { id: made.data, name }
    }
    const listed = await this.loadCategories()
    if (!listed.data) return notSent(listed)
    // Only who was refused can't make one. Anybody else would ask the owner, who can't help him, or is himself.
    return categoryOfHead(code, listed.data) ?? (made.statusCode === 403 ? noCategory : notSent(made))
  }

  private take(categories: readonly ExpenseCategory[]) {
    const known = mergeCreatedCategories(categories, this.#created)
    const missing = known.some(({ id }) => id === this.#sentOn?.id) ? undefined : this.#sentOn
    this.categories = missing ? [...known, missing] : known
  }
}

/** Nothing was written: the expense has no category, and this user can't make one. */
const noCategory = new ApiResponse({ success: false, code: 'no_category', mayHaveArrived: false })
