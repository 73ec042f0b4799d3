import type { App } from '#core/App.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, eveningOf } from '#core/time/businessDay.ts'
import type { Expense } from '#data/money/expenses/Expense.ts'
import { ExpenseService } from '#data/money/expenses/ExpenseService.ts'
import { hasOwn, isSameWording } from '#data/money/expenses/ownExpenses.ts'
import type { CorrectionDayReplyBinding } from '../bindings.ts'
import { CorrectionClient, type CorrectionRules, tagOf } from '../CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '../CorrectionReplyFailure.ts'
import type { CorrectionDayView } from '../daySource/CorrectionDaySourceClient.ts'
import { sameDayTarget } from '../dayTarget.ts'
import { SavedStep } from '../SavedStep.ts'
import {
  type ExpenseProof,
  isSameProof,
  proofOf,
  readAttempt,
  readCategory,
  type SourceExpenseAttempt,
  type SourceExpenseCategory,
} from './SourceExpenseAttempt.ts'

const RULES: CorrectionRules = { maxBytes: () => 65_536, statuses: { 403: 'forbidden' } }
const LARGEST_AMOUNT = 1_000_000_000
const MOST_CATEGORIES = 256
/** Nobody enters an expense so soon after a try has failed, and the server's time isn't known more exactly. */
const SOON_MS = 5000

interface SourceExpenseOpening {
  readonly userId: string
  readonly groupId: string
  readonly shopId: string
  readonly binding: CorrectionDayReplyBinding
  /** Confirmed. */
  readonly view: CorrectionDayView
  readonly stillCurrent: () => boolean
}

/** Whether this is a night's whole expenses, proven, in an amount that can be booked. */
export function eligible({ target, noticeId, mediaId }: CorrectionDayReplyBinding, view: CorrectionDayView) {
  const { amount } = view
  return (
    target.field === 'expense_total' &&
    !target.nightEntry &&
    sameDayTarget(view.target, target) &&
    view.noticeId === noticeId &&
    view.mediaId === mediaId &&
    view.state === 'confirmed_human_source_association' &&
    isUuid(view.receiptId) &&
    isSha256(view.revision) &&
    amount > 0 &&
    amount <= LARGEST_AMOUNT &&
    Math.abs(toPaise(amount) - amount * 100) < 0.000_01
  )
}

/**
 * Takes a night's proven expenses out of the user's cash, once. The attempt lies on the disk before anything is sent, so
 * whoever has lost the answer goes on with the same one. It is found by its night, not by its proof: the desk may have
 * read the answer anew since, and then the server takes the older one no more.
 */
export class SourceCashExpenseClient {
  private readonly app: App
  private readonly client: CorrectionClient
  private readonly opening: SourceExpenseOpening
  private readonly expenses: ExpenseService
  private readonly proof: ExpenseProof
  private readonly saved: SavedStep

  private constructor(app: App, opening: SourceExpenseOpening) {
    const { userId, groupId, shopId, binding, view, stillCurrent } = opening
    this.app = app
    this.opening = opening
    this.client = new CorrectionClient(app, RULES, { userId, stillCurrent })
    failUnless(isUuid(shopId) && userId === binding.userId && groupId === binding.target.groupId, 'changed')
    failUnless(eligible(binding, view), 'changed')
    this.expenses = app.get(ExpenseService)
    this.proof = proofOf(binding.replyId, view)
    // Without the photo: the desk may ask about the same night by another one.
    const { businessDay, recordId } = binding.target
    const identity = [this.client.tenantId, userId, shopId, groupId, businessDay, recordId].join('/')
    this.saved = new SavedStep(app, this.client, {
      key: `source-cash-expense-v1/${identity}`,
      identity,
      misfit: 'changed',
    })
  }

  static create = async (app: App, opening: SourceExpenseOpening): Promise<SourceCashExpenseClient> =>
    new SourceCashExpenseClient(app, opening)

  isValid = (): boolean => this.client.isValid()

