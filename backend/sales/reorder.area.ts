/*
 * Changes only how a sale's rows are listed: the request names some rows with positions, and the
 * result is kept in `sale.order`, which itemsOf reads when the sale is shown. `sale.lines` itself
 * isn't touched.
 */
import { done, fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { DailySales, rowIdOf } from './DailySales.ts'
import { itemsOf, wholeSaleJson } from './saleJson.ts'

/** The order in which a sheet's rows are shown. Rows that aren't named keep their places. */
export default area((api, world) => {
  api.patch('/api/sales/daily-records/:id/items/reorder', async (c) => {
    const me = world.who(c)
    const sale = world.get(DailySales).all.find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'No such sale')
    if (!me.shopIds.includes(sale.shopId)) refuse(403, 'Not a shop of yours')
    const { items } = await fieldsOf(c)
    const asked = Array.isArray(items) ? (items as readonly { id?: unknown; position?: unknown }[]) : []
    const byId = new Map(sale.lines.map((line) => [rowIdOf(sale, line), line]))
    const isWrong = ({ id, position }: (typeof asked)[number]) => !byId.has(String(id)) || !Number.isInteger(position)
    if (asked.length === 0 || asked.some(isWrong)) refuse(422, 'Not rows of this sale')
    const moved = asked.toSorted((a, b) => Number(a.position) - Number(b.position)).map(({ id }) => String(id))
    const named = new Set(moved)
    // Named rows trade places among themselves: with A, B, C, D shown and D asked for 1, B for 2,
    // the places of B and D take D, then B, which gives A, D, C, B. Positions thus only rank the
    // rows.
    sale.order = itemsOf(sale).map(({ id }) => byId.get(named.has(id) ? moved.shift()! : id)!)
    return done(wholeSaleJson(world, sale))
  })
})
