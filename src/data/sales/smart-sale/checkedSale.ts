import type { App } from '#core/App.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AlreadyWritten, type WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { bookedSheetOf } from '#data/sales/sale-entry/bookedSheets.ts'
import {
  hasSaleOrLeakage,
  keptSummaryItem,
  type SalesSummaryItem,
  toApplyMap,
} from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { mayStand } from '#data/sales/sales/sheetRules.ts'
import { applyPayload } from './bookingCalls.ts'
import { settleReading } from './enteredReadings.ts'
import { type ReadSaleRequest, readSaleBooking } from './readSaleBooking.ts'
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

/** The rows of a summary, as somebody has put them right. */
export interface SummaryRows {
  readonly items: readonly SalesSummaryItem[]
  readonly notes: string
  /** The reading that they are from. */
  readonly jobId: string
}

interface CheckedForm {
  readonly read: () => SummaryRows
  readonly bringBack: (rows: SummaryRows) => void
  readonly takeOut: (same: readonly WrittenEntry[]) => void
  /** He has thrown away what was on its way. */
  readonly dropped: (jobId: string) => void
}

/**
 * A summary's sale. It is named after its day, kind and size, not after its reading: what another reading has in doubt comes
 * first, as it may be the same page.
 */
export function checkedSale(app: App, sale: ReadSaleToApply, { read, bringBack, takeOut, dropped }: CheckedForm) {
  const { shopId, day, category, size } = sale
  const { applySmartSale: call } = app.get(SmartSaleService)
  const booking = readSaleBooking(app, { call, nameOf: () => read().jobId })
  const entry: Entry<ReadSaleRequest> = new Entry<ReadSaleRequest>(app, {
    ...booking,
    form: ['checked_sale', shopId, day, category, size ?? ''].join('|'),
    typed: {
      read: () => ({ ...read() }),
      bringBack: (typed, _photos, isInDoubt) => {
        const { jobId } = read()
        bringBack(rowsIn(typed))
        // Only who throws it away gets other rows while it is in doubt. Its reading isn't offered again, either.
        if (isInDoubt || entry.saving.state !== 'unknown') return
        void settleReading(app, jobId)
        dropped(jobId)
      },
    },
    waits: false,
    isOffered: true,
    day: { kept: day },
    request: async () => {
      const { items, notes, jobId } = read()
      // He may have been asked when the reading was opened, and isn't asked again.
      await app.get(AlreadyWritten).rename(jobId, entry.id)
      const rows = items.filter(hasSaleOrLeakage).map(toApplyMap)
      const about = { shopId, date: day, category, size, notes, items: rows, entry: entry.id }
      return { payload: await applyPayload(about), day }
    },
    takeOut,
    older: [olderAttempt(app, sale)],
    onSaved: () => {
      booking.onSaved?.()
      // It may be of another reading than the one on the screen, which would be offered again.
      void settleReading(app, read().jobId)
    },
  })
  return entry
}

const rowsIn = (typed: JsonFields): SummaryRows => ({
  items: typed.list('items', keptSummaryItem),
  notes: typed.text('notes') ?? '',
  jobId: typed.text('jobId') ?? '',
})

/**
 * Its rows are in the books. Once their sheet is sent back, they can come again: told as saved while nobody can tell, they
 * would be in no book.
 */
export async function isReadingBooked(app: App, jobId: string): Promise<boolean> {
  const id = await bookedSheetOf(app, jobId)
  const { data } = id === undefined ? {} : await dailySale(app.get(ApiClient), id)
  return data !== undefined && mayStand(data)
}

/** Whether the sale of that reading is booked, or may be. */
export async function isReadingSent(app: App, sale: ReadSaleToApply): Promise<boolean> {
  if (await isReadingBooked(app, sale.jobId)) return true
  const rows = { items: [], notes: '', jobId: sale.jobId }
  const entry = checkedSale(app, sale, { read: () => rows, bringBack: () => {}, takeOut: () => {}, dropped: () => {} })
  await entry.ready
  entry.close()
  return entry.lyingSince !== undefined
}

/** Where versions before have kept it. Can be deleted in 2028. */
function olderAttempt(app: App, { shopId, day, category, size = '' }: ReadSaleToApply): OlderEntry<ReadSaleRequest> {
  const box = app.platform.boxes.open(PENDING_WRITES_BOX)
  const key = ['sale_apply', app.session.owner, shopId, day, category, size].join('|')
  return {
    sent: async () => {
      const text = await box.get(key)
      if (typeof text !== 'string') return undefined
      const forget = () => box.delete(key)
      const { id, known, isBooked, ...entry } = JSON.parse(text) as JsonObject
      if (isBooked) return forget().then(() => undefined)
      return { json: { id, known, entry: { ...entry, day }, since: app.platform.clock.now().toISOString() }, forget }
    },
    typed: (request: ReadSaleRequest) => {
      const { items, notes, jobId } = new JsonFields(request).json
      return { items, notes, jobId }
    },
  }
}
