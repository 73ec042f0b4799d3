import { done, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { DailySales } from './DailySales.ts'
import { wholeSaleJson } from './saleJson.ts'

/** A rejected sheet is never changed: its copy is corrected and sent anew. */
export default area((api, world) => {
  const sales = world.get(DailySales)

  api.post('/api/sales/daily-sales/:id/copy', (c) => {
    const me = world.who(c)
    const sale = sales.all.find(({ id, shopId }) => id === c.req.param('id') && me.shopIds.includes(shopId))
    if (!sale) refuse(404, 'No such sale')
    if (sale.status !== 'rejected') refuse(409, { message: 'Only a rejected sheet can be copied' })
    const { id: _id, rejection: _rejection, ...same } = sale
    const createdAt = world.clock.now().toISOString()
    // Its rows, too: a count of one sheet would change both.
    const copy = sales.add({ ...structuredClone(same), status: 'draft', createdAt, createdById: me.id })
    return done(wholeSaleJson(world, copy), undefined, 201)
  })
})
