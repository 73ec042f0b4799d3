/*
 * Posts a typed expense through SureSave and holds the list of expenses for display. The typed
 * text becomes amount, and save sends it with the selected shop. The same list call fills the
 * display and gives SureSave the expenses of equal amount. Each SureSave serves until one expense
 * is saved, then a new one takes its place.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { type JsonFields, listOf, objectOf } from '#core/json/JsonFields.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'

const EXPENSES = '/api/finance/expenses'

const readExpense = (json: JsonFields) => ({
  id: json.required('text', 'id'),
  amount: json.required('number', 'amount'),
  by: json.text('created_by'),
  at: json.dateTime('created_at'),
})
type Expense = ReturnType<typeof readExpense>

/** An expense on its way into the books, without the feature that will have it. */
export class SureSaveTrial {
  typed = ''
  saving: SureSave
  readonly expenses: Load<readonly Expense[]>
  readonly #app: App
  readonly #api: ApiClient
  readonly #shops: ShopSelectionProvider

  constructor(app: App) {
    this.#app = app
    this.#api = app.get(ApiClient)
    this.#shops = app.get(ShopSelectionProvider)
    this.expenses = new Load(app, () => this.list())
    this.saving = new SureSave(app, undefined)
    makeAutoObservable(this, { expenses: false, saving: observableRef }, { autoBind: true })
  }

  /**
   * The || turns 0 into undefined too, so zero counts as no amount.
   */
  get amount(): number | undefined {
    return readTypedRupees(this.typed) || undefined
  }

  type(text: string) {
    this.typed = text
  }

  async save(): Promise<void> {
    // Taken before the first await, so typing in the meantime changes neither the body nor the
    // comparison below.
    const { amount } = this
    await this.#shops.ensureLoaded()
    const body = { shop_id: this.#shops.selectedShop?.id, amount, payment_method: 'cash' }
    // The second function gives undefined when the list has no data, and an empty array when it
    // was read but holds no such amount.
    const end = await this.saving.save(
      () => this.#api.post(EXPENSES, { body }),
      async () => (await this.list())?.filter((one) => one.amount === amount),
    )
    // With another end the text and the same SureSave stay, so a further tap continues with them.
    if (end !== 'saved') return
    runInAction(() => {
      this.typed = ''
      this.saving = new SureSave(this.#app, undefined)
    })
    await this.expenses.load()
  }

  private async list(): Promise<readonly Expense[] | undefined> {
    const read = objectOf((json: JsonFields) => listOf(readExpense)(json.value('expenses')))
    return (await this.#api.get(EXPENSES, { read })).data
  }
}
