import { formatDate } from '#core/time/dateText.ts'

type Unit = 'minute' | 'hour' | 'day' | 'week' | 'month' | 'year'
type DayStep = readonly [fromDays: number, days: number, unit: Unit]

const SHORT: Readonly<Record<Unit, string>> = { minute: 'm', hour: 'h', day: 'd', week: 'w', month: 'mo', year: 'y' }
const DAYS: DayStep = [1, 1, 'day']
const WEEKS: readonly DayStep[] = [[7, 7, 'week'], DAYS]
const MONTHS: readonly DayStep[] = [[360, 365, 'year'], [30, 30, 'month'], DAYS]
const ALL: readonly DayStep[] = [[365, 365, 'year'], [30, 30, 'month'], ...WEEKS]

export interface AgeLook {
  readonly now?: Date
  /** "Just now" unless given: under a minute, and for times ahead. */
  readonly justNow?: string
  /** A date in that pattern after 7 days, or from so many on; 'weeks' or 'months' count on in short form. */
  readonly older?: 'weeks' | 'months' | { readonly date: string; readonly fromDays?: number }
}

/** short: "5m ago", after 7 days "Mar 5". long: "5 minutes ago", "Yesterday", then weeks, months and years. */
export function formatAge(since: Date, style: 'short' | 'long', look: AgeLook = {}): string {
  const { now = new Date(), justNow = 'Just now', older = style === 'short' ? { date: 'MMM d' } : undefined } = look
  const minutes = Math.floor((now.getTime() - since.getTime()) / 60_000)
  const days = Math.floor(minutes / 1440)
  if (minutes < 1) return justNow
  if (typeof older === 'object' && days >= (older.fromDays ?? 7)) return formatDate(since, older.date)
  if (minutes < 60) return ago(minutes, 'minute', style)
  if (days < 1) return ago(Math.floor(minutes / 60), 'hour', style)
  if (style === 'long' && days === 1) return 'Yesterday'
  const steps = style === 'long' ? ALL : older === 'months' ? MONTHS : WEEKS
  const [, length, unit] = steps.find(([from]) => days >= from) ?? DAYS
  return ago(Math.max(1, Math.floor(days / length)), unit, style)
}

const ago = (count: number, unit: Unit, style: 'short' | 'long') =>
  style === 'short' ? `${count}${SHORT[unit]} ago` : `${count} ${unit}${count === 1 ? '' : 's'} ago`
