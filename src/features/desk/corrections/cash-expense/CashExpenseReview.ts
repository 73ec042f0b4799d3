import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import { SourceCashExpenseClient } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import type {
  SourceExpenseAttempt,
  SourceExpenseCategory,
} from '#data/desk/corrections/cashExpense/SourceExpenseAttempt.ts'
import { ReviewRun } from '#data/desk/corrections/ReviewRun.ts'
import type { Expense } from '#data/money/expenses/Expense.ts'
import type { CashExpenseReviewed } from '../doors.ts'

interface Loaded {
  readonly client: SourceCashExpenseClient
  /** May be booked, or is. */
  readonly attempt: SourceExpenseAttempt | undefined
  readonly categories: readonly SourceExpenseCategory[]
  /**
   * Once the night has come to more than was booked: the cash expenses of its day since then. A colleague's may be none of
   * the night's, which only the user can see.
   */
  readonly ofNight: readonly Expense[]
  /** In rupees: what the night has beyond them, and is in no book. */
  readonly missing: number
}

type Since = Pick<Loaded, 'ofNight' | 'missing'>

/** rest: the night's expenses are in the books in part, and he writes down what is missing. */
type Written = 'same' | 'another' | 'rest'

/** One night's expenses on their way out of the user's cash. */
export class CashExpenseReview extends InApp {
  loaded: Loaded | undefined = undefined
  category: SourceExpenseCategory | undefined = undefined
  isCashConfirmed = false
  /** An earlier try has turned out never to be booked. */
  wasNotRecorded = false
  readonly run: ReviewRun
  readonly stillCurrent: () => boolean
  readonly #opened: CashExpenseReviewed

  constructor(app: App, opened: CashExpenseReviewed) {
    super(app)
    this.#opened = opened
    this.stillCurrent = opened.stillCurrent
    this.run = new ReviewRun(app, opened.stillCurrent)
    makeState(this, { loaded: observableRef, category: observableRef, run: false, stillCurrent: false })
    void this.load()
  }

  get attempt(): SourceExpenseAttempt | undefined {
    return this.loaded?.attempt
  }

  /** In rupees: what was sent, though the desk may have read another amount since. */
  get amount(): number {
    const { attempt } = this
    const { amount } = this.#opened.view
    if (!attempt) return amount
    const sent = attempt.proof.amount_cents / 100
    return attempt.end === 'unknown' ? sent : Math.max(sent, amount)
  }

  /** The night's form was corrected to a smaller sum after its expenses were booked, and no call brings the rest back. */
  get isTooMuch(): boolean {
    const { attempt } = this
    return attempt?.end === 'booked' && attempt.proof.amount_cents > toPaise(this.#opened.view.amount)
  }

  get canRecord(): boolean {
    return !this.run.busy && this.isCashConfirmed && this.loaded !== undefined && this.stillCurrent()
  }

  async load(): Promise<void> {
    if (this.run.busy) return
    this.loaded = undefined
    const loaded = await this.run.run(async (): Promise<Loaded> => {
      const userId = this.app.session.getUserId() ?? ''
      const client = await SourceCashExpenseClient.create(this.app, { ...this.#opened, userId })
      const attempt = await client.readSavedAttempt()
      const categories = attempt ? [] : await client.fetchCategories()
      // A new shop has no category. The form of any expense makes one, so what is missing is written there.
      const isWithout = !attempt && categories.length === 0
      const since = await (isWithout ? this.#find(client, attempt) : this.#since(client, attempt))
      return { client, attempt, categories, ...since }
    })
    if (loaded) this.take(loaded)
  }

  choose(category: SourceExpenseCategory) {
    this.category = category
    this.isCashConfirmed = false
  }

  confirmCash(isConfirmed: boolean) {
    this.isCashConfirmed = isConfirmed
  }

  /**
   * `ask` asks the user about that day's cash expenses, and is told how much the night has beyond them. Answers "same" when
   * the money is in the books already, and an amount when he writes down only that.
   */
  async record(
    ask: (written: readonly Expense[], missing: number) => Promise<Written | undefined>,
  ): Promise<'same' | number | undefined> {
    const { loaded, category } = this
    if (!this.canRecord || !loaded || !category) return undefined
    this.isCashConfirmed = false
    this.wasNotRecorded = false
    const end = await this.run.run(async () => {
      const { client, attempt } = loaded
      const written = await (attempt ? client.findSince(attempt) : client.findEqual())
      const missing = this.#missingBeyond(written)
      const said = written.length === 0 ? 'another' : await ask(written, missing)
      if (said === 'rest') return missing
      if (said !== 'another') return said ?? 'notSaid'
      try {
        const attempt = await client.consume(category)
        return attempt ? { attempt, ...(await this.#since(client, attempt)) } : 'neverBooked'
      } catch (error) {
        // It may lie on the disk by now, and then only the same can go on.
        const attempt = await client.readSavedAttempt().catch(() => loaded.attempt)
        if (this.stillCurrent()) this.take({ ...loaded, attempt })
        throw error
      }
    })
    if (end === 'notSaid') return undefined
    if (end === 'same' || typeof end === 'number') return end
    if (end === 'neverBooked') {
      runInAction(() => {
        this.wasNotRecorded = true
      })
      await this.load()
    } else if (end) this.take({ ...loaded, ...end })
    return undefined
  }

  /** After he has written more: whether nothing of the night is missing any more. undefined: nobody can say now. */
  async isWhole(): Promise<boolean | undefined> {
    const { loaded } = this
    if (!loaded) return undefined
    const { client, attempt, categories } = loaded
    const found = await this.run.run(() => this.#find(client, attempt))
    if (found && (attempt || categories.length === 0)) this.take({ ...loaded, ...found })
    return found && found.missing === 0
  }

  /** What was booked stays as it was when the night's form is corrected. */
  async #since(client: SourceCashExpenseClient, attempt: SourceExpenseAttempt | undefined): Promise<Since> {
    const isLess =
      attempt && attempt.end !== 'unknown' && attempt.proof.amount_cents < toPaise(this.#opened.view.amount)
    return isLess ? this.#find(client, attempt) : { ofNight: [], missing: 0 }
  }

  /** What was there before an attempt is none of the night's: he has said so, or the night wouldn't be booked beside it. */
  async #find(client: SourceCashExpenseClient, attempt: SourceExpenseAttempt | undefined): Promise<Since> {
    const ofNight = (await client.findEqual()).filter(({ id }) => !attempt?.known.includes(id))
    return { ofNight, missing: this.#missingBeyond(ofNight) }
  }

  #missingBeyond(written: readonly Expense[]): number {
    return Math.max(0, sumRupees([this.#opened.view.amount, ...written.map(({ amount }) => -amount)]))
  }

  private take(loaded: Loaded) {
    this.loaded = loaded
    const { attempt, categories } = loaded
    const offered = () => categories.find(({ id }) => id === this.category?.id)
    this.category = attempt?.category ?? offered()
  }
}
