/*
 * Books the confirmed expense total of a day as a cash expense, under a category that the user
 * picks. Creating the client checks that user, group, reply and confirmed view belong together,
 * and derives from them the key and identity of a saved step. Booking then writes the category to
 * that step, posts the request, compares the receipt with what was opened and saves it too. A
 * later call starts from the saved step: it returns the receipt, or repeats the request for the
 * same category. Whatever doesn't fit ends in a CorrectionReplyFailure.
 */
import type { App } from '#core/App.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { isSha256 } from '#data/chat/notices/liveNotice.ts'
import type { CorrectionDayReplyBinding } from '../bindings.ts'
import { CorrectionClient, type CorrectionRules, tagOf } from '../CorrectionClient.ts'
import { failUnless } from '../CorrectionReplyFailure.ts'
import type { CorrectionDayView } from '../daySource/CorrectionDaySourceClient.ts'
import { dayTargetPath, sameDayTarget } from '../dayTarget.ts'
import { SavedStep } from '../SavedStep.ts'

const RULES: CorrectionRules = {
  tenant: 'needed',
  seconds: 20,
  maxBytes: () => 65_536,
  unreadable: 'unavailable',
  statuses: { 403: 'forbidden', 404: 'disabled', 409: 'changed', 422: 'held' },
}
/**
 * In rupees, and the limit itself still passes. In paise it is 100,000,000,000, which a number
 * holds exactly.
 */
const LARGEST_AMOUNT = 1_000_000_000
const MOST_CATEGORIES = 256
const LONGEST_NAME = 256

export interface SourceExpenseCategory {
  readonly id: string
  /** As the server wrote it. */
  readonly name: string
}

/** What the user has chosen, and the server's receipt once it is booked. */
export interface SourceExpenseAttempt {
  readonly category: SourceExpenseCategory
  readonly receipt?: JsonObject
}

export interface SourceExpenseOpening {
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
  // The amount must come to whole paise. 0.29 * 100 gives 28.999999999999996, so an exact
  // comparison with 29 would refuse a good amount; hence the small tolerance. 12.345 is half a
  // paisa away from any whole number and is refused.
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
 * whoever has lost the answer goes on with the same one.
 */
export class SourceCashExpenseClient {
  private readonly client: CorrectionClient
  private readonly opening: SourceExpenseOpening
  private readonly saved: SavedStep

  private constructor(app: App, opening: SourceExpenseOpening) {
    const { userId, groupId, shopId, binding, view, stillCurrent } = opening
    const { target, replyId } = binding
    this.opening = opening
    this.client = new CorrectionClient(app, RULES, { userId, stillCurrent })
    failUnless(isUuid(shopId) && userId === binding.userId && groupId === target.groupId, 'changed')
    failUnless(eligible(binding, view), 'changed')
    const { tenantId } = this.client
    // JSON.stringify keeps the order in which the fields are written, so moving or renaming one
    // gives the same expense another identity.
    const identity = JSON.stringify({
      tenant: tenantId,
      actor: userId,
      shop: shopId,
      group: groupId,
      source: target.sourceMessageId,
      record: target.recordId,
      day: target.businessDay,
      reply: replyId,
      revision: view.revision,
      confirmation: view.receiptId,
      amount_cents: toPaise(view.amount),
    })
    // Reply, revision and confirmation are in the identity but not in the key. Another answer
    // about the same target therefore meets the same saved step, instead of starting a second
    // booking beside it.
    const key = `source-cash-expense-v1/${tenantId}/${userId}/${shopId}${dayTargetPath(target)}`
    this.saved = new SavedStep(app, this.client, { key, identity, misfit: 'changed' })
  }

  /**
   * Being async, it turns a check that fails in the constructor into a rejected promise, so
   * callers have one way to catch it.
   */
  static create = async (app: App, opening: SourceExpenseOpening): Promise<SourceCashExpenseClient> =>
    new SourceCashExpenseClient(app, opening)

  /** Those that are still in use. */
  async fetchCategories(): Promise<readonly SourceExpenseCategory[]> {
    const { json } = await this.client.request({ method: 'GET', path: '/api/finance/expense-categories' })
    // The list may lie under "data" or at the top of the answer.
    const body = isJsonObject(json) && isJsonObject(json.data) ? json.data : json
    const all = isJsonObject(body) ? body.categories : undefined
    failUnless(Array.isArray(all) && all.length <= MOST_CATEGORIES, 'unavailable')
    const seen = new Set<string>()
    // One malformed or repeated entry fails the whole list, even if it is inactive. Of three good
    // entries with one inactive, two are returned.
    return all.flatMap((one: unknown) => {
      failUnless(isJsonObject(one) && typeof one.is_active === 'boolean', 'unavailable')
      const category = readCategory(one.id, one.name)
      failUnless(category !== undefined && !seen.has(category.id), 'unavailable')
      seen.add(category.id)
      return one.is_active ? [category] : []
    })
  }

