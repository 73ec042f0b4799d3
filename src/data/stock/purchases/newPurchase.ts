import type { JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { shopMidnight } from '#core/time/shopTime.ts'
import type { StockPurchase } from './StockPurchase.ts'

/** Amounts in rupees. */
interface NewPurchaseLine {
  readonly productId: string
  /** In bottles. */
  readonly quantity: number
  readonly unitPrice: number
  readonly totalPrice: number
  /** Of one bottle. */
  readonly dutyFee?: number | undefined
}

/** A delivery as somebody enters it by hand. */
export interface CreateStockPurchaseRequest {
  readonly shopId: string
  /** Without one nobody is owed anything. */
  readonly vendorId?: string | undefined
  readonly items: readonly NewPurchaseLine[]
  readonly notes?: string | undefined
  readonly receiptNumber?: string | undefined
  readonly receiptDate: BookingDay
  /** As its photo shows it. It isn't sent: an equal bill may lie there. */
  readonly printedDate?: IsoDay | undefined
  /** Addresses of pictures. */
  readonly receiptImages?: readonly string[] | undefined
  readonly receiptNotes?: string | undefined
  /** At the foot of the bill. Without one it is what the lines come to with the tax. */
  readonly printedTotal?: number | undefined
}

/**
 * What a delivery costs: with the tax that the supplier collects (2 %), rounded to whole rupees. Where its bill says
 * another total, such as one without the tax, `roundOff` is the whole difference.
 */
export function purchaseTotals(lines: readonly number[], printed?: number) {
  // In paise: as rupees 999 would round off to 0.0199999.
  const subtotal = lines.reduce((sum, line) => sum + toPaise(line), 0)
  const tax = toPaise((subtotal * 2) / 10_000)
  // Of the tax as it is, not of whole paise: 0.4998 is no half rupee.
  const total = printed === undefined ? Math.round((subtotal * 102) / 10_000) * 100 : toPaise(printed)
  return { subtotal: subtotal / 100, tax: tax / 100, roundOff: (total - subtotal - tax) / 100, total: total / 100 }
}

const RUPEE = 100

/**
 * What stands between the lines of a bill and its total. Where they agree within a rupee the bill had no tax: `roundOff`
 * takes it back, and only the rest is one.
 */
export function taxAndRoundOff(bill: Pick<StockPurchase, 'subtotal' | 'taxAmount' | 'roundOff' | 'totalAmount'>) {
  const rest = toPaise(bill.totalAmount) - toPaise(bill.subtotal)
  const hasTax = Math.abs(rest) > RUPEE
  return hasTax ? { tax: bill.taxAmount, roundOff: bill.roundOff } : { tax: undefined, roundOff: rest / 100 }
}

/** As it is sent. */
export function writtenPurchaseRequest(request: CreateStockPurchaseRequest): JsonObject {
  const { receiptImages = [], items, printedTotal } = request
  const { total, roundOff } = purchaseTotals(
    items.map(({ totalPrice }) => totalPrice),
    printedTotal,
  )
  return {
    shop_id: request.shopId,
    vendor_id: request.vendorId ?? null,
    items: items.map(({ productId, quantity, unitPrice, totalPrice, dutyFee = 0 }) => ({
      product_id: productId,
      quantity,
      unit_price: unitPrice,
      // 12 bottles for 1190.35 each make 14284.199999999999, which the books would keep.
      total_price: toPaise(totalPrice) / 100,
      ...(dutyFee > 0 && { duty_fee: dutyFee }),
    })),
    total_amount: total,
    ...(request.notes !== undefined && { notes: request.notes }),
    round_off: roundOff,
    ...(request.receiptNumber !== undefined && { receipt_no: request.receiptNumber }),
    // In UTC that is still the day before, and so the server expects it.
    receipt_date: shopMidnight(request.receiptDate).toISOString(),
    ...(receiptImages.length > 0 && { receipt_images: receiptImages }),
    ...(request.receiptNotes !== undefined && { receipt_notes: request.receiptNotes }),
  }
}

/** So long a bill may lie around until it is entered, or entered again. */
export const PAPERS_LIE_DAYS = 30
