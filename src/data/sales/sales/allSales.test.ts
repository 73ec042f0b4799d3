/*
 * Lists of sales are fed to their readers page by page, mostly by a scripted server, to show when
 * a sum may be trusted. `pagesOf` answers requests in their order, whatever they ask for, so each
 * case has to list its answers in the order in which the reader asks. Two ways of reading are held
 * against each other: `fetchAllDailySalesPages` returns what it got and marks it as not whole,
 * while `readScopedSaleLines` throws at the first disagreement. The last two tests leave the
 * script: one reads the test app's own sales, the other a day's JSON.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { readDinHaal } from '#data/desk/day-close/V2DinHaal.ts'
import { readAajPankti } from '#data/sales/periods/AajKiPankti.ts'
import { khateSalesSummary } from '#data/sales/periods/salesSummary.ts'
import { sizeKey } from '#data/stock/stock/bottleSize.ts'
import { fetchAllDailySalesPages } from './dailySalesCalls.ts'
import { checkedRecord, readScopedSaleLines } from './saleLines.ts'
import { groupLinesBySource } from './saleSources.ts'
import { brandKey } from './V2SaleLine.ts'

type Answer = JsonObject | undefined

/** A server that gives these pages, one after the other; `undefined` is a failure. */
function pagesOf(...pages: Answer[]) {
  // Every request is noted, with its page if it has one, so that a test can also prove what was
  // not asked. A request beyond the last scripted page fails like one that was never sent.
  const asked: string[] = []
  const get = async (path: string, { query = {}, read = (json: unknown) => json }) => {
    asked.push(`${path} ${(query as Record<string, string>).page ?? ''}`.trim())
    const page = pages[asked.length - 1]
    return page ? new ApiResponse({ success: true, statusCode: 200, data: read(page) }) : ApiResponse.notSent()
  }
  return { server: { get } as unknown as ApiClient, asked }
}

/**
 * Cash 4 and UPI 6 make up the total of 10, so sums over many sheets can be foretold from their
 * count. With `total_items` 0 no sheet lacks lines unless a case says so.
 */
const sheet = (id: number | string, more: JsonObject = {}) => ({
  id: `${id}`,
  shop_id: 'a',
  record_date: '2026-01-14T00:00:00Z',
  status: 'approved',
  total_sales_amount: 10,
  total_cash_amount: 4,
  total_upi_amount: 6,
  total_items: 0,
  ...more,
})
/**
 * The ids run on from `from`: `sheets(99, 51)` holds 99 to 149, and so shares one sheet with
 * `sheets(0, 100)`.
 */
const sheets = (from: number, count: number) => Array.from({ length: count }, (_, at) => sheet(from + at))
const item = (more: JsonObject = {}) => ({ product_id: 'p', quantity: 1, unit_price: 5, total_amount: 5, ...more })

// `count` is how many different sheets are left after the ids were compared. With 100 sheets, then
// 99 to 149, that is 150 and whole; with 101 to 149 it is 149 of 150 and not whole. Without any
// count, a page of fewer than 100 ends the list, and a page that brings nothing new stops the loop
// without making it whole.
test.each<[name: string, pages: Answer[], count: number | undefined, isWhole?: boolean, requests?: number]>([
  [
    'three pages',
    [{ records: sheets(0, 100), total_pages: 3 }, { records: sheets(100, 100) }, { records: sheets(200, 40) }],
    240,
    true,
    3,
  ],
  ['a count alone', [{ daily_sales: sheets(0, 100), total_count: '150' }, { data: sheets(100, 50) }], 150, true, 2],
  ['none: a list that is null', [{ records: null, total_count: 0 }], 0, true, 1],
  ['a list that is null beside a count', [{ records: null, total_count: 3 }], 0, false, 1],
  ['neither', [{ records: sheets(0, 100) }, { records: sheets(100, 50) }], 150, true, 2],
  ['neither, and every page the same', [{ records: sheets(0, 100) }, { records: sheets(0, 100) }], 100, false, 2],
  [
    'a sheet entered between two pages',
    [{ records: sheets(0, 100), total_pages: 2, total_count: 150 }, { records: sheets(99, 51) }],
    150,
    true,
    2,
  ],
  [
    'a sheet gone between two pages',
    [{ records: sheets(0, 100), total_pages: 2, total_count: 150 }, { records: sheets(101, 49) }],
    149,
    false,
    2,
  ],
  ['a page that fails', [{ records: sheets(0, 100), total_pages: 2 }, undefined], undefined],
  [
    'more pages than anybody reads',
    Array.from({ length: 50 }, (_, page) => ({ records: sheets(page, 1), total_pages: 50 })),
    20,
    false,
    20,
  ],
])('all sales of a period: %s', async (_name, pages, count, isWhole, requests = 2) => {
  const { server, asked } = pagesOf(...pages)
  const all = await fetchAllDailySalesPages(server, 'a', {})
  expect([all?.records.length, all?.isWhole, asked.length]).toEqual([count, isWhole, requests])
  // The sums follow what was read, even of a part; `adhoora` has to tell that it is one.
  if (all) expect(khateSalesSummary(all)).toMatchObject({ nakad: 4 * count!, upi: 6 * count!, adhoora: !isWhole })
})

