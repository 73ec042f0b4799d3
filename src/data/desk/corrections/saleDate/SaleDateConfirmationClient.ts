/*
 * Confirms a sale date with the server and saves each stage, so that a lost answer or a restart
 * can go on from there. load returns the saved step or fetches a preview, and confirm sends that
 * preview's tag and stores the checked receipt. A 409 marks the step as outdated, which makes the
 * next load look for a newer revision. Steps read back from storage pass the same checks as fresh
 * answers. Neither load nor confirm takes the lock itself; callers wrap them in runExclusive.
 */
import type { App } from '#core/App.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { type SaleDateReplyBinding, saleDateBindingKey } from '#data/desk/questions/saleDateBinding.ts'
import { CorrectionClient, type CorrectionRules, tagOf } from '../CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '../CorrectionReplyFailure.ts'
import { SavedStep } from '../SavedStep.ts'

const RULES: CorrectionRules = {
  tenant: 'none',
  seconds: 35,
  unreadable: 'held',
  statuses: { 400: 'held', 401: 'changed', 403: 'changed' },
}
const STAGES = ['ready', 'confirm_pending', 'confirmed'] as const
const PENDING = 'date_confirmed_business_validation_pending'
/**
 * Both results confirm the date: a recheck that ended on hold leads to the stage 'confirmed' just
 * as a completed one does.
 */
const RECHECKED = [
  'date_confirmed_original_guarded_recheck_completed',
  'date_confirmed_original_guarded_recheck_held',
] as const

/** How far the confirmation has come. */
export interface SaleDateStep {
  readonly stage: (typeof STAGES)[number]
  /** The revision that the user has seen, and confirms. */
  readonly tag: string
  /** As the server gave them: `original_ocr_date`, `holds` … */
  readonly preview: JsonObject
  /**
   * Present only at the stage 'confirmed'.
   */
  readonly receipt?: JsonObject
  /** The server has another revision by now. */
  readonly isOutdated?: boolean
}

/** Brings one date that was answered and confirmed in the chat to the server. Neither books a sale nor closes a day. */
export class SaleDateConfirmationClient {
  private readonly client: CorrectionClient
  private readonly binding: SaleDateReplyBinding
  private readonly saved: SavedStep
  private readonly path: string

  private constructor(app: App, binding: SaleDateReplyBinding, stillCurrent: () => boolean) {
    const { userId, jobId } = binding
    this.binding = binding
    this.client = new CorrectionClient(app, RULES, { userId, stillCurrent })
    const identity = saleDateBindingKey(binding)
    // Tenant and user are part of the key, so people sharing a device do not pick up each other's
    // steps. Changing its form would leave steps already saved unfound.
    const key = `sale-date-confirm-v1/${this.client.tenantId}/${userId}/${identity}`
    this.saved = new SavedStep(app, this.client, { key, identity })
    this.path = apiPath`/api/sales/smart-sale/date-confirmations/${jobId}`
  }

  static open = async (
    app: App,
    binding: SaleDateReplyBinding,
    stillCurrent: () => boolean,
  ): Promise<SaleDateConfirmationClient> => new SaleDateConfirmationClient(app, binding, stillCurrent)

  /** "held" while another step of the same date runs, in this window or another. */
  runExclusive = <T>(step: () => Promise<T>): Promise<T> => this.saved.exclusive(step)

  /**
   * Asks the server only if nothing is saved or the unconfirmed step is marked outdated; otherwise
   * the saved step comes back as it is.
   */
  async load(): Promise<SaleDateStep> {
    const saved = await this.readSaved()
    if (!saved) return this.save(await this.fetchPreview())
    if (!saved.isOutdated || saved.stage === 'confirmed') return saved
    // Whoever kept the old revision could never confirm: he gets to see the new one, and confirms that.
    const fresh = await this.fetchPreview().catch(() => undefined)
    // The catch above swallows every failure of the fetch, so whether this client may still go on
    // is checked separately.
    this.client.guard()
    return fresh && fresh.tag !== saved.tag ? this.save(fresh) : saved
  }

  /**
   * Needs a step saved by load. Once confirmed, it returns the stored receipt without a request,
   * so repeating it does no harm.
   */
  async confirm(): Promise<SaleDateStep> {
    const saved = await this.readSaved()
    failUnless(saved !== undefined, 'held')
    if (saved.stage === 'confirmed') return saved
    const { tag, preview } = saved
    // Saved before the request: if the app closes or the answer is lost, the next load shows a
    // confirmation under way rather than a fresh preview.
    const pending = await this.save({ stage: 'confirm_pending', tag, preview })
    const path = this.path + apiPath`/confirm/${this.binding.confirmMessageId}`
    try {
      const receipt = await this.ask('POST', path, tag)
      this.checkReceipt(receipt, preview, tag)
      return await this.save({ ...pending, stage: 'confirmed', receipt })
    } catch (error) {
      // Only a 409 means that the same tag would be refused again. Other failures leave the step
      // pending, to be repeated with that tag.
      const isOutdated = error instanceof CorrectionReplyFailure && error.status === 409
      if (isOutdated) await this.save({ ...pending, isOutdated })
      throw error
    }
  }

