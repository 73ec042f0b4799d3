/*
 * Takes a count posted to a chat group and answers with its receipt; the caller and the group are
 * looked up before the body is read.
 */
import { fieldsOf } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import { CashCounts } from './CashCounts.ts'

export default area((api, world) => {
  const counts = world.get(CashCounts)
  api.post('/api/chat/groups/:group/cash-counts', async (c) => {
    const me = world.who(c)
    const group = world.get(Chats).group(c.req.param('group'))
    group.of(me)
    return Response.json({ state: 'count_recorded_only', receipt: counts.record(me, group, await fieldsOf(c)) })
  })
})
