import { isFound } from '#core/text/isFound.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { formatClock24h } from '#core/time/clockText.ts'
import { elapsedClock } from '#core/time/elapsedClock.ts'
import type { CallHistoryEntry, DirectoryUser } from '#data/chat/calls/callRecords.ts'
import { characters } from '#kit/names/avatarOf.ts'

/** Of the eight colours a member has always the same one. */
export function colourIndex(id: string): number {
  let hash = 0
  for (let at = 0; at < id.length; at++) hash = (Math.imul(hash, 31) + id.charCodeAt(at)) & 0x7fffffff
  return hash % 8
}

/** Of the first and the last word; "?" for a name of blanks. */
export function teammateInitials(name: string): string {
  const words = name.split(/\s+/).filter(Boolean)
  const ends = words.length > 1 ? [words[0]!, words.at(-1)!] : words
  return ends.map((word) => characters(word)[0]!.toUpperCase()).join('') || '?'
}

/** The older search also looks into the role and the firm. */
export const isTeammateFound = ({ name, username, businessName, role }: DirectoryUser, search: string): boolean =>
  isFound(search, name, username, businessName, role)

export const isMissed = ({ status }: CallHistoryEntry): boolean =>
  ['missed', 'declined', 'no_answer'].includes(status.toLowerCase())

/** "No Answer · internal", "Answered · 4:07 · internal": the server's own words. */
export function historyLine({ status, endReason, answeredAt, endedAt, type }: CallHistoryEntry): string {
  const words = (status || endReason || 'ended')
    .split(/[_ ]+/)
    .map((word) => word.slice(0, 1).toUpperCase() + word.slice(1))
  return [words.join(' '), elapsedClock(answeredAt, endedAt), type].filter(Boolean).join(' · ')
}

/** "09:41" of today, else "5/3 09:41". */
export function historyTime({ startedAt, endedAt }: CallHistoryEntry, now: Date): string {
  const when = startedAt ?? endedAt
  if (!when) return ''
  const day = phoneToday(when) === phoneToday(now) ? '' : `${when.getDate()}/${when.getMonth() + 1} `
  return day + formatClock24h(when)
}

export const pageCount = (total: number, size: number): number => Math.min(9999, Math.max(1, Math.ceil(total / size)))
