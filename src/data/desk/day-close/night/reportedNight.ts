import { isJsonObject } from '#core/json/JsonFields.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { type CashCountChatSummary, cashCountSummary } from '#data/money/cash/count/CashCountChatSummary.ts'
import { type DeclChatSummary, declSummary } from '#data/money/day-reports/DeclChatSummary.ts'

interface Told {
  readonly isOwn: boolean
  readonly by: string
  readonly at: Date
}

/** What the chat tells of a night's money already: notes that somebody has counted, and what he has reported of the day. */
export interface ReportedNight {
  readonly counted: (Told & Pick<CashCountChatSummary, 'notes' | 'totalRupees'>) | undefined
  /** In paise. */
  readonly reported: (Told & NonNullable<DeclChatSummary['figures']>) | undefined
}

/**
 * A night's count before one of the day, then the user's own before a colleague's, then the newest. undefined: the chat
 * tells nothing of that day.
 */
export function reportedNight(
  messages: readonly ChatMessage[],
  day: string,
  userId: string,
): ReportedNight | undefined {
  const told = <T extends object>(read: (message: ChatMessage) => T | undefined): readonly (T & Told)[] =>
    messages.toReversed().flatMap((message) => {
      const found = message.kind === 'system' ? read(message) : undefined
      const { params } = message.metadata
      const isOwn = isJsonObject(params) && params.actor_id === userId
      return found ? [{ ...found, isOwn, by: message.actorName, at: message.createdAt }] : []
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
  const counted = ownOrNewest(ofNight.length > 0 ? ofNight : counts)
  const reported = ownOrNewest(reports)
  return counted || reported ? { counted, reported } : undefined
}

const ownOrNewest = <T extends Told>(told: readonly T[]): T | undefined => told.find(({ isOwn }) => isOwn) ?? told[0]
