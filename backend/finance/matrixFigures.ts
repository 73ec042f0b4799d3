/*
 * Works out the sales, cash, stock and expense figures of the matrix from what the world holds,
 * without changing it. Each of the four functions takes the shops wanted and filters its own
 * source by them; all but the stock are also bound to a range of days. Sales and expenses are
 * compared with the equally long range just before. Money is added in paise and returned in
 * rupees, and a ratio without a base is 0.
 */
import { toPaise } from '#core/money/rupees.ts'
import { businessToday, type DayRange } from '#core/time/businessDay.ts'
import { BankAccounts } from '../banks/BankAccounts.ts'
import { CashBook, type CashEntry } from '../cash/CashBook.ts'
import { CashCounts } from '../cash/CashCounts.ts'
import { Expenses } from '../expenses/Expenses.ts'
import { DailySales, productOf } from '../sales/DailySales.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import { costOf } from '../stock/shelves.area.ts'
import type { World } from '../World.ts'
import { daysBefore, lengthOf } from './matrixDays.ts'

/** A day's, in rupees, by the place of the shop among all. The other shops have set themselves none. */
const PLANS = [
  { target: 50_000, budget: 1600 },
  { target: 8000, budget: 0 },
]

type ShopIds = readonly string[]

/**
 * Adding in paise keeps sums exact where rupees as fractions would not: 0.1 and 0.2 give 10 + 20 =
 * 30 paise, so 0.3.
 */
const sumOf = <T>(all: readonly T[], rupees: (one: T) => number) =>
  all.reduce((paise, one) => paise + toPaise(rupees(one)), 0) / 100

/**
 * Percent: 250 of 1000 is 25. An empty whole gives 0 instead of a division by zero.
 */
const share = (part: number, whole: number) => (whole > 0 ? (part / whole) * 100 : 0)
/**
 * From 100 to 120 is 20, from 100 to 80 is -20. After a period with nothing the answer is 0,
 * however much came since.
 */
const growth = (now: number, before: number) => (before > 0 ? ((now - before) / before) * 100 : 0)

/**
 * Both ends belong to the range. Cutting to ten characters lets a plain day and a full timestamp
 * be compared alike.
 */
const within =
  ({ from, to }: DayRange) =>
  (day: string) =>
    day.slice(0, 10) >= from && day.slice(0, 10) <= to

function planOf(world: World, shopIds: ShopIds, days: DayRange, of: 'target' | 'budget'): number {
  const shops = world.get(Shops).all
  // A plan belongs to a shop by its position, so the order of the shops matters and there must be
  // at least as many shops as plans. Both shops over 7 days have a target of (50000 + 8000) * 7 =
  // 406000.
  return PLANS.reduce((sum, plan, at) => (shopIds.includes(shops[at]!.id) ? sum + plan[of] : sum), 0) * lengthOf(days)
}

/** Sheets that were sent back are no sales. */
export function sheetsOf(world: World, shopIds: ShopIds, days: DayRange) {
  const isWanted = within(days)
  return world
    .get(DailySales)
    .all.filter(({ shopId, day }) => shopIds.includes(shopId) && isWanted(day))
    .filter(({ status }) => status === 'approved' || status === 'pending')
}

/**
 * The total comes from the amounts on the sheets, the categories and the top product from their
 * lines. A transaction here is a whole sheet, not a line.
 */
export function salesOf(world: World, shopIds: ShopIds, days: DayRange) {
  const sheets = sheetsOf(world, shopIds, days)
  const lines = sheets.flatMap((sheet) => sheet.lines)
  const total = sumOf(sheets, ({ amount }) => amount)
  const before = sumOf(sheetsOf(world, shopIds, daysBefore(days)), ({ amount }) => amount)
  const bottles = (some: typeof lines) => some.reduce((sum, { qty }) => sum + qty, 0)
  // Products with the most bottles come first, whatever they earned; top_product reads the first
  // group.
  const products = [...Map.groupBy(lines, productOf).values()].toSorted((a, b) => bottles(b) - bottles(a))
  // The base for the percentages is the sum of the lines, not of the sheets, so the categories'
  // shares add up to 100.
  const sold = sumOf(lines, ({ amount }) => amount)
  // Goes by when a sheet was created, in UTC, not by the day it is for. Hours without a sheet are
  // left out.
  const hours = Map.groupBy(sheets, ({ createdAt }) => new Date(createdAt).getUTCHours())
  return {
    total_amount: total,
    transaction_count: sheets.length,
    average_transaction: sheets.length ? total / sheets.length : 0,
    target: planOf(world, shopIds, days, 'target'),
    previous_period: before,
    growth_percent: growth(total, before),
    hourly_breakdown: [...hours].map(([hour, some]) => ({
      hour,
      value: sumOf(some, ({ amount }) => amount),
      count: some.length,
    })),
    category_breakdown: [...Map.groupBy(lines, ({ category }) => category)].map(([category, some]) => {
      const amount = sumOf(some, (line) => line.amount)
      return { category, amount, count: bottles(some), percentage: share(amount, sold) }
    }),
    top_product: products[0]?.[0]?.name ?? '',
    top_product_count: bottles(products[0] ?? []),
  }
}

