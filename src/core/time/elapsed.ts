import { formatDate } from '#core/time/dateText.ts'

type AgeUnit = 'minute' | 'hour' | 'day' | 'week' | 'month' | 'year'
type DayStep = readonly [fromDays: number, days: number, unit: AgeUnit]

const SHORT: Readonly<Record<AgeUnit, string>> = { minute: 'm', hour: 'h', day: 'd', week: 'w', month: 'mo', year: 'y' }
const DAYS: DayStep = [1, 1, 'day']
const WEEKS: readonly DayStep[] = [[7, 7, 'week'], DAYS]
const MONTHS: readonly DayStep[] = [[360, 365, 'year'], [30, 30, 'month'], DAYS]
const ALL: readonly DayStep[] = [[365, 365, 'year'], [30, 30, 'month'], ...WEEKS]

/** How a language says it. */
export interface AgeWords {
  readonly justNow: string
  readonly yesterday: string
  readonly ago: (count: number, unit: AgeUnit) => string
  readonly date: (when: Date, pattern: string) => string
}

export interface AgeLook {
  readonly now?: Date
  /** "Just now" unless given: under a minute, and for times ahead. */
  readonly justNow?: string
  /** A date in that pattern after 7 days, or from so many on; 'weeks' or 'months' count on in short form. */
  readonly older?: 'weeks' | 'months' | { readonly date: string; readonly fromDays?: number }
  /** English unless given. */
  readonly words?: AgeWords | undefined
}

/** short: "5m ago", after 7 days "Mar 5". long: "5 minutes ago", "Yesterday", then weeks, months and years. */
export function formatAge(since: Date, style: 'short' | 'long', look: AgeLook = {}): string {
  const { now = new Date(), words = english(style), older = style === 'short' ? { date: 'MMM d' } : undefined } = look
  const { justNow = words.justNow } = look
  const minutes = Math.floor((now.getTime() - since.getTime()) / 60_000)
  const days = Math.floor(minutes / 1440)
  if (minutes < 1) return justNow
  if (typeof older === 'object' && days >= (older.fromDays ?? 7)) return words.date(since, older.date)
  if (minutes < 60) return words.ago(minutes, 'minute')
  if (days < 1) return words.ago(Math.floor(minutes / 60), 'hour')
  if (style === 'long' && days === 1) return words.yesterday
  const steps = style === 'long' ? ALL : older === 'months' ? MONTHS : WEEKS
  const [, length, unit] = steps.find(([from]) => days >= from) ?? DAYS
  return words.ago(Math.max(1, Math.floor(days / length)), unit)
}

const english = (style: 'short' | 'long'): AgeWords => ({
  justNow: 'Just now',
  yesterday: 'Yesterday',
  ago: (count, unit) =>
    style === 'short' ? `${count}${SHORT[unit]} ago` : `${count} ${unit}${count === 1 ? '' : 's'} ago`,
  date: formatDate,
})