  /** The headings that are still in use. */
  async fetchCategories(): Promise<readonly SourceExpenseCategory[]> {
    const { json } = await this.client.request({ method: 'GET', path: '/api/finance/expense-categories' })
    const body = isJsonObject(json) && isJsonObject(json.data) ? json.data : json
    const all = isJsonObject(body) ? body.categories : undefined
    failUnless(Array.isArray(all) && all.length <= MOST_CATEGORIES, 'unavailable')
    const seen = new Set<string>()
    return all.flatMap((one: unknown) => {
      failUnless(isJsonObject(one) && typeof one.is_active === 'boolean', 'unavailable')
      const category = readCategory(one.id, one.name)
      failUnless(category !== undefined && !seen.has(category.id), 'unavailable')
      seen.add(category.id)
      return one.is_active ? [category] : []
    })
  }

  /** undefined: the user may choose, and nothing of an earlier try can be booked any more. */
  async readSavedAttempt(): Promise<SourceExpenseAttempt | undefined> {
    const saved = await this.saved.read()
    if (!saved) return undefined
    const attempt = readAttempt(saved)
    failUnless(attempt !== undefined, 'changed')
    if (attempt.receipt) this.checkedReceipt(attempt.receipt, attempt)
    // A newer reading of the desk may be booked beside what a colleague has.
    const isOver = attempt.end === 'elsewhere' && !isSameProof(attempt.proof, this.proof)
    return isOver || attempt.end === 'refused' ? undefined : attempt
  }

  /**
   * All cash expenses of that day. Whoever notes one when he pays it has this money out of his cash already, and the
   * night's total may be the sum of several. Older phones have put those of after midnight on the next day.
   */
  async findEqual(): Promise<readonly Expense[]> {
    const day = this.opening.binding.target.businessDay
    const next = this.#next
    const isOfNight = ({ expenseDate, createdAt }: Expense) =>
      expenseDate !== next || (createdAt !== undefined && eveningOf(createdAt) === day)
    return (await this.listed(next)).filter((one) => one.paymentMethod === 'cash' && isOfNight(one))
  }

  /**
   * The same, of what was written since a try in doubt: somebody may have given that up, and entered the money by hand.
   * None once the try itself is there: sent again, it only brings its receipt.
   */
  async findSince(attempt: SourceExpenseAttempt): Promise<readonly Expense[]> {
    const { category, known, tried = '' } = attempt
    const since = (await this.findEqual()).filter(({ id }) => !known.includes(id))
    const isItself = (one: Expense) =>
      isSameCash(one, attempt) &&
      isSameWording(one.categoryName, category.name) &&
      one.createdAt !== undefined &&
      one.createdAt.getTime() <= Date.parse(tried) + SOON_MS
    return since.some(isItself) ? [] : since
  }

  /**
   * Answers what is booked, by him or "elsewhere"; undefined when an earlier try has turned out never to be, and the user
   * has to confirm anew. "held" while the same expense is being booked elsewhere.
   */
  consume = (category: SourceExpenseCategory): Promise<SourceExpenseAttempt | undefined> =>
    this.saved.exclusive(async () => {
      const attempt = (await this.readSavedAttempt()) ?? (await this.begin(category))
      failUnless(isSame(attempt.category, category), 'changed')
      if (attempt.end !== 'unknown') return attempt
      try {
        return await this.save({ ...attempt, end: 'booked', receipt: await this.send(attempt) })
      } catch (failure) {
        // As long as the server takes this proof, only its receipt counts: somebody else may have written an equal expense.
        if (!(failure instanceof CorrectionReplyFailure) || failure.status !== 409) {
          const tried = this.app.get(ServerClock).now().toISOString()
          await this.save({ ...attempt, tried }).catch(() => {})
          throw failure
        }
        if (await this.isCurrent(attempt)) {
          // Then the server would have answered with his own receipt, had it one: the night itself is taken.
          if (!(await this.listed()).some((one) => isSameCash(one, attempt))) throw failure
          return this.save({ ...attempt, end: 'elsewhere' })
        }
        if (await this.isListed(attempt)) return this.save({ ...attempt, end: 'booked' })
        // No earlier try can still arrive.
        if (isSameProof(attempt.proof, this.proof)) throw failure
        await this.save({ ...attempt, end: 'refused' })
        return undefined
      }
    })