/** What a count has found more or less than the books said. */
const CORRECTIONS = ['adjustment', 'admin_adjustment', 'round_off']
/**
 * Cash takes the last ten and turns them round, since its entries are read as oldest first;
 * expenses, newest first, take the first ten.
 */
const RECENT = 10

export function cashOf(world: World, shopIds: ShopIds, days: DayRange) {
  // Not yet cut to the period: the balances and each person's first entry need all that went
  // before.
  const all = world.get(CashBook).entries.filter(({ shopId }) => shopIds.includes(shopId))
  const dayOf = ({ at }: CashEntry) => businessToday(at)
  const inPeriod = within(days)
  const entries = all.filter((entry) => inPeriod(dayOf(entry)))
  // With his first entry somebody only brings what he held before.
  const firsts = new Set(
    [...Map.groupBy(all, ({ person, shopId }) => `${person.id} ${shopId}`).values()].map(([e]) => e),
  )
  // A first entry is exempt even if its type is 'adjustment'. It then counts as money received and
  // leaves the variance alone.
  const isCorrection = (entry: CashEntry) => CORRECTIONS.includes(entry.type) && !firsts.has(entry)
  // From one hand of the shop into another nothing comes in.
  const isInside = ({ type }: CashEntry) => /_(given|received)$/.test(type)
  // Corrections and handovers are left out of received and paid, yet the balances still contain
  // them.
  const moved = entries.filter((entry) => !isCorrection(entry) && !isInside(entry))
  const amountOf = ({ amount }: CashEntry) => amount
  // A balance is the sum of all entries up to a day; this one stops before the period begins, the
  // actual one includes its last day.
  const opening = sumOf(
    all.filter((entry) => dayOf(entry) < days.from),
    amountOf,
  )
  // Below zero when corrections took money out. Opening 1000, received 500, paid 200 and a
  // correction of -50 give an actual 1250 and an expected 1250 + 50 = 1300.
  const variance = sumOf(entries.filter(isCorrection), amountOf)
  const actual = sumOf(
    all.filter((entry) => dayOf(entry) <= days.to),
    amountOf,
  )
  // The last fitting receipt in the list. Without one in the period the status is 'pending' and
  // the counted total 0.
  const count = world
    .get(CashCounts)
    .receipts.findLast(
      ({ shop_id, business_date }) => shopIds.includes(String(shop_id)) && inPeriod(`${business_date}`),
    )
  // Finds the bank's reference by the id of what an entry is about. If several bank entries are
  // about the same thing, the last one wins.
  const banked = new Map(world.get(BankAccounts).entries.map(({ about, reference }) => [about?.id, reference]))
  return {
    opening_balance: opening,
    total_received: sumOf(
      moved.filter(({ amount }) => amount > 0),
      amountOf,
    ),
    total_paid: sumOf(
      moved.filter(({ amount }) => amount < 0),
      ({ amount }) => -amount,
    ),
    expected_balance: sumOf([actual, -variance], (rupees) => rupees),
    actual_balance: actual,
    variance,
    recent_transactions: moved
      .slice(-RECENT)
      .toReversed()
      .map((entry) => ({
        id: entry.id,
        type: entry.amount > 0 ? 'in' : 'out',
        description: entry.description ?? WORDS[entry.type] ?? entry.type,
        amount: Math.abs(entry.amount),
        timestamp: entry.at.toISOString(),
        reference: (entry.about && banked.get(entry.about.id)) ?? null,
      })),
    breakdown: { denominations: count?.denominations ?? {}, total_counted: count?.total_rupees ?? 0 },
    last_reconciliation_status: count ? 'completed' : 'pending',
  }
}