test('a shop’s row never shows a part as its sale', async () => {
  const row = (...pages: Answer[]) => readAajPankti(pagesOf(...pages).server, 'a', {}, () => true)
  const summary = { approved_amount: 500, total_records: 7 }
  const read = (read_amount: unknown, more = {}) => ({ shop_id: 'a', read_amount, open: 2, ...more })
  // Two of these belong to shop "a": one with an amount, one whose "?" is none. The other shop's
  // row and the bare text are passed over, and `openQueries` is 2, not the 4 of both rows
  // together.
  const review_days = [read('100.5'), read('?', { closed: true }), read(1, { shop_id: 'b' }), 'odd']
  expect(await row({ summary, total_pages: 9, review_days })).toEqual({
    approved: 500,
    pending: 0,
    count: 7,
    incomplete: false,
    review: { days: 2, readAmount: 100.5, daysWithoutAmount: 1, openQueries: 2 },
  })
  // Without a summary the sheets themselves are added up. The draft is among the 3 but in neither
  // sum.
  expect(
    await row({ records: [sheet(1), sheet(2, { status: 'pending' }), sheet(3, { status: 'draft' })] }),
  ).toMatchObject({ approved: 10, pending: 10, count: 3, review: undefined })
  // `first` is scripted twice because the row asks for a page of its own before all pages are read
  // from the start. 130 sheets of 10 give 1300.
  const first = { records: sheets(0, 100), total_count: 130 }
  expect(await row(first, first, { records: sheets(100, 30) })).toMatchObject({ approved: 1300, count: 130 })
  // A hundred sheets were read here, yet the row says 0 and incomplete instead of 1000. If a page
  // fails, there is no row at all.
  expect(await row(first, first, { records: [] })).toMatchObject({ approved: 0, incomplete: true })
  expect(await row(first, first, undefined)).toBeUndefined()
  expect(await row({ message: 'odd' })).toBeUndefined()
})

// Numbers written as text are refused here, though the list's own `total_count` may be text. 30
// February has the right form but is no day.
test.each([
  [{ total_items: -1 }, 'Incomplete sales record'],
  [{ total_items: '1' }, 'Incomplete sales record'],
  [{ record_date: 'today' }, 'Incomplete sales record'],
  [{ record_date: '2026-02-30T00:00:00Z' }, 'Invalid business date'],
  [{ items: {} }, 'Invalid sales items'],
  [{ items: [item({ unit_price: '12' })] }, 'Incomplete sales item'],
])('a sheet that sums can’t be made of is refused: %j', (fields, fault) => {
  expect(() => checkedRecord(sheet(1, fields))).toThrow(fault)
})

const scope = { start_date: '2026-01-10', end_date: '2026-01-14' }
const full = { records: sheets(0, 100) }
/**
 * Names one item of two, which makes the reader ask for the whole sheet.
 */
const part = sheet(1, { total_items: 2, items: [item()] })

