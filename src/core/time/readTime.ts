import { DAY_MS } from '#core/time/businessDay.ts'
import { businessToday, INDIA_AHEAD_MINUTES, type IsoDay, phoneToday, readIsoDay } from './businessDay.ts'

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

/** A time that says its zone, or it would be another moment on another phone. */
export const readZonedTime = (value: unknown): Date | undefined =>
  typeof value === 'string' && /(Z|[+-]\d\d:\d\d)$/.test(value) ? readDateTime(value) : undefined

/**
 * The day that the server means: days come as midnight here, in UTC or at the shop, and real moments as any other time.
 * So a day's money stays on its day for an owner abroad. `ofMoment`: `businessToday` where no clock stands beside it.
 */
export function dayOf(serverTime: string, ofMoment = phoneToday): IsoDay | undefined {
  const time = readDateTime(serverTime)
  if (!time) return undefined
  const isLocalMidnight = time.getTime() === new Date(time).setHours(0, 0, 0, 0)
  if (isLocalMidnight) return phoneToday(time)
  const isUtcMidnight = time.getTime() % DAY_MS === 0
  if (isUtcMidnight) return time.toISOString().slice(0, 10) as IsoDay
  const isShopMidnight = (time.getTime() + INDIA_AHEAD_MINUTES * 60_000) % DAY_MS === 0
  return isShopMidnight ? businessToday(time) : ofMoment(time)
}
