import type { App } from '#core/App.ts'
import { asText } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { toPaise } from '#core/money/rupees.ts'
import { type EntryId, keptEntryId } from '#core/pending/EntryId.ts'
import { type Look, SENT_ELSEWHERE, type SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, refusalIfChanged, salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { closedDay, mayStand, saleThere } from '#data/sales/sales/saleThere.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { noteBooked, sheetsOfOthers } from './bookedSheets.ts'
import { bottlesById } from './enteredItems.ts'
import { type DailySalesRecordRequest, type SentSale, saleBody } from './SaleRequest.ts'
import { createSale, updateSale } from './saleEntryCalls.ts'
import { salesOnTheirWay } from './salesOnTheirWay.ts'

interface SaleToWrite {
  readonly sale: DailySalesRecordRequest
  /** The sheet that it corrects, as it was before; a new one unless given. */
  readonly edited?: DailySalesRecord | undefined
  /** Keeps a new sale on the disk before it leaves, and forgets it when the server has refused it. */
  readonly note?: ((sent: SentSale | undefined) => Promise<void>) | undefined
  readonly found?: Found | undefined
  /** When its entry was opened, by the server's clock. */
  readonly openedAt: Date
  /** When the sheet was sent back that it replaces. That one stays in the list, and may have been replaced already. */
  readonly rejectedAt?: Date | undefined
}

/** Gets the new sheet, as soon as it is known which one it is. */
type Found = (sheet: DailySalesRecord) => void

/**
 * Writes one sale, once, whatever becomes of the answer. A new one is known as a sheet that wasn't there before, with
 * the same products and bottles; a correction by what its sheet holds.
 */
export async function writeDailySale(app: App, saving: SureSave, { sale, edited, note, ...given }: SaleToWrite) {
  const { found, ...times } = { ...given, found: noting(app, saving.id, given.found) }
  const server = app.get(ApiClient)
  const body = saleBody(sale)
  const keep = (sent: SentSale | undefined) =>
    note?.(sent).catch((error) => AppLogger.error('A sale is sent that the phone can’t keep', error))
  let sent: SentSale | undefined
  const sold = new Set(bottlesSent(body).keys())
  const refusalIfThere = async (records: readonly DailySalesRecord[], rejectedAt: Date | undefined) =>
    (await saving.unlessAnother(() => saleThere(server, records, { sold, rejectedAt }))) ??
    saving.unlessAnother(() => closedDay(app, sale.shopId, sale.day))

  const create = async (id: EntryId) => {
    if (!sent) {
      const before = await salesOfDay(server, sale.shopId, sale.day)
      // Without them nobody could tell later whether it has arrived.
      const twin = before && (await sentElsewhere(app, body, before.records, times))
      if (!before || twin === undefined) return ApiResponse.notSent()
      if (twin) {
        if (!hasSameGoods(twin, body)) return ApiResponse.notSent(SENT_ELSEWHERE)
        found?.(twin)
        return ApiResponse.done(twin)
      }
      const refusal = await refusalIfThere(before.records, times.rejectedAt)
      if (refusal) return refusal
      sent = { body: withRequestId(body, id), known: before.records.map(({ id }) => id) }
      await keep(sent)
    }
    return sendNew(server, sent, id, found)
  }
  const change = async (before: DailySalesRecord, id: EntryId) => {
    // Nobody could tell whether it has arrived, and coming late it would undo what somebody else has corrected since.
    if (before.status !== 'draft' && isUntouched(before, body)) return ApiResponse.done()
    if (before.status !== 'draft') return correct(server, before, body, id)
    // A rejected sheet can be copied again after its first copy went out: its day would be sold twice.
    const day = await salesOfDay(server, sale.shopId, sale.day)
    const others = day?.records.filter(({ id }) => id !== before.id)
    const twin = others && (await sentElsewhere(app, body, others, { ...times, rejectedAt: new Date(0) }))
    if (twin === undefined) return ApiResponse.notSent()
    if (twin) return ApiResponse.notSent(SENT_ELSEWHERE)
    return (await refusalIfThere(others!, rejectionOf(before, others!))) ?? correct(server, before, body, id)
  }
  const end = edited
    ? await saving.save((id) => change(edited, id), lookAtSheet(server, edited, body))
    : await saving.save(create, async () =>
        sent ? findNewSale(app, { ...sent, entry: saving.id }, found) : { isDone: false },
      )
  if (end === 'refused') await keep(undefined)
  if (end === 'saved') {
    app.get(SalesTaazgi).raise()
    // What it has sold before is off the shelf already.
    if (edited?.status === 'approved') app.get(StockTaazgi).raise()
  }
  return end
}

/** After the app has died with a new sale on its way: it stays locked, and the next `writeDailySale` looks first. */
export function resumeDailySale(app: App, saving: SureSave, sent: SentSale, tell?: Found): void {
  // Versions before kept the id only there, and some none.
  const entry = keptEntryId(asText(sent.body.client_request_id) ?? saving.id)
  const found = noting(app, entry, tell)
  saving.resume(
    entry,
    (id) => sendNew(app.get(ApiClient), sent, id, found),
    () => findNewSale(app, { ...sent, entry }, found),
  )
}

const noting =
  (app: App, entry: EntryId, found?: Found): Found =>
  (sheet) => {
    void noteBooked(app, entry, sheet.id)
    found?.(sheet)
  }

async function sendNew(server: ApiClient, { body }: SentSale, id: EntryId, found?: Found): Promise<ApiResponse> {
  const answer = await createSale(server, body, id)
  if (answer.success && answer.data?.id) found?.(answer.data)
  // Taken, but as what? Only the day's list can tell.
  return answer.success && !answer.data?.id ? new ApiResponse({ success: false }) : answer
}

/** Whether it has arrived; undefined when that can't be said now. `entry`: under which its sheet is noted. */
export async function findNewSale(app: App, sent: SentSale & { entry: string | undefined }, found?: Found) {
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
    if (!hasSameGoods(data, body)) {
      if (!isChangedSince(data, body, app.session.getUserId())) continue
      // The app may have died before it heard which sheet that one has become. Taken for it, this sale would be nowhere.
      if ((await salesOnTheirWay(app, String(shopId), day)).some((other) => hasSameGoods(data, other))) continue
    }
    found?.(data)
    return { isDone: true }
  }
  return { isDone: false }
}

