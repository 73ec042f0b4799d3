/*
 * Lets a signed-in person change his profile and password and delete his account. Each route first
 * finds the person by the request, then changes his record directly, apart from passwords, which
 * sit in a map of this area. Deleting marks the record instead of removing it, after his sessions
 * have ended and his pushes are forgotten.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import { Pushes } from '../push/Pushes.ts'
import { userJson } from './SignIn.ts'

/** Of everybody in the demo world, until he changes it. */
const PASSWORD = 'brevanto-demo'

export default area((api, world) => {
  const passwords = new Map<string, string>()
  world.print(`Everybody's password: ${PASSWORD}`)

  api.put('/api/auth/profile', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    // A field that is missing or no string leaves the old value; an empty string counts as sent.
    const sent = (key: string) => typeof fields[key] === 'string'
    if (sent('first_name')) me.firstName = textOf(fields, 'first_name')
    if (sent('last_name')) me.lastName = textOf(fields, 'last_name')
    if (sent('address')) me.address = textOf(fields, 'address')
    if (sent('tag_line')) me.tagLine = textOf(fields, 'tag_line')
    return done({ ...userJson(me), address: me.address })
  })

  api.post('/api/auth/change-password', async (c) => {
    const me = world.who(c)
    const { current_password: current, new_password: next } = await fieldsOf(c)
    // The map holds changed passwords only, so whoever is not in it is checked against the common
    // one.
    if (current !== (passwords.get(me.id) ?? PASSWORD)) refuse(400, 'The current password is wrong')
    if (typeof next !== 'string' || next.length < 8) refuse(400, 'Password must be at least 8 characters')
    passwords.set(me.id, next)
    return done({ changed: true })
  })

  api.post('/api/auth/account/delete', async (c) => {
    const me = world.who(c)
    if ((await fieldsOf(c)).confirm !== 'DELETE') refuse(400, 'confirm must be DELETE')
    const others = world
      .get(People)
      .teamOf(me.tenantId)
      .filter((one) => one !== me && one.isActive)
    // An owner with two active colleagues who are no owners is refused; alone in the firm, or
    // beside another active owner, he may go.
    const isNeeded = me.role === 'owner' && others.length > 0 && !others.some(({ role }) => role === 'owner')
    if (isNeeded) refuse(409, { error: 'You are the only owner of this business. Make somebody else an owner first.' })
    for (const session of world.get(Sessions).of(me)) world.get(Sessions).end(session)
    world.get(Pushes).forget(me)
    // What he has recorded keeps his name, and his number opens a new account.
    Object.assign(me, { isActive: false, isRemoved: true, isDeleted: true, email: '' })
    return done({ deleted: true })
  })
})
