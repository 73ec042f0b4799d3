/*
 * Draws the page for a notice with the asked row marked, if a message in one of the person's
 * groups carries that notice id. The row comes from that message; without one the answer is 404.
 */
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import { markedPage, pngAnswer } from './pictures.ts'

export default area((api, world) => {
  /** The page on which the desk has marked a row. */
  api.get('/api/sales/smart-sale/correction-source-issues/:job/notices/:notice/review.png', (c) => {
    const notice = c.req.param('notice')
    const groups = world.get(Chats).of(world.who(c))
    const question = groups.flatMap(({ messages }) => messages).find(({ metadata }) => metadata.notice_id === notice)
    return pngAnswer(markedPage(notice, Number(question?.metadata.row ?? refuse(404, 'Nobody has asked about it'))))
  })
})
