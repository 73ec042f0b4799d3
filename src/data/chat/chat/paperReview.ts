import type { AppConfig } from '#core/config/AppConfig.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from './ChatMessage.ts'

/** Where a paper to be reviewed came from; stays on the phone. */
export const PAPER_SOURCE = '_paper_review_source_v1'

export const REVIEW_CONTRACT = 'paper-review-delivery-v1'
const REASONS: readonly unknown[] = ['liquor_type_unresolved', 'document_type_unresolved', 'document_checks_pending']
const KEYS: readonly string[] = ['paper_review', 'album_id', 'album_index', 'album_count']

/** Keys that begin with "_" never leave the phone. */
export const sharedMetadata = (metadata: JsonObject): JsonObject =>
  Object.fromEntries(Object.entries(metadata).filter(([key]) => !key.startsWith('_')))

/** Whether papers that the server can't judge go to the desk, their money held. */
export const isReviewDeliveryOn = (config: Pick<AppConfig, 'feature'>): boolean =>
  config.feature('precheck_auto_document') && config.feature('precheck_review_delivery')

export const isPaperReview = (metadata: JsonObject): boolean => 'paper_review' in metadata

/** Whether a paper may be sent so: exactly what was agreed, and nothing beside it. */
export function isValidPaperReview(metadata: JsonObject): boolean {
  const review = metadata.paper_review
  return (
    isJsonObject(review) &&
    Object.keys(review).length === 3 &&
    isForReview(review) &&
    Object.keys(sharedMetadata(metadata)).every((key) => KEYS.includes(key))
  )
}

/** Whether the server holds the money of this message until the desk has looked at its paper. */
export function isPendingPaperReview({ paper_review: review }: JsonObject): boolean {
  return (
    isJsonObject(review) &&
    isForReview(review) &&
    review.state === 'pending' &&
    review.financial_status === 'blocked' &&
    isUuid(review.hold_id)
  )
}

/** Whether the server has really taken the paper for review, with these files in this order. */
export function acknowledgesReview(
  answer: ChatMessage,
  sent: { clientMsgId: string; groupId: string; metadata: JsonObject; mediaIds: readonly string[] },
): boolean {
  const reasonOf = ({ paper_review: review }: JsonObject) => (isJsonObject(review) ? review.reason : undefined)
  return (
    isUuid(answer.id) &&
    answer.groupId === sent.groupId &&
    answer.clientMsgId === sent.clientMsgId &&
    isPendingPaperReview(answer.metadata) &&
    reasonOf(answer.metadata) === reasonOf(sent.metadata) &&
    sent.mediaIds.length > 0 &&
    answer.attachments.length === sent.mediaIds.length &&
    answer.attachments.every(({ mediaId }, index) => mediaId === sent.mediaIds[index])
  )
}

const isForReview = (review: JsonObject) =>
  review.contract === REVIEW_CONTRACT && review.mode === 'hold_only' && REASONS.includes(review.reason)
