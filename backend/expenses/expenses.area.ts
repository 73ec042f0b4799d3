/*
 * Serves expenses and their categories over HTTP, reading and extending the lists of one shared
 * Expenses. Reads are narrowed to the caller's tenant or shops. Writes check their input first and
 * change something only after that, an expense through bookExpense, which also moves the money.
 */
import { toPaise } from '#core/money/rupees.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { done, fieldsOf, isRupees, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { bookExpense } from './bookExpense.ts'
import { type Expense, type ExpenseCategory, Expenses } from './Expenses.ts'

const FINANCE = '/api/finance'

/**
 * Adds whole paise, so that fractions of a rupee don't drift: 6420.5 and 900 become 642050 + 90000
 * = 732050, which is 7320.5 rupees.
 */
const sumOf = (expenses: readonly Expense[]) => expenses.reduce((paise, { amount }) => paise + toPaise(amount), 0) / 100

export default area((api, world) => {
  const expenses = world.get(Expenses)
  const json = (expense: Expense) => ({
    ...expense,
    category_name: expenses.nameOf(expense.category_id),
    shop_name: world.get(Shops).withId(expense.shop_id)?.name ?? '',
  })

  api.get(`${FINANCE}/expense-categories`, (c) => {
    const { tenantId } = world.who(c)
    return done({ categories: expenses.categories.filter(({ tenant_id }) => tenant_id === tenantId) })
  })

  api.post(`${FINANCE}/expense-categories`, async (c) => {
    const me = world.who(c)
    mayOnly(me, ['owner', 'admin', 'manager'], 'create expense categories')
    const fields = await fieldsOf(c)
    // An empty name is refused too. The lines below count on refuse not returning.
    const name = textOf(fields, 'name') || refuse(400, 'A name is needed')
    // "diesel" clashes with "Diesel", but only within one tenant. Inactive categories count as
    // well.
    const isSame = (one: ExpenseCategory) =>
      one.tenant_id === me.tenantId && one.name.toLowerCase() === name.toLowerCase()
    if (expenses.categories.some(isSame)) refuse(409, 'There is such a category')
    const description = textOf(fields, 'description')
    const category = { id: crypto.randomUUID(), tenant_id: me.tenantId, name, description, is_active: true }
    expenses.categories = [...expenses.categories, category]
    return done(category, undefined, 201)
  })

  api.get(`${FINANCE}/expenses`, (c) => {
    const { shopIds } = world.who(c)
    // The defaults leave both ends open for text comparison: every day sorts after '', and a day
    // of a year such as 2000 sorts before '9'.
    const { shop_id: shopId, start_date = '', end_date = '9', limit = '100' } = c.req.query()
    const found = expenses.all.filter(({ shop_id, expense_date }) => {
      const day = expense_date.slice(0, 10)
      // Asking for a shop that isn't the caller's gives an empty list, not a refusal. Both end
      // days are included.
      return shopIds.includes(shop_id) && (!shopId || shop_id === shopId) && day >= start_date && day <= end_date
    })
    // The list is newest first, so the limit drops the oldest.
    return done({ expenses: found.slice(0, Number(limit)).map(json) })
  })

  api.post(`${FINANCE}/expenses`, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const { amount } = fields
    if (!isRupees(amount)) refuse(400, 'The amount must be more than 0')
    const shop = world.get(Shops).of(me, textOf(fields, 'shop_id'))
    // The id must belong to the caller's tenant; another tenant's category is answered like one
    // that doesn't exist.
    const category =
      expenses.categories.find(({ id, tenant_id }) => id === fields.category_id && tenant_id === me.tenantId) ??
      refuse(400, 'No such category')
    const expense = bookExpense(world, me, {
      shop_id: shop.id,
      category_id: category.id,
      amount,
      description: textOf(fields, 'description'),
      expense_date: textOf(fields, 'expense_date') || world.clock.now().toISOString(),
      payment_method: textOf(fields, 'payment_method'),
      notes: textOf(fields, 'notes'),
    })
    return done(json(expense), undefined, 201)
  })

  /** Of this month and all the caller's shops. */
  api.get(`${FINANCE}/reports/expense-summary`, (c) => {
    const { shopIds } = world.who(c)
    // Year and month, seven characters, which every expense_date of that month begins with.
    const month = businessToday(world.clock.now()).slice(0, 7)
    const found = expenses.all.filter(
      ({ shop_id, expense_date }) => shopIds.includes(shop_id) && expense_date.startsWith(month),
    )
    // A category without expenses this month is absent, not listed with 0.
    const byCategory = [...Map.groupBy(found, ({ category_id }) => category_id)].map(([id, some]) => ({
      category_name: expenses.nameOf(id),
      amount: sumOf(some),
    }))
    return done({ total_expenses: sumOf(found), expenses_by_category: byCategory })
  })

  // Given as functions because adding replaces the whole list; an array handed over here would
  // stay as it was at the start.
  world.shows('expenses', () => expenses.all)
  world.shows('expense_categories', () => expenses.categories)
})
