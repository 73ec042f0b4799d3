import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import { AlreadyWritten, type WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import { addDays, eveningOf, type IsoDay } from '#core/time/businessDay.ts'
import type { Expense } from '#data/money/expenses/Expense.ts'
import { ExpenseService } from '#data/money/expenses/ExpenseService.ts'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { CorrectionClient, type CorrectionRules } from '../CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '../CorrectionReplyFailure.ts'
import { SavedStep } from '../SavedStep.ts'
import type { SourceExpenseAttempt } from './SourceExpenseAttempt.ts'

const RULES: CorrectionRules = { maxBytes: () => 65_536, statuses: { 403: 'forbidden' } }
/** Nobody enters an expense so soon after a try has failed, and the server's time isn't known more exactly. */
const SOON_MS = 5000

/** One night of a shop, whose expenses the user may have paid out of his cash. */
export interface CashNight {
  readonly userId: string
  readonly groupId: string
  readonly shopId: string
  readonly businessDay: IsoDay
  /** Of its record. */
  readonly recordId: string
  readonly stillCurrent: () => boolean
}

/** Which of a night's expenses the books have, however they came there: all of them leave the cash, and once. */
export class NightExpenses extends InApp {
  readonly of: CashNight
  readonly client: CorrectionClient
  readonly #identity: string
  /** Up to which sum nothing of it is missing. */
  readonly #settled: SavedStep
  readonly #expenses = this.app.get(ExpenseService)

  constructor(app: App, night: CashNight) {
    super(app)
    const { userId, groupId, shopId, businessDay, recordId, stillCurrent } = night
    this.of = night
    this.client = new CorrectionClient(app, RULES, { userId, stillCurrent })
    failUnless(isUuid(shopId), 'changed')
    // Without the photo: the desk may ask about the same night by another one.
    this.#identity = [this.client.tenantId, userId, shopId, groupId, businessDay, recordId].join('/')
    this.#settled = this.step('settled-night-expenses-v1')
  }

  /** Something that the phone keeps of this night. */
  step(name: string): SavedStep {
    const identity = this.#identity
    return new SavedStep(this.app, this.client, { key: `${name}/${identity}`, identity, misfit: 'changed' })
  }

  /** In rupees: how much he is still to be asked about, though he doesn't ask for it himself. */
  async left(told: number, attempt: SourceExpenseAttempt | undefined): Promise<number | undefined> {
    return (await this.isSettled(told, attempt)) ? 0 : this.leftByBooks(told, attempt)
  }

  /**
   * In rupees: how much is in no book yet. Whoever notes an expense when he pays it has this money out of his cash already,
   * and the night's total may be the sum of several; so he is asked which of that day's are in it. undefined: he hasn't
   * said. What he has said before doesn't count: who wants to record it all the same may have tapped wrongly.
   */
  async leftByBooks(told: number, attempt: SourceExpenseAttempt | undefined): Promise<number | undefined> {
    if (bookedBy(attempt) >= toPaise(told)) return 0
    const isInDoubt = attempt?.end === 'unknown'
    const listed = await this.#cashOfNight()
    // Sent again, it only brings its receipt.
    if (isInDoubt && listed.some((one) => hasArrived(one, attempt))) return told
    const isKnown = (one: Expense) => attempt && (isInDoubt ? attempt.known.includes(one.id) : isBookedBy(one, attempt))
    const amount = sumRupees([told, -bookedBy(attempt) / 100])
    const rest = (same: readonly WrittenEntry[]) =>
      Math.max(0, sumRupees([amount, ...same.map((one) => -(one.amount ?? 0))]))
    const there = listed.filter((one) => !isKnown(one)).map(this.#asWritten)
    const same = await this.app.get(AlreadyWritten).sameIn(this.#identity, { mine: { amount }, there, rest })
    if (same && rest(same) === 0) await this.settle(told)
    return same && rest(same)
  }

  /** Whether all of it is written, or was never in his cash, as he says. */
  async isSettled(told: number, attempt: SourceExpenseAttempt | undefined): Promise<boolean> {
    const { paise } = (await this.#settled.read()) ?? {}
    return Math.max(bookedBy(attempt), typeof paise === 'number' ? paise : 0) >= toPaise(told)
  }

  /** Up to this sum all is written, or, as he says, was never in his cash. */
  settle = (told: number): Promise<unknown> => this.#settled.write({ paise: toPaise(told) })

  /** In rupees: what he has paid in cash, by the books. Some servers don't say who it was. */
  async writtenBy(userId: string): Promise<number> {
    const his = (await this.#cashOfNight()).filter(({ createdBy }) => !isColleagues(createdBy, userId))
    return sumRupees(his.map(({ amount }) => amount))
  }

  /** What the shop has spent on that day, or until a later one. */
  async listed(to = this.of.businessDay): Promise<readonly Expense[]> {
    const { shopId, businessDay: from } = this.of
    const { data, statusCode } = await this.#expenses.getExpenses({ shopId, from, to })
    this.client.guard()
    if (!data) throw new CorrectionReplyFailure('unavailable', statusCode)
    return data
  }

  /** Older phones have put what was paid after midnight on the next day. */
  listedUntilNext = () => this.listed(this.#next)

  async #cashOfNight(): Promise<readonly Expense[]> {
    const isOfNight = ({ expenseDate, createdAt }: Expense) =>
      expenseDate !== this.#next || (createdAt !== undefined && eveningOf(createdAt) === this.of.businessDay)
    return (await this.listedUntilNext()).filter((one) => one.paymentMethod === 'cash' && isOfNight(one))
  }

  get #next(): IsoDay {
    return addDays(this.of.businessDay, 1)
  }

  readonly #asWritten = ({ id, amount, categoryName, description, createdAt, createdBy }: Expense): WrittenEntry => {
    const texts = this.app.get(Bhasha).of(expenseTexts)
    const details = [categoryName, description].map((name) => headNameFor(name, texts))
    const isOwn = !isColleagues(createdBy, this.of.userId)
    return { id, amount, details, at: createdAt, isOwn, isLikely: true }
  }
}

/** In paise. */
const bookedBy = (attempt: SourceExpenseAttempt | undefined): number =>
  attempt && attempt.end !== 'unknown' ? attempt.proof.amount_cents : 0

export const isSameCash = ({ amount, paymentMethod }: Expense, { proof }: Pick<SourceExpenseAttempt, 'proof'>) =>
  toPaise(amount) === proof.amount_cents && paymentMethod === 'cash'

/** A listed expense doesn't tell how it was booked; that it is new shows only in its id. */
const isBookedBy = (one: Expense, { receipt, known, category, end, ...attempt }: SourceExpenseAttempt) =>
  receipt
    ? one.id === receipt.expense_id
    : !known.includes(one.id) &&
      isSameCash(one, attempt) &&
      // A colleague may have chosen another one.
      (end === 'elsewhere' || isSameWording(one.categoryName, category.name))

/** Whether an attempt in doubt is there by now: what came later somebody may have written by hand. */
const hasArrived = (one: Expense, attempt: SourceExpenseAttempt) =>
  isBookedBy(one, attempt) &&
  one.createdAt !== undefined &&
  one.createdAt.getTime() <= Date.parse(attempt.tried ?? '') + SOON_MS
