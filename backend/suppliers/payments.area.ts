/*
 * Takes payments to suppliers and keeps them in a list in memory. The client's own request id
 * serves as the id of the payment, so a repeat with the same content gets the first record back
 * and nothing is added. The same id with other content is a conflict.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'

interface Payment {
  id: string
  tenant_id: string
  vendor_id: string
  transaction_type: 'payment'
  amount: number
  payment_method: string
  reference_no: string
  description: string
  created_by: string
}

class Payments {
  readonly all: Payment[] = []
}

export default area((api, world) => {
  const payments = world.get(Payments)
  api.post('/api/finance/vendors/transactions', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const id = textOf(fields, 'client_request_id') || refuse(400, { code: 'vendor_transaction_invalid' })
    const { amount } = fields
    if (typeof amount !== 'number' || amount <= 0) refuse(400, { code: 'vendor_transaction_invalid' })
    const payment: Payment = {
      id,
      tenant_id: me.tenantId,
      vendor_id: textOf(fields, 'vendor_id'),
      transaction_type: 'payment',
      amount,
      payment_method: textOf(fields, 'payment_method'),
      reference_no: textOf(fields, 'reference_no'),
      description: textOf(fields, 'description'),
      created_by: me.id,
    }
    const known = payments.all.find((one) => one.id === id)
    // Comparing as text works because both records come from the same literal and so have their
    // keys in the same order. Firm and author are part of it, so another person's request under
    // this id conflicts too.
    if (known && JSON.stringify(known) !== JSON.stringify(payment)) refuse(409, { code: 'client_request_conflict' })
    if (!known) payments.all.push(payment)
    return done(known ?? payment)
  })
  world.shows('payments', () => payments.all)
})
