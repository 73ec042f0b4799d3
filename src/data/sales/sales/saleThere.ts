import type { App } from '#core/App.ts'
import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import type { EqualEntry, IsAnother } from '#core/pending/EqualEntry.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { isSaleClosed } from '#data/desk/day-close/CloseProgress.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, salesOfDay, salesPage } from '#data/sales/sales/dailySalesCalls.ts'
import { creatorOf, hasAllItems } from '#data/sales/sales/sheetRules.ts'

type Sheets = readonly DailySalesRecord[]

const GIVEN_UP = ['rejected', 'draft', 'returned', 'reverted', 'cancelled']

/** Wider than what sums hold: a sale in a state that this app doesn't know must not be entered a second time. */
export const mayStand = ({ status }: DailySalesRecord): boolean => !GIVEN_UP.includes(status)

/** undefined: nobody can tell now. Told as saved, a sale that was sent back would be in no book. */
export async function standsNow(app: App, sheetId: string): Promise<boolean | undefined> {
  const { data, statusCode } = await dailySale(app.get(ApiClient), sheetId)
  if (data) return mayStand(data)
  return statusCode === 404 ? false : undefined
}

interface SoldGoods {
  /** By product id. */
  readonly sold: ReadonlySet<string>
  /** When the sheet was sent back in whose place this sale comes. */
  readonly rejectedAt?: Date | undefined
}

/**
 * What that day has of these goods already, whoever has entered it: two people may type one sale, or photograph one page.
 * undefined: nothing that could be the same sale.
 */
export async function saleThere(server: ApiClient, sheets: Sheets, goods: SoldGoods): Promise<EqualEntry | undefined> {
  const whole = await mapConcurrent(sheets.filter(mayStand), async (sheet) =>
    // Lists cut long sheets, and name most of their goods all the same.
    hasAllItems(sheet) ? sheet : ((await dailySale(server, sheet.id)).data ?? sheet),
  )
  const found = whole.filter((sheet) => mayBeSame(sheet, goods))
  const [first, ...others] = found.map((sheet) => {
    return { amount: sheet.totalSales, details: [creatorOf(sheet)], at: sheet.createdAt }
  })
  return first && { kind: 'sale', id: found.map(({ id }) => id).join(' '), ...first, others }
}

/** Most goods of one of both: a page may be a part of what somebody has typed of the whole day. */
function mayBeSame({ items, createdAt }: DailySalesRecord, { sold, rejectedAt }: SoldGoods): boolean {
  const there = new Set(items.flatMap(({ productId, quantity }) => (productId && quantity > 0 ? productId : [])))
  const shared = [...there].filter((id) => sold.has(id)).length
  // What has come in its place since may have been corrected to other goods.
  if (rejectedAt && createdAt && createdAt > rejectedAt) return shared > 0
  return shared > Math.min(there.size, sold.size) / 2
}

/** A day whose sale is closed takes one more only from whoever means that day. */
export const closedDay = async (app: App, shopId: string, day: IsoDay): Promise<EqualEntry | undefined> =>
  (await isSaleClosed(app, shopId, day)) ? { kind: 'closedDay', id: `${shopId} ${day}`, amount: 0 } : undefined

interface ReadSale extends SoldGoods {
  readonly shopId: string
  readonly day: IsoDay
}

/**
 * Right before a read sale leaves. Answers the sheets that its day has, or why they can't be had. undefined when the user
 * doesn't say that his sale is another one.
 */
export async function sheetsUnlessThere(
  app: App,
  sale: ReadSale,
  isAnother: IsAnother,
): Promise<Sheets | ApiResponse<never> | undefined> {
  const server = app.get(ApiClient)
  const before = await salesOfDay(server, sale.shopId, sale.day)
  if (!before) {
    // It needn't be the network: to somebody who may no longer see this shop the server says so.
    const { success, statusCode, said, reason } = await salesPage(server, sale.shopId, { size: 1 })
    const why = success || !statusCode ? ({ reason: 'notSent' } as const) : { statusCode, said, reason }
    return new ApiResponse<never>({ success: false, mayHaveArrived: false, ...why })
  }
  const equal = await saleThere(server, before.records, sale)
  if (equal && !(await isAnother(equal))) return undefined
  const closed = await closedDay(app, sale.shopId, sale.day)
  return closed && !(await isAnother(closed)) ? undefined : before.records
}
