/*
 * Keeps the day closings of shops in memory, one for a shop and date, and puts ten old ones in
 * place when it is made. Both old and new closings go through `save`, which lays what is brought
 * over what is already held. The figures of the old ones are added up from the sales and the cash
 * expenses of that day, so those must be in the world before this class is made.
 */
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { Expenses } from '../expenses/Expenses.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { DailySales, paidOf } from './DailySales.ts'

type DayClosing = Readonly<Record<string, unknown>>

/** Of the first shop the manager has closed these days. */
const CLOSED_AGO = [3, 12, 13, 14, 15, 17, 18, 20, 21, 22]

/** What each shop has said at the end of a day. */
export class DayClosings {
  /**
   * The key is shop id, a space and the date, as `find` and `save` both build it. Saving again
   * under the same key keeps the closing's place in the order of `all`.
   */
  private readonly closings = new Map<string, DayClosing>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    for (const ago of CLOSED_AGO) this.closeOldDay(ago)
  }

  get all(): DayClosing[] {
    return [...this.closings.values()]
  }

  find = (shopId: string, date: string): DayClosing | undefined => this.closings.get(`${shopId} ${date}`)

  /** Keeps the parts that a later one doesn't bring, and who was first. */
  save(by: Person, shopId: string, date: string, brought: DayClosing): DayClosing {
    const at = this.world.clock.now().toISOString()
    const first = { id: crypto.randomUUID(), created_at: at, created_by_name: fullName(by) }
    // The order of the spreads is the rule: a fresh id, time and name give way to those held, and
    // those held to what is brought. A save with a cash total and then one with a UPI total leave
    // both, under the first id.
    const closing = { ...first, ...this.find(shopId, date), shop_id: shopId, date, ...brought }
    this.closings.set(`${shopId} ${date}`, closing)
    return closing
  }

  private closeOldDay(ago: number) {
    const shop = this.world.get(Shops).all[0]!
    const day: IsoDay = addDays(businessToday(this.world.clock.now()), -ago)
    const sales = this.world.get(DailySales).all.filter((sale) => sale.shopId === shop.id && sale.day === day)
    const sumOf = (kind: 'cash' | 'upi') => sales.reduce((sum, sale) => sum + paidOf(sale)[kind], 0)
    const expenses = this.world.get(Expenses)
    const spent = expenses.ofDay(shop.id, day).filter(({ payment_method }) => payment_method === 'cash')
    // What is brought here has its own `id` and `created_at`, which replace the fresh ones of
    // `save`: the closing is dated 03:20 UTC on the day after, not now.
    this.save(this.world.get(People).known('9000000003'), shop.id, day, {
      id: demoId(`closing ${ago} days ago`),
      created_at: `${addDays(day, 1)}T03:20:00.000Z`,
      cash_denominations: {},
      cash_total: sumOf('cash'),
      upi_breakdown: {},
      upi_total: sumOf('upi'),
      expenses: Object.fromEntries(spent.map(({ category_id, amount }) => [expenses.nameOf(category_id), amount])),
      expense_total: spent.reduce((sum, { amount }) => sum + amount, 0),
    })
  }
}
