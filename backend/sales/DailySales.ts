import { exactPaise, toPaise } from '#core/money/rupees.ts'
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'
import { Pictures } from '../media/Pictures.ts'
import { fullName, People } from '../people/People.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import { productIdOf } from '../stock/demoGoods.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { checkWithoutSummary, checkWithSummary, type SaleCheck, UNREADABLE_CHECK } from './demoChecks.ts'

export interface SaleLine {
  readonly category: string
  readonly name: string
  /** Told by the name unless given; '' when nobody knows the product. */
  productId?: string
  /** Some goods have none. */
  readonly brand: string
  readonly size: string
  qty: number
  /** In rupees. */
  amount: number
  /** Of one bottle: what a count of 0 would forget. */
  rate?: number
  /** Why the desk isn't sure of it. */
  readonly doubt?: Doubt
  /** When somebody has looked at it. */
  reviewedAt?: string
}

interface Doubt {
  readonly code?: string
  readonly reason?: string
  readonly suggested?: number
}

/** Who has done something to a sheet, and when. */
export interface SaleMark {
  readonly by: string
  readonly at: string
}

/** A photographed page of the register, and which of the sheet's lines stand on it. */
interface SalePage {
  readonly url: string
  readonly lines: readonly SaleLine[]
}

interface Paid {
  readonly cash: number
  readonly card: number
  readonly upi: number
}

export interface DailySale {
  readonly id: string
  readonly tenantId: string
  readonly shopId: string
  readonly day: IsoDay
  readonly createdAt: string
  readonly createdById: string
  /** In rupees. */
  amount: number
  /** So much of it was sold on credit. */
  readonly credit: number
  /** As its salesman has told it, in rupees; worked out from the amount unless given. */
  paid?: Paid
  /** Paid out of the till. */
  readonly expenses?: readonly unknown[]
  readonly notes?: string
  /** Where it was entered. */
  readonly place?: Readonly<Record<string, unknown>>
  /** The photographed receipt that it was made from. */
  readonly ocrSessionId?: string
  approval?: SaleMark
  readonly rejection?: SaleMark & { readonly reason: string }
  /** It was sent back, and has come again. */
  readonly resubmission?: SaleMark & { readonly count: number }
  /** Whether the sheet tells cash and UPI apart. */
  readonly isSplit: boolean
  /** Old sheets don't tell how many bottles they hold. */
  readonly isCounted: boolean
  readonly lines: readonly SaleLine[]
  readonly pages: readonly SalePage[]
  /** The same lines, as somebody has put them in order. */
  order?: readonly SaleLine[]
  /** Its amount isn't what its figures on the page come to. */
  readonly wrongLine?: SaleLine | undefined
  /** What a look at its pages has found. */
  readonly check?: SaleCheck | undefined
  /** returned: its approval was taken back. */
  status: 'pending' | 'approved' | 'rejected' | 'draft' | 'returned'
}

type NewSale = Pick<DailySale, 'shopId' | 'day' | 'amount'> & Partial<DailySale>

/** What was paid at once, in rupees. */
export function paidOf({ amount, credit, isSplit, paid }: DailySale): { cash: number; upi: number } {
  if (paid) return paid
  const cash = Math.round((amount - credit) * 0.6)
  return isSplit ? { cash, upi: amount - credit - cash } : { cash: 0, upi: 0 }
}

/** A price that somebody has typed has its paise; one that was worked out from a row's amount is about right. */
export const priceFor = (rate: number, bottles = 1): number =>
  exactPaise(rate) === undefined ? Math.round(rate * bottles) : toPaise(rate * bottles) / 100

/** The same payments for another total: what it has changed by was cash, as far as there was any. */
function paidAnew({ cash, upi, card }: Paid, change: number): Paid {
  const take = (paise: number, from: number) => [Math.max(0, from + paise), Math.min(0, from + paise)] as const
  const [inCash, afterCash] = take(toPaise(change), toPaise(cash))
  const [byUpi, afterUpi] = take(afterCash, toPaise(upi))
  return { cash: inCash / 100, upi: byUpi / 100, card: (toPaise(card) + afterUpi) / 100 }
}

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

export const productOf = ({ productId, name }: SaleLine): string => productId ?? productIdOf(name)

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

/** Whether somebody must look at it before the sheet is approved. */
const isOpen = ({ doubt, reviewedAt }: SaleLine) => doubt !== undefined && !reviewedAt

export const rowIdOf = (sale: DailySale, line: SaleLine): string => `${sale.id}-${sale.lines.indexOf(line) + 1}`

