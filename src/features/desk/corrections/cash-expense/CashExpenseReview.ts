import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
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
}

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
    return this.attempt ? this.attempt.proof.amount_cents / 100 : this.#opened.view.amount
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
      return { client, attempt, categories: attempt ? [] : await client.fetchCategories() }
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
   * Answers "same" when the user has said that the money is in the books already. `isAnother` asks him about that day's
   * cash expenses.
   */
  async record(isAnother: (written: readonly Expense[]) => Promise<boolean | undefined>): Promise<'same' | undefined> {
    const { loaded, category } = this
    if (!this.canRecord || !loaded || !category) return undefined
    this.isCashConfirmed = false
    this.wasNotRecorded = false
    const end = await this.run.run(async () => {
      const { client } = loaded
      const written = loaded.attempt ? [] : await client.findEqual()
      const said = written.length === 0 || (await isAnother(written))
      if (!said) return said === false ? 'same' : 'notSaid'
      try {
        return (await client.consume(category)) ?? 'neverBooked'
      } catch (error) {
        // It may lie on the disk by now, and then only the same can go on.
        const attempt = await client.readSavedAttempt().catch(() => loaded.attempt)
        if (this.stillCurrent()) this.take({ ...loaded, attempt })
        throw error
      }
    })
    if (end === 'same') return end
    if (end === 'notSaid') return undefined
    if (end === 'neverBooked') {
      runInAction(() => {
        this.wasNotRecorded = true
      })
      await this.load()
    } else if (end) this.take({ ...loaded, attempt: end })
    return undefined
  }

  private take(loaded: Loaded) {
    this.loaded = loaded
    const { attempt, categories } = loaded
    const offered = () => categories.find(({ id }) => id === this.category?.id)
    this.category = attempt?.category ?? offered()
  }
}
