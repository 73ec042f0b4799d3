/*
 * Takes photographed register pages in, and hands the checked rows to the desk. `read` is passed
 * to `jobCalls` for the jobs path, and the form's size decides which of two readers answers. A
 * submit goes to DeskRecords with the shop, the session and the rows, and the last route approves
 * by shop id alone.
 */
import { sha256 } from '#core/ids/sha256.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import { noticeOf } from '../chat/notices.ts'
import { demoId } from '../demo.ts'
import { jobCalls } from '../jobs/jobCalls.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { DeskRecords } from './DeskRecords.ts'
import { readForSetup } from './readForSetup.ts'
import { readRegister } from './registerPages.ts'
import { ScannedRows } from './ScannedRows.ts'

const PATH = '/api/inventory/stocks/smart-setup'
const MOST_PAGES = 5

export default area((api, world) => {
  const desk = world.get(DeskRecords)
  const shops = world.get(Shops)

  const read = async (form: FormData, from: Person) => {
    const text = (name: string) => String(form.get(name) ?? '')
    // The shop isn't used here, but the call comes before the photos are touched, so a refusal by
    // it ends the read early.
    shops.of(from, text('shop_id'))
    const images = form.getAll('images')
    // Counted before an image is hashed: five pages pass, six are refused.
    if (images.length > MOST_PAGES) refuse(400, `At most ${MOST_PAGES} pages`)
    const pages = await Promise.all(images.map((image) => sha256(image)))
    // A bracket marks a size range such as "750ml (Full)", which the setup reader compares with
    // whole labels. A plain size such as "180ml" goes on to `readRegister`.
    if (text('size').includes('(')) return readForSetup(world, from, form, pages)
    const [category, size, column] = [text('category'), text('size'), text('stock_column')]
    const rows = world.get(ScannedRows)
    // `odd` lines up with `pages` by index, and a page marked there yields no rows.
    const reading = readRegister({ category, size, column, pages, odd: rows.oddOf(size) })
    // The session id is made anew in `readRegister`, so ScannedRows can hear of it only now, after
    // the reading.
    rows.read(reading.session_id, pages)
    return reading
  }
  jobCalls(api, world, `${PATH}/jobs`, { read })

  api.post(`${PATH}/submit`, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const { id: shopId } = shops.of(me, fields.shop_id)
    const items = Array.isArray(fields.items) ? fields.items : refuse(400, { message: 'items is missing' })
    const [sessionId, category] = [textOf(fields, 'session_id'), textOf(fields, 'category')]
    // Only a literal true counts: the text "true" or a missing field gives false.
    const isOverridden = fields.precheck_override === true
    return c.json(
      desk.submit({ tenantId: me.tenantId, userId: me.id, shopId, sessionId, category, items, isOverridden }),
    )
  })

  /**
   * `{ shop_id }`: the desk approves the register that waits. Its opening figures stand on the shelves, and the shop's
   * group hears of it.
   */
  api.post('/standin/register', async (c) => {
    const shopId = textOf(await fieldsOf(c), 'shop_id')
    desk.approve(shopId)
    const chats = world.get(Chats)
    const group = chats.groups.find(({ form }) => form.shopId === shopId && form.profile === 'sales')
    const source = { messageId: demoId('page'), mediaId: demoId('photo') }
    const about = { day: businessToday(world.clock.now()), source, id: demoId }
    // A shop without a sales group is approved all the same; only the notice falls away.
    if (group) chats.post(group, noticeOf('stock_applied', about))
    return c.json({})
  })
})