/**
 * The same entry may stand open in another window, or on this person's other phone, and have gone out from there, before
 * it was changed here or after. false: it hasn't; undefined: that can't be said now.
 */
async function sentElsewhere(
  app: App,
  body: JsonObject,
  records: readonly DailySalesRecord[],
  { openedAt, rejectedAt = openedAt }: Pick<SaleToWrite, 'openedAt' | 'rejectedAt'>,
) {
  // A sheet that was sent back isn't this sale: it has to come again.
  for (const { id, createdAt } of records.filter(mayStand)) {
    if (!createdAt || (createdAt <= openedAt && createdAt <= rejectedAt)) continue
    const { data } = await dailySale(app.get(ApiClient), id)
    if (!data) return undefined
    const me = app.session.getUserId()
    const isSame = hasSameGoods(data, body)
    // What was there when the entry was opened is another correction, or another shift, unless all of it is the same.
    const isIt = createdAt > openedAt ? isSame || isChangedSince(data, body, me) : isSame && isPaidAlike(data, body)
    if (data.enteredById === me && isIt) return data
  }
  return false
}

/** When the sheet was sent back whose copy this is: only its total tells which one that was. */
function rejectionOf({ totalSales }: DailySalesRecord, records: readonly DailySalesRecord[]): Date | undefined {
  const isIt = (one: DailySalesRecord) => one.status === 'rejected' && toPaise(one.totalSales) === toPaise(totalSales)
  return records.find(isIt)?.rejectedAt
}

