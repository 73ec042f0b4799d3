/*
 * Serves the messages of a group: reading in parts, searching, sending, hiding and the live
 * socket. Reading relies on seq counting from 1 without gaps, so that the message with seq n
 * stands at index n - 1 of group.messages. A member's message passes mediumOf and held before
 * chats.post, while the /standin route calls chats.post without them.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { fullName, People } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import type { World } from '../World.ts'
import { ChatMedia } from './ChatMedia.ts'
import { Chats } from './Chats.ts'
import type { Group, Message } from './Group.ts'

const MOST_FOUND = 30
const REVIEW_REASONS = ['liquor_type_unresolved', 'document_type_unresolved', 'document_checks_pending']

export default area((api, world) => {
  api.get('/api/chat/groups/:group/messages', (c) => {
    const group = world.get(Chats).group(c.req.param('group'))
    const me = group.of(world.who(c))
    const number = (name: string, otherwise: number) => Number(c.req.query(name) ?? otherwise)
    // Out of range values are pulled in, not refused: 0 becomes 1 and 500 becomes 200.
    const limit = Math.min(Math.max(number('limit', 50), 1), 200)
    const since = number('since_seq', 0)
    const before = number('before_seq', group.lastSeq + 1)
    // Forwards, since_seq 10 with limit 50 and lastSeq 30 gives slice(10, 30), the messages 11 to
    // 30. Backwards, before_seq 101 gives slice(50, 100), the messages 51 to 100. A since_seq of 0
    // means the newest part, not the first.
    const to = since > 0 ? Math.min(since + limit, group.lastSeq) : Math.min(before - 1, group.lastSeq)
    const from = since > 0 ? since : Math.max(0, to - limit)
    const messages = group.messages.slice(from, to).map((message) => group.shown(message, me))
    // Here has_more speaks of newer messages; in the answer below it speaks of older ones.
    if (since > 0) return Response.json({ messages, has_more: to < group.lastSeq })
    const isFirst = c.req.query('before_seq') === undefined
    return Response.json({ messages, ...(isFirst && { has_older: from > 0 }), has_more: from > 0 })
  })

  api.get('/api/chat/groups/:group/search', (c) => {
    const group = world.get(Chats).group(c.req.param('group'))
    const me = group.of(world.who(c))
    const text = (c.req.query('q') ?? '').trim().toLowerCase() || refuse(400, 'Nothing to look for')
    const most = Math.min(Math.max(Number(c.req.query('limit') ?? MOST_FOUND), 1), MOST_FOUND)
    const found: Message[] = []
    // Walks from the newest message back and stops once enough are found, so the results come
    // newest first.
    for (let at = group.lastSeq - 1; at >= 0 && found.length < most; at--) {
      // The search runs on what this member is shown, not on the stored message, so that hidden
      // text can't be found.
      const message = group.shown(group.messages[at]!, me)
      if (!message.hidden && message.body.toLowerCase().includes(text)) found.push(message)
    }
    return Response.json({ messages: found })
  })

  api.post('/api/chat/groups/:group/messages', async (c) => {
    const chats = world.get(Chats)
    const me = world.who(c)
    const group = chats.group(c.req.param('group'))
    group.of(me)
    const sent = await fieldsOf(c)
    // The phone's own id for the message makes sending repeatable: after a lost answer it sends
    // the same id again and gets the message already posted. The sender is compared too, since two
    // phones may choose the same id.
    const clientMsgId = textOf(sent, 'client_msg_id') || refuse(400, 'client_msg_id is missing')
    // Newest first: a repeat follows soon.
    const known = group.messages.findLast((one) => one.client_msg_id === clientMsgId && one.sender_id === me.id)
    if (known) return Response.json({ message: known })
    const mediaIds = Array.isArray(sent.media_ids) ? sent.media_ids : []
    // An id from another group refuses the whole message before anything is posted.
    const attachments = mediaIds.map((id) => mediumOf(world, group, id))
    const body = typeof sent.body === 'string' ? sent.body : ''
    // A photo without text is a message, but blank text alone is not.
    if (!body.trim() && !attachments.length) refuse(400, { code: 'empty_message', error: 'The message is empty' })
    const message = chats.post(group, {
      client_msg_id: clientMsgId,
      kind: textOf(sent, 'kind') || attachments[0]?.kind || 'text',
      body,
      attachments,
      sender_id: me.id,
      sender_name: fullName(me),
      reply_to_id: textOf(sent, 'reply_to_id') || null,
      metadata: held((sent.metadata ?? {}) as Record<string, unknown>),
    })
    return Response.json({ message })
  })

  api.post('/api/chat/messages/:id/hide', (c) => {
    const me = world.who(c)
    const chats = world.get(Chats)
    const { group, message } = chats.message(c.req.param('id'), me)
    if (message.sender_id !== me.id) refuse(403, 'Only the sender can delete this message')
    // Hiding for everybody is told to the group; hide-for-me below just notes the id on the
    // member's own record and tells nobody.
    chats.tell(group, group.hide(message))
    return Response.json({ ok: true })
  })

  api.post('/api/chat/messages/:id/hide-for-me', (c) => {
    const me = world.who(c)
    const { group, message } = world.get(Chats).message(c.req.param('id'), me)
    group.of(me).hiddenForMe.add(message.id)
    return Response.json({ ok: true })
  })

  api.get('/api/chat/capabilities', (c) => {
    world.who(c)
    return Response.json({ chat_photo_markup: true, chat_normal_photo: true })
  })

  world.onSocket('/chat/ws', (socket) => {
    // Token and group come in the address because a browser can't set headers of its own on a
    // WebSocket. Person and membership are settled before `listen`, so a stranger's socket is
    // never registered.
    const { person } = world.get(Sessions).withToken(socket.url.searchParams.get('token'))
    const chats = world.get(Chats)
    const group = chats.group(socket.url.searchParams.get('group_id'))
    group.of(person)
    chats.listen(socket, person, group)
    socket.onText((text) => {
      // The text is searched, not parsed, and nothing of it is passed on: the others get a fresh
      // event with the id of the person whose session this is. Any other text is ignored.
      if (!text.includes('"typing"')) return
      chats.send(group, () => ({ type: 'typing', user_id: person.id }))
    })
  })

  /**
   * `{ group_id, from, body?, kind?, media?, metadata?, message_key?, params? }`: a message. `from` is a phone number, or
   * "desk"; `media` names files to make up: `["page.png", "bill.pdf"]`.
   */
  api.post('/standin/message', async (c) => {
    const { group_id, from, body = '', kind, metadata = {}, media = [], message_key, params } = await fieldsOf(c)
    const chats = world.get(Chats)
    const group = chats.group(group_id)
    // The desk is no person: its messages have a null sender_id and, without files or a given
    // kind, the kind "system".
    const person = from === 'desk' ? undefined : world.get(People).known(from)
    if (person) group.of(person)
    const files = world.get(ChatMedia)
    const attachments = (media as string[]).map((name) => {
      const id = crypto.randomUUID()
      // A name ending in .pdf gets a typed page; any other name gets a drawn one.
      return name.endsWith('.pdf') ? files.typed(group.id, id, name) : files.drawn(group.id, id, name)
    })
    const message = chats.post(group, {
      body: String(body),
      kind: String(kind ?? attachments[0]?.kind ?? (person ? 'text' : 'system')),
      attachments,
      sender_id: person?.id ?? null,
      sender_name: person ? fullName(person) : '',
      metadata: metadata as Record<string, unknown>,
      ...(typeof message_key === 'string' && { message_key }),
      ...(params !== undefined && { params: params as Record<string, unknown> }),
    })
    return Response.json({ message })
  })

  // What the demo world began with is left out: it is long, and the same at every start.
  world.shows('chat', () =>
    world.get(Chats).groups.map((group) => ({
      id: group.id,
      name: group.form.name,
      shop_id: group.form.shopId,
      profile: group.form.profile,
      last_seq: group.lastSeq,
      messages: group.messages.slice(group.form.past?.count ?? 0),
    })),
  )
})

