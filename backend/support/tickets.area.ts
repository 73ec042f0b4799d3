/*
 * Lets a signed-in person write tickets, add messages to them and ask for a call-back. Each route
 * finds the person with `world.who`, reads the fields, refuses what lacks its essential part, and
 * leaves the storing to the shared `SupportDesk`. Tickets and call-backs pass through `ticketJson`
 * and `callBackJson` on their way out.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { callBackJson, SupportDesk, ticketJson } from './SupportDesk.ts'

const CREATED = { status: 201 }

export default area((api, world) => {
  const desk = world.get(SupportDesk)

  api.get('/api/support/tickets', (c) => Response.json({ tickets: desk.ticketsOf(world.who(c)).map(ticketJson) }))

  api.post('/api/support/tickets', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const [subject, body] = [textOf(fields, 'subject'), textOf(fields, 'body')]
    const attachments = attachmentsOf(fields)
    if (!subject) refuse(400, 'A ticket needs a subject')
    // Either one is enough: a photo without words passes, an empty body with an empty list
    // doesn't.
    if (!body && attachments.length === 0) refuse(400, 'A ticket needs words or a file')
    const more = { category: textOf(fields, 'category'), priority: textOf(fields, 'priority') }
    return Response.json({ ticket: ticketJson(desk.open(me, { subject, body, attachments, ...more })) }, CREATED)
  })

  api.get('/api/support/tickets/:id', (c) => {
    const ticket = desk.ownTicket(world.who(c), c.req.param('id'))
    return Response.json({ ticket: ticketJson(ticket), messages: ticket.messages })
  })

  api.post('/api/support/tickets/:id/messages', async (c) => {
    // The ticket is looked up among the caller's own before the fields are read.
    const ticket = desk.ownTicket(world.who(c), c.req.param('id'))
    const fields = await fieldsOf(c)
    const [body, attachments] = [textOf(fields, 'body'), attachmentsOf(fields)]
    if (!body && attachments.length === 0) refuse(400, 'A message needs words or a file')
    desk.write(ticket, body, attachments)
    return Response.json({ ok: true }, CREATED)
  })

  api.get('/api/support/callbacks', (c) =>
    Response.json({ callbacks: desk.callBacksOf(world.who(c)).map(callBackJson) }),
  )

  api.post('/api/support/callbacks', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const user_mobile = textOf(fields, 'user_mobile')
    if (!user_mobile) refuse(400, 'There is no number to call')
    // An empty text becomes undefined, so that no preference and a blank one are stored alike.
    const preferred_time = textOf(fields, 'preferred_time') || undefined
    const call = { reason: textOf(fields, 'reason'), note: textOf(fields, 'note'), user_mobile, preferred_time }
    return Response.json({ callback: callBackJson(desk.askToCall(me, call)) }, CREATED)
  })
})

/**
 * Anything but an array counts as no attachments: `attachments: "a.jpg"` without a body is refused
 * as empty. The items of an array are passed on unchecked.
 */
const attachmentsOf = ({ attachments }: Record<string, unknown>): readonly unknown[] =>
  Array.isArray(attachments) ? attachments : []
