/*
 * Tells from a message's own fields and one feature flag whether it is a sent group message with a
 * single paper whose document checks are pending.
 */
import type { AppConfig } from '#core/config/AppConfig.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isPendingPaperReview } from '#data/chat/chat/paperReview.ts'

/** Whether a message is one purchase paper whose money the desk still holds. */
export function isPurchaseSourceReview(message: ChatMessage, config: Pick<AppConfig, 'feature'>): boolean {
  const { id, groupId, hidden, sendState, seq, attachments, metadata } = message
  // An album is refused by `others.length === 0`; a message without attachments leaves `paper`
  // undefined, hence the `?.` below.
  const [paper, ...others] = attachments
  const review = metadata.paper_review
  return (
    config.feature('purchase_group_source_preview') &&
    !hidden &&
    sendState === 'sent' &&
    seq > 0 &&
    isUuid(id) &&
    isUuid(groupId) &&
    others.length === 0 &&
    isUuid(paper?.mediaId) &&
    isPendingPaperReview(metadata) &&
    isJsonObject(review) &&
    review.reason === 'document_checks_pending'
  )
}
