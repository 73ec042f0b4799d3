import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { Pushes } from './Pushes.ts'

export default area((api, world) => {
  const pushes = world.get(Pushes)

  api.post('/api/notifications/devices', async (c) => {
    const person = world.who(c)
    const fields = await fieldsOf(c)
    const [token, device_id, app_version] = ['token', 'device_id', 'app_version'].map((key) => textOf(fields, key))
    if (!token || !device_id || fields.platform !== 'android') refuse(400, 'token, device_id or platform is wrong')
    pushes.register({ token, device_id, app_version: app_version ?? '', person })
    return done(null, 'Device registered successfully')
  })

  api.delete('/api/notifications/devices', async (c) => {
    const person = world.who(c)
    pushes.unregister((await fieldsOf(c)).token, person)
    return done(null, 'Device unregistered successfully')
  })

  world.onSocket('/standin/push/ws', (phone) => {
    pushes.listen(phone.url.searchParams.get('token') || refuse(400, 'token is missing'), phone)
  })

  /** `{ phone, title?, body?, data }`: to every phone of that person that takes notifications. */
  api.post('/standin/push', async (c) => {
    const { phone, ...push } = await fieldsOf(c)
    pushes.send(world.get(People).known(phone), push)
    return Response.json({ ok: true })
  })
})
