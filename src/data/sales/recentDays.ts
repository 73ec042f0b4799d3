import { nextTask } from '#core/async/nextTask.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import type { DailySalesRecord } from './DailySalesRecord.ts'
import { recordsOfDay, salesOfDay, salesPage } from './dailySalesCalls.ts'
import { type DinKaHisaab, sumOfRecords } from './dayTotals.ts'

const DAYS = 3
const LOOKED_AT = 30

/** A shop's last days with a sale, newest first. undefined: nobody knows, and what is shown may stay. */
export async function recentDays(server: ApiClient, shopId: string): Promise<readonly DinKaHisaab[] | undefined> {
  const { data } = await salesPage(server, shopId, { size: LOOKED_AT })
  const found = data?.records
  if (!found) return undefined
  const days = [...new Set(found.map(({ recordDate }) => recordDate))].sort().reverse().slice(0, DAYS)
  const asked: ReturnType<typeof salesOfDay>[] = []
  for (const day of days) {
    // To read the list and to ask for each day would hold a slow phone for all of it at once.
    await nextTask()
    asked.push(salesOfDay(server, shopId, day))
  }
  const whole = await Promise.all(asked)
  // The part of a day that was looked at would pass for its total.
  if (found.length >= LOOKED_AT && whole.includes(undefined)) return undefined
  return days.map((day, at) => {
    const records = newestFirst(whole[at]?.records ?? recordsOfDay(found, day))
    return { day, records, totals: whole[at]?.totals ?? sumOfRecords(records) }
  })
}

const newestFirst = (records: readonly DailySalesRecord[]) =>
  [...records].sort((a, b) => momentOf(b).getTime() - momentOf(a).getTime())

/** By which a sheet is put among the messages. */
export const momentOf = ({ createdAt, updatedAt, recordDate }: DailySalesRecord): Date =>
  createdAt ?? updatedAt ?? new Date(`${recordDate}T00:00:00`)