  private async begin(category: SourceExpenseCategory): Promise<SourceExpenseAttempt> {
    const offered = await this.fetchCategories()
    failUnless(
      offered.some((one) => isSame(one, category)),
      'changed',
    )
    // All that `findEqual` may have shown him: what he has called others mustn't count as this night's later.
    const known = (await this.listed(this.#next)).map(({ id }) => id)
    return this.save({ category, proof: this.proof, known, end: 'unknown' })
  }

  /** Whether the desk hasn't read the answer anew since. */
  private async isCurrent({ proof }: SourceExpenseAttempt): Promise<boolean> {
    const answer = await this.client.request({ method: 'GET', path: replyPath(proof) })
    return answer.headers.get('ETag') === tagOf(proof.reply_revision)
  }

  private async send({ category, proof }: SourceExpenseAttempt): Promise<JsonObject> {
    const path = replyPath(proof) + apiPath`/consume-cash-expense/${category.id}`
    const tag = tagOf(proof.reply_revision)
    const answer = await this.client.request({ method: 'POST', path, tag })
    failUnless(answer.headers.get('ETag') === tag, 'changed')
    return this.checkedReceipt(this.client.read(answer).data, { category, proof })
  }

  /** A listed expense doesn't tell when it was booked; that it is new shows only in its id. */
  private async isListed(attempt: SourceExpenseAttempt): Promise<boolean> {
    const { category, known } = attempt
    const isThere = await hasOwn(
      this.app,
      await this.listed(),
      (one) => !known.includes(one.id) && isSameCash(one, attempt) && isSameWording(one.categoryName, category.name),
    )
    failUnless(isThere !== undefined, 'unavailable')
    return isThere
  }

  get #next() {
    return addDays(this.opening.binding.target.businessDay, 1)
  }

  /** What the shop has spent on that day, or until a later one. */
  private async listed(to = this.opening.binding.target.businessDay) {
    const { shopId, binding } = this.opening
    const { data } = await this.expenses.getExpenses({ shopId, from: binding.target.businessDay, to })
    this.client.guard()
    failUnless(data !== undefined, 'unavailable')
    return data
  }

  private async save(attempt: SourceExpenseAttempt): Promise<SourceExpenseAttempt> {
    await this.saved.write({ ...attempt })
    return attempt
  }

  private checkedReceipt(receipt: JsonObject, { category, proof }: Pick<SourceExpenseAttempt, 'category' | 'proof'>) {
    const { groupId, shopId, binding } = this.opening
    const expected = {
      ...proof,
      group_id: groupId,
      shop_id: shopId,
      business_day: binding.target.businessDay,
      category_id: category.id,
      state: 'source_bound_cash_expense_committed',
      finance_status: 'not_closed',
    }
    const hasIds = isUuid(receipt.id) && isUuid(receipt.expense_id) && isUuid(receipt.night_item_id)
    const isOurs = Object.entries(expected).every(([name, value]) => receipt[name] === value)
    failUnless(hasIds && isSha256(receipt.night_entry_id) && isOurs, 'changed')
    return receipt
  }
}

const replyPath = ({ reply_id }: ExpenseProof) =>
  apiPath`/api/sales/smart-sale/correction-day-source-replies/${reply_id}`

const isSameCash = ({ amount, paymentMethod }: Expense, { proof }: { readonly proof: ExpenseProof }) =>
  toPaise(amount) === proof.amount_cents && paymentMethod === 'cash'

const isSame = (a: SourceExpenseCategory, b: SourceExpenseCategory) => a.id === b.id && a.name === b.name
