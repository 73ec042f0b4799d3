import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'

const GROUPS = ['cash_denominations', 'cash_total', 'upi_breakdown', 'upi_total', 'expenses', 'expense_total']

/** What each shop has said at the end of a day, by shop and date. */
class DayClosings {
  readonly all = new Map<string, Readonly<Record<string, unknown>>>()
}

export default area((api, world) => {
  const closings = world.get(DayClosings)
  world.shows('day_closings', () => [...closings.all.values()])

  api.get('/api/sales/day-closing', (c) => {
    const { shop_id = '', date } = c.req.query()
    return done(closings.all.get(`${world.get(Shops).of(world.who(c), shop_id).id} ${date}`) ?? {})
  })

  /** Keeps the parts that it doesn't bring. */
  api.post('/api/sales/day-closing', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const date = textOf(fields, 'date') || refuse(400, 'date is missing')
    const shop_id = world.get(Shops).of(me, textOf(fields, 'shop_id')).id
    const key = `${shop_id} ${date}`
    const created = { id: crypto.randomUUID(), created_at: world.clock.now().toISOString() }
    const brought = Object.fromEntries(Object.entries(fields).filter(([name]) => GROUPS.includes(name)))
    const closing = { ...created, ...closings.all.get(key), shop_id, date, ...brought }
    closings.all.set(key, closing)
    return done(closing)
  })
})
