import { isJsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import { type DeclChatSummary, declSummary } from './DeclChatSummary.ts'

interface Held {
  readonly messages: readonly ChatMessage[]
  readonly days: readonly DinKaHisaab[]
}

export interface DeclNow extends DeclChatSummary {
  /** The version that has taken its place before anybody has looked at it: no list has it any more. */
  readonly replacedBy?: number
}

/** How a report stands by now, as far as the group tells: its own message says how it stood when it was sent. */
export function declNow(summary: DeclChatSummary, { messages, days }: Held): DeclNow {
  const { declarationId, version, businessDate, actorId } = summary
  const isAnswer = ({ metadata }: ChatMessage) =>
    metadata.message_key === 'daily_declaration_reviewed' && metadata.daily_declaration_id === declarationId
  const isOpen = !summary.reviewed && summary.reviewState === 'submitted'
  const answers = isOpen ? messages.filter(isAnswer).map(declSummary) : []
  const { reviewState, milan } = answers.findLast((answer) => answer?.version === version) ?? summary
  const isLater = ({ metadata: { message_key: key, params } }: ChatMessage) =>
    key === 'daily_declaration_recorded' &&
    isJsonObject(params) &&
    params.business_date === businessDate &&
    params.actor_id === actorId &&
    Number(params.version) > version
  const later = isOpen && reviewState === 'submitted' && actorId ? messages.filter(isLater).map(declSummary) : []
  const replacedBy = Math.max(0, ...later.map((one) => one?.version ?? 0))
  const sheets = days.find(({ day }) => day === businessDate)?.records
  const isDecided = sheets?.every(({ status }) => status !== 'pending')
  const waited = milan === 'pending' && summary.pendingReason === 'sheet_pending_approval'
  return {
    ...summary,
    reviewState,
    milan: waited && isDecided ? undefined : milan,
    ...(replacedBy > 0 && { replacedBy }),
  }
}
