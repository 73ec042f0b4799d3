/*
 * Shows whom a person can call and his past calls, starts calls, and hands the sockets over to the
 * calls. Starting one over HTTP only creates it and returns a room token; the caller then opens a
 * socket with that token to take part. People are compared as objects, not by id, so everything
 * here relies on getting the same object for the same person.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import { Pushes } from '../push/Pushes.ts'
import { Calls, callJson } from './Calls.ts'

/** He has asked not to be called. */
const CANT_RECEIVE = '9000000008'
/** The only one of the demo who has never opened the app on a phone of his own. */
const NO_PHONE = '9000000009'

export default area((api, world) => {
  const calls = world.get(Calls)
  const people = world.get(People)
  const canReceive = (person: Person) => person.phone !== CANT_RECEIVE

  api.get('/api/calls/directory', (c) => {
    const me = world.who(c)
    const reached = world.get(Pushes).people
    const isDemo = (person: Person) => /^90000000\d\d$/.test(person.phone)
    const users = people
      .teamOf(me.tenantId)
      .filter((person) => person !== me && person.isActive)
      .map((person) => {
        const online = calls.isOnline(person)
        // Demo people count as having a phone without ever registering for pushes, apart from the
        // one named above. Somebody with neither a phone nor an open app is listed, but not as
        // reachable.
        const has_device = reached.has(person) || (isDemo(person) && person.phone !== NO_PHONE)
        return {
          id: person.id,
          name: fullName(person),
          role: person.role,
          username: person.firstName.toLowerCase(),
          business_name: people.tenant(person.tenantId).name,
          can_receive: canReceive(person),
          online,
          has_device,
          reachable: online || has_device,
        }
      })
    return Response.json({ users })
  })

  api.get('/api/calls/history', (c) => {
    const me = world.who(c)
    // Text that is no number, and 0, give the default; anything below 1 is raised to 1. So "abc"
    // as limit means 20, and -3 means 1.
    const number = (name: string, otherwise: number) => Math.max(1, Number(c.req.query(name) ?? otherwise) || otherwise)
    const [page, limit] = [number('page', 1), number('limit', 20)]
    const own = calls.records.filter(({ caller, callee }) => caller === me || callee === me)
    // Page 2 with a limit of 20 shows entries 20 to 39, counted from 0. The total still counts all
    // of the person's calls.
    const shown = own.slice((page - 1) * limit, page * limit)
    return Response.json({ calls: shown.map(callJson), total: own.length, page, limit })
  })

  api.get('/api/calls/webrtc-config', (c) => {
    world.who(c)
    // It never answers: two phones on one machine find each other without help.
    return Response.json({ ice_servers: [{ urls: 'stun:127.0.0.1:9' }] })
  })

  api.post('/api/calls/initiate', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    // Looked up within the caller's own team, so an id from another firm gets the same 404 as an
    // unknown one.
    const callee = people.teamOf(me.tenantId).find(({ id }) => id === fields.callee_id)
    if (!callee || callee === me) refuse(404, 'Nobody to call')
    if (!canReceive(callee)) refuse(403, 'This person takes no calls')
    const { record, roomToken } = calls.begin(me, callee, textOf(fields, 'type') || 'internal')
    const call = { id: record.id, callee_name: fullName(callee) }
    return Response.json({ call, room_token: roomToken, ws_url: '' }, { status: 201 })
  })

  // Browsers can't add headers of their own to a WebSocket, so the token comes in the address.
  const personOf = (url: URL) => world.get(Sessions).withToken(url.searchParams.get('token')).person
  world.onSocket('/calls/presence', (socket) => calls.arrive(personOf(socket.url), socket))
  world.onSocket('/calls/ws', (socket) => calls.join(personOf(socket.url), socket))

  /** `{ from, to }`: rings without a second phone, and answers what a push would say. `{ end }`: ends all with this reason. */
  api.post('/standin/call', async (c) => {
    const { from, to, end } = await fieldsOf(c)
    if (end !== undefined) {
      calls.endAll(String(end))
      return Response.json({ ok: true })
    }
    // No line of a caller will open here, so the short limit for it is switched off. The minute
    // for answering still runs.
    const { record, roomToken } = calls.begin(people.known(from), people.known(to), 'internal', false)
    return Response.json({ call_id: record.id, room_token: roomToken, caller_name: fullName(record.caller) })
  })
})
