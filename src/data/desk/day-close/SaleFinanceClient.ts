/*
 * Brings the payment of a closed sale into the accounts in two confirmed steps, enrolment and
 * settlement, and keeps its progress on the disk. `load` must come first: it saves the preview
 * whose revision the user confirms, and `advance` then takes one step from whatever is saved. A
 * step is written as pending before its request goes out, so a lost answer leads to the same
 * request under the same tag. The same checks run on the server's answers and on what is read back
 * from the disk.
 */
import type { App } from '#core/App.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { areUuids, isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import {
  CorrectionClient,
  type CorrectionRules,
  isRevisionTag,
  tagOf,
} from '#data/desk/corrections/CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { SavedStep } from '#data/desk/corrections/SavedStep.ts'

/**
 * A 400 counts as 'held': the server understood the step and won't do it now.
 */
const RULES: CorrectionRules = { tenant: 'none', seconds: 35, unreadable: 'held', statuses: { 400: 'held' } }
/**
 * A saved stage that isn't among these makes the saved step 'held'.
 */
const STAGES = ['ready', 'enroll_pending', 'enrolled', 'settle_pending', 'settled'] as const
const READY = 'ready_for_explicit_finance_enrollment'
/**
 * The order matters: `checkEnrollment` takes them apart by position as total, cash, UPI and
 * credit.
 */
const AMOUNTS = ['total_cents', 'written_nc_cents', 'written_upi_cents', 'written_bacha_cents'] as const

export interface SaleFinanceOpening {
  readonly groupId: string
  readonly shopId: string
  readonly userId: string
  readonly businessDay: string
  /** Of the close that has booked the sale. */
  readonly manifestId: string
  readonly stillCurrent: () => boolean
}

/** How far the payment of a closed sale has come. */
export interface SaleFinanceStep {
  readonly stage: (typeof STAGES)[number]
  /** The revision that the user has seen, and confirms. */
  readonly tag: string
  /** As the server gave them. */
  readonly enrollment: JsonObject
  readonly enrollmentReceipt?: JsonObject | undefined
  readonly paymentReceipt?: JsonObject | undefined
  /** The server has another revision by now. */
  readonly isOutdated?: boolean
}

/** Takes the money of a closed sale into the accounts: its sources first, then its payment. The day's money stays open. */
export class SaleFinanceClient {
  private readonly client: CorrectionClient
  private readonly opening: SaleFinanceOpening
  private readonly saved: SavedStep

  private constructor(app: App, opening: SaleFinanceOpening) {
    const { groupId, shopId, userId, businessDay, manifestId } = opening
    this.opening = opening
    this.client = new CorrectionClient(app, RULES, opening)
    // These values go into the key on the disk and into the paths, so they are checked before
    // either is built.
    failUnless(areUuids(groupId, shopId, userId, manifestId) && readIsoDay(businessDay) === businessDay, 'changed')
    // Both strings hold the same five values in a different order. Another order in `place` would
    // give another key, and a payment under way would no longer be found.
    const identity = [groupId, shopId, userId, businessDay, manifestId].join('/')
    const place = [userId, groupId, shopId, businessDay, manifestId].join('/')
    this.saved = new SavedStep(app, this.client, {
      key: `same-sale-finance-v1/${this.client.tenantId}/${place}`,
      identity,
    })
  }

  static open = async (app: App, opening: SaleFinanceOpening): Promise<SaleFinanceClient> =>
    new SaleFinanceClient(app, opening)

  /** "held" while another step of the same sale runs, in this window or another. */
  runExclusive = <T>(step: () => Promise<T>): Promise<T> => this.saved.exclusive(step)

