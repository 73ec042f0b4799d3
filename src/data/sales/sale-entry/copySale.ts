import type { App } from '#core/App.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { type DailySalesRecord, readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'

/**
 * Makes one new draft of a rejected sheet, whatever becomes of the answer. It is known as a sheet of that shop and day
 * that wasn't there before, with the same total.
 */
export async function copySale(app: App, saving: SureSave, { id, shopId, recordDate, totalSales }: DailySalesRecord) {
  const server = app.get(ApiClient)
  const sheets = async () => (await salesOfDay(server, shopId, recordDate))?.records
  const isSame = (sheet: DailySalesRecord) => toPaise(sheet.totalSales) === toPaise(totalSales)
  let known: readonly string[] | undefined
  const copy = async (requestId: EntryId) => {
    if (!known) {
      const before = await sheets()
      // Without them nobody could tell later whether it has arrived.
      if (!before) return ApiResponse.notSent()
      // Made before the app ended, or by a colleague: sent both, the day would be sold twice.
      if (before.some((sheet) => sheet.status === 'draft' && isSame(sheet))) return ApiResponse.done()
      known = before.map((sheet) => sheet.id)
    }
    return server.post(apiPath`/api/sales/daily-sales/${id}/copy`, {
      body: withRequestId({}, requestId),
      read: objectOf(readDailySalesRecord),
    })
  }
  const end = await saving.save(copy, async () => {
    const now = await sheets()
    return now && { isDone: now.some((sheet) => !known?.includes(sheet.id) && isSame(sheet)) }
  })
  if (end === 'saved') app.get(SalesTaazgi).raise()
  return end
}
