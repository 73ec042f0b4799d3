import { area } from '../area.ts'
import { markedPage, pngAnswer } from './pictures.ts'

export default area((api, world) => {
  /** The page on which the desk has marked a row. */
  api.get('/api/sales/smart-sale/correction-source-issues/:job/notices/:notice/review.png', (c) => {
    world.who(c)
    return pngAnswer(markedPage(c.req.param('notice')))
  })
})
