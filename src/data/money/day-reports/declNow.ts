import { isJsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { type DinKaHisaab, isInBooks } from '#data/sales/sales/dayTotals.ts'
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
  return {
    ...summary,
    reviewState,
    ...comparedNow({ ...summary, milan }, days),
    ...(replacedBy > 0 && { replacedBy }),
  }
}

/** Most reports are sent before the day's sheets have come, and then wait for their approval. */
function comparedNow({ milan, pendingReason, businessDate }: DeclChatSummary, days: Held['days']) {
  const sheets = days.find(({ day }) => day === businessDate)?.records.filter(isInBooks)
  const isAboutSheets = pendingReason === 'no_sheet' || pendingReason === 'sheet_pending_approval'
  if (!sheets || milan !== 'pending' || !isAboutSheets) return { milan, pendingReason }
  if (sheets.length === 0) return { milan, pendingReason: 'no_sheet' }
  const isWaiting = sheets.some(({ status }) => status === 'pending')
  return isWaiting ? { milan, pendingReason: 'sheet_pending_approval' } : { milan: undefined, pendingReason: undefined }
}
