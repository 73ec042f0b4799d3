/*
 * Recognises the desk's question about one row's amount in a chat message and extracts what a
 * correction needs. The kind of question is checked first, then the ids, revision and row, and
 * last the attached page. One mismatch makes the result undefined rather than an error, so
 * ordinary messages can be passed in as well.
 */
import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isLiveNotice } from '#data/chat/chat/notices/liveNotice.ts'
import { isWholeFrom } from '#data/chat/chat/notices/NoticeWords.ts'

const LAST_ROW = 1000

/** The desk asks for the amount of one marked row of a photographed page. */
export interface SaleCorrectionNotice {
  readonly messageId: string
  readonly groupId: string
  readonly sourceMessageId: string
  readonly mediaId: string
  /** The desk's revision of the question. */
  readonly contextRevision: string
  /** Where the marked page lies, from "/api" on. */
  readonly reviewPath: string
  readonly row: number
}

/** undefined unless everything in the message fits together. */
export function noticeFromMessage(message: ChatMessage): SaleCorrectionNotice | undefined {
  // Metadata is untyped, so each value used below is checked before it enters the notice.
  const { id: messageId, groupId, metadata, attachments, replyToId } = message
  const isAboutAmount =
    metadata.kind === 'correction_issue' &&
    metadata.message_key === 'correction.amount_reply_requested' &&
    metadata.financial_status === 'not_applied' &&
    metadata.issue_code === 'amount_mismatch'
  if (!isAboutAmount || !isLiveNotice(message) || !isUuid(messageId) || !isUuid(groupId)) return undefined
  const { source_message_id: sourceMessageId, media_id: mediaId, job_id: jobId, notice_id: noticeId } = metadata
  const { context_revision: contextRevision, row } = metadata
  if (!isUuid(sourceMessageId) || !isUuid(mediaId) || !isUuid(jobId) || !isUuid(noticeId)) return undefined
  if (!isSha256(contextRevision) || !isWholeFrom(row, 1, LAST_ROW)) return undefined
  // Built from the checked ids instead of being copied from the attachment, whose address must
  // then equal it.
  const reviewPath = apiPath`/api/sales/smart-sale/correction-source-issues/${jobId}/notices/${noticeId}/review.png`
  const [page, ...others] = attachments
  const isMarkedPage =
    page?.kind === 'image' &&
    page.mime === 'image/png' &&
    page.name === 'source-issue-review.png' &&
    page.url === reviewPath
  // The question must reply to the very message it names as its source, and carry the marked page
  // as its sole attachment.
  if (replyToId !== sourceMessageId || !isMarkedPage || others.length > 0) return undefined
  return { messageId, groupId, sourceMessageId, mediaId, contextRevision, reviewPath, row }
}
