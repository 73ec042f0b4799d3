/*
 * Lists licences, renews them and takes fee payments. A renewal changes the licence in place, so
 * the dashboard's count of days follows it; a payment is a separate record and leaves the licence
 * as it was.
 */
import { readDateTime } from '#core/time/readTime.ts'
import { fieldsOf, isRupees, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { type Licence, Licences } from './Licences.ts'
import { KEEPS_EXCISE } from './roles.ts'

const PATH = '/api/excise/licenses'

export default area((api, world) => {
  const licences = world.get(Licences)

  api.get(PATH, (c) => Response.json(licences.seenBy(world.who(c)).map(licenceJson)))

  /** The same date again changes nothing. */
  api.post(`${PATH}/:id/renew`, async (c) => {
    const me = world.who(c)
    mayOnly(me, KEEPS_EXCISE, 'renew licenses')
    const licence = licences.withId(me, c.req.param('id'))
    const expiry = textOf(await fieldsOf(c), 'new_expiry_date')
    // The parsed value only serves as a check. The text is stored as it came, so the client reads
    // back exactly what it sent.
    if (!readDateTime(expiry)) refuse(422, 'new_expiry_date is no date')
    licence.expiry = expiry
    licence.updatedAt = world.clock.now()
    return Response.json(licenceJson(licence))
  })

  /** Each call is a payment. */
  api.post(`${PATH}/pay-fee`, async (c) => {
    const me = world.who(c)
    mayOnly(me, KEEPS_EXCISE, 'pay license fees')
    const fields = await fieldsOf(c)
    // The licence must belong to one of the user's shops, or the call ends in 404 before a payment
    // is written.
    const licence = licences.withId(me, fields.license_id)
    const { amount } = fields
    // Past this check amount is known to be a number, as pay needs it.
    if (!isRupees(amount)) return refuse(422, 'The amount must be above 0')
    const [method, reference] = [textOf(fields, 'payment_method'), textOf(fields, 'transaction_ref')]
    const { id } = licences.pay({ licenceId: licence.id, amount, method, reference, by: me.id })
    return Response.json({ id, license_id: licence.id, amount }, { status: 201 })
  })
})

const licenceJson = (one: Licence) => ({
  id: one.id,
  tenant_id: one.tenantId,
  shop_id: one.shopId,
  license_number: one.number,
  license_type: one.type,
  issued_date: one.issued,
  expiry_date: one.expiry,
  monthly_fee: one.fee,
  issuing_authority: one.authority,
  is_active: true,
  bank_account_id: null,
  license_conditions: null,
  license_category: 'retail',
  restrictions: null,
  created_at: one.issued,
  updated_at: one.updatedAt.toISOString(),
})
