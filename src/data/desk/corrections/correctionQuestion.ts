/*
 * Turns a chat message into the question it carries about a figure of a day, or into undefined.
 * The message's kind, key and ids are checked first, then dayTargetFrom checks the figure itself.
 */
import { isUuid } from '#core/ids/uuid.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isLiveNotice } from '#data/chat/chat/notices/liveNotice.ts'
import { type CorrectionDayTarget, dayTargetFrom } from './dayTarget.ts'

interface CorrectionQuestion {
  readonly target: CorrectionDayTarget
  readonly noticeId: string
  /** The photo that shows the figure. */
  readonly mediaId: string
}

/** The desk's question about a figure of a day; undefined unless everything in the message fits together. */
export function correctionQuestion(message: ChatMessage): CorrectionQuestion | undefined {
  const { id, groupId, metadata, attachments, replyToId } = message
  const isQuestion =
    metadata.kind === 'correction_day_source' &&
    metadata.message_key === 'correction.day_source_reply_requested' &&
    metadata.financial_status === 'not_changed'
  if (!isQuestion || !isLiveNotice(message) || !isUuid(id) || attachments.length > 0) return undefined
  const { notice_id: noticeId, media_id: mediaId, source_message_id, business_day } = metadata
  // The question has to hang as a reply on the very photo that its metadata names as the source.
  if (!isUuid(noticeId) || !isUuid(mediaId) || replyToId !== source_message_id) return undefined
  try {
    // The message's own group is written over any group_id in the metadata, so the target can't
    // point to another group.
    return { target: dayTargetFrom({ ...metadata, group_id: groupId }, business_day, groupId), noticeId, mediaId }
  } catch {
    // dayTargetFrom throws on a misfit; a caller that words a chat notice needs undefined instead.
    return undefined
  }
}
