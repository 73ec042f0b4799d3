import type { App } from '#core/App.ts'
import type { WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { type SaleMarks, writtenSales } from '#data/sales/sales/writtenSales.ts'
import { isDayInDoubt, noteBooked, noteDayInDoubt, sheetsOfOthers } from './bookedSheets.ts'

interface SheetRules<E> {
  readonly marksOf: (request: E) => SaleMarks
  /** Whether that sheet holds all that its user has read: a correction must be told from the first try. */
  readonly isSheetOf: (sheet: DailySalesRecord, request: E) => boolean
  /** Under which its sheet is noted; its entry's id unless given. */
  readonly nameOf?: (() => string) | undefined
  /** Gets the new sheet, as soon as it is known which one it is. */
  readonly found?: ((sheet: DailySalesRecord) => void) | undefined
}

/**
 * All of a new sale's booking but how it is sent: it is known as a sheet of its day that wasn't there before, and the books
 * may have it already by another door.
 */
export function knownBySheet<E>(app: App, { marksOf, isSheetOf, nameOf, found }: SheetRules<E>) {
  const server = app.get(ApiClient)
  const sheetsOf = async (request: E) => {
    const { shopId, day } = marksOf(request)
    return (await salesOfDay(server, shopId, day))?.records
  }
  return {
    before: async (request) => (await sheetsOf(request))?.map(({ id }) => id),
    look: async (request, { before = [], id, me }) => {
      const sheets = await sheetsOf(request)
      const name = nameOf?.() ?? id
      const others = await sheetsOfOthers(app, name)
      for (const sheet of sheets ?? []) {
        const isAnother = sheet.enteredById !== undefined && sheet.enteredById !== me
        if (isAnother || before.includes(sheet.id) || others.includes(sheet.id)) continue
        // Lists cut long sheets.
        const { data } = await dailySale(server, sheet.id)
        if (!data) return undefined
        if (!isSheetOf(data, request)) continue
        await noteBooked(app, name, data.id)
        found?.(data)
        return true
      }
      await noteDayInDoubt(app, marksOf(request).day)
      return sheets && false
    },
    around: async (request) => {
      const marks = marksOf(request)
      const around = await writtenSales(app, marks)
      if (around instanceof ApiResponse || !(await isDayInDoubt(app, marks.day))) return around
      // Given up while it was on its way it may have come all the same, and be entered anew with other numbers.
      const known = await sheetsOfOthers(app, undefined)
      const sold = marks.items.map(({ productId }) => productId)
      const isLost = ({ id, isOwn, day, goods }: WrittenEntry) =>
        isOwn && day === marks.day && !known.includes(id) && sold.some((product) => goods?.has(product))
      return { ...around, there: around.there.map((one) => (isLost(one) ? { ...one, isLikely: true } : one)) }
    },
    onSaved: () => app.get(SalesTaazgi).raise(),
  } satisfies Omit<Booking<E>, 'send'>
}
