import { daysBetween, phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'

/** How an older list of chats says it. */
export interface OlderWords {
  readonly hidden: string
  readonly image: string
  readonly file: string
  readonly noMessages: string
  readonly newMessages: (count: number) => string
  readonly yesterday: string
}

/** The last words of a group in an older list. They are the server's own, in whatever language they came. */
export function olderPreview(group: ChatGroup, words: OlderWords): string {
  if (group.lastHidden) return words.hidden
  const text = group.lastBody || mediaName(group, words)
  if (text) return group.kind !== 'dm' && group.lastSender ? `${group.lastSender}: ${text}` : text
  return group.unread < 1 ? words.noMessages : words.newMessages(group.unread)
}

function mediaName({ lastMediaKind, lastMediaName }: ChatGroup, { image, file }: OlderWords): string {
  if (lastMediaKind === 'image') return image
  return lastMediaKind && (lastMediaName || file)
}

/** When it was said: today's clock, "yesterday", else "05/03/26". '' when nobody knows. */
export function olderTime(at: Date | undefined, now: Date, { yesterday }: Pick<OlderWords, 'yesterday'>): string {
  if (!at) return ''
  const daysAgo = daysBetween(phoneToday(at), phoneToday(now))
  if (daysAgo === 0) return formatClock12h(at)
  return daysAgo === 1 ? yesterday : `${formatDate(at, 'dd/MM')}/${at.getFullYear() % 100}`
}
