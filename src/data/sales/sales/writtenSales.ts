import type { App } from '#core/App.ts'
import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import type { Around, WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { isSaleClosed } from '#data/desk/day-close/CloseProgress.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { dailySale, fetchAllDailySalesPages, salesPage } from './dailySalesCalls.ts'
import { creatorOf, hasAllItems, mayStand } from './sheetRules.ts'
import { salesTexts } from './texts/index.ts'

interface SoldLine {
  readonly productId: string
  readonly quantity: number
  readonly totalAmount: number
}

export interface SaleMarks {
  readonly shopId: string
  readonly day: IsoDay
  readonly items: readonly SoldLine[]
  /** When the sheet was sent back in whose place this sale comes. */
  readonly rejectedAt?: Date | undefined
}

/** Below this share of a sale what seems to be left is mostly one row that was read in two ways. */
const LEAST_REST = 0.1

/**
 * The sheets of that day and of the two beside it, whoever has entered them: two people may type one sale, photograph one
 * page, or take another day for its own. A closed day stands among them: it takes a sale only from whoever means it.
 */
export async function writtenSales(
  app: App,
  { shopId, day, items, rejectedAt }: SaleMarks,
): Promise<Around | ApiResponse> {
  const server = app.get(ApiClient)
  const [all, isClosed] = await Promise.all([
    // The server's days may begin elsewhere.
    fetchAllDailySalesPages(server, shopId, { start_date: addDays(day, -2), end_date: addDays(day, 2) }),
    isSaleClosed(app, shopId, day),
  ])
  if (!all?.isWhole) {
    // It needn't be the network: to somebody who may no longer see this shop the server says so.
    const answer = await salesPage(server, shopId, { size: 1 })
    return answer.success ? ApiResponse.notSent() : notReadFirst(answer)
  }
  const days = [-1, 0, 1].map((days) => addDays(day, days))
  const near = all.records.filter((one) => mayStand(one) && days.includes(one.recordDate))
  // Lists cut long sheets. What isn't named there would seem to be missing.
  const whole = await mapConcurrent(near, async (one) =>
    hasAllItems(one) ? one : ((await dailySale(server, one.id)).data ?? one),
  )
  const [me, goods] = [app.session.getUserId(), bottlesByProduct(items)]
  const sheets = whole.map((sheet): WrittenEntry => {
    const { id, totalSales: amount, recordDate: day, enteredById, createdAt } = sheet
    const there = bottlesByProduct(sheet.items)
    // What has come in its place since may have been corrected to other numbers.
    const isSince = rejectedAt !== undefined && createdAt !== undefined && createdAt > rejectedAt
    return {
      id,
      amount,
      goods: there,
      details: [creatorOf(sheet)],
      day,
      isOwn: enteredById === me,
      isLikely: isSince && [...there.keys()].some((product) => goods.has(product)),
    }
  })
  const closed = (): WrittenEntry => {
    return { id: `closed ${shopId} ${day}`, details: [app.get(Bhasha).of(salesTexts).saleClosed], isLikely: true }
  }
  const amount = sumRupees(items.map(({ totalAmount }) => totalAmount))
  return {
    mine: { amount, goods },
    there: isClosed ? [closed(), ...sheets] : sheets,
    rest: (same) => restOfSale(items, same),
  }
}

/** How many bottles of each product those sheets lack. */
export function goodsLeft(
  items: readonly Omit<SoldLine, 'totalAmount'>[],
  same: readonly WrittenEntry[],
): ReadonlyMap<string, number> {
  const left = new Map(bottlesByProduct(items))
  for (const { goods = new Map<string, number>() } of same) {
    for (const [id, bottles] of goods) if (left.has(id)) left.set(id, Math.max(0, left.get(id)! - bottles))
  }
  return left
}

/** The same row by row: two may be of one product. */
export function bottlesLeft(
  items: readonly Omit<SoldLine, 'totalAmount'>[],
  same: readonly WrittenEntry[],
): readonly number[] {
  const left = new Map(goodsLeft(items, same))
  return items.map(({ productId, quantity }) => {
    const bottles = Math.min(quantity, left.get(productId) ?? quantity)
    left.set(productId, (left.get(productId) ?? bottles) - bottles)
    return bottles
  })
}

/** What they lack, in rupees. */
function restOfSale(items: readonly SoldLine[], same: readonly WrittenEntry[]): number {
  const [all, left] = [bottlesByProduct(items), goodsLeft(items, same)]
  const amounts = items.map(({ productId, totalAmount }) => {
    return totalAmount * ((left.get(productId) ?? 0) / (all.get(productId) ?? 1))
  })
  const [rest, whole] = [sumRupees(amounts), sumRupees(items.map(({ totalAmount }) => totalAmount))]
  // He may call a sheet the same whose rows were all read otherwise, or mean the day that is closed.
  const isPart = toPaise(rest) < toPaise(whole) && rest >= whole * LEAST_REST
  return isPart ? rest : 0
}
