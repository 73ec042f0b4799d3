/*
 * Tells the sender of a message who has received and read it, by joining the counts and the people
 * that receiptsOf works out.
 */
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { fullName } from '../people/People.ts'
import { Chats } from './Chats.ts'
import { receiptsOf } from './receiptsOf.ts'

export default area((api, world) => {
  /** Only for who wrote it. */
  api.get('/api/chat/groups/:group/message-info/:message', (c) => {
    const me = world.who(c)
    const group = world.get(Chats).group(c.req.param('group'))
    group.of(me)
    const message = group.messages.find(({ id }) => id === c.req.param('message')) ?? refuse(404, 'No such message')
    if (message.sender_id !== me.id) refuse(403, 'Only the sender can see who has read this')
    // For a message too old to be tracked receiptsOf returns no people, so `recipients` is empty
    // and the counts are 0, with `tracked` false to tell this from an unread message.
    const { status, people } = receiptsOf(world, group, message)
    const recipients = people.map(({ person, deliveredAt, readAt }) => ({
      user_id: person.id,
      name: fullName(person),
      delivered_at: deliveredAt ?? null,
      read_at: readAt ?? null,
    }))
    return Response.json({ ...status, recipients })
  })
})
