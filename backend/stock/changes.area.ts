/*
 * Serves the calls that change stock counts and those that decide on requested counts and product
 * changes. An adjustment is checked here and goes straight to the shelf, while requests are handed
 * to StockUpdates and ProductChanges, which apply the decision. The person comes from the call
 * itself and is passed along, so what they see and decide depends on them.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { may } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import { ProductChanges } from './ProductChanges.ts'
import { Shelves } from './Shelves.ts'
import { StockUpdates } from './StockUpdates.ts'

const UPDATES = '/api/inventory/stock-update-requests'
const PRICES = '/api/inventory/product-change-requests'

export default area((api, world) => {
  const shelves = world.get(Shelves)
  const shops = world.get(Shops)
  const updates = world.get(StockUpdates)
  const prices = world.get(ProductChanges)

  api.post('/api/inventory/stocks/adjust', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    if (!may(me, 'manageProducts')) refuse(403, { code: 'not_allowed', error: 'Not for this role' })
    const shop = shops.of(me, fields.shop_id)
    const { quantity, adjustment_type: type } = fields
    // Only whole numbers from 1 up; the direction comes from the type, never from a minus sign.
    if (typeof quantity !== 'number' || !Number.isInteger(quantity) || quantity < 1) refuse(400, 'Not a quantity')
    if ((type !== 'add' && type !== 'remove') || !textOf(fields, 'reason')) refuse(400, 'Not whole')
    const line = shelves.of(shop.id).find(({ product }) => product.id === fields.product_id)
    if (!line) refuse(404, 'No such product')
    const after = line.bottles + (type === 'add' ? quantity : -quantity)
    // Only removing is held at zero. Adding is allowed on a shelf that is below it: 5 added to -2
    // gives 3.
    if (type === 'remove' && after < 0) refuse(422, `Only ${Math.max(0, line.bottles)} bottles are there`)
    // correct takes the difference, not the new count.
    shelves.correct(shop.id, line.product.id, after - line.bottles)
    return done({ new_quantity: after })
  })

  api.get(UPDATES, (c) => {
    const { shop_id, status } = c.req.query()
    return done({ data: updates.of(world.who(c), shop_id, status).map(updates.toJson) })
  })
  api.put(`${UPDATES}/:id/approve`, (c) =>
    done(updates.toJson(updates.decide(c.req.param('id'), world.who(c), 'approved'))),
  )
  api.put(`${UPDATES}/:id/reject`, (c) =>
    done(updates.toJson(updates.decide(c.req.param('id'), world.who(c), 'rejected'))),
  )

  api.get(PRICES, (c) => {
    const { status, page_size = '20' } = c.req.query()
    const { tenantId } = world.who(c)
    // Narrowed by firm, not by shop; without a status all of the firm's requests count.
    const found = prices.requests.filter((one) => one.tenantId === tenantId && (!status || one.status === status))
    // Turned round before the cut, so the page holds the last entries of the list, the latest in
    // front.
    return done({ requests: found.toReversed().slice(0, Number(page_size)) })
  })
  api.post(`${PRICES}/:id/approve`, (c) => done(prices.decide(world.who(c), c.req.param('id'), 'approved')))
  api.post(`${PRICES}/:id/reject`, async (c) => {
    const me = world.who(c)
    if (!textOf(await fieldsOf(c), 'reason')) refuse(400, 'A reason is needed')
    return done(prices.decide(me, c.req.param('id'), 'rejected'))
  })
})
