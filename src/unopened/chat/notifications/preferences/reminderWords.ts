/*
 * Turns the stored days and times of a reminder into words, choices and dates. Days are short
 * names such as "mon", or the single entry "daily" for all of them, and the functions here take
 * both forms. `repeatOf` recognises the usual patterns, and `repeatSummary` builds its words on
 * that.
 */
import { asWhole } from '#core/json/convert.ts'

export const DAYS = [
  ['mon', 'Monday'],
  ['tue', 'Tuesday'],
  ['wed', 'Wednesday'],
  ['thu', 'Thursday'],
  ['fri', 'Friday'],
  ['sat', 'Saturday'],
  ['sun', 'Sunday'],
] as const

/** A stored "21:00" on some day of this phone; what is no time reads as nine in the morning. */
export function timeOf(text: string): Date {
  const [hour, minute] = text.split(':')
  // The date itself means nothing; hour and minute are what counts. "21:05" gives 21 and 5.
  return new Date(2000, 0, 1, asWhole(hour) ?? 9, asWhole(minute) ?? 0)
}

export type Repeat = 'every' | 'weekdays' | 'weekends'

export const DAYS_OF: Readonly<Record<Repeat, readonly string[]>> = {
  every: DAYS.map(([day]) => day),
  weekdays: ['mon', 'tue', 'wed', 'thu', 'fri'],
  weekends: ['sat', 'sun'],
}

export function repeatOf(days: readonly string[]): Repeat | undefined {
  const [sat, sun] = [days.includes('sat'), days.includes('sun')]
  if (days.includes('daily') || days.length === 7) return 'every'
  // Counting is enough when no day stands twice: five days without Saturday and Sunday can only be
  // Monday to Friday.
  if (days.length === 5 && !sat && !sun) return 'weekdays'
  return days.length === 2 && sat && sun ? 'weekends' : undefined
}

const REPEATS: Readonly<Record<Repeat, string>> = { every: 'Every day', weekdays: 'Weekdays', weekends: 'Weekends' }

export function repeatSummary(days: readonly string[]): string {
  const repeat = repeatOf(days)
  if (repeat) return REPEATS[repeat]
  // Six days without Sunday are the weekdays and Saturday. Other lists are spelled out, so ["fri",
  // "mon"] reads "Fri, Mon".
  if (days.length === 6 && !days.includes('sun')) return 'Weekdays + Sat'
  return days.map((day) => day.charAt(0).toUpperCase() + day.slice(1, 3)).join(', ')
}

export const isChosen = (days: readonly string[], day: string) => days.includes('daily') || days.includes(day)

/** In the order of the taps. */
export function toggleDay(days: readonly string[], day: string): string[] {
  // "daily" goes in either case, so it can't be left beside single days. ["fri"] with "mon" gives
  // ["fri", "mon"]; a second tap on "mon" gives ["fri"] again.
  const others = days.filter((one) => one !== 'daily' && one !== day)
  return isChosen(days, day) ? others : [...others, day]
}
