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

/** The newest of each, the user's own before a colleague's. undefined: the chat tells nothing of that day. */
export function reportedNight(
  messages: readonly ChatMessage[],
  day: string,
  userId: string,
): ReportedNight | undefined {
  const newest = <T extends object>(read: (message: ChatMessage) => T | undefined): (T & Told) | undefined => {
    let colleagues: (T & Told) | undefined
    for (const message of messages.toReversed()) {
      const found = message.kind === 'system' ? read(message) : undefined
      if (!found) continue
      const { params } = message.metadata
      const isOwn = isJsonObject(params) && params.actor_id === userId
      const told = { ...found, isOwn, by: message.actorName, at: message.createdAt }
      if (isOwn) return told
      colleagues ??= told
    }
    return colleagues
  }
  const counted = newest((message) => {
    const count = cashCountSummary(message)
    return count?.businessDate === day ? count : undefined
  })
  const reported = newest((message) => {
    const report = declSummary(message)
    return report?.businessDate === day ? report.figures : undefined
  })
  return counted || reported ? { counted, reported } : undefined
}
