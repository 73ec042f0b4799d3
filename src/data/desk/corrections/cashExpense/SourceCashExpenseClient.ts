import type { App } from '#core/App.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import { hasOwn } from '#data/money/expenses/ownExpenses.ts'
import type { CorrectionDayReplyBinding } from '../bindings.ts'
import { type CorrectionClient, tagOf } from '../CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '../CorrectionReplyFailure.ts'
import type { CorrectionDayView } from '../daySource/CorrectionDaySourceClient.ts'
import { sameDayTarget } from '../dayTarget.ts'
import type { SavedStep } from '../SavedStep.ts'
import { type CashNight, isSameCash, NightExpenses } from './NightExpenses.ts'
import {
  type ExpenseProof,
  isSameProof,
  proofOf,
  readAttempt,
  readCategory,
  type SourceExpenseAttempt,
  type SourceExpenseCategory,
} from './SourceExpenseAttempt.ts'

const LARGEST_AMOUNT = 1_000_000_000
const MOST_CATEGORIES = 256

interface SourceExpenseOpening extends Pick<CashNight, 'userId' | 'groupId' | 'shopId' | 'stillCurrent'> {
  readonly binding: CorrectionDayReplyBinding
  /** Confirmed. */
  readonly view: CorrectionDayView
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
  /** What the day's list has of it, and what its user has said. */
  readonly night: NightExpenses
  private readonly app: App
  private readonly client: CorrectionClient
  private readonly proof: ExpenseProof | undefined
  private readonly saved: SavedStep

  private constructor(app: App, night: CashNight, proof?: ExpenseProof) {
    this.app = app
    this.night = new NightExpenses(app, night)
    this.client = this.night.client
    this.proof = proof
    this.saved = this.night.step('source-cash-expense-v1')
  }

  static async create(app: App, opening: SourceExpenseOpening): Promise<SourceCashExpenseClient> {
    const { binding, view, ...place } = opening
    const { groupId, businessDay, recordId } = binding.target
    failUnless(place.userId === binding.userId && place.groupId === groupId, 'changed')
    failUnless(eligible(binding, view), 'changed')
    return new SourceCashExpenseClient(app, { ...place, businessDay, recordId }, proofOf(binding.replyId, view))
  }

  /** Without an answer to the desk nothing new is booked here: only an earlier try can go on. */
  static ofNight = async (app: App, night: CashNight): Promise<SourceCashExpenseClient> =>
    new SourceCashExpenseClient(app, night)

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
    const isOver = attempt.end === 'elsewhere' && !this.isOfProof(attempt)
    return isOver || attempt.end === 'refused' ? undefined : attempt
  }

  /**
   * Answers what is booked, by him or "elsewhere"; undefined when an earlier try has turned out never to be, and the user
   * has to confirm anew. "held" while the same expense is being booked elsewhere.
   */
  consume = (category: SourceExpenseCategory): Promise<SourceExpenseAttempt | undefined> =>
    this.saved.exclusive(async () => {
      const attempt = (await this.readSavedAttempt()) ?? (await this.begin(category))
      failUnless(attempt.category.id === category.id, 'changed')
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
          if (!(await this.night.listed()).some((one) => isSameCash(one, attempt))) throw failure
          return this.save({ ...attempt, end: 'elsewhere' })
        }
        if (await this.isListed(attempt)) return this.save({ ...attempt, end: 'booked' })
        // No earlier try can still arrive.
        if (this.proof && this.isOfProof(attempt)) throw failure
        await this.save({ ...attempt, end: 'refused' })
        return undefined
      }
    })

  private async begin(category: SourceExpenseCategory): Promise<SourceExpenseAttempt> {
    const { proof } = this
    failUnless(proof !== undefined, 'changed')
    const offered = (await this.fetchCategories()).find((one) => isSame(one, category))
    failUnless(offered !== undefined, 'changed')
    // All that he may have been asked about: what he has called others mustn't count as this night's later.
    const known = (await this.night.listedUntilNext()).map(({ id }) => id)
    return this.save({ category: offered, proof, known, end: 'unknown' })
  }

  private isOfProof = ({ proof }: SourceExpenseAttempt): boolean => !this.proof || isSameProof(proof, this.proof)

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
      await this.night.listed(),
      (one) => !known.includes(one.id) && isSameCash(one, attempt) && isSameWording(one.categoryName, category.name),
    )
    failUnless(isThere !== undefined, 'unavailable')
    return isThere
  }

  private async save(attempt: SourceExpenseAttempt): Promise<SourceExpenseAttempt> {
    await this.saved.write({ ...attempt })
    return attempt
  }

  private checkedReceipt(receipt: JsonObject, { category, proof }: Pick<SourceExpenseAttempt, 'category' | 'proof'>) {
    const { groupId, shopId, businessDay } = this.night.of
    const expected = {
      ...proof,
      group_id: groupId,
      shop_id: shopId,
      business_day: businessDay,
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

const isSame = (a: SourceExpenseCategory, b: SourceExpenseCategory) => a.id === b.id && isSameWording(a.name, b.name)
