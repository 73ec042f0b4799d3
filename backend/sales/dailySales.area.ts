/*
 * Tells the daily sales that a person may see, as a filtered and paged list with totals or one by
 * one, and makes new sheets on request. Reading starts from `mine`, which leaves only sheets of
 * the person's shops. The list adds up its summary over everything found, not just the page shown,
 * and puts beside it the Day Summaries with their open questions. Making a sheet goes from an
 * amount to lines, then to doubts on them, then into the books and, for a single sheet, to the
 * sales group.
 */
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { done, fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { type DailySale, DailySales, productOf } from './DailySales.ts'
import { DayQueries } from './DayQueries.ts'
import { daysOfFilter } from './daysOfFilter.ts'
import { tellOfSheet } from './newSheet.ts'
import { itemsOf, saleJson, wholeSaleJson } from './saleJson.ts'
import { doubted, inRows, linesFor, totalsOf } from './sheetLines.ts'

const USUAL_PAGE = 20
/** A list names no more of a sheet's goods. */
const MOST_LISTED = 20

/**
 * The empty category matches as well, so lines without one keep an empty label instead of counting
 * as IMFL.
 */
const NOT_IMFL = /beer|wine|country|rtd|^$/i
/** Whisky, rum, vodka, gin and brandy are told together, and lager with other beer. */
const groupOf = (category: string) => {
  // Comes first, as a category that names only lager doesn't match the pattern below and would
  // land in IMFL.
  if (/lager/i.test(category)) return 'Beer'
  return NOT_IMFL.test(category) ? category : 'IMFL'
}

export default area((api, world) => {
  const sales = world.get(DailySales)
  const mine = (c: Parameters<World['who']>[0]) => {
    const { shopIds } = world.who(c)
    return sales.all.filter(({ shopId }) => shopIds.includes(shopId))
  }

  /** Day Summaries that wait to be checked, with the desk's questions about them. */
  const reviewDays = (shopIds: readonly string[]) =>
    sales.summaries
      .filter(({ shopId }) => shopIds.includes(shopId))
      .map(({ shopId, day, amount }) => {
        // `about` doesn't check the person, but the shops were filtered just before.
        const asked = world.get(DayQueries).about(shopId, day)
        // A day nobody asked about has 0 open questions and isn't closed.
        const open = asked?.questions.filter(({ answer }) => !answer).length ?? 0
        return { shop_id: shopId, date: day, read_amount: amount ?? null, open, closed: asked?.close !== undefined }
      })

  api.get('/api/sales/daily-sales', (c) => {
    const { status, shop_id: shopId, date_filter, page = '1', page_size } = c.req.query()
    const days = date_filter ? daysOfFilter(date_filter, businessToday(world.clock.now())) : undefined
    // Days are compared as text, so the empty string lies before every date and `9` after those of
    // our time: without a filter nothing is cut off. A start or end given in the query wins over
    // that side of `date_filter`.
    const { start_date = days?.from ?? '', end_date = days?.to ?? '9' } = c.req.query()
    // Asking for another's shop is refused openly; without a shop the list is just narrowed to
    // one's own.
    if (shopId && !world.who(c).shopIds.includes(shopId)) refuse(403, 'Not a shop of yours')
    const found = mine(c)
      .filter((sale) => (!status || sale.status === status) && (!shopId || sale.shopId === shopId))
      .filter(({ day }) => day >= start_date && day <= end_date)
      .sort((a, b) => b.createdAt.localeCompare(a.createdAt))
    // A size that is missing, 0 or not a number becomes the usual 20.
    const size = Number(page_size) || USUAL_PAGE
    // Pages count from 1: page 3 of 20 starts at index 40.
    const from = (Number(page) - 1) * size
    return done({
      records: found.slice(from, from + size).map((sale) => ({
        ...saleJson(world, sale),
        items: sale.isCounted ? itemsOf(sale).slice(0, MOST_LISTED) : [],
      })),
      total_count: found.length,
      count: found.length,
      total_pages: Math.ceil(found.length / size),
      summary: summaryOf(found),
      review_days: reviewDays(world.who(c).shopIds.filter((id) => !shopId || id === shopId)).filter(
        ({ date }) => date >= start_date && date <= end_date,
      ),
    })
  })

  api.get('/api/sales/daily-sales/:id', async (c, next) => {
    // This word is no id; the request goes on to the handler registered for it.
    if (c.req.param('id') === 'draft') return next()
    const sale = mine(c).find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'No such sale')
    return done(wholeSaleJson(world, sale))
  })

  /**
   * `{ shop_id, date?, status?, amount?, credit?, split?, rows?, yellow?, over?, days? }`: a new sheet, of which the desk
   * tells in the shop's sales group. `over`: its last row has so many bottles more than the shelf. With `days` one for each
   * of so many days back, of which nobody hears.
   */
  api.post('/standin/sheet', async (c) => {
    const {
      shop_id,
      date,
      status = 'pending',
      amount = 12_500,
      credit = 0,
      split = true,
      rows = 0,
      yellow = 0,
      over = 0,
      days = 0,
    } = await fieldsOf(c)
    const now = world.clock.now()
    const lines = inRows(linesFor(Number(amount)), Number(rows))
    const last = lines.at(-1)
    // Only the last line is changed. With 12 bottles on the shelf and `over` 3 it gets 15; a
    // product that isn't on the shelf counts as 0 bottles, which gives 3.
    if (last && Number(over)) {
      const shelf = world.get(Shelves).of(String(shop_id))
      last.qty = (shelf.find(({ product }) => product.id === productOf(last))?.bottles ?? 0) + Number(over)
    }
    // One doubt for each of the first lines, and no more than there are lines.
    const doubts = lines.slice(0, Number(yellow)).map(() => ({ code: 'low_confidence' }))
    const form = {
      shopId: String(shop_id),
      status: status as DailySale['status'],
      amount: Number(amount),
      credit: Number(credit),
      isSplit: split === true,
      lines: doubted(lines, doubts),
    }
    const today = businessToday(now)
    // Several sheets are made without telling the group. With `days` 3 they lie 1, 2 and 3 days
    // back; today gets none.
    if (Number(days) > 0) {
      const added = Array.from({ length: Number(days) }, (_, at) =>
        sales.add({ ...form, day: addDays(today, -at - 1) }),
      )
      return Response.json({ count: added.length })
    }
    const sale = sales.add({ ...form, day: (date ?? today) as IsoDay, createdAt: now.toISOString() })
    if (!tellOfSheet(world, sale)) refuse(404, 'This shop has no sales group')
    return Response.json(saleJson(world, sale))
  })
})

function summaryOf(sales: readonly DailySale[]) {
  const amountOf = (wanted: DailySale['status']) =>
    sales.reduce((sum, { status, amount }) => (status === wanted ? sum + amount : sum), 0)
  // Drafts and rejected sheets are left out of the records, bottles and categories. Of 3 approved,
  // 1 pending and 2 rejected sheets `total_records` is 4, while the list's `total_count` is 6.
  const counted = sales.filter(({ status }) => status === 'approved' || status === 'pending')
  const lines = counted.flatMap((sale) => sale.lines)
  // Grouped by the wider label, so whisky and rum add up in one entry. The entries stand in the
  // order in which their labels first turn up.
  const groups = Map.groupBy(lines, ({ category }) => groupOf(category))
  return {
    approved_amount: amountOf('approved'),
    pending_amount: amountOf('pending'),
    total_records: counted.length,
    total_qty: totalsOf(lines).qty,
    by_category: [...groups].map(([label, some]) => ({ label, ...totalsOf(some) })),
  }
}
