import { addDays, businessToday } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'
import { Pictures } from '../media/Pictures.ts'
import { fullName, People } from '../people/People.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { DaySummary, Doubt, NewSale, SaleLine, SalePage } from './DailySales.ts'
import { checkWithoutSummary, checkWithSummary, type SaleCheck, UNREADABLE_CHECK } from './demoChecks.ts'
import { doubted, inRows, lineOf, linesFor, rowOf, SHEET_HEADS } from './sheetLines.ts'

/** Back to the first day of last month, whatever today is. */
const DAYS = 61

/** Days on which somebody has entered one category only, and the others are still to come. */
const BEER_AGO = 8
const ONE_CATEGORY: Readonly<Record<number, Readonly<Record<string, number>>>> = {
  [BEER_AGO]: {
    'Bluekite 650': 130,
    'Kingbird 500ml': 46,
    'Bluekite 330': 68,
    'Coast Growler 1.5L': 12,
    'Coast Growler 1.75L': 11,
  },
  [BEER_AGO + 1]: { 'Mayurgarh 750': 30, 'Mayurgarh Gold 750': 16, 'Silver Peacock 750ml': 10 },
}

/** What the first shop's salesman got two days ago. He has reported it, and the desk has added it up. */
export const REPORTED_AGO = 2
export const REPORTED = { cash: 27_450, card: 0, upi: 18_200.5 }

/** Yesterday's sheet of the first shop was entered behind its counter. */
const PLACE = { latitude: 12.971599, longitude: 77.594566, location_accuracy: 12 }

/** The second shop's sheet that waits: paid in three ways, with money taken out of the till. */
const PAID_IN_PARTS = {
  credit: 1370,
  paid: { cash: 24_000, card: 0, upi: 14_000 },
  expenses: [
    { header_id: 'transport', header_name: 'Transport', amount: 350 },
    { header_id: 'cleaning', header_name: 'Cleaning/Safai', amount: 120.5 },
  ],
}

/** What is unclear on the last sheet of the first shop, row after row. Somebody has looked at the sixth already. */
const DOUBTS: readonly Doubt[] = [
  { code: 'quantity_high', suggested: 14 },
  { code: 'low_confidence', suggested: 0 },
  { code: 'duplicate_row' },
  { code: 'low_confidence', reason: '8 है या 3, साफ़ नहीं दिखता', suggested: 3 },
  { code: 'rate_mismatch', reason: 'Rate differs from the last sheet' },
  { code: 'quantity_low' },
]

const MANY_ROWS_AGO = 6
/** This approved sheet of the first shop was photographed, too. */
const PHOTOGRAPHED_AGO = BEER_AGO

/** So many sheets of the first shop wait for approval. */
const WAITING = 2

function checkOf(daysAgo: number, lines: readonly SaleLine[]): SaleCheck {
  if (daysAgo === 1) return UNREADABLE_CHECK
  return daysAgo === PHOTOGRAPHED_AGO ? checkWithoutSummary(lines) : checkWithSummary(lines)
}

/** The sale sheets of the first two shops. The newest of each wait for approval. */
export function demoSales(world: World): { sales: readonly NewSale[]; summaries: readonly DaySummary[] } {
  const sales: NewSale[] = []
  const today = businessToday(world.clock.now())
  const [main, station, market, lake] = world.get(Shops).all
  const yesterday = addDays(today, -1)
  const people = world.get(People)
  const [manager, salesman] = ['9000000003', '9000000006'].map((phone) => fullName(people.known(phone)))
  const summaries = [
    { shopId: market!.id, day: yesterday, amount: 18_250 },
    { shopId: lake!.id, day: yesterday },
  ]
  for (const [shop, waiting, days, seller] of [
    [main!, WAITING, DAYS, '9000000006'],
    [station!, 1, 7, '9000000008'],
  ] as const) {
    for (let back = 1; back <= days; back++) {
      const status = back <= waiting ? 'pending' : back === 5 ? 'rejected' : 'approved'
      const id = demoId(`sale of ${shop.id} ${back} days ago`)
      const day = addDays(today, -back)
      const lines = shop === main ? linesOfMain(back) : linesFor(soldOn(back))
      const amount = lines.reduce((sum, line) => sum + line.amount, 0)
      const wrongLine = shop === main && back === 2 ? lines.find(({ brand }) => brand === 'Thunderkite') : undefined
      const looked = lines.find(({ doubt }) => doubt === DOUBTS.at(-1))
      if (looked) looked.reviewedAt = `${day}T17:40:00.000Z`
      const pages =
        shop === main && (back <= 2 || back === PHOTOGRAPHED_AGO) ? photographed(world, shop, id, lines, wrongLine) : []
      // The first shop has two salesmen.
      const createdById = people.known(shop === main && back === 1 ? '9000000007' : seller).id
      const check = pages.length ? checkOf(back, lines) : undefined
      const isCounted = back !== 4
      const parts = shop === station ? back === 1 && PAID_IN_PARTS : back === REPORTED_AGO && { paid: REPORTED }
      const place = shop === main && back === 1 && { place: PLACE }
      const one = { id, shopId: shop.id, day, amount, status, createdById, isCounted, lines, pages, check } as const
      const decided = { by: manager!, at: `${day}T18:10:00.000Z` }
      const history = {
        ...(status === 'approved' && { approval: decided }),
        ...(status === 'rejected' && {
          rejection: { reason: 'Closing stock does not match the register', ...decided },
        }),
        ...(shop === main &&
          back === REPORTED_AGO && { resubmission: { by: salesman!, at: `${yesterday}T05:30:00.000Z`, count: 1 } }),
      }
      sales.push({ ...one, wrongLine, ...history, ...parts, ...place })
    }
  }
  // While the salesman was at lunch.
  const second = { id: demoId(`second sale of ${main!.id}`), createdById: people.known('9000000003').id }
  const status = 'approved'
  sales.push({ ...second, shopId: main!.id, day: addDays(today, -3), amount: 6240, credit: 1240, status })
  return { sales, summaries }
}

/** In rupees: more and more up to a month ago, and less before. */
const soldOn = (back: number): number => 38_000 + Math.min(back, DAYS - back) * 1370

function linesOfMain(back: number): readonly SaleLine[] {
  const only = ONE_CATEGORY[back]
  if (only) return Object.entries(only).map(([name, bottles]) => lineOf(name, bottles))
  if (back === 1) return doubted(linesFor(soldOn(back)), DOUBTS)
  if (back === MANY_ROWS_AGO) return inRows(linesFor(soldOn(back)), 60)
  if (back !== REPORTED_AGO) return linesFor(soldOn(back))
  // The one bottle whose price has paise, as has what was paid.
  const last = lineOf('Mango Spark 275 ml', 1)
  return [...linesFor(REPORTED.cash + REPORTED.upi - last.amount), last]
}

/** Three pages, each with some of the lines. On the wrong one somebody has multiplied badly. */
function photographed(
  world: World,
  shop: Shop,
  saleId: string,
  lines: readonly SaleLine[],
  wrongLine: SaleLine | undefined,
): readonly SalePage[] {
  return [0, 1, 2].map((page) => {
    const id = demoId(`page ${page} of sale ${saleId}`)
    const written = lines.filter((_line, at) => at % 3 === page)
    const rows = written.map((line) => rowOf(line === wrongLine ? { ...line, amount: line.amount + 100 } : line))
    const drawing = drawRegisterPage(`${shop.name} ${page + 1}`, { heads: SHEET_HEADS, rows })
    world.get(Pictures).add(shop.tenantId, drawing, id)
    return { url: `/api/sales/register-photos/${id}`, lines: written }
  })
}
