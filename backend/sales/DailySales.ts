import { exactPaise, toPaise } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { productIdOf } from '../stock/demoGoods.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import type { SaleCheck } from './demoChecks.ts'
import { demoSales } from './demoSales.ts'
import { linesFor } from './sheetLines.ts'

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
  /** Bottles that were lost with it. */
  readonly leaked?: number
  /** Why the desk isn't sure of it. */
  readonly doubt?: Doubt
  /** When somebody has looked at it. */
  reviewedAt?: string
}

export interface Doubt {
  readonly code?: string
  readonly reason?: string
  readonly suggested?: number
}

/** What the desk has read from a photographed Day Summary, where nobody has entered the sale. */
export interface DaySummary {
  readonly shopId: string
  readonly day: IsoDay
  readonly amount?: number
}

/** Who has done something to a sheet, and when. */
interface SaleMark {
  readonly by: string
  readonly at: string
}

/** A photographed page of the register, and which of the sheet's lines stand on it. */
export interface SalePage {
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
  credit: number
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

export type NewSale = Pick<DailySale, 'shopId' | 'day' | 'amount'> & Partial<DailySale>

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
function paidAnew({ cash, upi, card, credit }: Paid & { credit: number }, change: number) {
  const take = (paise: number, from: number) => [Math.max(0, from + paise), Math.min(0, from + paise)] as const
  const [inCash, afterCash] = take(toPaise(change), toPaise(cash))
  const [byUpi, afterUpi] = take(afterCash, toPaise(upi))
  const [byCard, afterCard] = take(afterUpi, toPaise(card))
  const paid = { cash: inCash / 100, upi: byUpi / 100, card: byCard / 100 }
  return { paid, credit: (toPaise(credit) + afterCard) / 100 }
}

/** So many bottles leave the shelf with it. */
const takenBy = ({ qty, leaked = 0 }: SaleLine): number => qty + leaked

/** `sign`: 1 brings a sheet's bottles back, -1 takes them. */
export function moveSold(shelves: Shelves, { shopId, lines }: Pick<DailySale, 'shopId' | 'lines'>, sign: 1 | -1): void {
  for (const line of lines.filter(productOf)) {
    if (line.qty) shelves.move(shopId, productOf(line), sign * line.qty)
    if (line.leaked) shelves.correct(shopId, productOf(line), sign * line.leaked)
  }
}

export const productOf = ({ productId, name }: SaleLine): string => productId ?? productIdOf(name)

/** Whether somebody must look at it before the sheet is approved. */
const isOpen = ({ doubt, reviewedAt }: SaleLine) => doubt !== undefined && !reviewedAt

export const rowIdOf = (sale: DailySale, line: SaleLine): string => `${sale.id}-${sale.lines.indexOf(line) + 1}`

/** The sale sheets of every shop. The newest of two shops wait for approval. */
export class DailySales {
  readonly all: DailySale[] = []
  readonly summaries: readonly DaySummary[]
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const { sales, summaries } = demoSales(world)
    this.summaries = summaries
    for (const sale of sales) this.add(sale)
    world.shows('daily_sales', () => this.all)
  }

  add(sale: NewSale): DailySale {
    const whole: DailySale = {
      id: sale.id ?? crypto.randomUUID(),
      tenantId: this.world.get(Shops).withId(sale.shopId)?.tenantId ?? '',
      createdAt: `${sale.day}T17:20:00.000Z`,
      createdById: this.world.get(People).known('9000000006').id,
      credit: 0,
      isSplit: true,
      isCounted: true,
      status: 'pending',
      lines: sale.lines ?? linesFor(sale.amount),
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
    const paid = sale.paid ?? { ...paidOf(sale), card: 0 }
    sale.amount = toPaise(sale.amount + change) / 100
    if (change && (sale.paid || sale.isSplit)) Object.assign(sale, paidAnew({ ...paid, credit: sale.credit }, change))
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
    for (const line of known) sold.set(productOf(line), (sold.get(productOf(line)) ?? 0) + takenBy(line))
    const rows = known.flatMap((line) => {
      const stock = stocks.get(productOf(line)) ?? 0
      const all = sold.get(productOf(line))!
      return all > Math.max(0, stock) ? [{ item_id: rowIdOf(sale, line), stock, sale: all }] : []
    })
    if (rows.length) refuse(422, { status: 'sale_exceeds_stock', error: 'Sale exceeds stock', rows })
    moveSold(shelves, sale, -1)
    Object.assign(sale, { status: 'approved', approval })
  }

  /** The approval was wrong: what it took from the shelf comes back, once. */
  takeBack(sale: DailySale): void {
    if (sale.status !== 'approved') refuse(409, 'Only an approved sale can be reverted')
    moveSold(this.world.get(Shelves), sale, 1)
    sale.status = 'returned'
  }
}
