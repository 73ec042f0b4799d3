/*
 * Serves the review questions of a group and takes the reason with which one is resolved;
 * OpsQuestions checks the group, the role and the reason.
 */
import { fieldsOf, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import { OpsQuestions } from './OpsQuestions.ts'

export default area((api, world) => {
  api.get('/api/chat/groups/:group/ops-questions', (c) => {
    const me = world.who(c)
    const questions = world.get(OpsQuestions)
    const group = world.get(Chats).group(c.req.param('group'))
    return Response.json({ questions: questions.of(group, me).map(questions.json) })
  })

  api.post('/api/chat/groups/:group/ops-questions/:id/resolve', async (c) => {
    const me = world.who(c)
    const group = world.get(Chats).group(c.req.param('group'))
    // A question that was resolved before gets the same answer, though its earlier reason stays.
    world.get(OpsQuestions).resolve(group, me, c.req.param('id'), textOf(await fieldsOf(c), 'reason'))
    return Response.json({ resolved: true })
  })
})
