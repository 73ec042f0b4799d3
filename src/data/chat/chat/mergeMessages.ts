import type { ChatMessage } from './ChatMessage.ts'
import type { ChatTimeline } from './ChatTimeline.ts'
import { isPaperReview } from './paperReview.ts'

/**
 * What a group shows, oldest first: the server's messages, those that it has just taken, and those on their way. Each
 * stands there once, whatever the order in which the news of it comes.
 */
export function mergeMessages(
  timeline: ChatTimeline,
  echoes: readonly ChatMessage[],
  pending: readonly ChatMessage[],
): ChatMessage[] {
  const known = new Set(echoes.map(({ clientMsgId }) => clientMsgId))
  // A paper stands as it was sent until the server has promised to hold its money.
  const reviews = new Set(pending.filter(({ metadata }) => isPaperReview(metadata)).map((row) => row.clientMsgId))
  const isDone = ({ clientMsgId }: ChatMessage) =>
    !reviews.has(clientMsgId) && (known.has(clientMsgId) || timeline.hasClientId(clientMsgId))
  const waiting = pending.filter((row) => !isDone(row))
  const isShown = ({ clientMsgId }: ChatMessage) => !reviews.has(clientMsgId)

  const merged = reviews.size ? timeline.messages.filter(isShown) : timeline.messages.slice()
  const lastSeq = merged.at(-1)?.seq ?? 0
  // One that took long to be told may lie further back than what is held; there it comes with its neighbours.
  const oldestSeq = merged[0]?.seq ?? 0
  const added = echoes.filter((echo) => isShown(echo) && !timeline.withId(echo.id) && echo.seq >= oldestSeq)
  merged.push(...added)
  if (added.some(({ seq }) => seq < lastSeq) || added.length > 1) merged.sort((a, b) => a.seq - b.seq)

  const failed = waiting.filter(({ sendState }) => sendState === 'failed')
  for (const row of failed.sort((a, b) => a.createdAt.getTime() - b.createdAt.getTime())) {
    const place = merged.findIndex(({ createdAt }) => createdAt >= row.createdAt)
    merged.splice(place < 0 ? merged.length : place, 0, row)
  }
  merged.push(...waiting.filter(({ sendState }) => sendState !== 'failed'))
  return merged
}
