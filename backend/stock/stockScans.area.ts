/*
 * Looks at single rows of a register again, either with a photo of the bottle's label or from the
 * result of an earlier reading job. Both ways report the row's id to ScannedRows through `check`
 * before they answer. The last route sets what the pages of one size hold, which the register
 * reader asks for through `oddOf`.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Jobs } from '../jobs/Jobs.ts'
import { USUAL } from './demoGoods.ts'
import { type OddPage, readingOf, ScannedRows } from './ScannedRows.ts'
import { Shelves } from './Shelves.ts'
import { takeLabel } from './takeLabel.ts'

const PATH = '/api/inventory/stocks/smart-setup'

/** Single rows of a photographed register, which the desk has refused. */
export default area((api, world) => {
  const rows = world.get(ScannedRows)

  api.post(`${PATH}/verify-row`, async (c) => {
    const { shop, form, face, url } = await takeLabel(world, c)
    const text = (name: string) => String(form.get(name) ?? '')
    rows.check(text('row_id') || refuse(400, 'row_id is missing'))
    const goods = world.get(Shelves).of(shop.id)
    // `row_id` is compared with product ids here. If no product on the shelves has it, the MRP is
    // 0 and so is the extracted one; otherwise a back label turns 150 into 160, and a front label
    // gives 0.
    const { mrp = 0 } = goods.find(({ product }) => product.id === text('row_id'))?.product ?? {}
    return c.json({
      canonical_name: text('ocr_brand_text'),
      size: text('ocr_size'),
      gemini_agreed: true,
      confidence: 0.96,
      photo_url: url,
      verified_via_image: true,
      face,
      // The bottle is a new one, and costs more.
      extracted_mrp: face === 'back' && mrp > 0 ? mrp + 10 : 0,
    })
  })

  api.post(`${PATH}/rows/reextract`, async (c) => {
    const { tenantId } = world.who(c)
    const fields = await fieldsOf(c)
    const job = world.get(Jobs).find(tenantId, `${PATH}/jobs`, textOf(fields, 'job_id'))
    // Without a job or a usable result the list is empty, which ends in the same 404 as an unknown
    // row.
    const { session_id = '', items = [] } = readingOf(job?.result) ?? {}
    // Row numbers start again on each page, so both numbers are needed. They are compared
    // strictly: "3" as text doesn't find row 3.
    const row =
      items.find((one) => one.page_number === fields.page_number && one.row_number === fields.row_number) ??
      refuse(404, 'No such row')
    rows.check(rows.idOf(session_id, row))
    const { opening, receipt, sale, closing_stock, product_id, brand_name } = row
    // The product's full name replaces one that was read with its end cut off. A row without a
    // known product keeps the name as read.
    const name = USUAL.find(({ id }) => id === product_id)?.name ?? brand_name
    return c.json({ extracted_row: { opening, receipt, sale, closing_stock, brand_name: name } })
  })

  /** `{ size: '750ml', pages: ['', 'empty', 'other_size'] }`: what pages of this size hold from now on; '' is as usual. */
  api.post('/standin/register-pages', async (c) => {
    const { size, pages } = await fieldsOf(c)
    rows.order(String(size), Array.isArray(pages) ? (pages as (OddPage | '')[]) : refuse(400, 'pages is missing'))
    return c.json({})
  })
})
