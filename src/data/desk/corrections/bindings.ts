import { areUuids } from '#core/ids/uuid.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { correctionQuestion } from './correctionQuestion.ts'
import { type CorrectionDayTarget, dayTargetPath, isLive } from './dayTarget.ts'
import { noticeFromMessage, type SaleCorrectionNotice } from './saleCorrectionNotice.ts'

const LONGEST_REPLY_BYTES = 32

/** The user's answer to a question about an amount. */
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
