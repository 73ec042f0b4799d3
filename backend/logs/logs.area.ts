/*
 * Takes batches of log entries from people who are signed in and keeps them in memory in order of
 * arrival, listed as log_batches.
 */
import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'

export default area((api, world) => {
  const batches: Record<string, unknown>[] = []
  world.shows('log_batches', () => batches)

  api.post('/api/logs/batch', async (c) => {
    const { phone } = world.who(c)
    const batch = await fieldsOf(c)
    if (!Array.isArray(batch.logs)) refuse(400, 'logs is no list')
    batches.push({ sent_by: phone, ...batch })
    return Response.json({ received: batch.logs.length })
  })
})
