/*
 * Works out what one shop has sold in a window of days, with the days under review beside it.
 * readAajPankti asks for one page first and fetches the rest only if that page has neither totals
 * nor all the records. aajPanktiFromSales makes the row from either answer. Amounts from the
 * review stay in their own field and aren't added to approved or pending.
 */
import { asNumber, asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { sumRupees } from '#core/money/rupees.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import {
  FULL_PAGE,
  fetchAllDailySalesPages,
  holdsAll,
  type SalesPage,
  type SalesWindowQuery,
  salesPage,
} from '#data/sales/sales/dailySalesCalls.ts'
import { sumOfRecords } from '#data/sales/sales/dayTotals.ts'

/** What a shop has sold in some days, in rupees. */
export interface AajKiPankti {
  readonly approved: number
  readonly pending: number
  /** How many sale sheets. */
  readonly count: number
  /** Not every sheet could be read: the figures are none. */
  readonly incomplete: boolean
  readonly review?: AajReview | undefined
}

/** Days whose Day Summary the desk has read and nobody has checked. None of it is entered sale. */
export interface AajReview {
  readonly days: number
  readonly readAmount: number
  readonly daysWithoutAmount: number
  readonly openQueries: number
}

const INCOMPLETE: AajKiPankti = { approved: 0, pending: 0, count: 0, incomplete: true }

/** Nothing came in, and nothing was photographed either. */
export const hasNothing = (row: AajKiPankti): boolean => hasNoSale(row) && !row.review

export const hasNoSale = ({ incomplete, count, approved, pending }: AajKiPankti): boolean =>
  !incomplete && count === 0 && approved === 0 && pending === 0

/** undefined: it can't be had, or nobody waits any more. */
export async function readAajPankti(
  server: ApiClient,
  shopId: string,
  window: SalesWindowQuery,
  isWanted: () => boolean,
): Promise<AajKiPankti | undefined> {
  const { data, success } = await salesPage(server, shopId, { page: 1, size: FULL_PAGE, window })
  if (!success || !data || (!data.totals && !data.records)) return undefined
  // Totals make one page enough even if more records exist, because the amounts are then not
  // summed from the records.
  if (data.totals || holdsAll(data)) return aajPanktiFromSales({ ...data, isWhole: true }, shopId)
  const all = await fetchAllDailySalesPages(server, shopId, window, isWanted)
  return all && aajPanktiFromSales(all, shopId)
}

export function aajPanktiFromSales(sales: SalesPage & { isWhole: boolean }, shopId: string): AajKiPankti {
  const { totals, records = [], totalCount, isWhole, json } = sales
  // A sum of some sheets would pass for the total, so the row has zeros and a flag, which keeps
  // hasNoSale from taking them for a day without sales.
  if (!totals && !isWhole) return INCOMPLETE
  const { approved, pending } = totals ?? sumOfRecords(records)
  const counted = isJsonObject(json.summary) ? asWhole(json.summary.total_records) : undefined
  const count = counted ?? totalCount ?? records.length
  return { approved, pending, count, incomplete: false, review: readReview(json.review_days, shopId) }
}

function readReview(list: unknown, shopId: string): AajReview | undefined {
  const days = (Array.isArray(list) ? list : [])
    .filter(isJsonObject)
    .filter((day: JsonObject) => (asText(day.shop_id) ?? '') === shopId)
  // No day of this shop gives undefined, not a review of zeros: hasNothing asks only whether a
  // review is there.
  return days.length ? sumOfReviews(days.map(readDay)) : undefined
}

function readDay(day: JsonObject): AajReview {
  // A day without an amount adds 0 rupees but is counted: 500 and a missing one give days 2,
  // readAmount 500, daysWithoutAmount 1.
  const amount = asNumber(day.read_amount)
  return {
    days: 1,
    readAmount: amount ?? 0,
    daysWithoutAmount: amount === undefined ? 1 : 0,
    openQueries: day.closed === true ? 0 : (asWhole(day.open) ?? 0),
  }
}

/**
 * Needs at least one review: reduce has no starting value here and throws on an empty list.
 */
export const sumOfReviews = (reviews: readonly AajReview[]): AajReview =>
  reviews.reduce((sum, review) => ({
    days: sum.days + review.days,
    readAmount: sumRupees([sum.readAmount, review.readAmount]),
    daysWithoutAmount: sum.daysWithoutAmount + review.daysWithoutAmount,
    openQueries: sum.openQueries + review.openQueries,
  }))
