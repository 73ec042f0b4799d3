/*
 * Has photographed register pages read, at once or as jobs, and gives back the cells of a page
 * that was read. SaleReadings does the reading and remembers the pages. The grid route takes only
 * the page number and the size from the photo it gets: texts and places come from the remembered
 * page, and the crops are drawn from the text, not cut from the photo.
 */
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { jobCalls } from '../jobs/jobCalls.ts'
import type { Cell } from '../media/drawRegisterPage.ts'
import { jpeg } from '../media/jpeg.ts'
import { BLUE_INK, Raster } from '../media/Raster.ts'
import { COLUMNS } from './readPages.ts'
import { JOBS, SaleReadings } from './SaleReadings.ts'

const PATH = '/api/sales/smart-sale'

export default area((api, world) => {
  const readings = world.get(SaleReadings)
  const { about, uploadId } = readings
  jobCalls(api, world, JOBS, { read: (form, from) => readings.read(form, from), about, uploadId })

  api.post(`${PATH}/process`, async (c) => {
    const me = world.who(c)
    return c.json(readings.readNow(await c.req.raw.formData().catch(() => refuse(400, 'The body is no form')), me))
  })

  api.post(`${PATH}/page-grid`, async (c) => {
    const me = world.who(c)
    const file = fileOf(await c.req.raw.formData().catch(() => refuse(400, 'The body is no form')))
    // page_3.jpg gives 3 and so index 2; a name of another form counts as page 1.
    const number = Number(/^page_(\d+)\.jpg$/.exec(file.name)?.[1] ?? 1)
    const page = readings.pageOf(me, number - 1)
    const cells = page?.cells() ?? []
    if (!page || !cells.length) return c.json({ ok: false, reason: 'no table found', cells: [] })
    const sent = await probePhoto(file)
    // What was sent is another photo of the same page.
    const [across, down] = sent
      ? [displaySize(sent).width / page.width, displaySize(sent).height / page.height]
      : [1, 1]
    return c.json({ ok: true, reason: '', cells: cells.map((cell) => cellJson(cell, across, down)) })
  })
})

function fileOf(form: FormData): File {
  const file = form.get('file')
  // A plain text field comes as a string and a missing one as null; both are refused.
  return file instanceof File ? file : refuse(400, 'file is missing')
}

/**
 * Scaling comes before rounding, and the box is left, top, right, bottom: x 10 and width 30 at
 * across 2 give 20 and 80. The crop keeps the page's own size.
 */
const cellJson = ({ row, column, text, x, y, width, height }: Cell, across: number, down: number) => ({
  row_idx: row + 1,
  col_name: COLUMNS[column],
  crop_b64: cropOf(text, width, height),
  has_writing: text !== '',
  bbox: [x * across, y * down, (x + width) * across, (y + height) * down].map(Math.round),
})

function cropOf(text: string, width: number, height: number): string {
  const crop = new Raster(width, height, 1)
  // Long texts shrink to fit: in a cell of 200 by 40, 20 letters get min(18, 12) = 12.
  const letters = Math.min(height * 0.45, (width * 1.2) / Math.max(1, text.length))
  crop.write(text, { x: 8, y: height * 0.72, height: letters, colour: BLUE_INK, byHand: true })
  // btoa takes characters up to 255, so each byte becomes one character first.
  return btoa(Array.from(jpeg(crop), (byte) => String.fromCharCode(byte)).join(''))
}
