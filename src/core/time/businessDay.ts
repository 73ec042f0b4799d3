/** A calendar day such as 2024-05-01. A text, since a `Date` at midnight is another day elsewhere; texts also compare and sort. */
export type IsoDay = `${number}-${number}-${number}`

/** Both days belong to it. */
export interface DayRange {
  readonly from: IsoDay
  readonly to: IsoDay
}

export const INDIA_AHEAD_MINUTES = 330
export const DAY_MS = 86_400_000

/** The shop's day, whatever zone the phone is set to. */
export const businessToday = (now: Date = new Date()): IsoDay =>
  utcDay(new Date(now.getTime() + INDIA_AHEAD_MINUTES * 60_000))

/** So late a shop still counts the evening before. */
export const NIGHT_MS = 4 * 3_600_000

/** Of which day something is that happens at that moment: until four in the morning, of the one before. */
export const eveningOf = (now: Date): IsoDay => businessToday(new Date(now.getTime() - NIGHT_MS))

/** The date that the phone shows at that moment. */
export const phoneToday = (now: Date = new Date()): IsoDay =>
  `${String(now.getFullYear()).padStart(4, '0')}-${two(now.getMonth() + 1)}-${two(now.getDate())}` as IsoDay

/** Only a text like 2024-05-01, blanks around it aside, and only a day that exists. */
export function readIsoDay(value: unknown): IsoDay | undefined {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!/^\d{4}-\d\d-\d\d$/.test(text)) return undefined
  const time = new Date(`${text}T00:00:00Z`)
  // A 30th of February would be in March. To write the day out and compare takes three times as long, felt in long lists.
  return time.getUTCDate() === Number(text.slice(8)) ? (text as IsoDay) : undefined
}

export const addDays = (day: IsoDay, days: number): IsoDay => utcDay(new Date(utcTime(day) + days * DAY_MS))

export const firstOfMonth = (day: IsoDay): IsoDay => `${day.slice(0, 8)}01` as IsoDay

/** The Monday of its week. */
export const mondayOf = (day: IsoDay): IsoDay => addDays(day, -((new Date(utcTime(day)).getUTCDay() + 6) % 7))

/** How many days the second is after the first; negative when it is before. */
export const daysBetween = (first: IsoDay, second: IsoDay): number => (utcTime(second) - utcTime(first)) / DAY_MS

/** Midnight on this phone. */
export const startOfDay = (day: IsoDay): Date => new Date(`${day}T00:00:00`)

const utcTime = (day: IsoDay) => new Date(`${day}T00:00:00Z`).getTime()
const written = new Map<number, IsoDay>()

/** Each is written out once: that takes long, and whoever goes through a year of sales asks for the same ones again. */
function utcDay(time: Date): IsoDay {
  const number = Math.floor(time.getTime() / DAY_MS)
  const day = written.get(number) ?? (time.toISOString().slice(0, 10) as IsoDay)
  written.set(number, day)
  return day
}
const two = (n: number) => String(n).padStart(2, '0')
