import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Jobs } from './Jobs.ts'

export default area((api, world) => {
  const jobs = world.get(Jobs)

  /**
   * `{ path, seconds?, end?, result?, forget? }`: what becomes of the next job under this path: when and how it ends, or
   * that the server forgets it.
   */
  api.post('/standin/jobs', async (c) => {
    const fields = await fieldsOf(c)
    const path = textOf(fields, 'path') || refuse(400, 'path is missing')
    jobs.order({
      path,
      result: fields.result,
      forget: fields.forget === true,
      ...(typeof fields.seconds === 'number' && { seconds: fields.seconds }),
      ...(fields.end === 'failed' && { end: 'failed' }),
    })
    return done({})
  })
  world.shows('jobs', () => jobs.all)
})
