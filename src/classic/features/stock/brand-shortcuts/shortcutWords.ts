import { formatAge } from '#classic/core/time/elapsed.ts'

const SOURCES = new Map([
  ['user_manual', 'manual'],
  ['user_correction', 'user correction'],
  ['stock_setup', 'stock setup'],
  ['auto_match', 'auto match'],
  ['auto_variant', 'auto variant'],
  ['ai_auto', 'auto learned'],
  ['auto_learned', 'auto learned'],
])

/** Who has taught it to the app. */
export const sourceLabel = (source: string): string => SOURCES.get(source.toLowerCase()) ?? source.replaceAll('_', ' ')

/** "5m ago", and from a day on "last used 3d ago". */
export function lastUsedLabel(lastUsedAt: Date | undefined, now: Date): string {
  if (!lastUsedAt) return 'never used'
  const age = formatAge(lastUsedAt, 'short', { now, justNow: 'just now', older: 'months' })
  return /^(?:just now|\d+[mh] ago)$/.test(age) ? age : `last used ${age}`
}
