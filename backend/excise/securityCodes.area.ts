/*
 * Lists and counts the bottle codes of the user's shops, looks one up, and marks some as damaged.
 * Everyone may read, while marking needs one of the roles in KEEPS_EXCISE. Each route starts from
 * seenBy, so a code of another shop is treated as unknown.
 */
import { fieldsOf, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { KEEPS_EXCISE } from './roles.ts'
import { type CodeStatus, type SecurityCode, SecurityCodes } from './SecurityCodes.ts'

const PATH = '/api/excise/security-codes'

export default area((api, world) => {
  const codes = world.get(SecurityCodes)

  api.get(`${PATH}/search`, (c) => Response.json(codes.seenBy(world.who(c)).map(codeJson)))

  api.get(`${PATH}/stats`, (c) => {
    const own = codes.seenBy(world.who(c))
    const count = (status: CodeStatus) => own.filter((one) => one.status === status).length
    return Response.json({
      total_codes: own.length,
      in_stock: count('in_stock'),
      sold: count('sold'),
      damaged: count('damaged'),
      missing: count('missing'),
      returned: count('returned'),
    })
  })

  api.post(`${PATH}/validate`, async (c) => {
    const own = codes.seenBy(world.who(c))
    const { code } = await fieldsOf(c)
    return Response.json(codeJson(own.find((one) => one.code === code) ?? refuse(404, 'No bottle has this code')))
  })

  /** All or none. */
  api.post(`${PATH}/mark-damaged`, async (c) => {
    const me = world.who(c)
    mayOnly(me, KEEPS_EXCISE, 'mark codes as damaged')
    const fields = await fieldsOf(c)
    // Anything but an array counts as an empty list and is refused with 422 below.
    const wanted: unknown[] = Array.isArray(fields.codes) ? fields.codes : []
    const reason = textOf(fields, 'reason')
    if (!wanted.length || !reason) refuse(422, 'Codes and a reason are needed')
    const own = new Map(codes.seenBy(me).map((one) => [one.code, one]))
    // Every code is looked up before the first one is changed; a single unknown code refuses the
    // whole call and names it.
    const unknown = wanted.filter((code) => !own.has(String(code)))
    if (unknown.length) refuse(404, `No bottle has these codes: ${unknown.join(', ')}`)
    // The map holds the stored objects, so search and stats show the change at once. The former
    // status is overwritten, whatever it was.
    for (const code of wanted) Object.assign(own.get(String(code))!, { status: 'damaged', reason })
    return Response.json({ marked: wanted.length })
  })
})

const codeJson = ({ id, code, productId, shopId, status }: SecurityCode) => ({
  id,
  security_code: code,
  product_id: productId,
  shop_id: shopId,
  status,
  received_date: null,
  sold_date: null,
  warehouse_source: null,
  batch_number: null,
  sale_id: null,
  verified: true,
})
