/*
 * Serves pictures by id under three addresses with one handler, and adds new ones on order. Both
 * sides meet in the Pictures of the world: an added picture is stored under a firm, and the
 * handler finds it only for a person of that firm.
 */
import type { Context } from 'hono'
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { BALAJI } from '../people/tenants.ts'
import { answerPicture } from './answerPicture.ts'
import { Pictures, type SceneName, scenes } from './Pictures.ts'

export default area((api, world) => {
  const answer = (c: Context) => answerPicture(world.get(Pictures).seenBy(world.who(c), c.req.param('id') ?? ''))
  for (const path of ['sales/register-photos', 'inventory/register-photos', 'finance/receipts/media']) {
    api.get(`/api/${path}/:id`, answer)
  }

  /** `{ scene?, phone? }`: a new picture of that person's firm; the answer holds its address. */
  api.post('/standin/media', async (c) => {
    const fields = await fieldsOf(c)
    const scene =
      scenes[(textOf(fields, 'scene') || 'page') as SceneName] ?? refuse(400, `scene is one of ${Object.keys(scenes)}`)
    // Without a phone the picture goes to the same firm as the demo pictures.
    const tenantId = fields.phone ? world.get(People).known(fields.phone).tenantId : BALAJI.id
    const id = world.get(Pictures).add(tenantId, scene())
    return Response.json({ id, url: `/api/chat/media/${id}` })
  })
})
