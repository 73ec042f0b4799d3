import type { App } from '#core/App.ts'
import { asText } from '#core/json/convert.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { IsAnother } from '#core/pending/EqualEntry.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { PendingWrites } from '#core/pending/PendingWrites.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { bookedSheetOf, noteBooked } from '#data/sales/sale-entry/bookedSheets.ts'
import { findNewSale } from '#data/sales/sale-entry/findNewSale.ts'
import {
  hasSaleOrLeakage,
  keptSummaryItem,
  type SalesSummaryItem,
  toApplyMap,
} from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { appliesKey, saleOwner } from '#data/sales/sale-entry/salesOnTheirWay.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { mayStand, sheetsUnlessThere, standsNow } from '#data/sales/sales/saleThere.ts'
import { applyPayload, NOT_SAVED } from './bookingCalls.ts'
import { settleReading } from './enteredReadings.ts'
import { SaleBooking } from './SaleBooking.ts'
import { SmartSaleService } from './SmartSaleService.ts'

/** One reading of a register, and the sale that it is of. */
export interface ReadSaleToApply {
  readonly shopId: string
  readonly day: BookingDay
  readonly category: string
  readonly size: string | undefined
  /** The same whenever this reading is opened. */
  readonly jobId: string
}

interface Attempt {
  readonly id: string
  readonly jobId: string
  /** It stays until another reading begins: an app that dies now would hand the same one over once more. */
  readonly isBooked: boolean
  readonly payload: string
  /** The sheets that the day had before. */
  readonly known: readonly string[]
  /** As the page showed them: the reading alone knows nothing of what was corrected. */
  readonly items: readonly SalesSummaryItem[]
  readonly notes: string
}

interface Scope extends Omit<ReadSaleToApply, 'jobId'> {
  readonly owner: string
}

/**
 * A summary's sale on its way into the books, once. What is sent lies on the phone first, and goes out word for word
 * until the server has taken or refused it: with one row corrected it would be a second sale of the same day.
 */
export class ApplyAttempt {
  readonly booking: SaleBooking
  /** What lies on the phone from an earlier visit. */
  kept: Attempt | undefined
  /** An earlier sale of this day may be booked, and the phone can't read it any more: the user has to look for it. */
  hasLostEarlier = false
  readonly #app: App
  readonly #sale: ReadSaleToApply
  readonly #scope: Scope
  readonly #pending: PendingWrites<Scope, Attempt>
  #isRepeat: boolean

  private constructor(app: App, sale: ReadSaleToApply, pending: PendingWrites<Scope, Attempt>, kept?: Attempt) {
    this.#app = app
    this.#sale = sale
    this.#scope = scopeOf(app, sale)
    this.#pending = pending
    this.kept = kept
    this.#isRepeat = kept !== undefined
    this.booking = new SaleBooking(app, kept?.payload, this.#send)
  }

  /** "booked": the rows of this very reading are in the books. Once their sheet is sent back, they can come again. */
  static async open(app: App, sale: ReadSaleToApply): Promise<ApplyAttempt | 'booked'> {
    const pending = new PendingWrites<Scope, Attempt>(app, { keyOf, read: readAttempt })
    const scope = scopeOf(app, sale)
    const sheetId = await bookedSheetOf(app, sale.jobId)
    if (sheetId && (await standsNow(app, sheetId))) return 'booked'
    const lying = await pending.read(scope)
    if (typeof lying === 'string') {
      const attempt = new ApplyAttempt(app, sale, pending)
      // Left there, it would keep each later sale of this day, kind and size out of the books.
      attempt.hasLostEarlier = lying === 'blocked' && (await pending.dropUnreadable(scope))
      return attempt
    }
    const { found } = lying
    if (!found.isBooked) return new ApplyAttempt(app, sale, pending, found)
    // Versions before have noted no sheet.
    if (found.jobId === sale.jobId && !sheetId) return 'booked'
    await pending.clear(scope, found.id)
    return new ApplyAttempt(app, sale, pending)
  }

  /** What is on its way is of another reading of this day, kind and size. */
  get isOfOtherReading(): boolean {
    return this.kept !== undefined && this.kept.jobId !== this.#sale.jobId
  }

  /** `booking` tells how it has ended. undefined: there is nothing to say. */
  async submit(items: readonly SalesSummaryItem[], notes: string, isAnother: IsAnother) {
    const isCurrent = this.#app.session.sameAsNow()
    const sent = await this.booking.send(
      () => this.#begin(items, notes, isAnother),
      async () => {},
    )
    if (!sent || !isCurrent()) return undefined
    await this.#note(sent.answer)
    return sent
  }

  async #begin(items: readonly SalesSummaryItem[], notes: string, isAnother: IsAnother) {
    const { shopId, day, category, size, jobId } = this.#sale
    const sold = new Set(items.flatMap(({ productId, quantity }) => (quantity > 0 ? productId : [])))
    // Without them nobody could tell later whether it has arrived.
    const before = await sheetsUnlessThere(this.#app, { shopId, day, sold }, isAnother)
    if (!before || before instanceof ApiResponse) return before
    const rows = items.filter(hasSaleOrLeakage).map(toApplyMap)
    const givenUp = before.filter((sheet) => !mayStand(sheet)).map(({ id }) => id)
    const payload = await applyPayload({ shopId, date: day, category, size, notes, items: rows, jobId, givenUp })
    const known = before.map(({ id }) => id)
    const attempt = { id: crypto.randomUUID(), jobId, isBooked: false, payload, known, items, notes }
    const begun = await this.#pending.begin(this.#scope, attempt)
    if (begun !== 'started') return ApiResponse.notSent<never>(begun === 'failed' ? 'noRoom' : begun)
    this.kept = attempt
    return payload
  }

  #send = async (payload: string): Promise<ApiResponse> => {
    const isRepeat = this.#isRepeat
    this.#isRepeat = true
    const before = isRepeat ? await this.#find(payload) : {}
    if (!before) return new ApiResponse({ success: false })
    if (before.sale_record_id) return ApiResponse.done(before)
    const answer = await this.#app.get(SmartSaleService).applySmartSale(payload)
    // The server has answered for a sheet of before, and made none of this sale.
    if (answer.success && this.kept?.known.includes(asText(answer.data?.sale_record_id) ?? ''))
      return new ApiResponse({ success: false, statusCode: 422, code: NOT_SAVED })
    return answer.success || !isTaken(answer) ? answer : this.#lookAfter(answer, payload)
  }