/**
 * Used when an entry has no description of its own; a type that isn't here is shown as it is.
 * 'adjustment' can only turn up for a first entry, as the others are filtered out.
 */
const WORDS: Readonly<Record<string, string>> = {
  sale: 'Sale',
  submission: 'Bank deposit',
  deposit: 'Bank deposit',
  expense: 'Expense',
  payment: 'Payment',
  purchase: 'Purchase',
  adjustment: 'Cash in hand',
}

/**
 * The cut comes after joining, so low stock is dropped before empty shelves are.
 */
const MOST_ALERTS = 50

/** As it stands now: nobody knows how many bottles there were last month. */
export function inventoryOf(world: World, shopIds: ShopIds, sold: number) {
  // One line for each product in each shop: the same product in two shops counts as two items.
  const lines = shopIds.flatMap((id) => world.get(Shelves).of(id))
  // A shelf booked below zero is worth nothing, rather than lowering the value of the others.
  const value = (some: typeof lines) =>
    sumOf(some, ({ product, bottles }) => Math.max(0, bottles) * costOf(product.mrp))
  const out = lines.filter(({ bottles }) => bottles <= 0)
  // With a least of 6, a stock of 6 is low and 7 is not; 0 and less are already out, so no line is
  // in both lists.
  const low = lines.filter(({ bottles, least }) => bottles > 0 && bottles <= least)
  // The base of the turnover rate: 30 sold with 60 on the shelves is 0.5, and with none left it is
  // 0.
  const bottles = lines.reduce((sum, one) => sum + Math.max(0, one.bottles), 0)
  const alert = (alert_type: string, severity: string) => (line: (typeof lines)[number]) => ({
    product_id: line.product.id,
    product_name: `${line.product.name} ${line.product.size}`,
    alert_type,
    current_stock: line.bottles,
    minimum_stock: line.least,
    expiry_date: null,
    severity,
  })
  return {
    total_items: lines.length,
    total_value: value(lines),
    low_stock_count: low.length,
    out_of_stock_count: out.length,
    expiring_count: 0,
    alerts: [...out.map(alert('out_of_stock', 'high')), ...low.map(alert('low_stock', 'medium'))].slice(0, MOST_ALERTS),
    category_stocks: [...Map.groupBy(lines, ({ product }) => product.category)].map(([category, some]) => ({
      category,
      item_count: some.length,
      value: value(some),
      low_stock_count: some.filter((line) => low.includes(line)).length,
    })),
    turnover_rate: bottles ? sold / bottles : 0,
  }
}

export function expensesOf(world: World, shopIds: ShopIds, days: DayRange) {
  const book = world.get(Expenses)
  const inDays = (wanted: DayRange) => {
    const isWanted = within(wanted)
    return book.all.filter(({ shop_id, expense_date }) => shopIds.includes(shop_id) && isWanted(expense_date))
  }
  // Filtering keeps the order of the book, so recent_expenses can simply take the head of this
  // list.
  const spent = inDays(days)
  const total = sumOf(spent, ({ amount }) => amount)
  const before = sumOf(inDays(daysBefore(days)), ({ amount }) => amount)
  // The budget grows with the length of the range. What remains may be negative: 1600 planned and
  // 1800 spent leave -200.
  const budgeted = planOf(world, shopIds, days, 'budget')
  return {
    total_spent: total,
    budgeted,
    remaining: sumOf([budgeted, -total], (rupees) => rupees),
    categories: [...Map.groupBy(spent, ({ category_id }) => category_id)].map(([id, some]) => {
      const amount = sumOf(some, (one) => one.amount)
      // Plans are set for a shop, not for a category, so a category's own budget is 0.
      return { name: book.nameOf(id), amount, budget: 0, percentage: share(amount, total) }
    }),
    recent_expenses: spent.slice(0, RECENT).map((one) => ({
      id: one.id,
      category: book.nameOf(one.category_id),
      description: one.description,
      amount: one.amount,
      date: one.expense_date,
      vendor_name: null,
      status: 'approved',
    })),
    previous_period: before,
    change_percent: growth(total, before),
  }
}
