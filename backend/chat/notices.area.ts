import { addDays, businessToday } from '#core/time/businessDay.ts'
import { fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { demoId } from '../demo.ts'
import { Chats } from './Chats.ts'
import { noticeOf, notices } from './notices.ts'

export default area((api, world) => {
  /**
   * `{ group_id, key, params?, actor?, reply_to? }`: the desk posts a whole notice of that key, about the newest page in
   * the group unless `reply_to` names another. The ids of the groups stand under `chat` in GET /standin/world.
   */
  api.post('/standin/notice', async (c) => {
    const { group_id, key, params, actor, reply_to } = await fieldsOf(c)
    if (typeof key !== 'string' || !Object.hasOwn(notices, key))
      refuse(404, `Known keys: ${Object.keys(notices).join(', ')}`)
    const chats = world.get(Chats)
    const group = chats.group(group_id)
    const isPage = (message: (typeof group.messages)[number]) =>
      reply_to ? message.id === reply_to : message.sender_id && message.attachments[0]?.kind === 'image'
    const page = group.messages.findLast(isPage)
    const source = { messageId: page?.id ?? demoId('page'), mediaId: page?.attachments[0]?.media_id ?? demoId('photo') }
    const id = (name: string) => demoId(`${group.id} ${group.lastSeq} ${name}`)
    const about = { day: addDays(businessToday(world.clock.now()), -1), source, id }
    const notice = noticeOf(key, about, params as Record<string, unknown>)
    return Response.json({
      message: chats.post(group, { ...notice, ...(actor !== undefined && { actor_name: String(actor) }) }),
    })
  })
})
