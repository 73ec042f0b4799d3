import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import { resolvedQuestion } from './resolvedQuestion.ts'

export default area((api, world) => {
  /** `{ id }`: the desk has its answer to the question about a photo in this message. */
  api.post('/standin/question', async (c) => {
    const id = textOf(await fieldsOf(c), 'id')
    const chats = world.get(Chats)
    for (const group of chats.groups) {
      const asked = group.messages.find((message) => message.id === id)
      if (!asked) continue
      const message = group.put({ ...asked, ...resolvedQuestion(asked) })
      chats.tell(group, message)
      return Response.json({ message })
    }
    refuse(404, 'No such message')
  })
})
