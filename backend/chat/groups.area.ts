/*
 * Tells a person which groups he has, who is in them and whom else he could write to, and opens
 * direct chats. Each row of the list is made for the one who asks: the name of a direct chat, the
 * last message and the unread count depend on who that is. The one thing these requests store is a
 * new direct chat.
 */
import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { runsTheShop } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { Chats } from './Chats.ts'
import { Group } from './Group.ts'
import { policyJson } from './groupPolicy.ts'

/** A group whose last words the list doesn't tell: whoever shows them asks for the message itself. */
const isWithoutPreview = (group: Group) => group.form.profile === 'bank_deposit'

export default area((api, world) => {
  api.get('/api/chat/groups', (c) => {
    const me = world.who(c)
    const groups = world.get(Chats).of(me).sort(byNewestWord)
    return Response.json({ groups: groups.map((group) => listed(world, group, me)) })
  })

  api.get('/api/chat/groups/:group/info', (c) => {
    const me = world.who(c)
    const group = world.get(Chats).group(c.req.param('group'))
    const { muted } = group.of(me)
    const { form } = group
    // Passed on without its group, so `belongs` has to work without `this`.
    const members = world.get(People).all.filter(group.belongs)
    return Response.json({
      id: group.id,
      name: nameFor(world, group, me),
      kind: form.kind,
      shop_name: world.get(Shops).withId(form.shopId)?.name ?? '',
      created_by: form.createdBy ? fullName(form.createdBy) : '',
      created_at: form.createdAt ?? null,
      muted,
      can_manage: runsTheShop(me),
      members: members.map((person) => ({
        user_id: person.id,
        name: fullName(person),
        role: person.role,
        source: group.isByHand(person) ? 'manual' : 'auto',
        is_me: person === me,
      })),
      operational_profile: form.profile ?? '',
      workspace: form.workspace ?? null,
      avatar: group.picture.url ? group.picture : null,
      avatar_revision: group.picture.revision,
      can_change_avatar: form.kind !== 'dm' && runsTheShop(me),
    })
  })

  api.get('/api/chat/directory', (c) => {
    const me = world.who(c)
    const shops = world.get(Shops)
    const others = world.get(People).all.filter((one) => one.tenantId === me.tenantId && one !== me && one.isActive)
    const users = others.map((person) => ({
      id: person.id,
      name: fullName(person),
      role: person.role,
      phone: person.phone,
      shops: shops
        .seenBy(person)
        .map(({ name }) => name)
        .join(', '),
    }))
    return Response.json({ users })
  })

  /** The same two people always get the same chat. */
  api.post('/api/chat/dm', async (c) => {
    const me = world.who(c)
    const { user_id } = await fieldsOf(c)
    const other = world.get(People).withId(String(user_id))
    if (!other || other === me || other.tenantId !== me.tenantId) refuse(404, 'Nobody to talk to')
    const { groups } = world.get(Chats)
    const isOurs = (group: Group) => group.form.kind === 'dm' && group.includes(me) && group.includes(other)
    // Looked up before anything is made, so a pair that has a chat gets it back, whichever of the
    // two asks. There is no `await` between here and the push, so two requests at once can't make
    // two chats.
    const known = groups.find(isOurs)
    if (known) return Response.json({ group_id: known.id })
    // Compares the person objects themselves, not their ids.
    const belongs = (person: Person) => person === me || person === other
    const group = new Group({ id: crypto.randomUUID(), tenantId: me.tenantId, name: '', kind: 'dm', belongs })
    groups.push(group)
    return Response.json({ group_id: group.id })
  })
})

/**
 * Newest first, compared as text. A group without messages counts as '' and goes to the end.
 */
const byNewestWord = (a: Group, b: Group) => (b.last?.created_at ?? '').localeCompare(a.last?.created_at ?? '')

/** A direct chat is called after the other one. */
function nameFor(world: World, group: Group, me: Person): string {
  if (group.form.kind !== 'dm') return group.form.name
  const other = world.get(People).all.find((person) => person !== me && group.includes(person))
  return other ? fullName(other) : ''
}

function listed(world: World, group: Group, me: Person) {
  const { form, lastSeq } = group
  const membership = group.of(me)
  // In a bank deposit group `last` stays undefined, so the `last_` fields about the message are
  // empty. Its newest message still decides its place in the list and can count as unread.
  const stored = group.last
  const last = stored && !isWithoutPreview(group) ? group.shown(stored, membership) : undefined
  // A message with a key has it and its params put into the metadata, since the row has no fields
  // of its own for them.
  const metadata = {
    ...last?.metadata,
    ...(last?.message_key && { message_key: last.message_key, params: last.params }),
  }
  return {
    id: group.id,
    name: nameFor(world, group, me),
    kind: form.kind,
    shop_id: form.shopId ?? null,
    operational_profile: form.profile ?? '',
    workspace: form.workspace ?? null,
    avatar_url: group.picture.url,
    avatar_revision: group.picture.revision,
    pdf_controls: policyJson(group, world.clock.now()),
    muted: membership.muted,
    unread: unreadOf(group, me),
    last_seq: lastSeq,
    last_read_seq: membership.lastReadSeq,
    last_body: last?.body ?? '',
    last_sender: last?.sender_name ?? '',
    last_actor: last?.actor_name ?? '',
    last_at: last?.created_at ?? null,
    last_media_kind: last?.attachments[0]?.kind ?? '',
    last_media_name: last?.attachments[0]?.name ?? '',
    last_hidden: last?.hidden ?? false,
    last_metadata: metadata,
  }
}

/** One's own messages are never unread. */
function unreadOf(group: Group, me: Person): number {
  const { lastReadSeq } = group.of(me)
  // Numbers start at 1, so place `lastReadSeq` holds the first unread message: with 7 read of 10,
  // the slice gives numbers 8, 9 and 10. When nothing is new, `messages` isn't asked for at all.
  const after = lastReadSeq < group.lastSeq ? group.messages.slice(lastReadSeq) : []
  // Hidden ones don't count either, so the result can be lower than `last_seq` minus
  // `last_read_seq`.
  return after.filter((message) => message.sender_id !== me.id && !message.hidden).length
}
