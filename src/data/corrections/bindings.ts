import { isUuid } from '#core/ids/uuid.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { areUuids, isLiveNotice, isSha256 } from '#data/chat/notices/liveNotice.ts'
import { correctionQuestion } from './correctionQuestion.ts'
import { type CorrectionDayTarget, dayTargetPath, isLive } from './dayTarget.ts'

const LONGEST_REPLY_BYTES = 32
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

/** The user's answer to it. */
export interface SaleCorrectionBinding {
  readonly notice: SaleCorrectionNotice
  readonly replyId: string
  readonly userId: string
  readonly replyText: string
}

/** The user's answer to a question about a figure of the day. */
export interface CorrectionDayReplyBinding {
  readonly target: CorrectionDayTarget
  readonly userId: string
  readonly replyId: string
  readonly questionId: string
  readonly noticeId: string
  readonly mediaId: string
  readonly replyText: string
}

/** undefined unless everything in the message fits together. */
export function noticeFromMessage(message: ChatMessage): SaleCorrectionNotice | undefined {
  const { metadata, attachments } = message
  if (metadata.kind !== 'correction_issue' || !isFromDesk(message) || !isUuid(message.groupId)) return undefined
  const isAboutAmount =
    metadata.message_key === 'correction.amount_reply_requested' &&
    metadata.financial_status === 'not_applied' &&
    metadata.issue_code === 'amount_mismatch'
  const { source_message_id: sourceMessageId, media_id: mediaId, job_id: jobId, notice_id: noticeId } = metadata
  const { context_revision: contextRevision, row } = metadata
  if (!isAboutAmount || !isUuid(sourceMessageId) || !isUuid(mediaId) || !isUuid(jobId) || !isUuid(noticeId)) {
    return undefined
  }
  if (typeof contextRevision !== 'string' || !isSha256(contextRevision)) return undefined
  if (typeof row !== 'number' || !Number.isInteger(row) || row < 1 || row > LAST_ROW) return undefined
  const reviewPath = apiPath`/api/sales/smart-sale/correction-source-issues/${jobId}/notices/${noticeId}/review.png`
  const [page, ...others] = attachments
  const isMarkedPage =
    page?.kind === 'image' &&
    page.mime === 'image/png' &&
    page.name === 'source-issue-review.png' &&
    page.url === reviewPath
  if (message.replyToId !== sourceMessageId || !isMarkedPage || others.length > 0) return undefined
  const { id: messageId, groupId } = message
  return { messageId, groupId, sourceMessageId, mediaId, contextRevision, reviewPath, row }
}

export function correctionBindingFor(
  reply: ChatMessage,
  question: ChatMessage,
  userId: string,
): SaleCorrectionBinding | undefined {
  if (!isAnswerTo(question, reply, userId)) return undefined
  const notice = noticeFromMessage(question)
  return notice && { notice, replyId: reply.id, userId, replyText: reply.body }
}

export function dayReplyBindingFor(
  reply: ChatMessage,
  question: ChatMessage,
  userId: string,
): CorrectionDayReplyBinding | undefined {
  if (!isAnswerTo(question, reply, userId)) return undefined
  const asked = correctionQuestion(question)
  return asked && { ...asked, userId, replyId: reply.id, questionId: question.id, replyText: reply.body }
}

/** What tells one binding from another: a question that was asked anew gives another text. */
export const correctionBindingKey = ({ notice, userId, replyId, replyText }: SaleCorrectionBinding): string =>
  [
    notice.groupId,
    userId,
    replyId,
    notice.messageId,
    notice.sourceMessageId,
    notice.mediaId,
    notice.contextRevision,
    replyText,
  ].join('/')

export const dayBindingKey = (binding: CorrectionDayReplyBinding): string => {
  const { target, userId, replyId, questionId, noticeId, mediaId, replyText } = binding
  return [dayTargetPath(target), userId, replyId, questionId, noticeId, mediaId, replyText].join('/')
}

const isFromDesk = (message: ChatMessage) => isLiveNotice(message) && isUuid(message.id)

const isAnswerTo = (question: ChatMessage, reply: ChatMessage, userId: string) =>
  reply.replyToId === question.id && reply.groupId === question.groupId && isShortReply(reply, userId)

/** Cheap, for every bubble of a long group: whether the message may be an answer to the desk at all. */
export function isShortReply(message: ChatMessage, userId: string): boolean {
  const { body, metadata } = message
  return (
    message.senderId === userId &&
    message.kind === 'text' &&
    // no letter takes less than a byte
    body.length <= LONGEST_REPLY_BYTES &&
    body.trim() !== '' &&
    isLive(message) &&
    areUuids(userId, message.id) &&
    !('kind' in metadata || 'message_key' in metadata) &&
    new TextEncoder().encode(body).length <= LONGEST_REPLY_BYTES
  )
}