  /**
   * Answers from the disk if it can. The server is asked when nothing is saved yet, or when an
   * enrolment was refused as outdated; a pending settlement comes back as it was, with its old
   * tag.
   */
  async load(): Promise<SaleFinanceStep> {
    const saved = await this.readSaved()
    if (!saved) return this.save(await this.fetchPreview())
    if (!saved.isOutdated || saved.stage !== 'enroll_pending') return saved
    // Whoever kept the old revision could never enrol: he gets to see the new one, and confirms that.
    const fresh = await this.fetchPreview().catch(() => undefined)
    // The `catch` above swallows whatever went wrong, so the guard has to be asked again before
    // anything is written.
    this.client.guard()
    // Saving the fresh preview puts the stage back to `ready`. With an unchanged tag there is
    // nothing new to confirm, and the saved step stays.
    return fresh && fresh.tag !== saved.tag ? this.save(fresh) : saved
  }

  /** Does what is next. The step is on the disk before it is sent, and goes again under the same revision. */
  async advance(): Promise<SaleFinanceStep> {
    const saved = await this.readSaved()
    // No revision has been shown yet, so there is none that the user could have confirmed.
    failUnless(saved !== undefined, 'held')
    const { stage, tag, enrollment, enrollmentReceipt } = saved
    if (stage === 'settled') return saved
    if (stage === 'enrolled' || stage === 'settle_pending') {
      // Written first: if the answer is lost, the next `advance` finds `settle_pending` and sends
      // the same tag again, not a second payment under a new one.
      await this.save({ stage: 'settle_pending', tag, enrollment, enrollmentReceipt })
      const { data: paymentReceipt } = await this.ask('POST', 'settle-payment', tag)
      // If this throws, the disk still says `settle_pending`, and the step can be repeated.
      this.checkPayment(paymentReceipt, enrollment, tag)
      return this.save({ stage: 'settled', tag, enrollment, enrollmentReceipt, paymentReceipt })
    }
    // Built anew without `isOutdated`, so a mark from an earlier refusal is gone until the server
    // refuses again.
    const pending = await this.save({ stage: 'enroll_pending', tag, enrollment })
    try {
      const { data } = await this.ask('POST', 'finance-enrollment', tag)
      this.checkReceipt(data, enrollment, tag)
      return await this.save({ stage: 'enrolled', tag, enrollment, enrollmentReceipt: data })
    } catch (error) {
      // Only the enrolment is marked, as the settlement runs outside this `try`. The mark lets the
      // next `load` fetch a new revision; the error still reaches the caller.
      const isOutdated = error instanceof CorrectionReplyFailure && error.status === 409
      if (isOutdated) await this.save({ ...pending, isOutdated })
      throw error
    }
  }

  private async fetchPreview(): Promise<SaleFinanceStep> {
    const { data: enrollment, etag: tag } = await this.ask('GET', 'finance-enrollment')
    // A sale that the server already shows in another state can't start here.
    failUnless(enrollment.state === READY, 'held')
    return { stage: 'ready', tag, enrollment }
  }

  private async ask(method: 'GET' | 'POST', name: 'finance-enrollment' | 'settle-payment', tag?: string) {
    const { groupId, businessDay, manifestId } = this.opening
    const path = apiPath`/api/sales/smart-sale/sale-only-manifests/${groupId}/${businessDay}/${manifestId}/${name}`
    const answer = await this.client.request({ method, path, ...(tag && { tag }) })
    const { data } = this.client.read(answer)
    // Holds for both requests: an answer about another manifest is dropped before its details are
    // looked at.
    failUnless(data.manifest_id === manifestId && isUuid(data.execution_id), 'changed')
    const etag = answer.headers.get('ETag') ?? ''
    // Preview and enrolment receipt have the same shape and must carry the ETag of their own
    // revision. The payment's receipt names its revision in the body, which `checkPayment`
    // compares.
    if (name === 'finance-enrollment') this.checkEnrollment(data, etag)
    return { data, etag }
  }

  /**
   * Replaces the whole saved step, leaving out what isn't known yet, and returns the step once it
   * is written.
   */
  private async save(step: SaleFinanceStep): Promise<SaleFinanceStep> {
    const { stage, tag, enrollment, enrollmentReceipt, paymentReceipt, isOutdated } = step
    await this.saved.write({
      tag,
      stage,
      enrollment,
      ...(enrollmentReceipt && { enrollment_receipt: enrollmentReceipt }),
      ...(paymentReceipt && { payment_receipt: paymentReceipt }),
      ...(isOutdated && { outdated: true }),
    })
    return step
  }

