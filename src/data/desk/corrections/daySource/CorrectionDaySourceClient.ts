/*
 * Loads a figure of a business day together with its photo, then either publishes a question about
 * it or confirms a reply. A load gives a view, and the later step takes that view back, sends its
 * revision as the tag and expects the same revision in the answer. Answers about a figure go
 * through readView, which compares them with what the caller expects and throws a coded failure on
 * a mismatch. Loading also enters the photo's id in a set that the client keeps, and fetchMedia
 * serves no id outside it.
 */
import type { App } from '#core/App.ts'
import { isSha256, sha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { textOnly } from '#core/json/convert.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { Answered } from '#core/server/ServerRequest.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { mediaPath, mediaTypeOf } from '#data/chat/chat/mediaCalls.ts'
import type { CorrectionDayReplyBinding } from '../bindings.ts'
import { CorrectionClient, type CorrectionRules, MIB, tagOf } from '../CorrectionClient.ts'
import { failUnless } from '../CorrectionReplyFailure.ts'
import {
  type CorrectionDayTarget,
  dayTargetFrom,
  dayTargetPath,
  messageMatchesDayTarget,
  sameDayTarget,
} from '../dayTarget.ts'

const RULES: CorrectionRules = { maxBytes: () => 10 * MIB, statuses: { 403: 'forbidden' } }
/**
 * An id of this value in an answer is taken as no id at all, just like null or a missing one.
 */
const NO_ID = '00000000-0000-0000-0000-000000000000'

type DaySourceState =
  | 'awaiting_source_reply'
  | 'awaiting_explicit_source_confirmation'
  | 'confirmed_human_source_association'
  | 'routed_to_desk'

/** A figure of a day and its photo, as the server has them. */
export interface CorrectionDayView {
  readonly target: CorrectionDayTarget
  /**
   * A SHA-256 that stands for the state the user has seen. It goes back to the server as the tag
   * of the next step.
   */
  readonly revision: string
  readonly mediaId: string
  readonly state: DaySourceState
  /** In rupees. */
  readonly amount: number
  readonly noticeId: string | undefined
  readonly questionMessageId: string | undefined
  /**
   * Certain to be a UUID in a view that is confirmed; in other states it is whatever text the
   * server sent, or undefined.
   */
  readonly receiptId: string | undefined
}

/**
 * What an answer must agree with. The caller fills it from what it asked for, so that an answer
 * about another figure, photo or step is refused.
 */
interface Expected {
  readonly target: CorrectionDayTarget
  readonly states: readonly DaySourceState[]
  readonly mediaId: string
  readonly noticeId?: string
  /** Of a step that keeps the revision; what is loaded must name its own in the ETag. */
  readonly revision?: string
}

interface DaySourceOpening {
  readonly userId: string
  readonly groupId: string
  readonly shopId: string
  readonly stillCurrent: () => boolean
  readonly isEnabled: () => boolean
}

/** Ties a figure of the day to the photo that proves it. Changes neither cash nor stock, and closes no day. */
export class CorrectionDaySourceClient {
  private readonly client: CorrectionClient
  private readonly userId: string
  private readonly groupId: string
  /**
   * Grows with each successful load and is never emptied, so photos of earlier views can still be
   * fetched as long as this client lives.
   */
  private readonly allowedMediaIds = new Set<string>()

  private constructor(app: App, { userId, groupId, shopId, stillCurrent, isEnabled }: DaySourceOpening) {
    this.client = new CorrectionClient(app, RULES, { userId, stillCurrent, isEnabled })
    failUnless(isUuid(groupId) && isUuid(shopId), 'changed')
    this.userId = userId
    this.groupId = groupId
  }

  /**
   * Being async, it turns a failure thrown in the constructor into a rejected promise, so callers
   * have one way to catch it.
   */
  static open = async (app: App, opening: DaySourceOpening): Promise<CorrectionDaySourceClient> =>
    new CorrectionDaySourceClient(app, opening)

  /** The user has chosen his own photo as the source. "routed_to_desk" when he has asked for its review before. */
  async loadForMessage(target: CorrectionDayTarget, message: ChatMessage): Promise<CorrectionDayView> {
    this.guard(target)
    const mediaId = message.attachments[0]?.mediaId ?? ''
    // Checked before the request: a message by somebody else, from another group or without
    // exactly one photo doesn't reach the server.
    failUnless(messageMatchesDayTarget(message, target, this.userId, mediaId), 'changed')
    const answer = await this.client.request({ method: 'GET', path: dayTargetPath(target) })
    return this.allow(this.readView(answer, { target, states: ['awaiting_source_reply', 'routed_to_desk'], mediaId }))
  }

  /** The user has answered the desk's question. Confirmed already when he comes back after that. */
  async loadForReply({ target, userId, replyId, mediaId, noticeId }: CorrectionDayReplyBinding) {
    this.guard(target)
    failUnless(userId === this.userId, 'changed')
    const answer = await this.client.request({ method: 'GET', path: replyPath(replyId) })
    const states = ['awaiting_explicit_source_confirmation', 'confirmed_human_source_association'] as const
    const view = this.readView(answer, { target, states, mediaId, noticeId })
    // A confirmed state without a proper receipt id is refused, since the receipt is what a
    // confirmation is known by later.
    failUnless(view.state !== 'confirmed_human_source_association' || isUuid(view.receiptId), 'unavailable')
    return this.allow(view)
  }

  async confirmReply(binding: CorrectionDayReplyBinding, view: CorrectionDayView): Promise<CorrectionDayView> {
    const { target, noticeId, mediaId } = binding
    this.guard(target)
    // Binding and view come separately from the caller. They must speak of the same target, notice
    // and photo, or the user would confirm something other than what he was shown.
    const isOfView = sameDayTarget(view.target, target) && noticeId === view.noticeId && mediaId === view.mediaId
    failUnless(binding.userId === this.userId && isOfView, 'changed')
    failUnless(view.state === 'awaiting_explicit_source_confirmation', 'changed')
    const { revision } = view
    const path = `${replyPath(binding.replyId)}/confirm`
    // The tag tells the server which revision the user has seen.
    const answer = await this.client.request({ method: 'POST', path, tag: tagOf(revision) })
    const states = ['confirmed_human_source_association'] as const
    const confirmed = this.readView(answer, { target, states, mediaId, noticeId, revision })
    failUnless(isUuid(confirmed.receiptId), 'unavailable')
    return confirmed
  }

  /** Either the desk takes it over, or a question now stands in the group. */
  async publishQuestion({ target, state, mediaId, revision, amount }: CorrectionDayView): Promise<CorrectionDayView> {
    this.guard(target)
    // A view that is already routed to the desk can't be published again; it has to be in the
    // state of waiting for a reply.
    failUnless(state === 'awaiting_source_reply', 'changed')
    const path = `${dayTargetPath(target)}/publish-question`
    const answer = await this.client.request({ method: 'POST', path, tag: tagOf(revision) })
    const states = ['awaiting_source_reply', 'routed_to_desk'] as const
    const view = this.readView(answer, { target, states, mediaId, revision })
    // readView has no expected amount, so it is compared here. A view of 300 answered with 3000 is
    // refused even if the revision is the same.
    failUnless(view.amount === amount, 'changed')
    if (view.state === 'routed_to_desk') {
      // When the desk takes over, no question may stand in the group. The ids are read from the
      // raw data, so that a value of an unexpected type isn't lost on the way into the view.
      const { notice_id, question_message_id, receipt_id } = this.client.read(answer).data
      const isNone = (id: unknown) => id === undefined || id === null || id === '' || id === NO_ID
      failUnless([notice_id, question_message_id, receipt_id].every(isNone), 'changed')
    } else {
      // Otherwise a question must have been posted, and both its notice and its message have to be
      // named.
      failUnless(isUuid(view.noticeId) && isUuid(view.questionMessageId), 'unavailable')
    }
    return view
  }

  /** Only of what was loaded here. */
  async fetchMedia(mediaId: string): Promise<Blob> {
    failUnless(isUuid(mediaId) && this.allowedMediaIds.has(mediaId), 'changed')
    const { headers, bytes } = await this.client.request({ method: 'GET', path: mediaPath(mediaId) })
    const photo = new Blob([bytes])
    // The type is worked out here and then compared with the header. startsWith lets a header pass
    // that has parameters after the type.
    const type = await mediaTypeOf(photo, '')
    const isPhoto = type === 'image/png' || type === 'image/jpeg'
    failUnless(isPhoto && Boolean(headers.get('Content-Type')?.startsWith(type)), 'unavailable')
    const digest = headers.get('X-Content-SHA256')
    // A digest is compared when the server sends one; without the header the photo is accepted on
    // its type.
    failUnless(digest === null || digest === (await sha256(bytes)), 'changed')
    // Working out the type and the digest takes time, so the guard is asked once more before the
    // photo is handed out.
    this.client.guard()
    return new Blob([bytes], { type })
  }

  /**
   * Run at the start of each step on a target, before a request is made. It refuses a target of
   * another group than the one this client was opened for.
   */
  private guard(target: CorrectionDayTarget) {
    this.client.guard()
    failUnless(target.groupId === this.groupId, 'changed')
  }

  private allow(view: CorrectionDayView): CorrectionDayView {
    this.allowedMediaIds.add(view.mediaId)
    return view
  }

  private readView(answer: Answered, expected: Expected): CorrectionDayView {
    const { data } = this.client.read(answer)
    failUnless(isJsonObject(data.target), 'unavailable')
    // Throws "changed" itself when the day or the group differs from what was expected.
    const target = dayTargetFrom(data.target, expected.target.businessDay, this.groupId)
    const { revision, media_id: mediaId, amount, notice_id: noticeId } = data
    // Limits the state to those the step allows: "confirmed_human_source_association" in answer to
    // loadForMessage finds nothing and fails.
    const state = expected.states.find((known) => known === data.state)
    failUnless(sameDayTarget(target, expected.target) && state !== undefined, 'changed')
    failUnless(typeof revision === 'string' && isSha256(revision) && isUuid(mediaId), 'changed')
    failUnless(data.financial_status === 'not_changed' && mediaId === expected.mediaId, 'changed')
    // Zero is a proper figure; negative numbers, NaN and numbers sent as strings are not.
    failUnless(typeof amount === 'number' && Number.isFinite(amount) && amount >= 0, 'changed')
    failUnless(expected.noticeId === undefined || noticeId === expected.noticeId, 'changed')
    // After a step the revision must be the one that was sent. On a load there is none to compare
    // with, so the ETag has to agree with the revision in the body.
    const isRevision = expected.revision
      ? revision === expected.revision
      : answer.headers.get('ETag') === tagOf(revision)
    failUnless(isRevision, 'changed')
    const questionMessageId = textOnly(data.question_message_id)
    const receiptId = textOnly(data.receipt_id)
    return {
      target,
      revision,
      mediaId,
      state,
      amount,
      noticeId: textOnly(noticeId),
      questionMessageId,
      receiptId,
    }
  }
}

const replyPath = (replyId: string) => apiPath`/api/sales/smart-sale/correction-day-source-replies/${replyId}`
