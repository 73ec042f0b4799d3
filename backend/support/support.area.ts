/*
 * Connects two sides of live help to the same session objects. The phone opens a session, uploads
 * files and holds a socket; the agent's routes under `/standin/agent` act on the newest session of
 * a phone number. What the agent does becomes a message that `SupportSessions` sends over the
 * phone's line, and the state and frame routes read back what the phone has sent. Tickets and
 * call-backs pass through the agent's route too, but go to `SupportDesk` and need no session.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { scenes } from '../media/Pictures.ts'
import { pdfOfPhotos } from '../media/pdfOf.ts'
import { People } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import { agentPage } from './agentPage.ts'
import { AGENT, SupportDesk } from './SupportDesk.ts'
import { SupportFiles } from './SupportFiles.ts'
import { SupportSessions } from './SupportSessions.ts'

export default area((api, world) => {
  const sessions = world.get(SupportSessions)
  const files = world.get(SupportFiles)
  const people = world.get(People)

  api.post('/api/support/sessions', async (c) => {
    const { id, code } = sessions.open(world.who(c))
    // What the other side would like. Only the user himself switches anything on.
    return Response.json({ session: { id, code, consent_screen: true, consent_control: true } }, { status: 201 })
  })

  api.post('/api/support/sessions/:id/end', (c) => {
    // `own` refuses an id that isn't the caller's before anything is ended. The `true` keeps
    // `session_ended` from being sent back to the phone that has just asked for the end.
    sessions.end(sessions.own(world.who(c), c.req.param('id')), true)
    return Response.json({ ok: true })
  })

  api.post('/api/support/uploads', async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const file = form.get('file')
    // A missing field comes as null and a plain text field as a string, so both stop here.
    if (!(file instanceof File)) refuse(400, 'There is no file')
    return Response.json({ attachment: files.add(me, file) }, { status: 201 })
  })

  api.get('/api/support/files/:id', (c) => files.answer(c.req.param('id'), () => world.who(c)))

  world.onSocket('/support/ws', (socket) => {
    const asked = (name: string) => socket.url.searchParams.get(name)
    // The token in the query names the person, and `own` then looks for the session among that
    // person's, so a valid token with somebody else's `session_id` is refused.
    const { person } = world.get(Sessions).withToken(asked('token'))
    sessions.join(sessions.own(person, asked('session_id')), socket)
  })

  const newest = (phone: unknown) => sessions.newest(people.known(phone)) ?? refuse(404, 'Nobody has asked for help')

  /**
   * Plays the agent in the newest session of `phone`. `do`: "join" and "leave"; "chat" `{ text, attach: 'photo' | 'pdf' }`;
   * "request" asks for control; "tap" `{ x, y }`, "swipe" `{ x1, y1, x2, y2, ms }` and "back"; "end". Without a session:
   * "ticket" `{ ticket_id, body?, status? }` answers one, "callback" `{ id, status }` says how far a call-back is.
   */
  api.post('/standin/agent', async (c) => {
    const { phone, do: action, ...data } = await fieldsOf(c)
    // These two come before `newest`, which would answer 404 for a person who has never opened a
    // session.
    if (action === 'ticket' || action === 'callback') {
      const desk = world.get(SupportDesk)
      if (action === 'ticket') desk.answer(textOf(data, 'ticket_id'), textOf(data, 'body'), textOf(data, 'status'))
      else desk.callback(textOf(data, 'id')).status = textOf(data, 'status')
      return Response.json({ ok: true })
    }
    const session = newest(phone)
    if (action === 'join') {
      // `say` takes the sender of a chat line from `agent`, so lines written before a join or
      // after a leave carry an empty name.
      session.agent = AGENT
      sessions.tell(session, { type: 'agent_joined', agent_name: AGENT })
    } else if (action === 'leave') {
      session.agent = ''
      sessions.tell(session, { type: 'agent_left' })
    } else if (action === 'chat') {
      const attached = await drawFile(data.attach)
      sessions.say(session, textOf(data, 'text'), attached ? [files.add(session.person, attached)] : [])
    } else if (action === 'request') sessions.tell(session, { type: 'control_request' })
    else if (action === 'tap' || action === 'swipe') sessions.point(session, { type: `control_${action}`, data })
    else if (action === 'back') sessions.point(session, { type: 'control_back' })
    else if (action === 'end') sessions.end(session)
    else refuse(400, 'An agent can’t do that')
    // Also the answer when a tap, swipe or back was dropped for want of a line. The messages sent
    // with `tell` wait in `untold` instead.
    return Response.json({ ok: true })
  })

  /** The agent's page: `/standin/agent?phone=9000000006`. */
  api.get('/standin/agent', (c) => c.html(agentPage(people.known(c.req.query('phone')).phone)))

  api.get('/standin/agent/state', (c) => {
    const { code, isOpen, agent, consent, lines, frames, line } = newest(c.req.query('phone'))
    // The socket itself can't go into JSON, so the page learns only whether there is one.
    return Response.json({ code, isOpen, agent, consent, lines, frames, isConnected: line !== undefined })
  })

  api.get('/standin/agent/frame', (c) => {
    const { frame } = newest(c.req.query('phone'))
    return new Response(frame, { headers: { 'Content-Type': 'image/png', 'Cache-Control': 'no-store' } })
  })

  api.get('/standin/agent/files/:id', (c) => files.seenByAgent(c.req.param('id')))
})

/**
 * Any other kind gives undefined, and the chat message then goes out with its text alone.
 */
async function drawFile(kind: unknown): Promise<File | undefined> {
  if (kind === 'photo') return new File([await scenes.page().bytes()], 'Sale register.jpg', { type: 'image/jpeg' })
  if (kind !== 'pdf') return undefined
  return new File([await pdfOfPhotos([scenes['bank-slip']()])], 'Bank slip.pdf', { type: 'application/pdf' })
}