// The first case scripts no page: had the reader asked for one, the fault would be "Sales list
// unavailable". Sheet 99 on two pages is a fault here, whereas `fetchAllDailySalesPages` counts it
// once. The sheets' usual day, 14 January, is the last of the scope and still belongs to it; the
// 15th doesn't.
test.each<[fault: string, pages: Answer[], scope?: Record<string, string>]>([
  ['Invalid sales scope', [], { status: 'pending' }],
  ['Sales list unavailable', [undefined]],
  ['Sales list unavailable', [{ records: 'none' }]],
  [
    'Sales pagination changed',
    [
      { ...full, total_count: 150 },
      { records: sheets(100, 50), total_count: 151 },
    ],
  ],
  ['Sales pagination changed', [{ ...full, total_count: 150 }, { records: sheets(100, 50) }]],
  ['Sales record scope disagrees', [full, { records: sheets(99, 2) }]],
  ['Sales record scope disagrees', [{ records: [sheet(1, { shop_id: 'b' })] }]],
  ['Sales record date disagrees', [{ records: [sheet(1, { record_date: '2026-01-15' })] }]],
  ['Sales detail scope disagrees', [{ records: [part] }, { ...part, id: '2' }]],
  ['Incomplete sales items', [{ records: [part] }, part]],
  ['Sales count disagrees', [{ ...full, total_count: 99 }]],
  [
    'Sales pages ended early',
    [
      { ...full, total_count: 150 },
      { records: [], total_count: 150 },
    ],
  ],
  ['Incomplete sales range', [{ ...full, total_pages: 1, total_count: 150 }]],
])('odd sales fail as a whole: %s', async (fault, pages, asked = scope) => {
  await expect(readScopedSaleLines(() => true, pagesOf(...pages).server, asked, 'a')).rejects.toThrow(fault)
})

test('lines come from what counts, the missing ones from the whole sheet', async () => {
  // Replaces the one line of `part`, whose quantity is 1. Of these two lines without bottles, one
  // has the amount 0 and the other 5; a single one is expected to remain.
  const whole = { ...part, items: [item({ quantity: 0, total_amount: 0 }), item({ quantity: 0 })] }
  const rejected = sheet(2, { status: 'rejected', total_items: 1, items: [item()] })
  const spaced = sheet(3, { status: ' Approved ', total_items: 1, items: [item()] })
  const { server, asked } = pagesOf({ records: [part, rejected, spaced] }, whole)
  const lines = await readScopedSaleLines(() => true, server, scope, 'a')
  expect(lines.map(({ record, item }) => [record.id, item.quantity])).toEqual([
    ['1', 0],
    ['3', 1],
  ])
  // Only sheet 1 is fetched by itself: sheet 3 already has all its lines, and the rejected one
  // doesn't count.
  expect(asked).toEqual(['/api/sales/daily-sales 1', '/api/sales/daily-sales/1'])

  // Wanted only until the first request is made, so the second page is never asked for.
  const late = pagesOf(full, full)
  await expect(readScopedSaleLines(() => late.asked.length === 0, late.server, scope, 'a')).rejects.toThrow('Expired')
  expect(late.asked).toHaveLength(1)
})

test('goods are grouped whatever hand has written them, and lead to the pages on which they stand', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const shopId = phone.world.get(Shops).all[0]!.id
  const week = { start_date: '2026-01-09', end_date: '2026-01-15' }
  const lines = await readScopedSaleLines(() => true, phone.app.get(ApiClient), week, shopId)
  expect(lines.filter(({ record }) => record.recordDate === '2026-01-09')).toHaveLength(60)
  const mayurgarh = lines.filter((line) => brandKey(line) === 'brand:mayurgarh')
  expect(new Set(mayurgarh.map(({ item }) => sizeKey(item.size)))).toEqual(new Set(['750', '90']))

  // For the first three sources of a brand: how many photos each has, and whether its pages were
  // matched. Having photos doesn't imply a match, as `[3, false]` shows.
  const pagesFor = (brand: string) =>
    groupLinesBySource(lines.filter((line) => brandKey(line) === `brand:${brand}`))
      .map(({ photos, pagesMatched }) => [photos.length, pagesMatched])
      .slice(0, 3)
  expect(pagesFor('thunderkite')).toEqual([
    [1, true],
    [3, false],
    [0, false],
  ])
})

test('a day says what it lacks before it can be closed', () => {
  // Only a real `true` would let the day be closed, the text "true" doesn't. Of the four things
  // missing, the one with a name is kept.
  const day = { status: 5, can_close: 'true', missing: [{ name: 'Cash' }, {}, { name: '' }, 7], closed_at: '' }
  expect(readDinHaal(new JsonFields(day))).toMatchObject({ status: '5', canClose: false, missing: ['Cash'] })
  expect(readDinHaal(new JsonFields({}))).toMatchObject({ status: '', missing: [], closedAt: undefined, closedBy: '' })
  expect(() => readDinHaal(new JsonFields({ reopen_count: '2' }))).toThrow()
})
