/*
 * Takes a day's sale through enrolling, sealing, executing and closing, and then enrols and
 * settles its payment. `DayClose` keeps the order and the revisions; the routes supply the work of
 * a step and the shape of its answer. Executing is the turning point: it approves the waiting
 * sheets and fixes which sheets belong to the day, and the sale's PDF, the payment and the
 * settlement are all worked out from that set.
 */
import { toPaise } from '#core/money/rupees.ts'
import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Pictures } from '../media/Pictures.ts'
import { pdfOfPhotos } from '../media/pdfOf.ts'
import { People } from '../people/People.ts'
import { paidOf } from '../sales/DailySales.ts'
import { approveSheet } from '../sales/decideSheet.ts'
import { settleSheet } from '../sales/settleSheet.ts'
import { type DayClose, DayCloses, pdfAnswer } from './DayCloses.ts'

const DAY = '/api/sales/smart-sale/sale-only-manifests/:group/:day'
const CLOSE = `${DAY}/:manifest`
const OPEN = { module: 'sale_only_v1', finance_status: 'not_closed' }

/** What the closes have brought into the books. */
class ClosedSales {
  readonly all: Readonly<Record<string, unknown>>[] = []
}

/**
 * In the order of the sheets and of the pages within each: sheets of two pages and one page give
 * three addresses. Until the day is booked the list follows the sheets as they come and go.
 */
const pagesOf = (close: DayClose) => close.sheets.flatMap(({ pages }) => pages.map(({ url }) => url))

/** In rupees, as far as the day's sheets tell cash and UPI apart. */
function paidIn({ sheets }: DayClose) {
  // A day without sheets gives 0 for both.
  const paid = sheets.map(paidOf)
  const sum = (kind: 'cash' | 'upi') => paid.reduce((all, one) => all + one[kind], 0)
  return { cash: sum('cash'), upi: sum('upi') }
}

