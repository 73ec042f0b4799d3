import { fieldsOf } from '../answers.ts'
import { area } from '../area.ts'
import { Pushes } from '../push/Pushes.ts'
import { AppDocument } from './AppDocument.ts'

export default area((api, world) => {
  const document = world.get(AppDocument)
  api.get('/api/app/config', (c) => {
    world.who(c)
    return document.answer(c.req.header('If-None-Match'))
  })
  /**
   * Merged into the document that tunes the app; null takes a part out.
   * `{ "features": { "device_link": { "on": true } } }` switches a feature on.
   */
  api.post('/standin/config', async (c) => {
    document.merge(await fieldsOf(c))
    const pushes = world.get(Pushes)
    for (const person of pushes.people) pushes.send(person, { data: { type: 'app_config_changed' } })
    return Response.json({ ok: true })
  })
})
