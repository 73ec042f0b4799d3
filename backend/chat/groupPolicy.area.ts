/*
 * Answers with a group's PDF rules and the world's time, and changes the rules or the name through
 * a second route.
 */
import { fieldsOf } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from './Chats.ts'
import type { GroupPolicy } from './groupPolicy.ts'
import { policyJson } from './groupPolicy.ts'

export default area((api, world) => {
  api.get('/api/chat/groups/:group/capabilities', (c) => {
    const group = world.get(Chats).group(c.req.param('group'))
    group.of(world.who(c))
    return Response.json({ pdf_controls: policyJson(group, world.clock.now()) })
  })

  /** `{ group_id, name?, pdf_controls? }`: each change of the controls is a new revision. */
  api.post('/standin/group', async (c) => {
    const { group_id, name, pdf_controls } = await fieldsOf(c)
    const group = world.get(Chats).group(group_id)
    if (typeof name === 'string') group.form.name = name
    if (pdf_controls) {
      const revision = group.policy.revision + 1
      // Fields left out keep their value. What is sent is spread last, so a `revision` in it
      // replaces the one just counted.
      group.policy = { ...group.policy, revision, ...(pdf_controls as Partial<GroupPolicy>) }
    }
    return Response.json({ pdf_controls: policyJson(group, world.clock.now()) })
  })
})
