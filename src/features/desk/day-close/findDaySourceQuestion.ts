/*
 * Finds the chat message that belongs to an open question about a figure. The group is refreshed
 * first, the message is looked up by its id, and it counts only if its metadata still matches the
 * question.
 */
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isLiveNotice } from '#data/chat/chat/notices/liveNotice.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'

/** The desk's message that asks for this figure, if the group holds it. */
export async function findDaySourceQuestion(
  group: OpenGroup,
  question: CorrectionDayView,
  stillCurrent: () => boolean,
): Promise<ChatMessage | undefined> {
  if (!stillCurrent() || !question.questionMessageId) return undefined
  await group.refresh()
  // Asked again, as the user may have moved on during the refresh.
  const message = stillCurrent() ? group.messageWithId(question.questionMessageId) : undefined
  return message && asks(message, question) ? message : undefined
}

/**
 * The id alone isn't enough: notice, source message, record and field must agree too.
 */
function asks(message: ChatMessage, { target, noticeId }: CorrectionDayView): boolean {
  const { kind, message_key, notice_id, source_message_id, record_id, field } = message.metadata
  return (
    isLiveNotice(message) &&
    kind === 'correction_day_source' &&
    message_key === 'correction.day_source_reply_requested' &&
    notice_id === noticeId &&
    source_message_id === target.sourceMessageId &&
    record_id === target.recordId &&
    field === target.field
  )
}
