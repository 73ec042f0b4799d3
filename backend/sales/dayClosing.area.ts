/*
 * Reads and saves the closing figures of one shop for one day. Both routes find the shop through
 * the person who asks, and only the id found that way goes on to the store, together with the
 * date.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { DayClosings } from './DayClosings.ts'

const GROUPS = ['cash_denominations', 'cash_total', 'upi_breakdown', 'upi_total', 'expenses', 'expense_total']

export default area((api, world) => {
  const closings = world.get(DayClosings)
  world.shows('day_closings', () => closings.all)

  api.get('/api/sales/day-closing', (c) => {
    const { shop_id = '', date = '' } = c.req.query()
    // A day without a closing is answered with an empty object, not with a 404.
    return done(closings.find(world.get(Shops).of(world.who(c), shop_id).id, date) ?? {})
  })

  api.post('/api/sales/day-closing', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const date = textOf(fields, 'date') || refuse(400, 'date is missing')
    const shop = world.get(Shops).of(me, textOf(fields, 'shop_id'))
    // shop_id, date and unknown names are dropped here; a group that was not sent stays absent.
    const brought = Object.fromEntries(Object.entries(fields).filter(([name]) => GROUPS.includes(name)))
    return done(closings.save(me, shop.id, date, brought))
  })
})
