import type { App } from '#core/App.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { toPaise } from '#core/money/rupees.ts'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import type { Look, SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, refusalIfChanged, salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { writtenSales } from '#data/sales/sales/writtenSales.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { hasGoodsOf, hasNotesOf, isPaidAs, marksOf } from './saleBooking.ts'
import { updateSale } from './saleEntryCalls.ts'

/** Writes over a sheet, once, whatever becomes of the answer. `before`: as it was when its form was opened. */
export async function correctSale(app: App, saving: SureSave, before: DailySalesRecord, body: JsonObject) {
  const server = app.get(ApiClient)
  const send = async (id: EntryId): Promise<ApiResponse> => {
    // Nobody could tell whether it has arrived, and coming late it would undo what somebody else has corrected since.
    if (before.status !== 'draft' && isUntouched(before, body)) return ApiResponse.done()
    const refusal = before.status === 'draft' && (await whyNotAgain(app, before, body))
    return refusal || correct(server, before, body, id)
  }
  const end = await saving.save(send, lookAtSheet(server, before, body))
  if (end === 'saved') {
    app.get(SalesTaazgi).raise()
    // What it has sold before is off the shelf already.
    if (before.status === 'approved') app.get(StockTaazgi).raise()
  }
  return end
}

/** A rejected sheet can be copied again after its first copy went out: its day would be sold twice. */
async function whyNotAgain(app: App, copy: DailySalesRecord, body: JsonObject): Promise<ApiResponse | undefined> {
  const { shopId, day, items } = marksOf(body)
  const sheets = await salesOfDay(app.get(ApiClient), shopId, day)
  if (!sheets) return ApiResponse.notSent()
  // Only its total tells of which one it is the copy.
  const isIt = ({ status, totalSales }: DailySalesRecord) =>
    status === 'rejected' && toPaise(totalSales) === toPaise(copy.totalSales)
  const rejectedAt = sheets.records.find(isIt)?.rejectedAt
  return app.get(AlreadyWritten).whyNot(copy.id, async () => {
    const around = await writtenSales(app, { shopId, day, items, rejectedAt })
    return around instanceof ApiResponse ? around : { ...around, rest: undefined }
  })
}

/** Its form may have stood open for long: it would take away what somebody else has corrected since. */
async function correct(server: ApiClient, before: DailySalesRecord, body: JsonObject, id: EntryId) {
  const isAsSeen = (now: DailySalesRecord) => sameJson(contentOf(now), contentOf(before))
  return (await refusalIfChanged(server, before.id, isAsSeen)) ?? updateSale(server, before.id, body, id)
}

const lookAtSheet =
  (server: ApiClient, before: DailySalesRecord, body: JsonObject): Look =>
  async () => {
    const { data } = await dailySale(server, before.id)
    if (!data) return undefined
    const isAsBefore = sameJson(contentOf(data), contentOf(before))
    // Of the copy of a rejected sheet that goes out uncorrected, only its status tells whether it has arrived.
    const isUnsent = isAsBefore && before.status === 'draft' && data.status === 'draft'
    if (!isUnsent && isAsSent(data, body)) return { isDone: true }
    // Else somebody has corrected it since: sent again, this would take his correction away.
    return isAsBefore ? { isDone: false } : undefined
  }

const contentOf = (sheet: DailySalesRecord) => {
  const { recordDate, totalSales, totalCash, totalCard, totalUpi, totalCredit, notes, imageUrls, items } = sheet
  const lines = items.map(({ productId, quantity, totalAmount }) => [productId, quantity, totalAmount])
  return [recordDate, totalSales, totalCash, totalCard, totalUpi, totalCredit, notes, imageUrls, lines]
}

const isAsSent = (sheet: DailySalesRecord, body: JsonObject): boolean =>
  isPaidAs(sheet, body) &&
  marksOf(body).day === sheet.recordDate &&
  sameJson(sheet.imageUrls, body.image_urls ?? []) &&
  hasNotesOf(sheet, body) &&
  hasGoodsOf(sheet, body)

/** A row that was counted down to nothing stays on its sheet, and in no form. */
const isUntouched = (sheet: DailySalesRecord, body: JsonObject): boolean =>
  isAsSent(sheet, body) && sameJson(linesOf(sheet.items), linesOf(marksOf(body).items))

const linesOf = (lines: readonly Pick<DailySalesRecord['items'][number], 'productId' | 'quantity' | 'totalAmount'>[]) =>
  lines.flatMap(({ productId, quantity, totalAmount }) => (quantity ? [[productId, quantity, totalAmount]] : []))