/**
 * Finds an uploaded file by its id and insists on the same group, since otherwise a member could
 * pass a file from one group into another by naming its id.
 */
function mediumOf(world: World, group: Group, id: unknown) {
  const { groupId, attachment } = world.get(ChatMedia).withId(String(id))
  if (groupId !== group.id) refuse(400, 'This file belongs to another group')
  return attachment
}

/** A paper that nobody could judge yet books no money until the desk has seen it. */
function held(metadata: Record<string, unknown>): Record<string, unknown> {
  // Metadata without a paper_review passes unchanged.
  const review = metadata.paper_review as Record<string, unknown> | undefined
  if (!review) return metadata
  const isAgreed = review.contract === 'paper-review-delivery-v1' && review.mode === 'hold_only'
  // A review must have the agreed contract and mode and one of the known reasons; anything else
  // refuses the message instead of posting it without a hold.
  if (!isAgreed || !REVIEW_REASONS.includes(String(review.reason))) refuse(400, { code: 'invalid_paper_review' })
  const hold = { state: 'pending', financial_status: 'blocked', hold_id: crypto.randomUUID() }
  // The hold is spread last, so a `state` or `financial_status` sent along can't replace "pending"
  // and "blocked".
  return { ...metadata, paper_review: { ...review, ...hold } }
}
