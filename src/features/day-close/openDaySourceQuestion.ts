/*
 * Turns a desk question about a correction into the chat message that the user is about to answer.
 * The group is refreshed, the message is looked up by id, and it is put up for an answer only if
 * its metadata match the question.
 */
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { isLiveNotice } from '#data/chat/notices/liveNotice.ts'
import type { CorrectionDayView } from '#data/corrections/daySource/CorrectionDaySourceClient.ts'
import type { OpenGroup } from '#features/chat/screens.ts'

/** The user's next message answers this question of the desk. false: the group doesn't hold it. */
export async function openDaySourceQuestion(
  group: OpenGroup,
  question: CorrectionDayView,
  stillCurrent: () => boolean,
): Promise<boolean> {
  if (!stillCurrent() || !question.questionMessageId) return false
  // The message may have come only just now. The wait can outlast the caller, so stillCurrent is
  // asked again after it.
  await group.refresh()
  const message = stillCurrent() ? group.messageWithId(question.questionMessageId) : undefined
  if (!message || !asks(message, question)) return false
  group.answer(message)
  return true
}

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
