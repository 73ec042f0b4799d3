import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'

interface Expense {
  readonly id: string
  readonly tenant_id: string
  readonly shop_id: string
  readonly shop_name: string
  readonly category_id: string
  /** In rupees. */
  readonly amount: number
  readonly description: string
  readonly expense_date: string
  readonly payment_method: string
  readonly notes: string
  readonly created_by: string
  readonly created_at: string
}

/** What the shops have spent, the newest first. */
class Expenses {
  all: readonly Expense[] = []
}

export default area((api, world) => {
  const expenses = world.get(Expenses)
  api.get('/api/finance/expenses', (c) => {
    const { shopIds } = world.who(c)
    const { shop_id: shopId, start_date = '', end_date = '9', limit = '100' } = c.req.query()
    const found = expenses.all.filter((one) => shopIds.includes(one.shop_id) && (!shopId || one.shop_id === shopId))
    const days = found.filter(
      ({ expense_date: date }) => date.slice(0, 10) >= start_date && date.slice(0, 10) <= end_date,
    )
    return done({ expenses: days.slice(0, Number(limit)) })
  })

  api.post('/api/finance/expenses', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const { amount } = fields
    if (typeof amount !== 'number' || !(amount > 0)) refuse(400, 'The amount must be more than 0')
    const shopId = textOf(fields, 'shop_id')
    if (!me.shopIds.includes(shopId)) refuse(403, 'Not a shop of yours')
    const now = world.clock.now().toISOString()
    const expense: Expense = {
      id: crypto.randomUUID(),
      tenant_id: me.tenantId,
      shop_id: shopId,
      shop_name: world.get(Shops).all.find(({ id }) => id === shopId)?.name ?? '',
      category_id: textOf(fields, 'category_id'),
      amount,
      description: textOf(fields, 'description'),
      expense_date: textOf(fields, 'expense_date') || now,
      payment_method: textOf(fields, 'payment_method'),
      notes: textOf(fields, 'notes'),
      created_by: me.id,
      created_at: now,
    }
    expenses.all = [expense, ...expenses.all]
    return done(expense, undefined, 201)
  })

  world.shows('expenses', () => expenses.all)
})
