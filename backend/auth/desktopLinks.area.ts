/*
 * Links a computer to a signed-in phone by a QR code. The computer posts its details and gets a
 * code, the phone previews and approves it, and the computer learns the outcome by asking for the
 * state. All routes share the world's one DesktopLinks, and those of the phone first find the
 * session that asks.
 */
import { renderSVG } from 'uqr'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import { DesktopLinks } from './DesktopLinks.ts'
import { desktopPage } from './desktopPage.ts'

export default area((api, world) => {
  const links = world.get(DesktopLinks)
  const sessions = world.get(Sessions)

  api.post('/api/auth/link/preview', async (c) => {
    return done(links.waiting(sessions.asking(c.req.raw.headers), (await fieldsOf(c)).qr).desktop)
  })
  api.post('/api/auth/link/approve', async (c) => {
    const asking = sessions.asking(c.req.raw.headers)
    // The waiting link is looked up first; the computer is then let in as the person whose phone
    // asks.
    links.letIn(links.waiting(asking, (await fieldsOf(c)).qr), asking.person)
    return done({ linked: true })
  })
  api.get('/api/auth/link/devices', (c) => {
    const devices = links.linkedTo(sessions.asking(c.req.raw.headers))
    return done({
      devices: devices.map(({ id, desktop, linkedAt }) => ({ id, ...desktop, created_at: linkedAt?.toISOString() })),
    })
  })
  api.delete('/api/auth/link/devices/:id', (c) => {
    links.remove(sessions.asking(c.req.raw.headers), c.req.param('id'))
    return done(null)
  })

  /** The page of a computer that wants to be signed in. */
  for (const address of ['/standin/desktop', '/sale']) api.get(address, () => desktopPage())
  /** `{ browser, os, ip, state? }`: a computer that shows a QR code; with a state, an "expired" or a "used" one. */
  api.post('/standin/desktop', async (c) => {
    const fields = await fieldsOf(c)
    const state = textOf(fields, 'state')
    // A missing state is the normal case: a fresh code that waits.
    if (state && state !== 'expired' && state !== 'used') refuse(400, 'state is "expired", "used" or missing')
    const desktop = { browser: textOf(fields, 'browser'), os: textOf(fields, 'os'), ip: textOf(fields, 'ip') }
    const link = links.show(desktop, state === 'expired')
    // Approves the code at once for a fixed person, so that a phone scanning it meets one already
    // used.
    if (state === 'used') links.letIn(link, world.get(People).known('9000000002'))
    return Response.json({ qr: link.qr, picture: renderSVG(link.qr, { border: 4 }) })
  })
  /** How far that computer's code (`?qr=`) is. */
  api.get('/standin/desktop/state', (c) => Response.json(links.stateOf(c.req.query('qr'))))
})
