/*
 * Lets members of a shop's sales group record a day's declaration, list the declarations and
 * review one. Each route first finds the person and the group, then leaves the work to
 * Declarations.
 */
import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import type { Person } from '../people/People.ts'
import { Chats } from './Chats.ts'
import { Declarations } from './Declarations.ts'

const PATH = '/api/chat/groups/:group/daily-declarations'

export default area((api, world) => {
  const declarations = world.get(Declarations)
  const groupOf = (me: Person, id: string) => {
    const group = world.get(Chats).group(id)
    // Called only for its refusal: somebody outside gets 403 before the kind of group is looked
    // at, and so isn't told by a 404 what it is.
    group.of(me)
    return group.form.kind === 'shop' && group.form.profile === 'sales' ? group : refuse(404, 'No group for reports')
  }

  api.post(PATH, async (c) => {
    const me = world.who(c)
    // Arguments run from left to right, so membership is settled before the body is read.
    const receipt = declarations.record(me, groupOf(me, c.req.param('group')), await fieldsOf(c))
    return Response.json({ state: 'declaration_recorded_only', receipt })
  })

  api.get(PATH, (c) => {
    const group = groupOf(world.who(c), c.req.param('group'))
    return Response.json({ declarations: declarations.of(group, c.req.query('business_date')) })
  })

  api.post(`${PATH}/:id/review`, async (c) => {
    const me = world.who(c)
    declarations.review(me, groupOf(me, c.req.param('group')), c.req.param('id'), await fieldsOf(c))
    return Response.json({ state: 'review_recorded_only' })
  })
})