  /** The server has taken the rows and names no sale. Left unknown, they could never be corrected. */
  async #lookAfter(answer: ApiResponse, payload: string): Promise<ApiResponse> {
    const data = await this.#find(payload)
    if (!data) return answer
    return data.sale_record_id
      ? ApiResponse.done(data)
      : new ApiResponse({ ...answer, success: false, statusCode: 422 })
  }

  /** The sheet, as a booking names it: a server that has forgotten the key would book it again. undefined: nobody can tell now. */
  async #find(payload: string): Promise<{ sale_record_id?: string } | undefined> {
    const sale = new JsonFields(JSON.parse(payload))
    const body = { ...sale.json, record_date: this.#sale.day }
    let found = {}
    const { known = [], jobId } = this.kept ?? {}
    const look = await findNewSale(this.#app, { body, known, entry: jobId }, ({ id }) => {
      found = { sale_record_id: id }
    })
    return look && found
  }

  async #note({ data }: ApiResponse): Promise<void> {
    const { booking, kept } = this
    if (!kept || booking.state === 'unknown') return
    if (booking.state === 'booked') {
      await this.#pending.save(this.#scope, { ...kept, isBooked: true, items: [] })
      // It may be of another reading than the one on the screen, which would be offered again.
      await settleReading(this.#app, kept.jobId)
      await noteBooked(this.#app, kept.jobId, asText(new JsonFields(data).value('sale_record_id')) ?? '')
      this.#app.get(SalesTaazgi).raise()
      return
    }
    await this.#pending.clear(this.#scope, kept.id)
    this.kept = undefined
    this.#isRepeat = false
  }
}

/** Whether the sale of that reading is booked, or may be. */
export async function isReadingSent(app: App, sale: ReadSaleToApply): Promise<boolean> {
  const attempt = await ApplyAttempt.open(app, sale)
  return attempt === 'booked' || attempt.kept !== undefined
}

const isTaken = ({ statusCode = 0 }: ApiResponse) => statusCode >= 200 && statusCode < 300

const scopeOf = (app: App, { shopId, day, category, size }: ReadSaleToApply): Scope => ({
  owner: saleOwner(app),
  shopId,
  day,
  category,
  size,
})

const keyOf = ({ category, size = '', ...ofDay }: Scope) => [appliesKey(ofDay), category, size].join('|')

const readAttempt = (json: JsonFields): Attempt => ({
  id: json.required('text', 'id'),
  jobId: json.required('text', 'jobId'),
  isBooked: json.isTrue('isBooked'),
  payload: json.required('text', 'payload'),
  known: json.texts('known'),
  items: json.list('items', keptSummaryItem),
  notes: json.text('notes') ?? '',
})
