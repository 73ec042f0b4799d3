import { toPaise } from '#core/money/rupees.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { sheetsOf } from '../finance/matrixFigures.ts'
import { Purchases } from '../purchases/Purchases.ts'
import { productOf } from '../sales/DailySales.ts'
import type { Product } from '../stock/demoGoods.ts'
import { Shelves } from '../stock/Shelves.ts'
import { Transfers } from '../stock/Transfers.ts'
import type { World } from '../World.ts'

export interface RegisterLine {
  readonly product: Product
  readonly opening: number
  /** Bought and sent from other shops, less what went to them, and what a count has found more or less. */
  readonly receipt: number
  readonly total: number
  readonly sale: number
  /** In rupees, as the sheets say: a bottle may have had another price on that day. */
  readonly amount: number
  readonly closing: number
}

interface Sold {
  readonly bottles: number
  /** In rupees, as the sheets say. */
  readonly amount: number
}

interface Movement {
  readonly day: IsoDay
  readonly productId: string
  readonly received?: number
  readonly sold?: Sold
}

/** As a register names it: what its brand alone would leave in doubt, without the size beside it. */
export const registerName = ({ name }: Product): string => name.replace(/ \d+$/, '')

const ALWAYS = { from: '0000-01-01', to: '9999-12-31' } as const
const NOTHING: Sold = { bottles: 0, amount: 0 }

/**
 * What each shop had, got and sold on each day. Only what stands on its shelves now is known: the days before are
 * counted back from there, so that every day opens with what the one before has left.
 */
export class DayRegister {
  private readonly world: World

  constructor(world: World) {
    this.world = world
  }

  /** A line for each product of the shop, sold or not. */
  of(shopId: string, day: IsoDay): RegisterLine[] {
    const movements = Map.groupBy(this.movements(shopId), ({ productId }) => productId)
    return this.goods(shopId).map(({ product, bottles }) => {
      const own = movements.get(product.id) ?? []
      const sumOf = (some: readonly Movement[]) => ({
        receipt: some.reduce((sum, { received = 0 }) => sum + received, 0),
        sale: some.reduce((sum, { sold = NOTHING }) => sum + sold.bottles, 0),
        amount: some.reduce((sum, { sold = NOTHING }) => sum + toPaise(sold.amount), 0) / 100,
      })
      const later = sumOf(own.filter((one) => one.day > day))
      const { receipt, sale, amount } = sumOf(own.filter((one) => one.day === day))
      const closing = bottles + later.sale - later.receipt
      const total = closing + sale
      return { product, opening: total - receipt, receipt, total, sale, amount, closing }
    })
  }

  /** What was sold of each product of the shop on each of these days. */
  sales(shopId: string, days: readonly IsoDay[]): { readonly product: Product; readonly days: readonly Sold[] }[] {
    const sold = new Map<string, Sold>()
    for (const { day, productId, sold: more } of this.movements(shopId)) {
      const key = `${day} ${productId}`
      const { bottles, amount } = sold.get(key) ?? NOTHING
      if (more) sold.set(key, { bottles: bottles + more.bottles, amount: amount + more.amount })
    }
    return this.goods(shopId).map(({ product }) => ({
      product,
      days: days.map((day) => sold.get(`${day} ${product.id}`) ?? NOTHING),
    }))
  }

  /** What was sold and is on no shelf is there too, or its bottles would be missing in the sums. */
  private goods(shopId: string): { product: Product; bottles: number }[] {
    const sheets = sheetsOf(this.world, [shopId], ALWAYS)
    // A sheet that waits has sold its bottles, though they leave the shelf with its approval.
    const waiting = new Map<string, number>()
    for (const line of sheets.flatMap(({ status, lines }) => (status === 'pending' ? lines : []))) {
      waiting.set(productOf(line), (waiting.get(productOf(line)) ?? 0) + line.qty)
    }
    const known = new Map(
      this.world
        .get(Shelves)
        .of(shopId)
        .map(({ product, bottles }) => [product.id, { product, bottles: bottles - (waiting.get(product.id) ?? 0) }]),
    )
    for (const line of sheets.flatMap(({ lines }) => lines)) {
      const id = productOf(line)
      const { name, brand, size, category } = line
      if (!known.has(id)) known.set(id, { product: { id, name, brand, size, category, mrp: line.rate }, bottles: 0 })
    }
    return [...known.values()]
  }

  private movements(shopId: string): Movement[] {
    const purchases = this.world.get(Purchases)
    const sold = sheetsOf(this.world, [shopId], ALWAYS).flatMap(({ day, lines }) =>
      lines.map((line) => ({ day, productId: productOf(line), sold: { bottles: line.qty, amount: line.amount } })),
    )
    const own = purchases.all.filter((one) => one.shopId === shopId)
    const bought = own
      .filter(({ status }) => status === 'approved' || status === 'received')
      .flatMap((purchase) =>
        purchase.lines.map(({ productId, billed, short, broken = 0 }) => ({
          day: purchases.dayOf(purchase),
          productId,
          received: billed - short - broken,
        })),
      )
    const lines = new Map(own.flatMap((purchase) => purchase.lines.map((line) => [line.id, line.productId])))
    const late = purchases.late
      .filter(({ itemId }) => lines.has(itemId))
      .map(({ itemId, quantity, at }) => ({
        day: businessToday(new Date(at)),
        productId: lines.get(itemId)!,
        received: quantity,
      }))
    const sent = this.world
      .get(Transfers)
      .all.filter(({ status, toShopId, fromShopId }) => status === 'approved' && toShopId !== fromShopId)
      .flatMap(({ toShopId, fromShopId, createdAt, lines }) => {
        const way = toShopId === shopId ? 1 : fromShopId === shopId ? -1 : 0
        const day = businessToday(new Date(createdAt))
        return way ? lines.map(({ productId, quantity }) => ({ day, productId, received: way * quantity })) : []
      })
    const corrected = this.world
      .get(Shelves)
      .corrections.filter((one) => one.shopId === shopId)
      .map(({ productId, bottles, at }) => ({ day: businessToday(at), productId, received: bottles }))
    return [...sold, ...bought, ...late, ...sent, ...corrected]
  }
}
