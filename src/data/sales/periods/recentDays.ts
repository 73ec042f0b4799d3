import { nextTask } from '#core/async/nextTask.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { recordsOfDay, salesOfDay, salesPage } from '#data/sales/sales/dailySalesCalls.ts'
import { type DinKaHisaab, sumOfRecords } from '#data/sales/sales/dayTotals.ts'

const DAYS = 3
const LOOKED_AT = 30

/** A shop's last days with a sale, newest first. undefined: nobody knows, and what is shown may stay. */
export async function recentDays(server: ApiClient, shopId: string): Promise<readonly DinKaHisaab[] | undefined> {
  const { data } = await salesPage(server, shopId, { size: LOOKED_AT })
  const entered = data?.records
  if (!entered) return undefined
  const earlier = await enteredBefore(server, shopId, entered)
  if (!earlier) return undefined
  const found = [...entered, ...earlier]
  const days = newestDays(found)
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

const newestDays = (found: readonly DailySalesRecord[]) =>
  [...new Set(found.map(({ recordDate }) => recordDate))].sort().reverse().slice(0, DAYS)

/** The list begins with what was entered last: after many old sheets at once it leaves out those of today. */
async function enteredBefore(
  server: ApiClient,
  shopId: string,
  entered: readonly DailySalesRecord[],
): Promise<readonly DailySalesRecord[] | undefined> {
  const oldestDay = newestDays(entered).at(-1)
  if (!oldestDay || entered.length < LOOKED_AT) return []
  // Whatever is missing was entered earlier, and nobody enters a day that is still to come.
  const end_date = businessToday(new Date(Math.min(...entered.map((record) => momentOf(record).getTime()))))
  if (oldestDay >= end_date) return []
  const window = { start_date: addDays(oldestDay, 1), end_date }
  return (await salesPage(server, shopId, { size: LOOKED_AT, window })).data?.records
}

const newestFirst = (records: readonly DailySalesRecord[]) =>
  [...records].sort((a, b) => momentOf(b).getTime() - momentOf(a).getTime())

/** By which a sheet is put among the messages. */
export const momentOf = ({ createdAt, updatedAt, recordDate }: DailySalesRecord): Date =>
  createdAt ?? updatedAt ?? new Date(`${recordDate}T00:00:00`)
