import { addDays, businessToday, type DayRange, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { dayOfMonth } from '#core/time/months.ts'

/** Today, yesterday, the day before, the last seven days, a month, a year, a chosen day, chosen days, and all of time. */
export type V2BikriKism = 'aaj' | 'kal' | 'parson' | 'saatDin' | 'mahina' | 'saal' | 'din' | 'range' | 'sab'

/** A period of sales. Those that move with today have no days of their own. */
export interface V2BikriRange extends Partial<DayRange> {
  readonly kind: V2BikriKism
}

/** The days of a period at some moment. */
export type V2BikriKhidki = DayRange

/** Reaches past today, or ends before it begins. */
export type V2BikriGalti = 'bhavishya' | 'ulta'

/** No shop's books go back further. */
export const FIRST_DAY: IsoDay = '2000-01-01'

/** Nothing for all of time. */
export function windowOf({ kind, from, to }: V2BikriRange, now: Date): V2BikriKhidki | undefined {
  const today = businessToday(now)
  const near = { aaj: 0, kal: -1, parson: -2 }[kind as string]
  if (near !== undefined) return { from: addDays(today, near), to: addDays(today, near) }
  if (kind === 'saatDin') return { from: addDays(today, -6), to: today }
  if (!from || !to) return undefined
  const isCut = (kind === 'mahina' || kind === 'saal') && to > today
  return { from, to: isCut ? (from > today ? from : today) : to }
}

/** "Yesterday" by its date, so that it means the same day tomorrow. */
export function fixedDays(range: V2BikriRange, now: Date): V2BikriRange {
  const days = windowOf(range, now)
  return days ? { kind: 'range', ...days } : range
}

/** How the server is asked for it. */
export function windowQuery(range: V2BikriRange, now: Date): Readonly<Record<string, string>> {
  const days = windowOf(range, now)
  return days ? { start_date: days.from, end_date: days.to } : {}
}

/** Figures belong together only under the same key: tomorrow "yesterday" has another one. */
export function windowKey(range: V2BikriRange, now: Date): string {
  const days = windowOf(range, now)
  return days ? `${days.from}..${days.to}` : 'sab'
}

export const isSameRange = (a: V2BikriRange, b: V2BikriRange): boolean =>
  a.kind === b.kind && a.from === b.from && a.to === b.to

/** By the shop's day: a phone may be set to another zone. */
export const yearAndMonth = (now: Date) => businessToday(now).split('-').map(Number) as [year: number, month: number]

/** Months count from 1; 0 and 13 lie in the years beside. Nothing for a month that hasn't begun. */
export function monthWindow(year: number, month: number, now: Date): V2BikriRange | undefined {
  const from = dayOfMonth(year, month, 1)
  return from > businessToday(now) ? undefined : { kind: 'mahina', from, to: dayOfMonth(year, month + 1, 0) }
}

export function yearWindow(year: number, now: Date): V2BikriRange | undefined {
  if (year > yearAndMonth(now)[0]) return undefined
  return { kind: 'saal', from: dayOfMonth(year, 1, 1), to: dayOfMonth(year, 12, 31) }
}

/** What somebody has chosen in a calendar. Today chosen there stays that date tomorrow. */
export function chosenWindow({ from, to }: DayRange, now: Date): V2BikriRange | V2BikriGalti {
  if (to < from) return 'ulta'
  if (to > businessToday(now)) return 'bhavishya'
  return { kind: from === to ? 'din' : 'range', from, to }
}

/** So many periods later, or earlier. Nothing for what hasn't come yet, and before the first day. */
export function stepped(range: V2BikriRange, by: number, now: Date): V2BikriRange | undefined {
  const days = windowOf(range, now)
  if (!days) return undefined
  const next = moved(range, days, by, now)
  const start = next && windowOf(next, now)?.from
  return start && start >= FIRST_DAY ? next : undefined
}

function moved({ kind }: V2BikriRange, { from, to }: DayRange, by: number, now: Date): V2BikriRange | undefined {
  const [year, month] = from.split('-').map(Number) as [number, number]
  if (kind === 'mahina') return monthWindow(year, month + by, now)
  if (kind === 'saal') return yearWindow(year + by, now)
  const length = kind === 'saatDin' || kind === 'range' ? daysBetween(from, to) + 1 : 1
  const chosen = chosenWindow({ from: addDays(from, by * length), to: addDays(to, by * length) }, now)
  if (typeof chosen === 'string') return undefined
  return length === 1 ? nearestName(chosen, now) : chosen
}

/** A day that has a name is called by it, and its chip is marked. */
function nearestName(day: V2BikriRange, now: Date): V2BikriRange {
  const kind = (['aaj', 'kal', 'parson'] as const)[daysBetween(day.from!, businessToday(now))]
  return kind ? { kind } : day
}
