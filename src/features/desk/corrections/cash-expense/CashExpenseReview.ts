import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { CorrectionReplyFailure } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { SourceCashExpenseClient } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import type {
  SourceExpenseAttempt,
  SourceExpenseCategory,
} from '#data/desk/corrections/cashExpense/SourceExpenseAttempt.ts'
import { ReviewRun } from '#data/desk/corrections/ReviewRun.ts'
import { ExpenseCategories } from '#data/money/expenses/ExpenseCategories.ts'
import type { V2Mad } from '#data/money/expenses/expenseHeads.ts'
import type { CashExpenseReviewed } from '../doors.ts'

interface Loaded {
  readonly client: SourceCashExpenseClient
  /** May be booked, or is. */
  readonly attempt: SourceExpenseAttempt | undefined
  /** In rupees: what of the night is in no book yet. */
  readonly left: number
}

/** One night's expenses on their way out of the user's cash. */
export class CashExpenseReview extends InApp {
  loaded: Loaded | undefined = undefined
  /** What they were spent on. */
  head: V2Mad | undefined = undefined
  isCashConfirmed = false
  /** An earlier try has turned out never to be booked. */
  wasNotRecorded = false
  /** He was asked what is written already, and has closed the question. */
  isLeft = false
  /** Why that head has no category: then nothing was sent. */
  noCategory: ApiResponse | undefined = undefined
  readonly categories: ExpenseCategories
  readonly run: ReviewRun
  readonly stillCurrent: () => boolean
  readonly #opened: CashExpenseReviewed

  constructor(app: App, opened: CashExpenseReviewed) {
    super(app)
    this.#opened = opened
    this.stillCurrent = opened.stillCurrent
    this.categories = new ExpenseCategories(app)
    this.run = new ReviewRun(app, opened.stillCurrent)
    makeState(this, {
      loaded: observableRef,
      head: observableRef,
      noCategory: observableRef,
      categories: false,
      run: false,
      stillCurrent: false,
    })
    void this.categories.load()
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

  /** In rupees, once some of the night is written. What is left goes into the books like any other expense. */
  get rest(): number {
    const left = this.loaded?.left ?? 0
    return left < this.#opened.view.amount ? left : 0
  }

  /** Nothing of it is missing in the books. */
  get isWhole(): boolean {
    return this.loaded?.left === 0
  }

  get canRecord(): boolean {
    return !this.run.busy && this.isCashConfirmed && this.loaded !== undefined && this.stillCurrent()
  }

  async load(): Promise<void> {
    if (this.run.busy) return
    this.loaded = undefined
    const loaded = await this.run.run(async () => {
      const userId = this.app.session.getUserId() ?? ''
      return this.#look(await SourceCashExpenseClient.create(this.app, { ...this.#opened, userId }))
    })
    runInAction(() => {
      if (loaded === 'notSaid') this.isLeft = true
      else this.loaded = loaded
    })
  }

  choose(head: V2Mad) {
    this.head = head
    this.isCashConfirmed = false
  }

  confirmCash(isConfirmed: boolean) {
    this.isCashConfirmed = isConfirmed
  }

  /** Takes them out of his cash, unless he says that they are written by now. */
  async record(): Promise<void> {
    const { loaded, head } = this
    if (!this.canRecord || !loaded || !(loaded.attempt || head)) return
    const { client } = loaded
    this.isCashConfirmed = false
    this.wasNotRecorded = false
    this.noCategory = undefined
    const end = await this.run.run(async () => {
      const present = await this.#look(client)
      if (present === 'notSaid' || present.left < this.#opened.view.amount) return present
      try {
        const category = present.attempt?.category ?? (await this.#categoryOf(head!))
        return (await client.consume(category)) ? this.#look(client) : 'neverBooked'
      } catch (error) {
        // It may lie on the disk by now, and then only the same can go on.
        const attempt = await client.readSavedAttempt().catch(() => loaded.attempt)
        runInAction(() => {
          if (this.stillCurrent()) this.loaded = { ...loaded, attempt }
        })
        throw error
      }
    })
    if (!end || end === 'notSaid') return
    if (end !== 'neverBooked') {
      runInAction(() => {
        this.loaded = end
      })
      return
    }
    runInAction(() => {
      this.wasNotRecorded = true
      // He confirms what he has chosen before.
      this.head ??= this.categories.heads.find(({ category }) => category?.id === loaded.attempt?.category.id)
    })
    await this.load()
  }

  /** What was left is written, too. */
  async settle(): Promise<void> {
    const { loaded } = this
    if (!loaded) return
    await loaded.client.night.settle(this.#opened.view.amount).catch(() => {})
    runInAction(() => {
      this.loaded = { ...loaded, left: 0 }
    })
  }

  async #look(client: SourceCashExpenseClient): Promise<Loaded | 'notSaid'> {
    const attempt = await client.readSavedAttempt()
    const left = await client.night.leftByBooks(this.#opened.view.amount, attempt)
    return left === undefined ? 'notSaid' : { client, attempt, left }
  }

  async #categoryOf(head: V2Mad): Promise<SourceExpenseCategory> {
    const category = await this.categories.ensure(head)
    if (!(category instanceof ApiResponse)) return category
    runInAction(() => {
      this.noCategory = category
    })
    throw new CorrectionReplyFailure('unavailable')
  }
}
