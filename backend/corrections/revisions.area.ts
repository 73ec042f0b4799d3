import { fieldsOf, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Revisions } from './Revisions.ts'

export default area((api, world) => {
  /** `{ id }`: the desk has read this job, reply, record or close anew. Who acts on the older revision is refused. */
  api.post('/standin/reread', async (c) => {
    world.get(Revisions).reread(textOf(await fieldsOf(c), 'id'))
    return Response.json({ ok: true })
  })
})
