/*
 * The routes for managing a firm's users and for checking a number or an email before a form is
 * sent. Each handler finds out who asks, leaves rights and changes to Team, and turns persons into
 * JSON with userJson. The checks and the sending of a code call seenBy only for its 403 and ignore
 * the list.
 */
import { normalizeIndianMobile } from '#core/phone/indianMobile.ts'
import { done, fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { PhoneCodes } from '../auth/PhoneCodes.ts'
import { People } from './People.ts'
import { mobileOf, Team, userJson } from './Team.ts'

const MOST_AT_ONCE = 1000

export default area((api, world) => {
  const team = world.get(Team)
  const people = world.get(People)

  api.get('/api/admin/users', (c) => {
    const all = team.seenBy(world.who(c))
    const [page, size] = [c.req.query('page') ?? 1, c.req.query('page_size') ?? 20].map(Number) as [number, number]
    // Written as a negation so that NaN is caught: "abc" becomes NaN, for which every comparison
    // is false.
    if (!(page >= 1 && size >= 1 && size <= MOST_AT_ONCE)) refuse(400, 'No such page')
    // With 45 people and a size of 20, page 3 holds the last 5 of 3 pages. A page after the last
    // is an empty list, not an error.
    return done({
      users: all.slice((page - 1) * size, page * size).map((person) => userJson(person, world)),
      total_count: all.length,
      page,
      page_size: size,
      total_pages: Math.ceil(all.length / size),
    })
  })
  api.post('/api/admin/users', async (c) => {
    return done(userJson(team.create(world.who(c), await fieldsOf(c)), world), 'User created', 201)
  })
  api.post('/api/admin/users/join-existing', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    // The number comes from the proof, not from the body; join refuses when the two differ.
    const proved = world.get(PhoneCodes).phoneOf(fields.firebase_id_token)
    return done(userJson(team.join(me, fields, proved), world), 'User added')
  })
  api.put('/api/admin/users/:id', async (c) => {
    return done(userJson(team.change(world.who(c), c.req.param('id'), await fieldsOf(c)), world))
  })
  api.delete('/api/admin/users/:id', (c) => {
    team.remove(world.who(c), c.req.param('id'))
    return done(null, 'User deleted')
  })

  api.get('/api/admin/validate/phone', (c) => {
    team.seenBy(world.who(c))
    const phone = mobileOf(c.req.query('phone'))
    // An unreadable number is an ordinary answer here, not an error status.
    if (!phone) return done({ available: false, message: 'Not a mobile number', needs_transfer: false })
    const holder = team.holderOf(phone)
    if (!holder) return done({ available: true, message: 'Available', needs_transfer: false })
    const { name, role, tenant } = team.holderJson(holder)
    const existing = { existing_name: name, existing_role: role, existing_tenant: tenant }
    return done({ available: false, message: 'Already in use', needs_transfer: true, ...existing })
  })
  api.get('/api/admin/validate/email', (c) => {
    team.seenBy(world.who(c))
    const email = c.req.query('email')?.trim().toLowerCase()
    // Somebody who is switched off still holds his address; only removal frees it.
    const isTaken = people.all.some((one) => one.email.toLowerCase() === email && !one.isRemoved)
    return done({ available: !isTaken, message: isTaken ? 'Already in use' : 'Available' })
  })
  api.post('/api/admin/users/send-transfer-otp', async (c) => {
    team.seenBy(world.who(c))
    // Takes Indian numbers only, while the check above also accepts those from abroad through
    // mobileOf. The session_id comes back to create as transfer_session_id, together with the
    // code.
    const phone = normalizeIndianMobile(String((await fieldsOf(c)).phone)) ?? refuse(400, 'Not a mobile number')
    return done({ session_id: world.get(PhoneCodes).send(phone) })
  })
})
