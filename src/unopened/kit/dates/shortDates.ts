/*
 * Turns days into short Hindi or English texts, and milliseconds into a countdown.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'

/**
 * In calendar order, as hindiDayMonth takes the month's number less 1 as the place: "2026-03-05"
 * gives place 2 and "5 मार्च".
 */
const hindiMonths = ['जन', 'फ़र', 'मार्च', 'अप्रैल', 'मई', 'जून', 'जुल', 'अग', 'सित', 'अक्तू', 'नव', 'दिस']

/** "5 सित" */
export const hindiDayMonth = (day: IsoDay): string =>
  `${Number(day.slice(8))} ${hindiMonths[Number(day.slice(5, 7)) - 1]}`

/** "5 Sep" */
export const dMon = (day: IsoDay): string => formatDate(day, 'd MMM')

/** "Fri 5 Sep" */
export const weekdayDayMonth = (day: IsoDay): string => formatDate(day, 'EEE d MMM')

/** "04:59" until something ends; "00:00" from then on. */
export function countdownMMSS(ms: number): string {
  // Part seconds are dropped, so 299,999 ms read 04:59, and the last 999 ms already read 00:00.
  // Minutes aren't carried into hours: an hour reads 60:00.
  const seconds = Math.max(0, Math.floor(ms / 1000))
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':')
}
