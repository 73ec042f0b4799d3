/*
 * Turns a photo of a receipt into a sale in steps: upload, poll, confirm, sell. The upload stores
 * the photo and submits a job that already holds the lines, which are shown once the job is done.
 * Confirming writes into those same line objects, and the quick sale later reads them from the
 * job, so the job is the only state between the steps.
 */
import { displaySize, probePage } from '#core/photos/imageHeader.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { type Job, Jobs } from '../jobs/Jobs.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import { DailySales } from './DailySales.ts'
import { tellOfSheet } from './newSheet.ts'
import { type ReceiptLine, readReceipt } from './readReceipt.ts'
import { wholeSaleJson } from './saleJson.ts'

const PATH = '/api/sales/ocr/sessions'
const SECONDS = 3
/**
 * One hour. It only sets the expiry that a session reports; the routes here do not compare it with
 * the clock.
 */
const LIFE_MS = 3_600_000

/** A photographed receipt becomes a sale. `/standin/jobs` also rules how its reading ends, and which lines are read. */
export default area((api, world) => {
  const jobs = world.get(Jobs)
  const pictures = world.get(Pictures)
  const shelves = world.get(Shelves)
  // Hands out the job's own array, not a copy, so a change to a line lasts until the next request.
  const linesOf = ({ result }: Job) => result as ReceiptLine[]

  function keepPhoto(me: Person, data: string) {
    // atob gives a string with one character for each byte, so the character codes are the bytes
    // of the photo.
    const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))
    const photo = probePage(bytes) ?? refuse(422, 'This is no photo')
    const id = pictures.add(me.tenantId, { mime: 'image/jpeg', ...displaySize(photo), bytes: async () => bytes })
    return { image_url: `/api/sales/register-photos/${id}`, image_size: bytes.length }
  }

  const sessionOf = (me: Person, id: string | undefined): Job => {
    const job = jobs.find(me.tenantId, PATH, id ?? '')
    // A session of a shop that the person does not belong to looks the same as one that does not
    // exist.
    return job && me.shopIds.includes(job.shopId) ? job : refuse(404, 'Session not found')
  }

  const statusOf = (job: Job) => {
    const status = jobs.statusOf(job)
    // Whatever is neither done nor failed is told as processing.
    return status === 'done' ? 'completed' : status === 'failed' ? 'failed' : 'processing'
  }

  // What was noted at the upload, such as image_url and session_type, is spread among the
  // session's own fields, so a new name there must not repeat one of these.
  const sessionJson = (job: Job) => ({
    id: job.id,
    tenant_id: job.tenantId,
    user_id: job.userId,
    shop_id: job.shopId,
    status: statusOf(job),
    ...job.about,
    created_at: job.createdAt.toISOString(),
    expires_at: new Date(job.createdAt.getTime() + LIFE_MS).toISOString(),
    processing_time_ms: job.seconds * 1000,
  })

  api.post(PATH, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const { id: shopId } = world.get(Shops).of(me, fields.shop_id)
    const photo = keepPhoto(me, textOf(fields, 'image_data') || refuse(400, 'image_data is missing'))
    const about = { ...photo, image_type: textOf(fields, 'image_type'), session_type: textOf(fields, 'session_type') }
    const upload = { tenantId: me.tenantId, userId: me.id, path: PATH, uploadId: '', shopId, about, seconds: SECONDS }
    // The lines are chosen now, from the stock at the moment of the upload, though they are shown
    // later.
    const job = jobs.submit(upload, readReceipt(shelves, shopId))
    return done({ session_id: job.id, status: 'processing', image_size: photo.image_size }, undefined, 201)
  })

  api.get(`${PATH}/:id`, (c) => {
    const job = sessionOf(world.who(c), c.req.param('id'))
    // The items stay empty while the job is processing and after it has failed.
    return done({ session: sessionJson(job), items: statusOf(job) === 'completed' ? linesOf(job) : [] })
  })

  api.post(`${PATH}/:id/confirm`, async (c) => {
    const job = sessionOf(world.who(c), c.req.param('id'))
    const { items } = await fieldsOf(c)
    for (const item of Array.isArray(items) ? items : refuse(400, 'items is missing')) {
      const line = linesOf(job).find(({ id }) => id === item.item_id) ?? refuse(422, 'No such line')
      // Only a real true confirms; the text 'true' does not.
      line.is_confirmed = item.is_confirmed === true
      // Without a product the line loses its match, and the quick sale then passes over it even if
      // it is confirmed.
      line.matched_product_id = item.product_id ?? null
      line.quantity = Number(item.quantity)
    }
    return done({ confirmed: linesOf(job).filter((line) => line.is_confirmed).length })
  })

  api.post(`${PATH}/:id/quick-sale`, async (c) => {
    const me = world.who(c)
    const job = sessionOf(me, c.req.param('id'))
    if (textOf(await fieldsOf(c), 'payment_method') !== 'cash') refuse(422, 'A quick sale is paid in cash')
    // Looked up in today's shelves, so a product that has gone since the upload drops out of the
    // sale.
    const goods = new Map(shelves.of(job.shopId).map(({ product }) => [product.id, product]))
    const lines = linesOf(job).flatMap((line) => {
      const product = goods.get(line.matched_product_id ?? '')
      if (!line.is_confirmed || !product) return []
      const { name, brand, size, category, id: productId } = product
      // A quantity that is still null counts as one bottle. The amount is worked out here: 2
      // bottles at 150 make 300.
      const [qty, rate] = [line.quantity ?? 1, line.selling_price]
      return [{ productId, name, brand, size, category, qty, rate, amount: qty * rate }]
    })
    if (lines.length === 0) refuse(422, 'No confirmed line has a product')
    // Read once, so that the day and the time of creation come from the same moment.
    const now = world.clock.now()
    const amount = lines.reduce((sum, line) => sum + line.amount, 0)
    // Cash equals the sum of the lines, so the payment matches the total without a check. The
    // session's id and photo go along, which ties the sale to its receipt.
    const sale = world.get(DailySales).add({
      shopId: job.shopId,
      day: businessToday(now),
      createdAt: now.toISOString(),
      createdById: me.id,
      amount,
      paid: { cash: amount, card: 0, upi: 0 },
      lines,
      pages: [{ url: String(job.about?.image_url), lines: [] }],
      ocrSessionId: job.id,
    })
    tellOfSheet(world, sale)
    return done(wholeSaleJson(world, sale), undefined, 201)
  })
})
