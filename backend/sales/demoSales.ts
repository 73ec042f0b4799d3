import { addDays, businessToday } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'
import { Pictures } from '../media/Pictures.ts'
import { fullName, People } from '../people/People.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { DaySummary, Doubt, NewSale, SaleLine, SalePage } from './DailySales.ts'
import { checkWithoutSummary, checkWithSummary, type SaleCheck, UNREADABLE_CHECK } from './demoChecks.ts'

interface Goods {
  readonly name: string
  readonly brand: string
  readonly size: string
  /** Of the bottles of its category. */
  readonly share: number
  /** Beside the others of its category. */
  readonly price: number
}

const goods = (name: string, brand: string, size: string, share = 1, price = 1): Goods => ({
  name,
  brand,
  size,
  share,
  price,
})

type Category = readonly [category: string, share: number, price: number, goods: readonly Goods[]]

const CATEGORIES: readonly Category[] = [
  [
    'Beer',
    0.3,
    180,
    [goods('Bluekite 650', 'Bluekite', '650 ML', 5, 2), goods('Bluekite 330', 'Bluekite', '330 ML', 3)],
  ],
  ['Strong Beer', 0.15, 190, [goods('Thunderkite Strong 650', 'Thunderkite', '650 ML')]],
  [
    'IMFL',
    0.4,
    820,
    [
      goods('Mayurgarh 750', 'Mayurgarh', '750 ML', 5, 8),
      // Another hand has entered it.
      goods('Mayurgarh Gold 750', 'MAYURGARH', '750ml', 3, 9),
      goods('Mayurgarh 90', 'Mayurgarh', '90ml', 4),
    ],
  ],
  ['Country Liquor', 0.1, 70, [goods('Desi 180', '', '180 ML')]],
  ['Wine', 0.05, 950, [goods('Red Grape 750', 'Red Grape', '750 ML')]],
]

/** Days on which somebody has entered one category only, and the others are still to come. */
const BEER_AGO = 8
const BEERS = [
  goods('Bluekite 650', 'Bluekite', '650 ML', 5, 2),
  goods('Kingbird 500ml', 'Kingbird', '500ml', 2, 1.5),
  goods('Bluekite 330', 'Bluekite', '330 ML', 3),
  goods('Coast Growler 1.5L', 'Coast Growler', '1.5L', 1, 3),
  goods('Coast Growler 1.75L', 'Coast Growler', '1.75L', 1, 3.5),
]
const FULL_BOTTLES = [
  goods('Mayurgarh 750', 'Mayurgarh', '750 ML', 5, 8),
  goods('Mayurgarh Gold 750', 'MAYURGARH', '750ml', 3, 9),
  goods('Silver Peacock 750ml', 'Silver Peacock', '750ml', 2, 10),
]
const ONE_CATEGORY: Readonly<Record<number, readonly Category[]>> = {
  [BEER_AGO]: [['Beer', 1, 180, BEERS]],
  [BEER_AGO + 1]: [['IMFL', 1, 820, FULL_BOTTLES]],
}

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

/** The goods that make up a sheet of this amount. */
export function linesFor(total: number, categories = CATEGORIES): readonly SaleLine[] {
  const sums = divide(
    total,
    categories.map(([_category, share]) => share),
  )
  return categories.flatMap(([category, _share, price, kinds], place) => {
    const amount = sums[place]!
    const counts = divide(
      Math.max(1, Math.round(amount / price)),
      kinds.map((kind) => kind.share),
    )
    const amounts = divide(
      amount,
      kinds.map((kind, at) => counts[at]! * kind.price),
    )
    return kinds
      .map(({ name, brand, size }, at) => ({ category, name, brand, size, qty: counts[at]!, amount: amounts[at]! }))
      .filter(({ qty }) => qty > 0)
  })
}

/** Whole numbers that add up to the total. */
function divide(total: number, shares: readonly number[]): number[] {
  const whole = shares.reduce((sum, share) => sum + share, 0)
  let before = 0
  let given = 0
  return shares.map((share) => {
    before += share
    const part = Math.round((total * before) / whole) - given
    given += part
    return part
  })
}

