import { area } from '../area.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'

export default area((api, world) => {
  /** The page on which the desk has marked a row. */
  api.get('/api/sales/smart-sale/correction-source-issues/:job/notices/:notice/review.png', async (c) => {
    world.who(c)
    const { mime, bytes } = drawRegisterPage(c.req.param('notice'), { longSide: 1280 })
    return new Response(await bytes(), { headers: { 'Content-Type': mime } })
  })
})
