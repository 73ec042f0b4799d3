import type { IsoDay } from './businessDay.ts'
import { formatDate } from './dateText.ts'

/** The ways in which days and times are written to the server; each call says which it wants. */
export const localMidnight = (day: IsoDay) => `${day}T00:00:00.000`
export const utcMidnight = (day: IsoDay) => `${day}T00:00:00.000Z`
export const utcInstant = (time: Date) => time.toISOString()
export const localTime = (time: Date) => formatDate(time, "yyyy-MM-dd'T'HH:mm:ss.SSS")
export const istTimestamp = (time: Date) => `${formatDate(time, "yyyy-MM-dd'T'HH:mm:ss.SSS", 'india')}+05:30`
