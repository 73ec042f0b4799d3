import { addDays, type IsoDay } from './businessDay.ts'

/**
 * Months count from 1; 0 and 13 lie in the years beside. A day that the month doesn't have lies in the next one: 31 April is
 * 1 May, and 0 May is 30 April.
 */
export const dayOfMonth = (year: number, month: number, date: number): IsoDay =>
  new Date(Date.UTC(year, month - 1, date)).toISOString().slice(0, 10) as IsoDay

export const partsOfDay = (day: IsoDay) => day.split('-').map(Number) as [year: number, month: number, date: number]

/** The first day of the month that is so many months later. */
export function moveMonth(day: IsoDay, months: number): IsoDay {
  const [year, month] = partsOfDay(day)
  return dayOfMonth(year, month + months, 1)
}

export const lastOfMonth = (day: IsoDay): IsoDay => addDays(moveMonth(day, 1), -1)
