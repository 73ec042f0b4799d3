import { fieldsOf, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Revisions } from './Revisions.ts'

export default area((api, world) => {
  /** The desk has read this job, reply or record anew. */
  api.post('/standin/reread', async (c) => {
    world.get(Revisions).reread(textOf(await fieldsOf(c), 'id'))
    return Response.json({ ok: true })
  })
})
