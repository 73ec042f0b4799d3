/*
 * Renews tokens and lets a person see and end his own sessions. Listing and ending start from the
 * session found in the request's headers and work on the sessions of its person, while refresh
 * goes by the token and user id in the body. The two /standin routes take a phone number instead
 * and need no signed-in phone.
 */
import { done, fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import { sessionJson } from './SignIn.ts'

export default area((api, world) => {
  const sessions = world.get(Sessions)

  api.post('/api/auth/refresh', async (c) => {
    const { refresh_token, user_id } = await fieldsOf(c)
    // The phone reads these at the top of the answer, without an envelope.
    return Response.json(sessions.refresh(refresh_token, user_id))
  })
  api.get('/api/auth/sessions', (c) => {
    const current = sessions.asking(c.req.raw.headers)
    const own = sessions.of(current.person)
    return done({
      sessions: own.map((session) => sessionJson(session, current)),
      max_devices: current.person.maxDevices,
      active_count: own.length,
    })
  })
  api.delete('/api/auth/sessions', (c) => {
    const current = sessions.asking(c.req.raw.headers)
    // Just the word true counts: without it, or with exclude_current=1, the asking session ends as
    // well.
    const keepsCurrent = c.req.query('exclude_current') === 'true'
    for (const session of sessions.of(current.person)) if (session !== current || !keepsCurrent) sessions.end(session)
    return done(null)
  })
  api.delete('/api/auth/sessions/:id', (c) => {
    const own = sessions.of(sessions.asking(c.req.raw.headers).person)
    // Searched among his own sessions only, so the id of somebody else's session answers 404 like
    // an unknown one.
    sessions.end(own.find((session) => session.id === c.req.param('id')) ?? refuse(404, 'No such session'))
    return done(null)
  })
  api.post('/standin/tokens/expire', async (c) => {
    sessions.expire(world.get(People).known((await fieldsOf(c)).phone))
    return Response.json({ ok: true })
  })
  api.post('/standin/sessions/end', async (c) => {
    for (const session of sessions.of(world.get(People).known((await fieldsOf(c)).phone))) sessions.end(session)
    return Response.json({ ok: true })
  })
})
