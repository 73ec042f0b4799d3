/*
 * Sends the codes for reverting an approved sale, and answers with a masked email and phone number
 * and the time at which the codes expire.
 */
import { may } from '#core/access/permissions.ts'
import { done, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { DailySales } from './DailySales.ts'
import { RevertCodes } from './RevertCodes.ts'

export default area((api, world) => {
  const codes = world.get(RevertCodes)

  api.post('/api/sales/daily-sales/:id/revert/request-otp', (c) => {
    const me = world.who(c)
    // Only sales of the person's own shops are found; the right is asked next and the status last,
    // so someone without the right isn't told whether the sale is approved.
    const isMine = ({ id, shopId }: { id: string; shopId: string }) =>
      id === c.req.param('id') && me.shopIds.includes(shopId)
    const sale = world.get(DailySales).all.find(isMine) ?? refuse(404, 'No such sale')
    if (!may(me.role, 'revertSales')) refuse(403, 'Only an administrator may revert a sale')
    if (sale.status !== 'approved') refuse(409, 'Only an approved sale can be reverted')
    const { expiresAt } = codes.send(sale.id, me.id)
    const email = me.email.replace(/^(.)[^@]*/, '$1***')
    return done({
      sale_id: sale.id,
      message: `OTP sent to ${email} and ******${me.phone.slice(-4)}`,
      email_sent: true,
      phone_sent: true,
      expires_at: expiresAt.toISOString(),
    })
  })
})