  private async fetchPreview(): Promise<SaleDateStep> {
    const preview = await this.ask('GET', this.path)
    failUnless(isWaiting(preview), 'held')
    // The tag is derived from the body's revision, which `ask` has already matched against the
    // ETag header.
    return { stage: 'ready', tag: tagOf(preview.source_revision), preview }
  }

  private async ask(method: 'GET' | 'POST', path: string, tag?: string): Promise<JsonObject> {
    const answer = await this.client.request({ method, path, tag })
    const { data } = this.client.read(answer)
    const etag = answer.headers.get('ETag') ?? ''
    this.checkSource(data, etag)
    // The source check ties the header to the body; this ties both to the revision that was sent.
    // The first GET has none to compare.
    failUnless(tag === undefined || etag === tag, 'changed')
    return data
  }

  private async save(step: SaleDateStep): Promise<SaleDateStep> {
    await this.saved.write({ ...step })
    return step
  }

  /**
   * Gives undefined only when nothing is saved. A damaged step or one of another source throws
   * instead of being replaced silently.
   */
  private async readSaved(): Promise<SaleDateStep | undefined> {
    const step = await this.saved.read()
    if (!step) return undefined
    const { tag, preview, receipt } = step
    const stage = STAGES.find((known) => known === step.stage)
    failUnless(stage !== undefined && typeof tag === 'string' && isJsonObject(preview), 'held')
    this.checkSource(preview, tag)
    failUnless(isWaiting(preview), 'held')
    // Anything but a stored true counts as not outdated.
    if (stage !== 'confirmed') return { stage, tag, preview, isOutdated: step.isOutdated === true }
    failUnless(isJsonObject(receipt), 'held')
    this.checkReceipt(receipt, preview, tag)
    return { stage, tag, preview, receipt }
  }

  /**
   * Applies to previews and receipts alike: even after confirmation the money must still be
   * reported as blocked. An empty list of holds passes, a missing one does not.
   */
  private checkSource(source: JsonObject, tag: string) {
    const { jobId, sourceMessageId } = this.binding
    const { source_revision: revision, holds } = source
    const isOurs = source.job_id === jobId && source.source_message_id === sourceMessageId && isUuid(source.media_id)
    const isRevision = isSha256(revision) && tag === tagOf(revision)
    const hasHolds = Array.isArray(holds) && holds.every((hold) => typeof hold === 'string')
    failUnless(isOurs && isRevision && source.financial_status === 'blocked' && hasHolds, 'changed')
  }

  private checkReceipt(receipt: JsonObject, preview: JsonObject, tag: string) {
    this.checkSource(receipt, tag)
    const { jobId, dateReplyId, confirmMessageId, date } = this.binding
    // The original reading must survive the confirmation: with 2026-01-02 read and 2026-01-14
    // answered, the receipt has to carry both, each in its own field.
    const isOfPreview = receipt.media_id === preview.media_id && receipt.original_ocr_date === preview.original_ocr_date
    const isOfAnswer =
      isUuid(receipt.id) &&
      receipt.answer_message_id === dateReplyId &&
      receipt.confirmation_message_id === confirmMessageId &&
      receipt.confirmed_business_day === date &&
      receipt.date_evidence === 'current_authorized_operator_saved_date_and_separate_confirmation'
    failUnless(isOfPreview && isOfAnswer, 'held')
    // The date is confirmed but not yet rechecked, so there is no recheck to compare.
    if (receipt.state === PENDING) return
    const { recheck } = receipt
    const isRechecked = RECHECKED.some((state) => state === receipt.state) && isUuid(receipt.processing_revision_id)
    failUnless(isRechecked && isJsonObject(recheck), 'held')
    // A recheck of another day or job would say nothing about this confirmation.
    failUnless(recheck.sale_date === date && recheck.job_id === jobId, 'held')
  }
}

/**
 * Holds for the saved preview of a confirmed step too, because the receipt is stored beside it and
 * does not replace it.
 */
const isWaiting = (preview: JsonObject) =>
  preview.state === 'awaiting_source_linked_date_and_separate_confirmation' &&
  preview.date_evidence === 'original_model_reading_unchanged'