/** The sale of a day is closed by itself; its payment is settled afterwards. */
export default area((api, world) => {
  const closes = world.get(DayCloses)
  const bookings = world.get(ClosedSales).all
  world.shows('closed_sales', () => bookings)

  // Pages and revision are read afresh at each call, because `take` does not hold the revision of
  // this step.
  const snapshot = (close: DayClose) => ({
    ...OPEN,
    group_id: close.groupId,
    shop_id: close.shopId,
    business_day: close.day,
    revision: close.revision('enroll'),
    pages: pagesOf(close).map((url, index) => ({ page: index + 1, url })),
    holds: pagesOf(close).length ? [] : ['no_pages'],
  })

  api.get(DAY, (c) => {
    const close = closes.at(c)
    return Response.json({ data: snapshot(close) }, { headers: close.seen('enroll').headers })
  })

  api.post(`${DAY}/enroll`, async (c) => {
    const close = closes.at(c)
    const { expected_pages } = await fieldsOf(c)
    // This check runs on repeats too, as pages may have been added since. The comparison is
    // strict: a missing count, or the text "3" for three pages, is refused as well.
    close.take(c, 'enroll', () => {
      if (expected_pages !== pagesOf(close).length) refuse(422, 'The day has another number of pages')
    })
    // The caller gets the revision of the next step, the one to seal under. It can be read only
    // now, since `seen` refuses 'seal' until 'enroll' is taken.
    const { revision, headers } = close.seen('seal')
    const data = { ...OPEN, snapshot: snapshot(close), id: close.id, expected_pages, revision }
    return Response.json({ data: { ...data, state: 'sale_enrolled_held' } }, { headers })
  })

  api.post(`${CLOSE}/seal`, (c) => {
    const close = closes.at(c)
    // Nothing is booked yet, but the revision is held from here on. Executing shares it, so it is
    // checked against the one that was sealed.
    const headers = close.take(c, 'seal')
    return Response.json({ data: { ...OPEN, id: close.id, state: 'sale_intake_sealed' } }, { headers })
  })

  api.post(`${CLOSE}/execute`, (c) => {
    const close = closes.at(c)
    const headers = close.take(c, 'execute', () => {
      // Sent back since the pages were locked: closed without it, its sale could never be paid.
      if (close.sheets.length === 0) refuse(422, 'The day has no sheet')
      // Sheets approved earlier belong to the day but are not approved again. With two approved
      // and one pending, three are booked and one is listed under `approved`.
      const waiting = close.sheets.filter(({ status }) => status === 'pending')
      for (const sheet of waiting) approveSheet(world, sheet, world.who(c))
      // From here on `close.sheets` goes by the ids booked now and no longer by status.
      close.book()
      bookings.push({ manifest_id: close.id, approved: waiting.map(({ id }) => id) })
    })
    const data = {
      ...OPEN,
      manifest_id: close.id,
      manifest_revision: close.revision('execute'),
      state: 'sale_committed_payment_unallocated',
      payment_mode: 'payment_unallocated',
    }
    return Response.json({ data }, { headers })
  })

  const reportOf = (close: DayClose) =>
    close.report('sale', () => {
      // The PDF is drawn once for everybody, so the pictures are fetched as the first person found
      // who belongs to the shop, not as the one who asks. There must be such a person. The last
      // part of a page's address is the id of its picture.
      const me = world.get(People).all.find(({ shopIds }) => shopIds.includes(close.shopId))!
      const photos = pagesOf(close).map((url) => world.get(Pictures).seenBy(me, url.split('/').at(-1)!))
      return pdfOfPhotos(photos)
    })
  const closedSale = async (close: DayClose) => ({
    ...OPEN,
    business_day: close.day,
    state: 'sale_closed',
    holds: [],
    revision: close.revision('close'),
    pdf_sha256: (await reportOf(close)).sha256,
  })

  api.get(`${CLOSE}/close-preview`, async (c) => {
    const close = closes.at(c)
    const { revision, headers } = close.seen('close')
    const ready = { ...OPEN, business_day: close.day, state: 'sale_ready', holds: [], revision }
    // Once closed, this gives the same data as the close itself. The PDF is not touched before
    // that, since asking for it would already draw and keep it.
    return Response.json({ data: close.has('close') ? await closedSale(close) : ready }, { headers })
  })

  api.post(`${CLOSE}/close`, async (c) => {
    const close = closes.at(c)
    const headers = close.take(c, 'close')
    return Response.json({ data: await closedSale(close) }, { headers })
  })

  api.get(`${CLOSE}/final.pdf`, async (c) => {
    const close = closes.at(c)
    if (!close.has('close')) refuse(404, 'The sale is not closed')
    return pdfAnswer(await reportOf(close))
  })

  // With 1200 rupees in cash and 300 by UPI the total is 150000 paise, split into 120000 and
  // 30000. A day whose sheets tell neither is refused, so no empty payment can be enrolled.
  const payment = (close: DayClose) => {
    const { cash, upi } = paidIn(close)
    if (cash + upi === 0) refuse(422, 'The sheets don’t tell how the sale was paid')
    return {
      manifest_id: close.id,
      execution_id: close.executionId,
      group_id: close.groupId,
      shop_id: close.shopId,
      business_day: close.day,
      revision: close.revision('enroll_finance'),
      finance_status: 'not_closed',
      holds: [],
      written_bacha_cents: 0,
      sale_closure_id: close.saleClosureId,
      total_cents: toPaise(cash + upi),
      written_nc_cents: toPaise(cash),
      written_upi_cents: toPaise(upi),
    }
  }

  api.get(`${CLOSE}/finance-enrollment`, (c) => {
    const close = closes.at(c)
    const { headers } = close.seen('enroll_finance')
    return Response.json({ data: { ...payment(close), state: 'ready_for_explicit_finance_enrollment' } }, { headers })
  })

  api.post(`${CLOSE}/finance-enrollment`, (c) => {
    const close = closes.at(c)
    // `payment` may refuse, and so it runs before `take` records the step.
    const data = {
      ...payment(close),
      id: close.financeClosureId,
      state: 'finance_sources_enrolled_settlement_pending',
    }
    return Response.json({ data }, { headers: close.take(c, 'enroll_finance') })
  })

  api.post(`${CLOSE}/settle-payment`, (c) => {
    const close = closes.at(c)
    // The sheets are settled the first time only: a repeat skips this work and gets the same
    // answer, so no sheet is paid twice.
    const headers = close.take(c, 'settle', () => {
      // Two may have sold on one day: each has the cash of his own sheet.
      for (const sheet of close.sheets) settleSheet(world, sheet, { type: 'sale_close', id: close.id })
    })
    // Settling shares its revision with the enrolment of the payment, so the one named here is the
    // one that was enrolled.
    const data = {
      manifest_id: close.id,
      execution_id: close.executionId,
      manifest_revision: close.revision('settle'),
      state: 'cash_split_committed_followup_pending',
      closure_status: 'blocked',
    }
    return Response.json({ data }, { headers })
  })
})
