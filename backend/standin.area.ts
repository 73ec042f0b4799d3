/*
 * Routes that steer the world as a whole: they reset it, set failures and delays from the body's
 * fields, close its sockets, or show what it holds.
 */
import { fieldsOf } from './answers.ts'
import { area } from './area.ts'

/** The switches that work on every call, whoever adds it. */
export default area((api, world) => {
  api.post('/standin/reset', () => {
    world.reset()
    return Response.json({ ok: true })
  })
  api.post('/standin/fail', async (c) => {
    world.switches.fail(await fieldsOf(c))
    return Response.json({ ok: true })
  })
  api.post('/standin/delay', async (c) => {
    world.switches.delay(await fieldsOf(c))
    return Response.json({ ok: true })
  })
  api.post('/standin/sockets/close', () => {
    world.closeSockets()
    return Response.json({ ok: true })
  })
  api.get('/standin/world', () => Response.json(world.holds()))
})
