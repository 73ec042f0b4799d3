import { INDIA_AHEAD_MINUTES, type IsoDay } from './businessDay.ts'

/** The ways in which days and times are written to the server; each call says which it wants. */
export const localMidnight = (day: IsoDay) => `${day}T00:00:00.000`
export const utcMidnight = (day: IsoDay) => `${day}T00:00:00.000Z`
export const utcInstant = (time: Date) => time.toISOString()
export const localTime = (time: Date) => clockAhead(time, -time.getTimezoneOffset())
export const istTimestamp = (time: Date) => `${clockAhead(time, INDIA_AHEAD_MINUTES)}+05:30`

/** What a clock shows that is so many minutes ahead of UTC. */
const clockAhead = (time: Date, minutes: number) =>
  new Date(time.getTime() + minutes * 60_000).toISOString().slice(0, -1)