/** Its form may have stood open for long: it would take away what somebody else has corrected since. */
async function correct(server: ApiClient, before: DailySalesRecord, body: JsonObject, id: EntryId) {
  const isAsSeen = (now: DailySalesRecord) => sameJson(contentOf(now), contentOf(before))
  return (await refusalIfChanged(server, before.id, isAsSeen)) ?? updateSale(server, before.id, body, id)
}

const lookAtSheet =
  (server: ApiClient, before: DailySalesRecord, body: JsonObject): Look =>
  async () => {
    const { data } = await dailySale(server, before.id)
    if (!data) return undefined
    const isAsBefore = sameJson(contentOf(data), contentOf(before))
    // Of the copy of a rejected sheet that goes out uncorrected, only its status tells whether it has arrived.
    const isUnsent = isAsBefore && before.status === 'draft' && data.status === 'draft'
    if (!isUnsent && isAsSent(data, body)) return { isDone: true }
    // Else somebody has corrected it since: sent again, this would take his correction away.
    return isAsBefore ? { isDone: false } : undefined
  }

const contentOf = (sheet: DailySalesRecord) => {
  const { recordDate, totalSales, totalCash, totalCard, totalUpi, totalCredit, notes, imageUrls, items } = sheet
  const lines = items.map(({ productId, quantity, totalAmount }) => [productId, quantity, totalAmount])
  return [recordDate, totalSales, totalCash, totalCard, totalUpi, totalCredit, notes, imageUrls, lines]
}

const isAsSent = (sheet: DailySalesRecord, body: JsonObject): boolean =>
  isPaidAlike(sheet, body) &&
  String(body.record_date).startsWith(sheet.recordDate) &&
  sameJson(sheet.imageUrls, body.image_urls ?? []) &&
  sheet.notes === String(body.notes).trim() &&
  hasSameGoods(sheet, body)

/** A row that was counted down to nothing stays on its sheet, and in no form. */
const isUntouched = (sheet: DailySalesRecord, body: JsonObject): boolean =>
  isAsSent(sheet, body) &&
  sameJson(
    sheet.items.flatMap(({ productId, quantity, totalAmount }) =>
      quantity ? [[productId, quantity, totalAmount]] : [],
    ),
    itemsIn(body).flatMap(({ product_id, quantity, total_amount }) =>
      quantity ? [[product_id, quantity, total_amount]] : [],
    ),
  )

function isPaidAlike({ totalSales, totalCash, totalCard, totalUpi, totalCredit }: DailySalesRecord, body: JsonObject) {
  const amounts = { sales: totalSales, cash: totalCash, card: totalCard, upi: totalUpi, credit: totalCredit }
  return Object.entries(amounts).every(
    ([of, rupees]) => toPaise(rupees) === toPaise(Number(body[`total_${of}_amount`])),
  )
}

function hasSameGoods({ items }: DailySalesRecord, body: JsonObject): boolean {
  const [wanted, found] = [bottlesSent(body), soldOf(items)]
  return wanted.size === found.size && [...wanted].every(([id, bottles]) => found.get(id) === bottles)
}

/** A manager may have corrected it before anybody looks: it is still this person's sheet of mostly these goods. */
function isChangedSince({ items, enteredById }: DailySalesRecord, body: JsonObject, me: string | undefined): boolean {
  const [wanted, found] = [bottlesSent(body), soldOf(items)]
  const isOurs = enteredById === undefined || enteredById === me
  return isOurs && [...wanted.keys()].filter((id) => found.has(id)).length > wanted.size / 2
}

const soldOf = (lines: Parameters<typeof bottlesById>[0]) => bottlesById(lines.filter(({ quantity }) => quantity > 0))

const itemsIn = ({ items }: JsonObject) => (Array.isArray(items) ? items : []).filter(isJsonObject)

const bottlesSent = (body: JsonObject) =>
  soldOf(itemsIn(body).map((item) => ({ productId: String(item.product_id), quantity: Number(item.quantity) })))
