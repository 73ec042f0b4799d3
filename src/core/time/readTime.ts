import { type IsoDay, phoneToday, readIsoDay } from './businessDay.ts'

const DATE_TIME = /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d)(?:(:\d\d)(?:[.,](\d+))?)?(?:(Z)|([+-]\d\d):?(\d\d)?)?)?$/i

/** An ISO 8601 time or date; without a zone it is the phone's time. Nothing for a day or hour that doesn't exist. */
export function readDateTime(text: string): Date | undefined {
  const [, day, minute = '00:00', second = ':00', fraction = '', utc = '', hours, minutes = '00'] =
    DATE_TIME.exec(text.trim()) ?? []
  if (!readIsoDay(day)) return undefined
  const zone = hours ? `${hours}:${minutes}` : utc.toUpperCase()
  const time = new Date(`${day}T${minute}${second}.${fraction.slice(0, 3).padEnd(3, '0')}${zone}`)
  return Number.isNaN(time.getTime()) ? undefined : time
}

/** The day that the server means: days come as midnight here or in UTC, and real moments as any other time. */
export function dayOf(serverTime: string): IsoDay | undefined {
  const time = readDateTime(serverTime)
  if (!time) return undefined
  const isLocalMidnight = time.getTime() === new Date(time).setHours(0, 0, 0, 0)
  const isUtcMidnight = time.getTime() % 86_400_000 === 0
  return isUtcMidnight && !isLocalMidnight ? (time.toISOString().slice(0, 10) as IsoDay) : phoneToday(time)
}
