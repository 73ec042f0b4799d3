import type { App } from '#core/App.ts'
import { asText } from '#core/json/convert.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { noteBooked } from '#data/sales/sale-entry/bookedSheets.ts'
import { knownBySheet } from '#data/sales/sale-entry/knownBySheet.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isPaymentUnsaid } from '#data/sales/sales/paymentOf.ts'
import type { SaleMarks } from '#data/sales/sales/writtenSales.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { NOT_SAVED } from './bookingCalls.ts'

/** As it goes out, letter for letter. */
export interface ReadSaleRequest {
  readonly payload: string
  readonly day: IsoDay
}

interface ReadSale {
  /** Brings the payload to the server. */
  readonly call: (payload: string) => Promise<ApiResponse<JsonObject>>
  /** Of the reading: its sheet is noted under it. */
  readonly nameOf: () => string
}

/** How a sale whose rows were read from photos gets into the books. */
export const readSaleBooking = (app: App, { call, nameOf }: ReadSale): Booking<ReadSaleRequest> => ({
  ...knownBySheet<ReadSaleRequest>(app, { marksOf, isSheetOf, nameOf }),
  send: async ({ payload }, _id, { before = [] }) => {
    const answer = await call(payload)
    const sheet = asText(answer.data?.sale_record_id)
    if (answer.success) {
      // It has answered for a sheet of before, and made none of this sale.
      if (sheet && before.includes(sheet)) return new ApiResponse({ success: false, statusCode: 422, code: NOT_SAVED })
      if (sheet) await noteBooked(app, nameOf(), sheet)
      return answer
    }
    // These pages are booked, or still being booked: that is no answer to this try.
    if (answer.statusCode === 409) return new ApiResponse({ success: false })
    // Taken, and no sale is named: a refusal unless there is one all the same.
    return isTaken(answer) ? new ApiResponse({ ...answer, statusCode: 409 }) : answer
  },
})

const isTaken = ({ statusCode = 0 }: ApiResponse) => statusCode >= 200 && statusCode < 300

const saleIn = ({ payload }: ReadSaleRequest) => new JsonFields(JSON.parse(payload))

function marksOf(request: ReadSaleRequest): SaleMarks {
  const sale = saleIn(request)
  const items = sale.list('items', (item) => ({
    productId: item.anyText('product_id') ?? '',
    quantity: item.anyNumber('quantity') ?? 0,
    totalAmount: item.anyNumber('amount') ?? 0,
  }))
  return { shopId: sale.anyText('shop_id') ?? '', day: request.day, items }
}

function isSheetOf(sheet: DailySalesRecord, request: ReadSaleRequest): boolean {
  const [sale, { items }] = [saleIn(request), marksOf(request)]
  const [wanted, found] = [bottlesByProduct(items), bottlesByProduct(sheet.items)]
  const isSame = (rupees: number, other = rupees) => toPaise(rupees) === toPaise(other)
  return (
    wanted.size === found.size &&
    [...wanted].every(([id, bottles]) => found.get(id) === bottles) &&
    isSame(sheet.totalSales, sumRupees(items.map(({ totalAmount }) => totalAmount))) &&
    sheet.notes === (sale.anyText('notes') ?? '').trim() &&
    (sheet.expensesJson === undefined || isSame(sheet.totalExpense, sale.anyNumber('total_expense_amount'))) &&
    // A checked register tells no payment.
    (isPaymentUnsaid(sheet) ||
      (isSame(sheet.totalUpi, sale.anyNumber('upi_amount')) &&
        isSame(sheet.totalCard, sale.anyNumber('card_amount')) &&
        isSame(sheet.totalCredit, sale.anyNumber('credit_amount'))))
  )
}
