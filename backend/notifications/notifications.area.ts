/*
 * Answers the app's requests about notifications: listing, counting, marking as read, deleting and
 * preferences. Each of these finds the signed-in person first and works on his list alone. One
 * more route, for the demo, writes a notification to anybody by phone number and pushes it as
 * well. The lists live in Notifications; the one thing remembered here is what has been deleted.
 */
import { readDateTime } from '#core/time/readTime.ts'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { Pushes } from '../push/Pushes.ts'
import { Notifications } from './Notifications.ts'

/** "devices" and "preferences" stand beside them. */
const ID = ':id{[0-9a-f]+-[0-9a-f-]+}'

export default area((api, world) => {
  const all = world.get(Notifications)

  api.get('/api/notifications', (c) => {
    const { limit = '50', offset = '0', type, unread_only } = c.req.query()
    const [size, from] = [Number(limit), Number(offset)]
    // Written as "not greater" so that text is refused too: "abc" becomes NaN, which fails every
    // comparison. A limit of 0 is refused, as the page number divides by it.
    if (!(size > 0) || !(from >= 0)) refuse(400, 'limit or offset is wrong')
    const found = all
      .of(world.who(c))
      .filter((one) => !type || one.category === type || one.type === type)
      .filter((one) => unread_only === undefined || !one.is_read)
    // The counts are of all that was found, not of the page. With 130 found, limit 50 and offset
    // 100 give 30 notifications on page 3, and has_more is false because 130 is not above 150.
    return done({
      notifications: found.slice(from, from + size),
      total_count: found.length,
      unread_count: found.filter((one) => !one.is_read).length,
      page: Math.floor(from / size) + 1,
      page_size: size,
      has_more: found.length > from + size,
    })
  })

  api.get('/api/notifications/unread-count', (c) =>
    done({ count: all.of(world.who(c)).filter((one) => !one.is_read).length }),
  )

  api.post(`/api/notifications/${ID}/read`, (c) => {
    // Sets the mark on the kept object itself; an unknown id is refused with 404 before that.
    all.one(world.who(c), c.req.param('id')!).is_read = true
    return done(null, 'Notification marked as read')
  })

  api.post('/api/notifications/mark-all-read', (c) => {
    for (const one of all.of(world.who(c))) one.is_read = true
    return done(null, 'All notifications marked as read')
  })

  const deleted = new Set<string>()
  api.delete(`/api/notifications/${ID}`, (c) => {
    const [me, id] = [world.who(c), c.req.param('id')!]
    const key = `${me.id} ${id}`
    // Deleting twice succeeds twice, so a repeated request gets no 404. An id that this person
    // never had is still refused, and is then not remembered.
    if (!deleted.has(key)) all.delete(me, all.one(me, id).id)
    deleted.add(key)
    return done(null, 'Notification deleted')
  })

  api.get('/api/notifications/preferences', (c) => done({ preferences: all.preferencesOf(world.who(c)) }))
  api.put('/api/notifications/preferences', async (c) => {
    const me = world.who(c)
    return done({ preferences: all.keep(me, await fieldsOf(c)) }, 'Preferences updated')
  })

  /** `{ phone, type, title, message, data?, category?, priority?, created_at? }`: written, and pushed to his phones. */
  api.post('/standin/notification', async (c) => {
    const fields = await fieldsOf(c)
    const person = world.get(People).known(fields.phone)
    const [type, title, message, category, created_at] = ['type', 'title', 'message', 'category', 'created_at'].map(
      (key) => textOf(fields, key),
    ) as [string, string, string, string, string]
    if (!type || !title) refuse(400, 'type or title is missing')
    // An unreadable time would otherwise sort as the oldest of all.
    if (created_at && !readDateTime(created_at)) refuse(400, 'created_at is no time')
    const { data } = fields
    const priority = textOf(fields, 'priority') || 'normal'
    // Empty fields are left out altogether, so that add can put in the present time.
    const more = {
      ...(data !== undefined && { data }),
      ...(category && { category }),
      ...(created_at && { created_at }),
    }
    const one = all.add(person, { type, title, message, priority, ...more })
    // Data that came as text is not pushed, just kept. The type stands last, so data cannot
    // replace it.
    world.get(Pushes).send(person, { title, body: message, data: { ...(typeof data === 'object' && data), type } })
    return Response.json(one)
  })
})
