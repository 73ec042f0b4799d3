/*
 * The routes by which a page is sent to be checked and its result asked for later. The POST checks
 * the form and opens the operation in Prechecks; the GET asks again with the same id, shop and
 * photo hash until the verdict comes. A third route queues the verdicts for the next pages.
 */
import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { Prechecks } from './Prechecks.ts'
import { verdictOf } from './verdicts.ts'

const PATH = '/api/sales/smart-sale/precheck'
const KINDS = ['sale_sheet', 'invoice', 'gate_pass', 'auto']

export default area((api, world) => {
  const checks = world.get(Prechecks)

  api.post(PATH, async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const id = c.req.header('X-Precheck-Operation') || refuse(400, 'X-Precheck-Operation is missing')
    const file = form.get('file')
    if (!(file instanceof Blob)) refuse(400, 'file is missing')
    // A missing kind becomes "null" and is refused as well. The kind is only checked and has no
    // effect on the verdict.
    if (!KINDS.includes(String(form.get('kind')))) refuse(400, 'kind is unknown')
    // Settled before take, so a request with a wrong shop uses up no verdict and counts as no paid
    // page.
    const shopId = world.get(Shops).of(me, form.get('shop_id')).id
    return checks.answer(await checks.take({ id, personId: me.id, shopId }, file))
  })

  api.get(`${PATH}/operations/:id`, (c) => {
    const me = world.who(c)
    const shopId = world.get(Shops).of(me, c.req.query('shop_id')).id
    const source = c.req.header('X-Precheck-Source-SHA256') ?? ''
    return checks.answer(checks.find({ id: c.req.param('id'), personId: me.id, shopId, source }))
  })

  /** `{ verdicts: ["red", …] }`: what the next photographed pages are told: `red`, `junk`, … or whole answers. */
  api.post('/standin/verdicts', async (c) => {
    const { verdicts } = await fieldsOf(c)
    if (!Array.isArray(verdicts)) refuse(400, 'verdicts is no list')
    checks.ordered.push(...verdicts.map(verdictOf))
    return Response.json({ ok: true })
  })
})
