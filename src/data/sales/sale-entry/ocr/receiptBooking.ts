import type { App } from '#core/App.ts'
import { asText } from '#core/json/convert.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, fetchAllDailySalesPages, salesPage } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { writtenSales } from '#data/sales/sales/writtenSales.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { noteBooked } from '../bookedSheets.ts'
import { OCRService } from './OCRService.ts'
import { type OCRExtractedItem, readOcrItem } from './OcrSession.ts'

const NEWEST = 20

/** A receipt's lines as their user has left them, and the day on which the server hears of them. */
export interface ReceiptSale {
  readonly shopId: string
  readonly sessionId: string
  readonly items: readonly JsonObject[]
  readonly soldOn: IsoDay
}

/** As it was kept. */
export function keptLine(line: JsonFields): OCRExtractedItem {
  const of = { sessionId: line.anyText('session_id') ?? '', now: line.anyDateTime('created_at') ?? new Date(0) }
  return { ...readOcrItem(line, of), isRejected: line.isTrue('is_rejected') }
}

export const isAccepted = ({ isConfirmed, isRejected }: OCRExtractedItem): boolean => isConfirmed && !isRejected

/** How a photographed receipt becomes a sale: that is known by the receipt's own reading. */
export function receiptBooking(app: App, found: (sale: JsonObject | undefined) => void): Booking<ReceiptSale> {
  const [server, service] = [app.get(ApiClient), app.get(OCRService)]
  return {
    before: async () => [],
    look: async (sale, { id }) => {
      const sheet = await sheetOf(app, sale)
      if (!sheet) return sheet
      // Lists cut long sheets.
      const { data } = await dailySale(server, sheet.id)
      if (!data) return undefined
      await noteBooked(app, id, data.id)
      found({ id: data.id })
      const [wanted, there] = [bottlesByProduct(linesOf(sale)), bottlesByProduct(data.items)]
      const isWhole = wanted.size === there.size && [...wanted].every(([id, bottles]) => there.get(id) === bottles)
      // It may be what he has corrected since.
      return isWhole || formatExactRupees(data.totalSales)
    },
    around: (sale) => writtenSales(app, { shopId: sale.shopId, day: sale.soldOn, items: linesOf(sale) }),
    send: async (sale, id) => {
      const refusal = await confirmLines(service, sale)
      if (refusal) return refusal
      const answer = await service.createQuickSaleFromOCR(sale.sessionId, id as EntryId)
      const sheet = asText(answer.data?.id)
      if (sheet) await noteBooked(app, id, sheet)
      found(answer.data)
      return answer
    },
    onSaved: () => app.get(SalesTaazgi).raise(),
  }
}

const itemsOf = ({ items }: ReceiptSale) => items.map((item) => keptLine(new JsonFields(item)))

const linesOf = (sale: ReceiptSale) =>
  itemsOf(sale).flatMap((item) => {
    const { matchedProductId: productId, parsedQuantity: quantity = 1, parsedPrice: price = 0 } = item
    return isAccepted(item) && productId ? [{ productId, quantity, totalAmount: quantity * price }] : []
  })

/** Also those that he has taken out since the last try: the server would sell them. */
async function confirmLines(service: OCRService, sale: ReceiptSale): Promise<ApiResponse | undefined> {
  const lines = itemsOf(sale).map((item) => ({
    itemId: item.id,
    isConfirmed: isAccepted(item),
    productId: item.matchedProductId,
    quantity: item.parsedQuantity ?? 1,
  }))
  const confirmed = await service.confirmOCRItems(lines, sale.sessionId)
  if (confirmed.success) return undefined
  const { statusCode = 0 } = confirmed
  // Nothing of the sale itself has left yet. Only a clear no also ends an earlier try.
  return new ApiResponse({ ...confirmed, mayHaveArrived: statusCode >= 400 && statusCode < 500 })
}

/**
 * Among the newest sheets, whatever day they are dated, and among all since then: behind those that colleagues have sent
 * meanwhile, or under the receipt's own day, it would be sold again. undefined: nobody can say.
 */
async function sheetOf(app: App, { shopId, sessionId, soldOn }: ReceiptSale) {
  const server = app.get(ApiClient)
  const ofReceipt = (sales: readonly DailySalesRecord[] = []) =>
    sales.find(({ ocrSessionId }) => ocrSessionId === sessionId)
  const { data: newest } = await salesPage(server, shopId, { size: NEWEST })
  if (!newest?.records) return undefined
  const found = ofReceipt(newest.records)
  if (found) return found
  // The server's days begin elsewhere.
  const window = { start_date: addDays(soldOn, -1), end_date: app.get(ServerClock).today }
  const all = await fetchAllDailySalesPages(server, shopId, window)
  return ofReceipt(all?.records) ?? (all?.isWhole ? false : undefined)
}
