/*
 * Takes an answered amount question through review on the server: context, number check, evidence,
 * preview and accepted picture. The client stores no progress; the caller hands each result on,
 * the context to the later steps and the evidence and preview to the last one. The context's
 * revision tag goes out with those requests, so a page read anew in between is noticed. Answers
 * about another message, row or reply fail as 'changed', those in an unexpected state as
 * 'unavailable'.
 */
import type { App } from '#core/App.ts'
import { isSha256, sha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { Answered } from '#core/server/ServerRequest.ts'
import type { SaleCorrectionBinding } from '../bindings.ts'
import { CorrectionClient, type CorrectionRules, isRevisionTag, MIB } from '../CorrectionClient.ts'
import { failUnless } from '../CorrectionReplyFailure.ts'
import { type PngPicture, readPng } from '../png.ts'

const LAST_READ_ROW = 10_000

/**
 * Chosen by the end of the path: '/review-preview.png' may take 10 MiB, the JSON of '/preview'
 * only 4.
 */
const RULES: CorrectionRules = { maxBytes: (path) => (path.endsWith('.png') ? 10 : 4) * MIB }

/** The revision that is reviewed, and where the server has read the row. */
export interface CorrectionReviewContext {
  readonly etag: string
  readonly photo: number
  /**
   * The server's own count, which may differ from the row in the notice: it is only held to a
   * range, while `line` must equal the notice's row.
   */
  readonly readRow: number
}

/** The numbers that the user has confirmed. */
export interface CorrectionEvidence {
  readonly id: string
}

export interface CorrectionImagePreview extends PngPicture {
  /**
   * Ties the picture to the evidence it was loaded for; confirmImageReview refuses any other
   * pairing.
   */
  readonly evidenceId: string
}

/** Leads one answer about an amount through its review, step by step. None of the steps moves money. */
export class CorrectionReplyClient {
  private readonly client: CorrectionClient
  private readonly binding: SaleCorrectionBinding

  private constructor(client: CorrectionClient, binding: SaleCorrectionBinding) {
    this.client = client
    this.binding = binding
  }

  /**
   * Sends nothing yet. Being async, it turns an error thrown during construction, as for another
   * user's binding, into a rejection.
   */
  static async open(
    app: App,
    binding: SaleCorrectionBinding,
    stillCurrent: () => boolean,
  ): Promise<CorrectionReplyClient> {
    const { userId } = binding
    return new CorrectionReplyClient(new CorrectionClient(app, RULES, { userId, stillCurrent }), binding)
  }

  async loadContext(): Promise<CorrectionReviewContext> {
    const answer = await this.ask('GET', '')
    const { state, data } = this.client.read(answer)
    const etag = answer.headers.get('ETag')
    failUnless(state === 'numeric_preview_only' && isRevisionTag(etag), 'unavailable')
    return { etag, ...this.placeIn(data) }
  }

  /** The page with the marked row. */
  async loadSourceImage(): Promise<PngPicture> {
    const picture = await readPng(await this.client.request({ method: 'GET', path: this.binding.notice.reviewPath }))
    // Hashing in readPng is awaited after the answer has arrived, so the guard runs once more
    // before the picture is handed out.
    this.client.guard()
    return picture
  }

  /** Whether the answer fits the other numbers of its row. */
  async checkNumbers({ etag, photo, readRow }: CorrectionReviewContext): Promise<boolean> {
    // Numbers that do not fit give false; an answer that is malformed or about another row throws
    // instead.
    const { state, data } = this.client.read(await this.ask('POST', '/preview', etag))
    const { context, problems } = data
    const isPreview = state === 'numeric_preview_only' && data.closure_status === 'not_evaluated'
    failUnless(isJsonObject(context) && isPreview && data.financial_status === 'not_applied', 'unavailable')
    const place = this.placeIn(context)
    // If the context said row 12 and the server now speaks of row 13, the user has looked at the
    // wrong place.
    failUnless(place.photo === photo && place.readRow === readRow, 'changed')
    // An empty list counts only if the server says outright that it was not cut short; a missing
    // flag gives false.
    const hasNone = Array.isArray(problems) && problems.length === 0 && data.problems_truncated === false
    return data.numeric_checks === 'passed' && hasNone
  }

  async confirmEvidence({ etag }: CorrectionReviewContext): Promise<CorrectionEvidence> {
    const { data } = this.client.read(await this.ask('POST', '/confirm-evidence', etag))
    this.mustBeAboutSource(data)
    const { id } = data
    const isAccepted =
      data.reply_id === this.binding.replyId &&
      isSha256(data.derivative_sha256) &&
      data.state === 'accepted_numeric_evidence' &&
      data.financial_status === 'not_applied' &&
      data.closure_status === 'blocked_full_validator_and_day_manifest'
    // An answer that reports money as applied is refused, even if it accepts the evidence.
    failUnless(isAccepted && isUuid(id), 'unavailable')
    return { id }
  }

  async loadReviewPreview(
    { etag }: CorrectionReviewContext,
    { id }: CorrectionEvidence,
  ): Promise<CorrectionImagePreview> {
    const answer = await this.ask('GET', '/review-preview.png', etag)
    // The evidence id comes from the caller; the answer itself is tied only to the revision and
    // the state in its headers.
    return { ...(await this.pictureIn(answer, etag, 'numeric_image_review_preview')), evidenceId: id }
  }

  /** Answers the picture that now counts. */
  async confirmImageReview(
    { etag }: CorrectionReviewContext,
    { id }: CorrectionEvidence,
    preview: CorrectionImagePreview,
  ): Promise<PngPicture> {
    // The hash is computed afresh because the bytes of a Uint8Array can change even in a readonly
    // field.
    failUnless(preview.evidenceId === id && (await sha256(preview.bytes)) === preview.sha256, 'changed')
    const { data } = this.client.read(await this.ask('POST', '/confirm-image-review', etag))
    this.mustBeAboutSource(data)
    const isAccepted =
      isUuid(data.id) &&
      data.receipt_id === id &&
      data.sha256 === preview.sha256 &&
      data.state === 'accepted_numeric_image_review' &&
      data.financial_status === 'not_applied' &&
      data.closure_status === 'blocked_full_business_validation'
    failUnless(isAccepted, 'unavailable')
    // The review is already accepted on the server here, so a failure from now on does not undo
    // it. The picture is fetched back to show that what counts equals what was seen.
    const answer = await this.ask('GET', '/accepted-review.png', etag)
    const accepted = await this.pictureIn(answer, etag, 'accepted_numeric_image_review')
    failUnless(accepted.sha256 === preview.sha256, 'unavailable')
    return accepted
  }

  private ask(method: 'GET' | 'POST', step: string, tag?: string): Promise<Answered> {
    const path = apiPath`/api/sales/smart-sale/correction-replies/${this.binding.replyId}` + step
    return this.client.request({ method, path, tag })
  }

  private async pictureIn(answer: Answered, etag: string, state: string): Promise<PngPicture> {
    const { headers } = answer
    failUnless(headers.get('ETag') === etag && headers.get('X-Correction-State') === state, 'unavailable')
    const picture = await readPng(answer)
    this.client.guard()
    return picture
  }

  private mustBeAboutSource(data: JsonObject) {
    const { sourceMessageId, mediaId } = this.binding.notice
    failUnless(data.source_message_id === sourceMessageId && data.media_id === mediaId, 'changed')
  }

  /** Where the row stands, if this is about the very row and answer that were opened. */
  private placeIn(data: JsonObject): Pick<CorrectionReviewContext, 'photo' | 'readRow'> {
    this.mustBeAboutSource(data)
    const { reply_id: replyId, issue } = data
    failUnless(replyId === this.binding.replyId && isJsonObject(issue), 'changed')
    const { code, line, photo, read_row: readRow } = issue
    // The row must be the one the notice asked about, and only the first photo is supported.
    failUnless(code === 'amount_mismatch' && line === this.binding.notice.row && photo === 1, 'changed')
    // A read_row of '7' fails as text, 7.5 as a fraction, and 0 or 10001 as out of range.
    const isRow = typeof readRow === 'number' && Number.isInteger(readRow) && readRow >= 1 && readRow <= LAST_READ_ROW
    failUnless(isRow, 'changed')
    return { photo, readRow }
  }
}
