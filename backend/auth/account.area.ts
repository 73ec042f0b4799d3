import { done, fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import { Pushes } from '../push/Pushes.ts'

export default area((api, world) => {
  api.post('/api/auth/account/delete', async (c) => {
    const me = world.who(c)
    if ((await fieldsOf(c)).confirm !== 'DELETE') refuse(400, 'confirm must be DELETE')
    const others = world
      .get(People)
      .teamOf(me.tenantId)
      .filter((one) => one !== me && one.isActive)
    const isNeeded = me.role === 'owner' && others.length > 0 && !others.some(({ role }) => role === 'owner')
    if (isNeeded) refuse(409, { error: 'You are the only owner of this business. Make somebody else an owner first.' })
    for (const session of world.get(Sessions).of(me)) world.get(Sessions).end(session)
    world.get(Pushes).forget(me)
    // What he has recorded keeps his name, and his number opens a new account.
    Object.assign(me, { isActive: false, isRemoved: true, isDeleted: true, email: '' })
    return done({ deleted: true })
  })
})
