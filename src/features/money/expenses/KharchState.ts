import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { rupeesToType } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { FormDay } from '#core/pending/FormDay.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { ExpenseCategories } from '#data/money/expenses/ExpenseCategories.ts'
import { readExpenseCategory } from '#data/money/expenses/ExpenseCategory.ts'
import { expenseBooking, olderExpenses, type SentExpense } from '#data/money/expenses/expenseBooking.ts'
import { categoryCodeOf, headNameFor, type V2Mad } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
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
  /** "cash" or "upi"; older forms know more. */
  mode = 'cash'
  missing: Missing | undefined = undefined
  readonly categories: ExpenseCategories
  readonly entry: Entry<SentExpense>
  readonly #rest: ExpenseInput['rest']

  constructor(app: App, shopId: string, rest?: ExpenseInput['rest']) {
    super(app)
    this.shopId = shopId
    this.#rest = rest
    if (rest) this.amount = rupeesToType(rest.amount)
    this.categories = new ExpenseCategories(app)
    const booking = expenseBooking(app, (name) => headNameFor(name, this.texts))
    const fields = typedIn(this, 'amount', 'note', 'shopId', 'headKey', 'mode')
    this.entry = new Entry(app, {
      // Without the shop: after a reload another one may be chosen, and what is in doubt must be found all the same.
      form: 'expense',
      typed: {
        // One that the firm has made itself: the list may not have loaded when it comes back, or lack it by then.
        read: () => ({ ...fields.read(), category: this.#head?.code ? undefined : this.#head?.category }),
        bringBack: (typed, ...rest) => {
          const category = typed.object('category', readExpenseCategory)
          if (category) this.categories.bringBack(category)
          fields.bringBack(typed, ...rest)
        },
      },
      waits: false,
      day: { kept: rest?.day },
      begins: (typed) => Boolean(typed.text('amount') || typed.text('note')),
      request: this.#request,
      older: olderExpenses(typedOf),
      ...booking,
      // Of what is left of a night he has just been asked.
      around: async (expense, first) => (this.isRest ? { mine: {}, there: [] } : booking.around?.(expense, first)),
    })
    makeState(this, { categories: false, missing: observableRef, entry: false })
  }

  get saving(): SureSave {
    return this.entry.saving
  }

  /** Whether it is what the form was opened for, and not an earlier expense that has come back. */
  get isRest(): boolean {
    return this.#rest !== undefined && this.entry.lyingSince === undefined
  }

  change(fields: Partial<Pick<this, 'amount' | 'note' | 'shopId' | 'headKey' | 'mode'>>) {
    Object.assign(this, fields)
    this.missing = undefined
  }

  /** Answers the amount in rupees once it is in the books. */
  async save(): Promise<number | undefined> {
    // An expense that may have arrived was complete, and isn't checked again.
    if (!this.saving.locked) this.missing = this.findMissing()
    if (this.missing) return undefined
    return (await this.entry.save()) === 'saved' ? this.rupees : undefined
  }

  get rupees(): number | undefined {
    return readTypedRupees(this.amount, { max: MOST_RUPEES })
  }

  private get texts() {
    return this.app.get(Bhasha).of(expenseTexts)
  }

  get #head(): V2Mad | undefined {
    return this.categories.heads.find(({ key }) => key === this.headKey)
  }

  readonly #request = async ({ day }: FormDay): Promise<SentExpense | ApiResponse> => {
    const { rupees: amount, shopId, mode: paymentMethod } = this
    const [head, notes] = [this.#head, this.note.trim()]
    const category = head && (await this.categories.ensure(head))
    if (!category || !amount) return ApiResponse.notSent()
    if (category instanceof ApiResponse) return category
    return { category, shopId, amount, description: notes || head.label, day, paymentMethod, notes }
  }

  private findMissing(): Missing | undefined {
    if (!this.shopId) return { field: 'shop', text: this.texts.chooseShop }
    if (!this.rupees) return { field: 'amount', text: this.app.get(Bhasha).of(dayReportTexts).validAmount }
    return this.#head ? undefined : { field: 'head', text: this.texts.chooseWhatFor }
  }
}

const typedOf = ({ amount, notes, shopId, category, paymentMethod, day }: SentExpense) => ({
  amount: `${amount}`,
  note: notes ?? '',
  shopId,
  headKey: categoryCodeOf(category.name) ?? `id:${category.id}`,
  mode: paymentMethod,
  category,
  day,
})
