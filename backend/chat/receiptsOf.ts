import { People } from '../people/People.ts'
import type { World } from '../World.ts'
import type { Group, Message } from './Group.ts'

const DAY_MS = 86_400_000
/** Before the third day of the demo world nobody noted who reads what. */
const UNTRACKED_DAYS = 19

export const membersOf = (world: World, group: Group) => world.get(People).all.filter(group.belongs)

/** Who has got a message, and who has read it; the counts always fit the list. */
export function receiptsOf(world: World, group: Group, message: Message) {
  const { id, seq, sender_id, created_at } = message
  const age = world.clock.now().getTime() - new Date(created_at).getTime()
  const tracked = age < UNTRACKED_DAYS * DAY_MS
  const others = tracked ? membersOf(world, group).filter((person) => person.id !== sender_id) : []
  const people = others.map((person) => {
    const { delivered, read, lastReadSeq, readTimes } = group.of(person)
    const isRead = read.has(id) || lastReadSeq >= seq
    const readAt = isRead ? (readTimes.get(id) ?? created_at) : undefined
    return { person, readAt, deliveredAt: isRead || delivered.has(id) ? created_at : undefined }
  })
  const status = {
    message_id: id,
    group_id: group.id,
    tracked,
    recipient_count: people.length,
    delivered_count: people.filter(({ deliveredAt }) => deliveredAt).length,
    read_count: people.filter(({ readAt }) => readAt).length,
    sent_at: created_at,
  }
  return { status, people }
}
