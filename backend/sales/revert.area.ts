/*
 * Opens an approved sale again in two calls: the first sends one-time codes, the second brings
 * them back with a reason. Both get the sale through saleFor, so shop, right and status are
 * checked anew when the codes arrive, as the sale may have changed in between.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import type { Person } from '../people/People.ts'
import { may } from '../people/rights.ts'
import { type DailySale, DailySales } from './DailySales.ts'
import { revertSheet } from './decideSheet.ts'
import { RevertCodes } from './RevertCodes.ts'
import { wholeSaleJson } from './saleJson.ts'

export default area((api, world) => {
  const codes = world.get(RevertCodes)

  const saleFor = (me: Person, id: string): DailySale => {
    // A sale of someone else's shop answers 404, like one that doesn't exist.
    const isMine = (sale: DailySale) => sale.id === id && me.shopIds.includes(sale.shopId)
    const sale = world.get(DailySales).all.find(isMine) ?? refuse(404, 'No such sale')
    if (!may(me, 'revertSales')) refuse(403, 'Only an administrator may revert a sale')
    if (sale.status !== 'approved') refuse(409, 'Only an approved sale can be reverted')
    return sale
  }

  api.post('/api/sales/daily-sales/:id/revert/request-otp', (c) => {
    const me = world.who(c)
    const sale = saleFor(me, c.req.param('id'))
    const { expiresAt } = codes.send(sale.id, me)
    // Keeps the first character and everything from the @ on, so a name of six letters shows as
    // one letter and three stars.
    const email = me.email.replace(/^(.)[^@]*/, '$1***')
    return done({
      sale_id: sale.id,
      message: `OTP sent to ${email} and ******${me.phone.slice(-4)}`,
      email_sent: true,
      phone_sent: true,
      expires_at: expiresAt.toISOString(),
    })
  })

  api.post('/api/sales/daily-sales/:id/revert', async (c) => {
    const me = world.who(c)
    const sale = saleFor(me, c.req.param('id'))
    const fields = await fieldsOf(c)
    const reason = textOf(fields, 'reason') || refuse(400, 'reason is missing')
    const typed = { email: textOf(fields, 'email_otp'), phone: textOf(fields, 'phone_otp') }
    // Asked after the reason, so a request without one is refused before the codes are looked at.
    if (!codes.accepts(sale.id, me.id, typed)) refuse(400, 'Invalid or expired OTP')
    revertSheet(world, sale, me, reason)
    return done(wholeSaleJson(world, sale))
  })
})
