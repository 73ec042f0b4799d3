import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import { type DeclChatSummary, declSummary } from './DeclChatSummary.ts'

interface Held {
  readonly messages: readonly ChatMessage[]
  readonly days: readonly DinKaHisaab[]
}

/** How a report stands by now, as far as the group tells: its own message says how it stood when it was sent. */
export function declNow(summary: DeclChatSummary, { messages, days }: Held): DeclChatSummary {
  const { declarationId, version, businessDate } = summary
  const isAnswer = ({ metadata }: ChatMessage) =>
    metadata.message_key === 'daily_declaration_reviewed' && metadata.daily_declaration_id === declarationId
  const isOpen = !summary.reviewed && summary.reviewState === 'submitted'
  const answers = isOpen ? messages.filter(isAnswer).map(declSummary) : []
  const { reviewState, milan } = answers.findLast((answer) => answer?.version === version) ?? summary
  const sheets = days.find(({ day }) => day === businessDate)?.records
  const isDecided = sheets?.every(({ status }) => status !== 'pending')
  const waited = milan === 'pending' && summary.pendingReason === 'sheet_pending_approval'
  return { ...summary, reviewState, milan: waited && isDecided ? undefined : milan }
}
