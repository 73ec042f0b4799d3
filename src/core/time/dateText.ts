import { lightFormat } from 'date-fns/lightFormat'
import { INDIA_AHEAD_MINUTES, type IsoDay, startOfDay } from './businessDay.ts'

const MONTHS = 'January February March April May June July August September October November December'.split(' ')
const WEEKDAYS = 'Sunday Monday Tuesday Wednesday Thursday Friday Saturday'.split(' ')

/**
 * Writes by pattern: "dd MMM yyyy, hh:mm a" gives "05 Sep 2025, 12:05 AM". Names are English; plain words stand between
 * single quotes. In India's time 'india' shows the same on every phone.
 */
export function formatDate(when: Date | IsoDay, pattern: string, zone: 'phone' | 'india' = 'phone'): string {
  const date = typeof when === 'string' ? startOfDay(when) : zone === 'india' ? inIndia(when) : when
  // The names are put in here: the library's own formatter brings six times the code into the first page.
  const named = pattern.replace(/'(?:[^']|'')*'|M{3,4}|E{3,4}/g, (piece) => {
    if (piece.startsWith("'")) return piece
    const name = (piece.startsWith('M') ? MONTHS[date.getMonth()] : WEEKDAYS[date.getDay()])!
    return `'${piece.length === 3 ? name.slice(0, 3) : name}'`
  })
  return lightFormat(date, named)
}

/** A date whose fields on this phone are those of a clock in India. */
function inIndia(time: Date): Date {
  const shifted = new Date(time)
  shifted.setMinutes(time.getMinutes() + time.getTimezoneOffset() + INDIA_AHEAD_MINUTES)
  return shifted
}
