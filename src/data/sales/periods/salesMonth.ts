import { addDays, daysBetween, type IsoDay, startOfDay } from '#core/time/businessDay.ts'
import { moveMonth } from '#core/time/months.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import { isBeerInCalendar } from '#data/stock/stock/isBeer.ts'
import { salesTotal } from './saleGroups.ts'

export interface SalesSum {
  readonly records: readonly DailySalesRecord[]
  /** Without what was sent back or taken back. In rupees. */
  readonly total: number
  readonly pending: StatusSum
  readonly approved: StatusSum
  readonly rejected: StatusSum
}

interface StatusSum {
  readonly count: number
  readonly amount: number
}

export interface Bottles {
  readonly beer: number
  readonly spirits: number
}

export function sumSales(records: readonly DailySalesRecord[]): SalesSum {
  const having = (wanted: string): StatusSum => {
    const some = records.filter(({ status }) => status === wanted)
    return { count: some.length, amount: salesTotal(some) }
  }
  const statuses = { pending: having('pending'), approved: having('approved'), rejected: having('rejected') }
  return { records, total: salesTotal(records.filter(isInBooks)), ...statuses }
}

/** `known`: whether a product is beer is asked once, as a month has tens of thousands of rows. */
export function countBeerAndSpirits(records: readonly DailySalesRecord[], known = new Map<string, boolean>()): Bottles {
  let [beer, spirits] = [0, 0]
  for (const { items } of records) {
    for (const item of items) {
      const isBeer = known.get(item.productId) ?? isBeerInCalendar(item)
      if (item.productId) known.set(item.productId, isBeer)
      if (isBeer) beer += item.quantity
      else spirits += item.quantity
    }
  }
  return { beer, spirits }
}

export function sumByDay(records: readonly DailySalesRecord[]): ReadonlyMap<IsoDay, SalesSum & Bottles> {
  const known = new Map<string, boolean>()
  const days = Map.groupBy(records, ({ recordDate }) => recordDate)
  const bottlesOf = (of: readonly DailySalesRecord[]) => countBeerAndSpirits(of.filter(isInBooks), known)
  return new Map([...days].map(([day, of]) => [day, { ...sumSales(of), ...bottlesOf(of) }]))
}

/** Whole weeks, from Sunday on; undefined for what belongs to other months. */
export function monthCells(first: IsoDay): readonly (IsoDay | undefined)[] {
  const before = startOfDay(first).getDay()
  const days = daysBetween(first, moveMonth(first, 1))
  return Array.from({ length: Math.ceil((before + days) / 7) * 7 }, (_, at) =>
    at >= before && at < before + days ? addDays(first, at - before) : undefined,
  )
}

/** How wide beer and spirits stand beside each other: neither vanishes as long as one bottle was sold. */
export function bands({ beer, spirits }: Bottles): readonly [beer: number, spirits: number] {
  const share = (part: number) =>
    part > 0 ? Math.min(100, Math.max(1, Math.round((part / (beer + spirits)) * 100))) : 0
  return [share(beer), share(spirits)]
}