/** The same goods in more rows, as when bottles of several prices stand on the shelf. */
export function inRows(lines: readonly SaleLine[], rows: number): readonly SaleLine[] {
  const all = [...lines]
  while (all.length < rows) {
    const most = all.reduce((a, b) => (b.qty > a.qty ? b : a))
    if (most.qty < 2) break
    const qty = Math.floor(most.qty / 2)
    const amount = Math.round((most.amount * qty) / most.qty)
    all.splice(
      all.indexOf(most),
      1,
      { ...most, qty, amount },
      { ...most, qty: most.qty - qty, amount: most.amount - amount },
    )
  }
  return all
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

/** How many rows of the first shop's sheet the desk has asked to look at. */
export const rowsToLookAt = (daysAgo: number): number =>
  daysAgo > WAITING ? daysAgo % 3 : daysAgo === 1 ? DOUBTS.length - 1 : 0

/** The same rows; the desk is unsure of the first ones. */
export const doubted = (lines: readonly SaleLine[], doubts: readonly Doubt[]): readonly SaleLine[] =>
  lines.map((line, at) => ({ ...line, ...(doubts[at] && { doubt: doubts[at] }) }))

const MANY_ROWS_AGO = 6
/** This approved sheet of the first shop was photographed, too. */
const PHOTOGRAPHED_AGO = BEER_AGO

/** So many sheets of the first shop wait for approval. */
export const WAITING = 2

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
  for (const [shop, waiting, days] of [
    [main!, WAITING, 30],
    [station!, 1, 7],
  ] as const) {
    for (let back = 1; back <= days; back++) {
      const status = back <= waiting ? 'pending' : back === 5 ? 'rejected' : 'approved'
      const id = demoId(`sale of ${shop.id} ${back} days ago`)
      const day = addDays(today, -back)
      const amount = 38_000 + back * 1370
      const lines =
        shop === main && back === 1
          ? doubted(linesFor(amount), DOUBTS)
          : back === MANY_ROWS_AGO
            ? inRows(linesFor(amount), 60)
            : linesFor(amount, (shop === main && ONE_CATEGORY[back]) || undefined)
      const looked = lines.find(({ doubt }) => doubt === DOUBTS.at(-1))
      if (looked) looked.reviewedAt = `${day}T17:40:00.000Z`
      const pages =
        shop === main && (back <= 2 || back === PHOTOGRAPHED_AGO) ? photographed(world, shop, id, lines) : []
      const wrongLine = shop === main && back === 2 ? lines.find(({ brand }) => brand === 'Thunderkite') : undefined
      // The shop has two salesmen.
      const other = shop === main && back === 1 && { createdById: people.known('9000000007').id }
      const check = pages.length ? checkOf(back, lines) : undefined
      const isCounted = back !== 4
      const parts = shop === station && back === 1 && PAID_IN_PARTS
      const place = shop === main && back === 1 && { place: PLACE }
      const one = { id, shopId: shop.id, day, amount, status, isCounted, lines, pages, wrongLine, check } as const
      const decided = { by: manager!, at: `${day}T18:10:00.000Z` }
      const history = {
        ...(status === 'approved' && { approval: decided }),
        ...(status === 'rejected' && {
          rejection: { reason: 'Closing stock does not match the register', ...decided },
        }),
        ...(shop === main &&
          back === 2 && { resubmission: { by: salesman!, at: `${yesterday}T05:30:00.000Z`, count: 2 } }),
      }
      sales.push({ ...one, ...history, ...other, ...parts, ...place })
    }
  }
  const id = demoId(`second sale of ${main!.id}`)
  sales.push({ id, shopId: main!.id, day: addDays(today, -3), amount: 6240, credit: 1240, status: 'approved' })
  return { sales, summaries }
}

/** Three pages, each with some of the lines. */
function photographed(world: World, shop: Shop, saleId: string, lines: readonly SaleLine[]): readonly SalePage[] {
  return [0, 1, 2].map((page) => {
    const id = demoId(`page ${page} of sale ${saleId}`)
    const written = lines.filter((_line, at) => at % 3 === page)
    const rows = written.map(({ name, qty, amount }) => [name, `${qty}`, `${Math.round(amount / qty)}`, `${amount}`])
    const drawing = drawRegisterPage(`${shop.name} ${page + 1}`, { heads: ['Brand', 'Sale', 'Rate', 'Amount'], rows })
    world.get(Pictures).add(shop.tenantId, drawing, id)
    return { url: `/api/sales/register-photos/${id}`, lines: written }
  })
}
