import type { App } from '#core/App.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { sheetsOfOthers } from './bookedSheets.ts'
import { hasGoodsOf, marksOf } from './saleBooking.ts'
import { salesOnTheirWay } from './salesOnTheirWay.ts'

interface ReadSale {
  readonly body: JsonObject
  /** The sheets that its shop and day had before. */
  readonly known: readonly string[]
  readonly entry: string | undefined
}

/** Whether it has arrived; undefined when that can't be said now. `entry`: under which its sheet is noted. */
export async function findNewSale(app: App, sent: ReadSale, found?: (sheet: DailySalesRecord) => void) {
  const { body, entry } = sent
  const known = [...sent.known, ...(await sheetsOfOthers(app, entry))]
  const server = app.get(ApiClient)
  const { shop_id: shopId, record_date: midnight } = body
  const day = String(midnight).slice(0, 10) as DailySalesRecord['recordDate']
  const now = await salesOfDay(server, String(shopId), day)
  if (!now) return undefined
  for (const { id } of now.records) {
    if (known.includes(id)) continue
    // Lists cut long sheets.
    const { data } = await dailySale(server, id)
    if (!data) return undefined
    if (!hasGoodsOf(data, body)) {
      if (!isChangedSince(data, body, app.session.getUserId())) continue
      // The app may have died before it heard which sheet that one has become. Taken for it, this sale would be nowhere.
      if ((await salesOnTheirWay(app, String(shopId), day)).some((other) => hasGoodsOf(data, other))) continue
    }
    found?.(data)
    return { isDone: true }
  }
  return { isDone: false }
}

/** A manager may have corrected it before anybody looks: it is still this person's sheet of mostly these goods. */
function isChangedSince({ items, enteredById }: DailySalesRecord, body: JsonObject, me: string | undefined): boolean {
  const [wanted, found] = [bottlesByProduct(marksOf(body).items), bottlesByProduct(items)]
  const isOurs = enteredById === undefined || enteredById === me
  return isOurs && [...wanted.keys()].filter((id) => found.has(id)).length > wanted.size / 2
}
