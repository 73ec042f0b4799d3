/*
 * Asks who is calling and reads the body's fields, then hands both to SaleBookings or notes the
 * body among the doubts that the world shows.
 */
import { fieldsOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { SaleBookings } from './SaleBookings.ts'

const PATH = '/api/sales/smart-sale'

export default area((api, world) => {
  const bookings = world.get(SaleBookings)
  const doubts: unknown[] = []
  world.shows('sale_doubts', () => doubts)

  api.post(`${PATH}/finalize`, async (c) => {
    const me = world.who(c)
    return c.json(await bookings.finalize(me, await fieldsOf(c)), 201)
  })

  api.post(`${PATH}/apply`, async (c) => {
    const me = world.who(c)
    return c.json(await bookings.apply(me, await fieldsOf(c)), 201)
  })

  api.post(`${PATH}/doubt/resolve`, async (c) => {
    const me = world.who(c)
    const answer = await fieldsOf(c)
    // The result isn't used, but a throw here keeps the doubt off the list.
    world.get(Shops).of(me, answer.shop_id)
    // The phone comes last, so the caller's own replaces one in the body.
    doubts.push({ ...answer, phone: me.phone })
    return c.json({ persisted: true })
  })
})