  /** With a receipt: it is booked. Without one: it may be, and only the same category can go on. */
  async readSavedAttempt(): Promise<SourceExpenseAttempt | undefined> {
    const saved = await this.saved.read()
    if (!saved) return undefined
    const category = readCategory(saved.category, saved.category_name)
    // A saved step whose category can't be read is an error, not "nothing saved": otherwise
    // consume would begin again, perhaps with another category.
    failUnless(category !== undefined, 'changed')
    const { receipt } = saved
    if (receipt === undefined || receipt === null) return { category }
    return { category, receipt: this.checkedReceipt(receipt, category.id) }
  }

  /** Answers the receipt. "held" while the same expense is being booked elsewhere. */
  consume = (category: SourceExpenseCategory): Promise<JsonObject> =>
    this.saved.exclusive(async () => {
      // Reading, beginning and booking share one exclusive run, so that two calls can't both find
      // nothing saved and each choose a category.
      const saved = (await this.readSavedAttempt()) ?? (await this.begin(category))
      // If "Tea" was saved and the call now says "Rent", it stops here, before any request and
      // even if a receipt exists.
      failUnless(isSame(saved.category, category), 'changed')
      if (saved.receipt) return saved.receipt
      const { binding, view } = this.opening
      const reply = apiPath`/api/sales/smart-sale/correction-day-source-replies/${binding.replyId}`
      const path = reply + apiPath`/consume-cash-expense/${category.id}`
      const tag = tagOf(view.revision)
      const answer = await this.client.request({ method: 'POST', path, tag })
      // The answer has to carry the tag of the revision that was sent; another one means that it
      // speaks of a different state of the reply.
      failUnless(answer.headers.get('ETag') === tag, 'changed')
      const receipt = this.checkedReceipt(this.client.read(answer).data, category.id)
      // If this write fails, the step still holds the category alone, and the next call sends the
      // same request again. That relies on the server taking the repeat for the same booking.
      await this.save({ category, receipt })
      return receipt
    })

  private async begin(category: SourceExpenseCategory): Promise<SourceExpenseAttempt> {
    const offered = await this.fetchCategories()
    failUnless(
      offered.some((one) => isSame(one, category)),
      'changed',
    )
    await this.save({ category })
    // Read back from the step, so that the request goes out only once the category can be found
    // there again.
    const saved = await this.readSavedAttempt()
    failUnless(saved !== undefined, 'unavailable')
    return saved
  }

  private save({ category, receipt }: SourceExpenseAttempt) {
    // Without a receipt the spread adds no field, which readSavedAttempt takes as not yet known to
    // be booked.
    return this.saved.write({ category: category.id, category_name: category.name, ...(receipt && { receipt }) })
  }

  /**
   * Serves new and saved receipts alike. Values are compared strictly: for 250.50 rupees the
   * number 25050 passes, the text "25050" doesn't. Further fields are allowed.
   */
  private checkedReceipt(receipt: unknown, categoryId: string): JsonObject {
    const { groupId, shopId, binding, view } = this.opening
    const expected = {
      confirmation_id: view.receiptId,
      group_id: groupId,
      shop_id: shopId,
      business_day: binding.target.businessDay,
      reply_id: binding.replyId,
      reply_revision: view.revision,
      amount_cents: toPaise(view.amount),
      category_id: categoryId,
      state: 'source_bound_cash_expense_committed',
      finance_status: 'not_closed',
    }
    failUnless(isJsonObject(receipt), 'changed')
    const hasIds = isUuid(receipt.id) && isUuid(receipt.expense_id) && isUuid(receipt.night_item_id)
    const isOurs = Object.entries(expected).every(([name, value]) => receipt[name] === value)
    failUnless(hasIds && isSha256(receipt.night_entry_id) && isOurs, 'changed')
    return receipt
  }
}

function readCategory(id: unknown, name: unknown): SourceExpenseCategory | undefined {
  // Blank names are refused, but the name is kept untrimmed, since isSame compares it letter for
  // letter.
  const isName = typeof name === 'string' && name.trim() !== '' && name.length <= LONGEST_NAME
  return isUuid(id) && isName ? { id, name } : undefined
}

/**
 * The name counts as well as the id: a category renamed since the user chose it is no longer the
 * one they agreed to.
 */
const isSame = (a: SourceExpenseCategory, b: SourceExpenseCategory) => a.id === b.id && a.name === b.name
