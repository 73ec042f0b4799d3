import type { JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { businessToday, type DayRange, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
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

type Bottles = Pick<NewPurchaseLine, 'productId' | 'quantity'>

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

/** From the same supplier, with the same bill number, products and bottles. */
export function isAsRequested(
  purchase: StockPurchase,
  {
    vendorId,
    receiptNumber,
    items,
  }: Pick<CreateStockPurchaseRequest, 'vendorId' | 'receiptNumber'> & {
    readonly items: readonly Bottles[]
  },
) {
  return (
    (purchase.vendorId ?? '') === (vendorId ?? '') &&
    (purchase.receiptNumber ?? '') === (receiptNumber ?? '') &&
    hasSameBottles(purchase, { items })
  )
}

function hasSameBottles(purchase: StockPurchase, { items }: { readonly items: readonly Bottles[] }): boolean {
  const [listed, sent] = [bottlesByProduct(purchase.items), bottlesByProduct(items)]
  return listed.size === sent.size && [...sent].every(([id, bottles]) => listed.get(id) === bottles)
}

/** What tells a supplier's bill, in whichever way somebody enters it. */
export interface SuppliersBill
  extends Pick<CreateStockPurchaseRequest, 'shopId' | 'vendorId' | 'receiptNumber' | 'receiptDate' | 'printedDate'> {
  readonly items: readonly Pick<NewPurchaseLine, 'productId' | 'quantity' | 'totalPrice'>[]
}

/** So long a bill may lie around until it is entered, or entered again. */
export const PAPERS_LIE_DAYS = 30

/**
 * On which days an earlier entry of the bill may stand: from its own on, whichever day is chosen now. A year that was read
 * wrong tells nothing.
 */
export function daysAround({ receiptDate, printedDate }: SuppliersBill, today: IsoDay): DayRange {
  const isNear = (from: IsoDay, to: IsoDay) => from <= to && daysBetween(from, to) <= PAPERS_LIE_DAYS
  const from = printedDate && isNear(printedDate, receiptDate) ? printedDate : receiptDate
  return { from, to: printedDate && isNear(from, today) ? today : receiptDate }
}

/**
 * Not of two suppliers, and the same number. Where one lacks its number, or a part of it ("75327" for "INV/75327"), the
 * same goods; of one supplier also the same sum. Within `days`, see `daysAround`, it may lack some of the goods: a row was
 * left out, or added.
 */
export function isSameBill(purchase: StockPurchase, request: SuppliersBill, { from, to }: DayRange) {
  const { vendorId, receiptNumber, printedDate, items } = request
  const isKnown = Boolean(vendorId && purchase.vendorId)
  if (isKnown && purchase.vendorId !== vendorId) return false
  const [listed, typed] = [purchase.receiptNumber, receiptNumber].map(plainNumber) as [string, string]
  if (listed === typed && typed) return true
  if (!listed.includes(typed) && !typed.includes(listed)) return false
  const { subtotal } = purchaseTotals(items.map(({ totalPrice }) => totalPrice))
  if (isKnown && toPaise(purchase.subtotal) === toPaise(subtotal)) return true
  const day = dayOf((purchase.receiptDate ?? purchase.createdAt).toISOString(), businessToday)
  const isOfItsDays = day !== undefined && ((day >= from && day <= to) || day === printedDate)
  return hasSameBottles(purchase, request) || (isOfItsDays && mayLackRows(purchase.items, items))
}

/** What stands in both came in equal numbers, and is half of the shorter one: each may lack a row of its own. */
function mayLackRows(listed: readonly Bottles[], sent: readonly Bottles[]): boolean {
  // Products that are only made with the purchase have no id yet.
  const [few, many] = [listed, sent]
    .map((lines) => bottlesByProduct(lines.filter(({ productId }) => productId)))
    .toSorted((a, b) => a.size - b.size)
  const shared = [...few!].filter(([id]) => many!.has(id))
  return (
    shared.length > 0 && shared.length >= few!.size / 2 && shared.every(([id, bottles]) => many!.get(id) === bottles)
  )
}

/** As "TP7" for "tp/007": people copy one bill's number in two ways. */
const plainNumber = (number = '') =>
  number
    .replaceAll(/(?<!\d)0+(?=\d)/g, '')
    .replaceAll(/[^\p{L}\p{N}]/gu, '')
    .toUpperCase()

function bottlesByProduct(lines: readonly Bottles[]) {
  const bottles = new Map<string, number>()
  for (const { productId, quantity } of lines) {
    if (quantity > 0) bottles.set(productId, quantity + (bottles.get(productId) ?? 0))
  }
  return bottles
}