  /**
   * Gives undefined when nothing is saved, and throws 'held' or 'changed' when what is saved
   * doesn't hold together. The later the stage, the more must be there: `enrolled` needs the first
   * receipt, `settled` both.
   */
  private async readSaved(): Promise<SaleFinanceStep | undefined> {
    const saved = await this.saved.read()
    if (!saved) return undefined
    const { tag, enrollment, enrollment_receipt: enrolled, payment_receipt: paid } = saved
    const stage = STAGES.find((known) => known === saved.stage)
    failUnless(stage !== undefined && isRevisionTag(tag) && isJsonObject(enrollment), 'held')
    failUnless(enrollment.state === READY, 'held')
    this.checkEnrollment(enrollment, tag)
    if (stage === 'ready' || stage === 'enroll_pending') {
      return { stage, tag, enrollment, isOutdated: saved.outdated === true }
    }
    failUnless(isJsonObject(enrolled), 'held')
    this.checkReceipt(enrolled, enrollment, tag)
    if (stage !== 'settled') return { stage, tag, enrollment, enrollmentReceipt: enrolled }
    failUnless(isJsonObject(paid), 'held')
    this.checkPayment(paid, enrollment, tag)
    return { stage, tag, enrollment, enrollmentReceipt: enrolled, paymentReceipt: paid }
  }

  /**
   * The sale must be this one, its finances open, its holds an empty list, and the tag that of its
   * revision.
   */
  private checkEnrollment(data: JsonObject, tag: string): void {
    const { groupId, shopId, businessDay, manifestId } = this.opening
    const isOurs = data.group_id === groupId && data.shop_id === shopId && data.business_day === businessDay
    failUnless(isOurs && data.manifest_id === manifestId && isUuid(data.execution_id), 'held')
    failUnless(isSha256(data.revision) && tag === tagOf(data.revision), 'held')
    const hasNoHolds = Array.isArray(data.holds) && data.holds.length === 0
    failUnless(data.finance_status === 'not_closed' && hasNoHolds && isUuid(data.sale_closure_id), 'held')
    const [total, cash, upi, credit] = AMOUNTS.map((name) => data[name])
    failUnless(isPaise(total) && isPaise(cash) && isPaise(upi) && credit === 0, 'held')
    // In paise: 150000 = 100000 cash + 50000 UPI passes with a credit of 0. A total of 0 fails,
    // and so does any credit.
    failUnless(total > 0 && total === cash + upi, 'held')
  }

  /**
   * The receipt must pass as an enrolment under the same tag, and then repeat the closure and the
   * four amounts that the user confirmed. Amounts that add up but differ are 'changed'.
   */
  private checkReceipt(receipt: JsonObject, enrollment: JsonObject, tag: string): void {
    this.checkEnrollment(receipt, tag)
    const isEnrolled = receipt.state === 'finance_sources_enrolled_settlement_pending' && isUuid(receipt.id)
    failUnless(isEnrolled && receipt.execution_id === enrollment.execution_id, 'held')
    const isSame = ['sale_closure_id', ...AMOUNTS].every((name) => receipt[name] === enrollment[name])
    failUnless(isSame, 'changed')
  }

  /**
   * `blocked` is the expected state here: the payment is booked while the day itself isn't closed
   * yet.
   */
  private checkPayment(receipt: JsonObject, enrollment: JsonObject, tag: string): void {
    const isOurs = receipt.manifest_id === this.opening.manifestId && receipt.execution_id === enrollment.execution_id
    const isPaid = receipt.state === 'cash_split_committed_followup_pending' && receipt.closure_status === 'blocked'
    failUnless(isOurs && isPaid && tag === tagOf(receipt.manifest_revision), 'held')
  }
}

/**
 * Strings such as `'100'` and fractions such as 12.5 fail, since `isSafeInteger` converts nothing.
 */
const isPaise = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) >= 0
