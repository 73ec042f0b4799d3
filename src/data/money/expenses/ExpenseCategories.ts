import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { type EntryId, newEntryId } from '#core/pending/EntryId.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { ExpenseCategory } from './ExpenseCategory.ts'
import { ExpenseService } from './ExpenseService.ts'
import {
  buildCategoryChoices,
  categoryOfHead,
  type HeadCode,
  mergeCreatedCategories,
  serverNameOf,
  type V2Mad,
} from './expenseHeads.ts'
import { expenseTexts } from './texts/index.ts'

/** What an expense can be written on, as one form offers it. */
export class ExpenseCategories extends InApp {
  private all: readonly ExpenseCategory[] = []
  readonly #created = new Map<HeadCode, string>()
  /** Each new category is an entry of its own: he may choose another head after a refusal. */
  readonly #making = new Map<HeadCode, EntryId>()
  /** That of an expense which was brought back. The list may not have loaded, or lack it by now. */
  #sentOn: ExpenseCategory | undefined
  readonly #service = this.app.get(ExpenseService)

  constructor(app: App) {
    super(app)
    makeState<this, 'all'>(this, { all: observableRef })
  }

  /** If the categories can't be loaded, the usual heads are there all the same. */
  get heads(): readonly V2Mad[] {
    return buildCategoryChoices(this.all, this.app.get(Bhasha).of(expenseTexts))
  }

  async load(): Promise<ApiResponse<ExpenseCategory[]>> {
    const response = await this.#service.getCategories()
    if (response.data) this.take(response.data)
    return response
  }

  bringBack(sentOn: ExpenseCategory) {
    this.#sentOn = sentOn
    this.take(this.all)
  }

  /**
   * The first expense on a usual head makes its category. If the answer is lost or a colleague was faster, it is
   * listed.
   */
  async ensure({ code, category }: V2Mad): Promise<ExpenseCategory | ApiResponse> {
    if (category) return category
    if (!code) return noCategory
    // The form's list may be late or have failed, and a second category for the same would split its costs.
    const before = await this.load()
    if (!before.data) return notSent(before)
    const known = categoryOfHead(code, this.all)
    if (known) return known
    const name = serverNameOf(code)
    const id = getOrMake(this.#making, code, newEntryId)
    const made = await this.#service.createCategory(name, `code:${code}`, id)
    if (made.success && made.data) {
      this.#created.set(code, made.data)
      this.take(this.all)
      return { id: made.data, name }
    }
    const listed = await this.load()
    if (!listed.data) return notSent(listed)
    // Only who was refused can't make one. Anybody else would ask the owner, who can't help him, or is himself.
    return categoryOfHead(code, listed.data) ?? (made.statusCode === 403 ? noCategory : notSent(made))
  }

  private take(categories: readonly ExpenseCategory[]) {
    const known = mergeCreatedCategories(categories, this.#created)
    const missing = known.some(({ id }) => id === this.#sentOn?.id) ? undefined : this.#sentOn
    this.all = missing ? [...known, missing] : known
  }
}

/** Nothing was written: the expense has no category, and this user can't make one. */
const noCategory = new ApiResponse({ success: false, code: 'no_category', mayHaveArrived: false })

/** The status stays: it tells whether the server could be reached. */
const notSent = ({ said, reason, statusCode, code }: ApiResponse): ApiResponse =>
  new ApiResponse({ success: false, said, reason, statusCode, code, mayHaveArrived: false })
