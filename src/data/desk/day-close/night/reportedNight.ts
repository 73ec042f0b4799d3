import { isJsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { type CashCountChatSummary, cashCountSummary } from '#data/money/cash/count/CashCountChatSummary.ts'
import { type DeclChatSummary, declSummary } from '#data/money/day-reports/DeclChatSummary.ts'

interface Told {
  readonly actorId: string
  readonly isOwn: boolean
  readonly by: string
  readonly at: Date
}

/** Figures of a night that the chat tells already, and that are taken over together. */
export interface ReportedNight {
  /** Notes that somebody has counted. */
  readonly counted?: (Told & Pick<CashCountChatSummary, 'notes' | 'totalRupees'>) | undefined
  /** What somebody has reported of the day, in paise. */
  readonly reported?: (Told & NonNullable<DeclChatSummary['figures']>) | undefined
}

/**
 * A night's count goes before one of the day, and only among those of the night the user's own before a colleague's: the
 * day's may be of noon. Of each person the newest report: each may tell of the whole shop or of his own sales, so nobody
 * but the user knows which of several is the night's.
 */
export function reportedNight(messages: readonly ChatMessage[], day: string, userId: string): readonly ReportedNight[] {
  const told = <T extends object>(read: (message: ChatMessage) => T | undefined) =>
    messages.toReversed().flatMap((message) => {
      const found = message.kind === 'system' ? read(message) : undefined
      const { params } = message.metadata
      const actorId = isJsonObject(params) ? String(params.actor_id) : ''
      const teller = { actorId, isOwn: actorId === userId, by: message.actorName, at: message.createdAt }
      return found ? [{ ...found, ...teller }] : []
    })
  const counts = told((message) => {
    const count = cashCountSummary(message)
    return count?.businessDate === day ? count : undefined
  })
  const reports = told((message) => {
    const report = declSummary(message)
    return report?.businessDate === day ? report.figures : undefined
  })
  const ofNight = counts.filter(({ purpose }) => purpose === 'night')
  const counted = ofNight.find(({ isOwn }) => isOwn) ?? ofNight[0] ?? counts[0]
  const newest = reports.filter(({ actorId }, index) => reports.findIndex((one) => one.actorId === actorId) === index)
  if (newest.length > 1) return [...(counted ? [{ counted }] : []), ...newest.map((reported) => ({ reported }))]
  return counted || newest[0] ? [{ counted, reported: newest[0] }] : []
}

/**
 * Only what was spent in cash: a night's expenses leave the cash as a whole. The report says that apart where something
 * was also paid in another way.
 */
export const expensesOfNight = ({ cashExpense, expenseTotal }: NonNullable<ReportedNight['reported']>) =>
  cashExpense ?? expenseTotal
