import { done, fieldsOf } from '../answers.ts'
import { area } from '../area.ts'
import { AppDocument } from './AppDocument.ts'
import { demoScreens } from './demoScreens.ts'

/** Pages, tabs and sheets that the app draws as the server describes them. */
export default area((api, world) => {
  const screens = demoScreens()
  api.get('/api/sdui/config', (c) => {
    world.who(c)
    return done({ config_version: '1', generated_at: world.clock.now().toISOString(), ...screens })
  })
  /** `{ signed }`: the same pages stand in the signed document that tunes the app, or are taken out of it again. */
  api.post('/standin/screens', async (c) => {
    const { signed } = await fieldsOf(c)
    const none = Object.fromEntries(Object.keys(screens).map((name) => [name, null]))
    world.get(AppDocument).merge(signed === true ? screens : none)
    return Response.json({ ok: true })
  })
})
