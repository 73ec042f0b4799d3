import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'

const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec']
const PRINTED = /^(\d{1,2})[\s./-]+(\d{1,2}|[a-z]{3,9})[\s.,/-]+((?:20)?\d\d)$/i

/** The day of a bill as suppliers print it, "3/1/26" or "03-Jan-2026"; undefined when it can't be read. */
export function printedDay(text = ''): IsoDay | undefined {
  const [, day = '', month = '', year = ''] = PRINTED.exec(text.trim()) ?? []
  const number = MONTHS.indexOf(month.slice(0, 3).toLowerCase()) + 1 || Number(month)
  const two = (part: number | string) => String(part).padStart(2, '0')
  return readIsoDay(text.trim().slice(0, 10)) ?? readIsoDay(`20${year.slice(-2)}-${two(number)}-${two(day)}`)
}
