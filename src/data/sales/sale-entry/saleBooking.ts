/*
 * Sends a typed sale to the server and recognises it among the sheets that are already there. The
 * looking is left to knownBySheet, which gets two things from here: the marks of a body, and a
 * test whether a sheet is that body's. Both read the request's JSON, not the form, so a sale can
 * be compared from its body alone.
 */
import type { App } from '#core/App.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isPaymentUnsaid } from '#data/sales/sales/paymentOf.ts'
import type { SaleMarks } from '#data/sales/sales/writtenSales.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { noteBooked } from './bookedSheets.ts'
import { knownBySheet } from './knownBySheet.ts'
import { createSale } from './saleEntryCalls.ts'

interface NewSale {
  /** When the sheet was sent back in whose place it comes. */
  readonly rejectedAt?: Date | undefined
  readonly found: (sheet: DailySalesRecord) => void
}

/** How a typed sale gets into the books. Its request is the text of `saleBody`. */
export const saleBooking = (app: App, { rejectedAt, found }: NewSale): Booking<JsonObject> => ({
  ...knownBySheet<JsonObject>(app, {
    marksOf: (body) => ({ ...marksOf(body), rejectedAt }),
    // Payment counts only if the sheet says how it was paid; goods and notes must agree in any
    // case.
    isSheetOf: (sheet, body) =>
      hasGoodsOf(sheet, body) && hasNotesOf(sheet, body) && (isPaymentUnsaid(sheet) || isPaidAs(sheet, body)),
    found,
  }),
  send: async (body, id) => {
    const answer = await createSale(app.get(ApiClient), body, id)
    // Taken, but as what? Only the day's list can tell.
    if (answer.success && !answer.data?.id) return new ApiResponse({ success: false })
    // The sheet's id is noted under the entry's id before `found` hears of the sheet.
    if (answer.data) {
      await noteBooked(app, id, answer.data.id)
      found(answer.data)
    }
    return answer
  },
})

export function marksOf(body: JsonObject): SaleMarks {
  const items = (Array.isArray(body.items) ? body.items : []).filter(isJsonObject).map((item) => ({
    productId: String(item.product_id ?? ''),
    quantity: Number(item.quantity),
    totalAmount: Number(item.total_amount),
  }))
  // The body must carry a record_date that begins with a readable day; what follows the first ten
  // characters is cut off.
  return { shopId: String(body.shop_id), day: readIsoDay(String(body.record_date).slice(0, 10))!, items }
}

export function hasGoodsOf({ items }: Pick<DailySalesRecord, 'items'>, body: JsonObject): boolean {
  const [found, wanted] = [bottlesByProduct(items), bottlesByProduct(marksOf(body).items)]
  // The equal sizes matter: without them a sheet with one more product than the body would pass,
  // as `every` goes through the wanted ones only.
  return wanted.size === found.size && [...wanted].every(([id, bottles]) => found.get(id) === bottles)
}

export function isPaidAs(sheet: DailySalesRecord, body: JsonObject): boolean {
  const { totalSales, totalCash, totalCard, totalUpi, totalCredit } = sheet
  const amounts = { sales: totalSales, cash: totalCash, card: totalCard, upi: totalUpi, credit: totalCredit }
  // Compared in paise, since sums of rupees as floats may differ in their last digits.
  return Object.entries(amounts).every(
    ([of, rupees]) => toPaise(rupees) === toPaise(Number(body[`total_${of}_amount`])),
  )
}

export const hasNotesOf = ({ notes }: DailySalesRecord, body: JsonObject): boolean =>
  notes.trim() === String(body.notes).trim()
