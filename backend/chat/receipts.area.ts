/*
 * Records what members have received and read, and reports it per member or per message. Reading
 * is kept in two ways on the member's record: a mark up to which all is read, and single message
 * ids. receiptsOf accepts either as read. Both writing routes then send the group a bare
 * receipt_update without counts, so a client has to ask for the new state.
 */
import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { fullName } from '../people/People.ts'
import { Chats } from './Chats.ts'
import { membersOf, receiptsOf } from './receiptsOf.ts'

const MOST_IDS = 100

export default area((api, world) => {
  api.post('/api/chat/groups/:group/read', async (c) => {
    const chats = world.get(Chats)
    const group = chats.group(c.req.param('group'))
    const me = group.of(world.who(c))
    const { up_to_seq } = await fieldsOf(c)
    if (!Number.isInteger(up_to_seq)) refuse(400, 'up_to_seq is missing')
    // The mark never goes back and never passes the last message: with the mark at 40 and lastSeq
    // 57, a late 25 leaves 40, and 999 gives 57.
    me.lastReadSeq = Math.max(me.lastReadSeq, Math.min(up_to_seq as number, group.lastSeq))
    chats.send(group, () => ({ type: 'receipt_update', group_id: group.id }))
    return Response.json({ last_read_seq: me.lastReadSeq })
  })

  api.post('/api/chat/groups/:group/message-receipts', async (c) => {
    const chats = world.get(Chats)
    const group = chats.group(c.req.param('group'))
    const me = group.of(world.who(c))
    const { message_ids: ids, state } = await fieldsOf(c)
    if (!Array.isArray(ids) || ids.length > MOST_IDS) refuse(400, `At most ${MOST_IDS} message_ids`)
    if (state !== 'read' && state !== 'delivered') refuse(400, 'state is "read" or "delivered"')
    for (const id of ids) {
      // A message that was read has also been delivered, so this holds for both states.
      me.delivered.add(id)
      // Has to come before the id joins `read`, or no time would ever be noted. A repeated "read"
      // keeps the first time.
      if (state === 'read' && !me.read.has(id)) me.readTimes.set(id, world.clock.now().toISOString())
      if (state === 'read') me.read.add(id)
    }
    chats.send(group, () => ({ type: 'receipt_update', group_id: group.id }))
    return Response.json({ ok: true })
  })

  api.get('/api/chat/groups/:group/receipts', (c) => {
    const group = world.get(Chats).group(c.req.param('group'))
    group.of(world.who(c))
    const members = membersOf(world, group).map((person) => {
      const { lastReadSeq, muted } = group.of(person)
      return { user_id: person.id, name: fullName(person), last_read_seq: lastReadSeq, muted }
    })
    return Response.json({ members })
  })

  api.get('/api/chat/groups/:group/message-status', (c) => {
    const group = world.get(Chats).group(c.req.param('group'))
    group.of(world.who(c))
    // Ids beyond the first hundred are dropped silently, whereas message-receipts refuses such a
    // list.
    const ids = new Set((c.req.query('ids') ?? '').split(',').slice(0, MOST_IDS))
    // The statuses come in the order of the group's messages, not of the ids asked for, and
    // unknown ids are left out.
    const asked = group.messages.filter(({ id }) => ids.has(id))
    return Response.json({ statuses: asked.map((message) => receiptsOf(world, group, message).status) })
  })
})
