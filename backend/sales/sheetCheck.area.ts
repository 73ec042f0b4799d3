/*
 * Lets a person of the right role correct the count of a row while a sheet waits, and approve or
 * reject the sheet. Each route starts with sheetFor, which finds the sale and checks shop and
 * role, and ends by answering with the whole sale.
 */
import { done, fieldsOf, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import type { World } from '../World.ts'
import { type DailySale, DailySales, rowIdOf } from './DailySales.ts'
import { approveSheet, rejectSheet } from './decideSheet.ts'
import { wholeSaleJson } from './saleJson.ts'

/** Looking at the rows of a sheet, and approving it. */
export default area((api, world) => {
  const sales = world.get(DailySales)
  const sheetFor = (c: Parameters<World['who']>[0], action: string): DailySale => {
    const me = world.who(c)
    const sale = sales.all.find(({ id, shopId }) => id === c.req.param('id') && me.shopIds.includes(shopId))
    // A sale of another shop counts as not found, and that is answered before the role is checked.
    if (!sale) refuse(404, 'No such sale')
    mayOnly(me, ['manager', 'admin', 'owner'], action)
    return sale
  }

  api.patch('/api/sales/daily-records/:id/items/:row', async (c) => {
    const sale = sheetFor(c, 'count rows of a sale sheet')
    const { quantity } = await fieldsOf(c)
    if (sale.status !== 'pending') refuse(409, 'This sheet does not wait for approval')
    const line = sale.lines.find((one) => rowIdOf(sale, one) === c.req.param('row')) ?? refuse(404, 'No such row')
    // 0 is allowed. Text such as '5' isn't, as isSafeInteger accepts numbers only; the Number()
    // calls are there for the type.
    if (!Number.isSafeInteger(quantity) || Number(quantity) < 0) refuse(400, 'quantity must be a whole number')
    sales.count(sale, line, Number(quantity))
    return done({ record: wholeSaleJson(world, sale) })
  })

  api.post('/api/sales/daily-records/:id/approve', (c) => {
    const sale = sheetFor(c, 'approve a sale sheet')
    approveSheet(world, sale, world.who(c))
    return done(wholeSaleJson(world, sale))
  })

  api.post('/api/sales/daily-records/:id/reject', async (c) => {
    const sale = sheetFor(c, 'reject a sale sheet')
    const reason = textOf(await fieldsOf(c), 'reason')
    return done(wholeSaleJson(world, rejectSheet(world, sale, world.who(c), reason)))
  })
})
