/*
 * Keeps expenses and their categories in memory, filled with demo rows when built and extended
 * later by other code that replaces the two lists. The constructor counts the rows of PAID back
 * from today's business day and books them on the first shop and one manager, so shops and people
 * must be there before. An expense carries only the id of its category; nameOf turns that into a
 * name.
 */
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

export interface ExpenseCategory {
  readonly id: string
  readonly tenant_id: string
  readonly name: string
  readonly description: string
  readonly is_active: boolean
}

export interface Expense {
  readonly id: string
  readonly tenant_id: string
  readonly shop_id: string
  readonly category_id: string
  /** In rupees. */
  readonly amount: number
  readonly description: string
  /**
   * The first ten characters are the day, and readers cut them off to compare; a time may follow.
   */
  readonly expense_date: string
  /** "cash", "upi", "bank_transfer" or "card". */
  readonly payment_method: string
  readonly notes: string
  readonly created_by: string
  readonly created_at: string
}

/**
 * ago counts days back from today, and category must match a category's name to the letter.
 */
type Paid = readonly [ago: number, category: string, amount: number, description: string, method: string]

/** A month of the first shop. What was paid in cash stands in the manager's ledger from the start. */
const PAID: readonly Paid[] = [
  [1, 'Diesel', 1800, 'Generator', 'upi'],
  [1, 'Electricity  Bill', 6420.5, 'Bijli ka bill', 'bank_transfer'],
  [2, 'Electricity  Bill', 900, 'बिजली का बिल', 'cash'],
  [3, 'Chai Pani', 120, 'Chai aur nashta', 'cash'],
  [5, 'Diesel', 950, 'Tempo', 'upi'],
  [6, 'Diesel', 450, 'Auto', 'cash'],
  [9, 'Diesel', 1200, 'Generator', 'card'],
  [14, 'Diesel', 900, 'Tempo', 'upi'],
  [20, 'Rent', 45_000, 'Dukaan ka kiraya', 'bank_transfer'],
  [27, 'Diesel', 1500, 'Generator', 'upi'],
]

/** What the shops have spent, and on what it may be. */
export class Expenses {
  categories: readonly ExpenseCategory[]
  /** Newest first. */
  all: readonly Expense[]

  constructor(world: World) {
    const shop = world.get(Shops).all[0]!
    const manager = world.get(People).known('9000000003')
    const tenant_id = shop.tenantId
    const category = (name: string, is_active = true): ExpenseCategory => ({
      id: demoId(`expenses on ${name}`),
      tenant_id,
      name,
      description: '',
      is_active,
    })
    // The two spaces in 'Electricity  Bill' matter: PAID writes it the same way, and the id is
    // made from the name.
    const offered = ['Rent', 'Kiraya', 'Electricity  Bill', 'Diesel'].map((name) => category(name))
    this.categories = [...offered, category('Chai Pani', false)]
    const today = businessToday(world.clock.now())
    // PAID already runs from newest to oldest, so nothing is sorted here. The category's id is
    // made anew from its name, which fits the listed one as long as demoId answers the same for
    // the same text.
    this.all = PAID.map(([ago, name, amount, description, payment_method], at) => ({
      id: demoId(`expense ${at}`),
      tenant_id,
      shop_id: shop.id,
      category_id: category(name).id,
      amount,
      description,
      expense_date: utcMidnight(addDays(today, -ago)),
      payment_method,
      notes: '',
      created_by: manager.id,
      created_at: `${addDays(today, -ago)}T12:00:00.000Z`,
    }))
  }

  /**
   * An id that no category has gives an empty name, not an error.
   */
  nameOf = (categoryId: string): string => this.categories.find(({ id }) => id === categoryId)?.name ?? ''

  /** A day's own, of one shop. */
  ofDay = (shopId: string, day: string): readonly Expense[] =>
    this.all.filter(({ shop_id, expense_date }) => shop_id === shopId && expense_date.slice(0, 10) === day)
}
