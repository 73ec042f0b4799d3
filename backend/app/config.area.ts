import { fieldsOf } from '../answers.ts'
import { area } from '../area.ts'
import { AppDocument } from './AppDocument.ts'

export default area((api, world) => {
  const document = world.get(AppDocument)
  api.get('/api/app/config', (c) => {
    world.who(c)
    return document.answer(c.req.header('If-None-Match'))
  })
  api.post('/standin/config', async (c) => {
    document.merge(await fieldsOf(c))
    return Response.json({ ok: true })
  })
})
