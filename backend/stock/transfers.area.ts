/*
 * Serves stock transfers between the shops of one firm: listing them, showing one, asking for a
 * new one and deciding it. The signed-in person goes along to Transfers on each call, and what
 * comes back is turned into an answer by its `toJson`. A new transfer is checked here first, so
 * `ask` gets two different shops, a day and at least one whole line. Approving, rejecting and
 * cancelling differ only in the decision handed to `decide`.
 */
import { isJsonObject } from '#core/json/JsonFields.ts'
import { readDateTime } from '#core/time/readTime.ts'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from './Shelves.ts'
import { type TransferLine, Transfers } from './Transfers.ts'

const PATH = '/api/inventory/transfers'

export default area((api, world) => {
  const transfers = world.get(Transfers)
  const shops = world.get(Shops)

  api.get(PATH, (c) => {
    const { shop_id, status, limit = '50', offset = '0' } = c.req.query()
    const me = world.who(c)
    // An absent or empty shop_id leaves this falsy, and the first filter then lets everything
    // through. A given one matches either end of a transfer.
    const shopId = shop_id && shops.of(me, shop_id).id
    const found = transfers
      .seenBy(me)
      .filter((one) => !shopId || one.fromShopId === shopId || one.toShopId === shopId)
      .filter((one) => !status || one.status === status)
    // Query values are text and must become numbers before they are added: offset 50 and limit 50
    // cut from 50 to 100, while joined text would give 5050. The count sent along is of all
    // matches, not of this page.
    const page = found.slice(Number(offset), Number(offset) + Number(limit))
    return done({ transfers: page.map(transfers.toJson), count: found.length })
  })

  api.get(`${PATH}/:id`, (c) => done({ transfer: transfers.toJson(transfers.of(world.who(c), c.req.param('id'))) }))

  api.post(PATH, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const from = shops.of(me, fields.from_shop_id)
    // The receiving shop is sought among all shops of the firm, not through `shops.of` with the
    // person, as the sending one is.
    const to = shops.all.find(({ id, tenantId }) => id === fields.to_shop_id && tenantId === me.tenantId)
    const day = readDateTime(textOf(fields, 'transfer_date'))
    if (!to || to.id === from.id) refuse(400, 'Source and destination must be different shops')
    if (!day) refuse(400, 'transfer_date is required')
    const known = new Set(
      world
        .get(Shelves)
        .of(from.id)
        .map(({ product }) => product.id),
    )
    const items: readonly unknown[] = Array.isArray(fields.items) ? fields.items : []
    const lines = items.filter(isJsonObject).map(({ product_id, quantity }): TransferLine => {
      const isWhole = typeof quantity === 'number' && Number.isInteger(quantity) && quantity >= 1
      if (typeof product_id !== 'string' || !known.has(product_id) || !isWhole) refuse(400, 'An item is not whole')
      return { id: crypto.randomUUID(), productId: product_id, quantity }
    })
    // Items that are not objects were dropped by the filter, so fewer lines than items means a bad
    // one: of two items with one being 5, one line is left. A missing or non-array `items` ends
    // here too.
    if (lines.length === 0 || lines.length < items.length) refuse(400, 'items are required')
    const asked = {
      fromShopId: from.id,
      toShopId: to.id,
      day: day.toISOString(),
      notes: textOf(fields, 'notes'),
      lines,
    }
    return done({ transfer: transfers.toJson(transfers.ask(me, asked)) }, undefined, 201)
  })

  api.post(`${PATH}/:id/approve`, (c) =>
    done({ transfer: transfers.toJson(transfers.decide(c.req.param('id'), world.who(c), { status: 'approved' })) }),
  )

  api.post(`${PATH}/:id/reject`, async (c) => {
    const me = world.who(c)
    const reason = textOf(await fieldsOf(c), 'reason') || refuse(400, 'A reason is needed')
    return done({ transfer: transfers.toJson(transfers.decide(c.req.param('id'), me, { status: 'rejected', reason })) })
  })

  api.post(`${PATH}/:id/cancel`, (c) =>
    done({ transfer: transfers.toJson(transfers.decide(c.req.param('id'), world.who(c), { status: 'cancelled' })) }),
  )
})
