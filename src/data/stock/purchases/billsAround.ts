import type { App } from '#core/App.ts'
import { type Around, isOneNumber } from '#core/pending/AlreadyWritten.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, businessToday, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { type CreateStockPurchaseRequest, PAPERS_LIE_DAYS, purchaseTotals } from './newPurchase.ts'
import { isStanding, type StockPurchase } from './StockPurchase.ts'
import { StockPurchaseProvider } from './StockPurchaseProvider.ts'

/** What tells a supplier's bill, in whichever way somebody enters it. */
export interface BillMarks
  extends Pick<
    CreateStockPurchaseRequest,
    'shopId' | 'vendorId' | 'receiptNumber' | 'receiptDate' | 'printedDate' | 'printedTotal'
  > {
  readonly items: readonly Pick<CreateStockPurchaseRequest['items'][number], 'productId' | 'quantity' | 'totalPrice'>[]
}

/** Who types or counts a delivery takes the day on which it came for that of its paper. The same order comes each week. */
const LORRY_DAYS = 3

/**
 * The purchases that may be the same bill. A number tells it also when somebody enters it again weeks later; goods and
 * sums do only around its own days. undefined: nobody can say now. `isRepeat`: for a bill that no list shows, and that may have
 * arrived. His own one of that number is it, unless this phone has entered that in another way meanwhile.
 */
export async function billsAround(app: App, bill: BillMarks, isRepeat = false): Promise<Around | undefined> {
  const { shopId, vendorId, receiptDate, receiptNumber: number = '', printedTotal } = bill
  const { today } = app.get(ServerClock)
  const { from, to } = daysOf(bill, today)
  const first = number.trim() ? addDays(receiptDate, -PAPERS_LIE_DAYS) : from
  const purchases = app.get(StockPurchaseProvider)
  // One more for the server, whose days may begin elsewhere.
  const within = (from: IsoDay, to: IsoDay) =>
    purchases.allPurchases({ shopId, from: addDays(from, -LORRY_DAYS - 1), to: addDays(to, LORRY_DAYS + 1) })
  const earliest = first < from ? first : from
  const isOlder = bill.printedDate !== undefined && bill.printedDate < earliest
  const [near, older] = await Promise.all([
    within(earliest, number.trim() && today > to ? today : to),
    // A paper that has lain around for longer may have been entered on its own day.
    isOlder ? within(bill.printedDate!, bill.printedDate!) : [],
  ])
  if (!near || !older) return undefined
  const all = [...new Map([...older, ...near].map((one) => [one.id, one])).values()]
  const me = app.session.getUserId()
  const there = all.filter(isStanding).flatMap((one) => {
    const { id, receiptNumber, createdByName, createdById, totalAmount: amount } = one
    const day = dayOfBill(one)
    const isOfItsDays = day >= addDays(from, -LORRY_DAYS) && day <= addDays(to, LORRY_DAYS)
    // Short numbers of two suppliers are soon the same. But a firm may have one supplier twice.
    const isItself = isRepeat && createdById === me && number.trim() && isOneNumber(receiptNumber, number)
    if (isItself && !purchases.isNoted(one)) return []
    if (!isOfItsDays && vendorId && one.vendorId && one.vendorId !== vendorId) return []
    const isOtherPaper = Boolean(number.trim() && receiptNumber?.trim())
    const isNear = (of: IsoDay | undefined) => of !== undefined && Math.abs(daysBetween(of, day)) <= LORRY_DAYS
    const hasGoods = isOtherPaper ? isNear(receiptDate) || isNear(bill.printedDate) : isOfItsDays
    return {
      ...{ id, amount, number: receiptNumber, day, isOwn: !isOfItsDays || createdById === me },
      goods: hasGoods ? bottlesByProduct(one.items) : undefined,
      details: [one.vendorName, receiptNumber, createdByName],
    }
  })
  const lines = bill.items.map(({ totalPrice }) => totalPrice)
  const { total } = purchaseTotals(lines, printedTotal)
  return { mine: { amount: total, number, goods: bottlesByProduct(bill.items) }, there }
}

/** From its own day on, whichever is chosen now. A year that was read wrong tells nothing. */
function daysOf({ receiptDate, printedDate }: BillMarks, today: IsoDay) {
  const isNear = (from: IsoDay, to: IsoDay) => from <= to && daysBetween(from, to) <= PAPERS_LIE_DAYS
  const from = printedDate && isNear(printedDate, receiptDate) ? printedDate : receiptDate
  return { from, to: printedDate && isNear(from, today) ? today : receiptDate }
}

const dayOfBill = ({ receiptDate, createdAt }: StockPurchase): IsoDay => businessToday(receiptDate ?? createdAt)
