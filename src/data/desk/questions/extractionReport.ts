import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { messageKey } from '#data/chat/chat/notices/Notices.ts'
import { objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'

const REPORT_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/
const NO_ID = '00000000-0000-0000-0000-000000000000'

/**
 * Where the report lies that the server announces by this message. undefined for every other one: only an address that
 * the app would build itself may be opened from a chat.
 */
export function extractionReportLink(message: ChatMessage, host = __REPORT_HOST__): string | undefined {
  const { hidden, sendState, senderId, kind, metadata } = message
  const isAnnounced =
    !hidden &&
    sendState === 'sent' &&
    !senderId &&
    (kind === 'file' || kind === 'system') &&
    messageKey(metadata) === 'extraction_review_report' &&
    metadata.generated === true
  const { report_id: id, web_url: address } = objectOrEmpty(isAnnounced && metadata.params)
  if (typeof id !== 'string' || !REPORT_ID.test(id) || id === NO_ID) return undefined
  const link = `https://${host}/day-reports/?report=${id}`
  return address === link ? link : undefined
}