/** The sale sheets of every shop. The newest of two shops wait for approval. */
export class DailySales {
  readonly all: DailySale[] = []
  /** What the desk has read from a photographed Day Summary, where nobody has entered the sale. */
  readonly summaries: readonly { shopId: string; day: IsoDay; amount?: number }[]
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const today = businessToday(world.clock.now())
    const [main, station, market, lake] = world.get(Shops).all
    const yesterday = addDays(today, -1)
    const people = world.get(People)
    const [manager, salesman] = ['9000000003', '9000000006'].map((phone) => fullName(people.known(phone)))
    this.summaries = [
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
          shop === main && (back <= 2 || back === PHOTOGRAPHED_AGO) ? this.photographed(shop, id, lines) : []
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
        this.add({ ...one, ...history, ...other, ...parts, ...place })
      }
    }
    const id = demoId(`second sale of ${main!.id}`)
    this.add({ id, shopId: main!.id, day: addDays(today, -3), amount: 6240, credit: 1240, status: 'approved' })
    world.shows('daily_sales', () => this.all)
  }

  add(sale: NewSale): DailySale {
    const whole: DailySale = {
      id: crypto.randomUUID(),
      tenantId: this.world.get(Shops).all.find(({ id }) => id === sale.shopId)?.tenantId ?? '',
      createdAt: `${sale.day}T17:20:00.000Z`,
      createdById: this.world.get(People).known('9000000006').id,
      credit: 0,
      isSplit: true,
      isCounted: true,
      status: 'pending',
      lines: linesFor(sale.amount),
      pages: [],
      ...sale,
    }
    this.all.push(whole)
    return whole
  }

  /** It is written anew; its id stays. */
  replace(sale: DailySale, part: Partial<DailySale>): DailySale {
    const changed = { ...sale, ...part }
    this.all[this.all.indexOf(sale)] = changed
    return changed
  }

  /** Somebody has looked at this row, and says how many bottles it is. */
  count(sale: DailySale, line: SaleLine, qty: number): void {
    line.rate ??= line.qty ? line.amount / line.qty : 0
    const amount = qty === line.qty ? line.amount : priceFor(line.rate, qty)
    const change = amount - line.amount
    sale.amount = toPaise(sale.amount + change) / 100
    if (sale.paid) sale.paid = paidAnew(sale.paid, change)
    Object.assign(line, { qty, amount, reviewedAt: this.world.clock.now().toISOString() })
  }

  /** The only way for a sheet into the books: its bottles leave the shelf with it. Or it is refused. */
  approve(sale: DailySale, approval: SaleMark): void {
    if (sale.status !== 'pending') refuse(409, 'This sheet does not wait for approval')
    const open = sale.lines.filter(isOpen)
    if (open.length) {
      const rows = open.map((line) => ({ item_id: rowIdOf(sale, line) }))
      refuse(422, { status: 'rows_not_reviewed', error: 'Rows are not reviewed', rows })
    }
    const shelves = this.world.get(Shelves)
    const stocks = new Map(shelves.of(sale.shopId).map(({ product, bottles }) => [product.id, bottles]))
    const sold = new Map<string, number>()
    const known = sale.lines.filter(productOf)
    for (const line of known) sold.set(productOf(line), (sold.get(productOf(line)) ?? 0) + line.qty)
    const rows = known.flatMap((line) => {
      const stock = stocks.get(productOf(line)) ?? 0
      const all = sold.get(productOf(line))!
      return all > Math.max(0, stock) ? [{ item_id: rowIdOf(sale, line), stock, sale: all }] : []
    })
    if (rows.length) refuse(422, { status: 'sale_exceeds_stock', error: 'Sale exceeds stock', rows })
    for (const [id, qty] of sold) if (qty) shelves.move(sale.shopId, id, -qty)
    Object.assign(sale, { status: 'approved', approval })
  }

  /** The approval was wrong: what it took from the shelf comes back, once. */
  takeBack(sale: DailySale): void {
    if (sale.status !== 'approved') refuse(409, 'Only an approved sale can be reverted')
    for (const line of sale.lines.filter(productOf)) {
      if (line.qty) this.world.get(Shelves).move(sale.shopId, productOf(line), line.qty)
    }
    sale.status = 'returned'
  }

  /** Three pages, each with some of the lines. */
  private photographed(shop: Shop, saleId: string, lines: readonly SaleLine[]): readonly SalePage[] {
    return [0, 1, 2].map((page) => {
      const id = demoId(`page ${page} of sale ${saleId}`)
      const written = lines.filter((_line, at) => at % 3 === page)
      const rows = written.map(({ name, qty, amount }) => [name, `${qty}`, `${Math.round(amount / qty)}`, `${amount}`])
      const drawing = drawRegisterPage(`${shop.name} ${page + 1}`, { heads: ['Brand', 'Sale', 'Rate', 'Amount'], rows })
      this.world.get(Pictures).add(shop.tenantId, drawing, id)
      return { url: `/api/sales/register-photos/${id}`, lines: written }
    })
  }
}
