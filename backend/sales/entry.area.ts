/*
 * Takes in sale sheets that people type, and lets them be changed, approved or rejected. A new
 * sheet and a changed one pass through the same reading, which checks the shop, the day, the rows
 * and the payments before anything is stored. Changing an approved sheet also corrects the stock,
 * and the money if it was settled. Other routes store page photos, compare quantities with the
 * shelves and keep drafts in memory until they are deleted or overwritten.
 */
import { displaySize, probePage } from '#core/photos/imageHeader.ts'
import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import { done, fieldsOf, isRupees, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { DayCloses } from '../day-close/DayCloses.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { type DailySale, DailySales, moveSold, productOf, type SaleLine } from './DailySales.ts'
import { approveSheet, rejectSheet } from './decideSheet.ts'
import { tellOfSheet } from './newSheet.ts'
import { wholeSaleJson } from './saleJson.ts'
import { settleSheet, takeBackMoney } from './settleSheet.ts'

type Fields = Readonly<Record<string, unknown>>

const PATH = '/api/sales/daily-sales'
const DECIDERS = ['manager', 'admin', 'owner'] as const

/** Bottles or rupees. */
function numberIn(fields: Fields, key: string): number {
  // The default covers a missing key only; a null goes on to the check as it is.
  const { [key]: value = 0 } = fields
  return isRupees(value, 0) ? value : refuse(422, `${key} is no amount`)
}
/**
 * Anything but an array counts as an empty list. The cast checks nothing about the elements, so
 * whoever uses them has to.
 */
const listIn = (fields: Fields, key: string) => (Array.isArray(fields[key]) ? (fields[key] as readonly Fields[]) : [])
/**
 * Sums of paise drift in floating point: 0.1 + 0.2 is not exactly 0.3. Less than one paisa apart
 * counts as equal.
 */
const isSame = (a: number, b: number) => Math.abs(a - b) < 0.01

/** Unfinished entries, one for each person, shop and day. */
class SaleDraftsKept {
  readonly all = new Map<string, object>()

  constructor(world: World) {
    world.shows('sale_drafts', () => [...this.all.values()])
  }
}

/** Sales that somebody types, by product or by size. */
export default area((api, world) => {
  const sales = world.get(DailySales)
  const shelves = world.get(Shelves)
  const drafts = world.get(SaleDraftsKept).all

  // A sale of a shop that the person does not belong to gets the same 404 as an unknown id.
  const saleFor = (me: Person, id: string | undefined): DailySale =>
    sales.all.find((sale) => sale.id === id && me.shopIds.includes(sale.shopId)) ?? refuse(404, 'No such sale')

  /** `left`: what the sheet had, each for one row. Two of them may be of one product. */
  function lineOf(shopId: string, item: Fields, left: Set<SaleLine>): SaleLine {
    const productId = textOf(item, 'product_id')
    const known = shelves.of(shopId).find(({ product }) => product.id === productId)?.product
    const same = [...left].filter((line) => productOf(line) === productId)
    // With two rows of one product, the row whose figures are unchanged is taken first, so that
    // each keeps its own remarks. If the sheet had 5 for 500 and 2 for 200, an item with 2 for 200
    // finds the second row even when it is sent first. Without an exact match, the first row left
    // of that product serves.
    const old = same.find(({ qty, amount }) => qty === item.quantity && amount === item.total_amount) ?? same[0]
    // Used up, so that the next item of the same product can't claim this row again.
    if (old) left.delete(old)
    // A product that has left the shelves is still accepted if the sheet already had it.
    if (!known && !old) refuse(422, 'No such product in this shop')
    const { name, brand, size, category } = old ?? known!
    const [qty, amount, rate] = [
      numberIn(item, 'quantity'),
      numberIn(item, 'total_amount'),
      numberIn(item, 'unit_price'),
    ]
    // What was said about a row holds as long as nobody changes it.
    const isOld = old?.qty === qty && old.amount === amount
    // An unchanged row is returned as the same object, with its doubt and the time it was looked
    // at. A changed row is built anew and loses these; of the extras, only leaked is carried over.
    return isOld
      ? old
      : { productId, name, brand, size, category, qty, amount, rate, ...(old?.leaked && { leaked: old.leaked }) }
  }

  /** What is sent of a sheet, whether it is new or changed. */
  function readSale(me: Person, body: Fields, before?: DailySale) {
    const { id: shopId } = world.get(Shops).of(me, body.shop_id)
    // The first ten characters are enough, so a full timestamp is accepted as well as a plain day.
    const day = readIsoDay(textOf(body, 'record_date').slice(0, 10)) ?? refuse(422, 'record_date is missing')
    if (day > businessToday(world.clock.now())) refuse(422, 'The day is still to come')
    // For a new sheet this is an empty set, so its products must be on the shop's shelves.
    const left = new Set(before?.lines)
    const lines = listIn(body, 'items').map((item) => lineOf(shopId, item, left))
    // Rows with a quantity of zero may stay as long as one row sold something.
    if (!lines.some(({ qty }) => qty > 0)) refuse(422, 'Nothing was sold')
    const amount = numberIn(body, 'total_sales_amount')
    const [cash, card, upi, credit] = ['cash', 'card', 'upi', 'credit'].map((way) =>
      numberIn(body, `total_${way}_amount`),
    ) as [number, number, number, number]
    const isSum = isSame(
      lines.reduce((sum, line) => sum + line.amount, 0),
      amount,
    )
    // Two sums must meet the total: the rows, and the payments including credit. Rows of 120 and
    // 80 with a total of 200 fit cash 150 and credit 50, but not cash 150 alone.
    if (!isSum || !isSame(cash + card + upi + credit, amount)) refuse(422, 'Payments do not make the total')
    const place = Object.fromEntries(
      ['latitude', 'longitude', 'location_accuracy'].flatMap((key) =>
        body[key] === undefined ? [] : [[key, body[key]]],
      ),
    )
    const pages = listIn(body, 'image_urls').map((url) => ({ url: String(url), lines: [] }))
    // A page that the sheet already had keeps the lines read from it; it is recognised by its URL.
    // A new page starts with none.
    const kept = pages.map((page) => before?.pages.find(({ url }) => url === page.url) ?? page)
    const paid = { cash, card, upi }
    const expenses = listIn(body, 'expenses')
    return { shopId, day, lines, amount, credit, paid, expenses, notes: textOf(body, 'notes'), place, pages: kept }
  }

  api.post(PATH, async (c) => {
    const me = world.who(c)
    const createdAt = world.clock.now().toISOString()
    const sale = sales.add({ ...readSale(me, await fieldsOf(c)), createdAt, createdById: me.id })
    tellOfSheet(world, sale)
    return done(wholeSaleJson(world, sale), undefined, 201)
  })

  api.put(`${PATH}/:id`, async (c) => {
    const me = world.who(c)
    const body = await fieldsOf(c)
    const sale = saleFor(me, c.req.param('id'))
    const isDraft = sale.status === 'draft'
    // Rejected sheets are closed to everybody here, and approved ones open to the owner alone.
    const mayChange = isDraft || sale.status === 'pending' || (sale.status === 'approved' && me.role === 'owner')
    if (!mayChange) refuse(409, { message: `This sheet is ${sale.status} and can't be changed` })
    // Read before stock or money is touched, so that a refused body leaves both as they were.
    const changed = readSale(me, body, sale)
    if (sale.status === 'approved') {
      // The old quantities go back on the shelves before the new ones are taken off. Changing 10
      // bottles to 7 puts back 10 and takes 7, so the shelf gains 3. A sheet that is not approved
      // skips this.
      moveSold(shelves, sale, 1)
      moveSold(shelves, changed, -1)
    }
    // Saving a draft this way hands it in: it becomes pending. The other sheets keep their status.
    const sheet = sales.replace(sale, { ...changed, ...(isDraft && { status: 'pending' }) })
    // A sheet that told no payment has brought nothing that could be taken back.
    const isSettled =
      takeBackMoney(world, sale) || (sale.status === 'approved' && world.get(DayCloses).hasSettled(sale))
    // The money is taken back by the old sheet and settled again by the new one, so the two must
    // not be swapped.
    if (isSettled) settleSheet(world, sheet, { type: 'daily_sales', id: sheet.id })
    // A pending or approved sheet is changed without another message to the group.
    if (isDraft) tellOfSheet(world, sheet)
    return done(wholeSaleJson(world, sheet))
  })

  api.post(`${PATH}/:id/approve`, (c) => {
    const me = world.who(c)
    const sale = saleFor(me, c.req.param('id'))
    mayOnly(me, DECIDERS, 'approve a sale sheet')
    approveSheet(world, sale, me)
    // approveSheet returns nothing, so the same sale object is read again after it. Rejecting
    // returns the replaced sheet, and that one is answered.
    return done(wholeSaleJson(world, sale))
  })

  api.post(`${PATH}/:id/reject`, async (c) => {
    const me = world.who(c)
    const sale = saleFor(me, c.req.param('id'))
    mayOnly(me, DECIDERS, 'reject a sale sheet')
    const reason = textOf(await fieldsOf(c), 'reason')
    return done(wholeSaleJson(world, rejectSheet(world, sale, me, reason)))
  })

  api.get(`${PATH}/:id/validation`, (c) => {
    const { check } = saleFor(world.who(c), c.req.param('id'))
    return done((check ?? refuse(404, 'This sheet was not checked')).result)
  })

  api.post(`${PATH}/upload-image`, async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const urls: string[] = []
    for (const file of form.getAll('images')) {
      // A plain text field under the same name arrives as a string, not as a Blob.
      if (!(file instanceof Blob)) refuse(400, 'images holds no file')
      const bytes = new Uint8Array(await file.arrayBuffer())
      // The bytes themselves decide whether this is a photo; the type that the sender states is
      // only stored.
      const photo = probePage(bytes) ?? refuse(422, 'This is no photo')
      const picture = { mime: file.type || 'image/jpeg', ...displaySize(photo), bytes: async () => bytes }
      urls.push(`/api/sales/register-photos/${world.get(Pictures).add(me.tenantId, picture)}`)
    }
    return done({ image_urls: urls.length ? urls : refuse(400, 'images is missing') })
  })

  api.post('/api/sales/products/validate-batch', async (c) => {
    const body = await fieldsOf(c)
    const { id: shopId } = world.get(Shops).of(world.who(c), body.shop_id)
    const results = listIn(body, 'items').map((item) => {
      const line = shelves.of(shopId).find(({ product }) => product.id === item.product_id)
      // A stock below zero is told as 0, and so is a product that the shop does not have. Asking
      // for 5 of 3 bottles is invalid, asking for 3 is valid.
      const [requested, available] = [numberIn(item, 'quantity'), Math.max(0, line?.bottles ?? 0)]
      return {
        product_id: textOf(item, 'product_id'),
        product_name: line?.product.name ?? '',
        is_valid: requested <= available,
        requested_quantity: requested,
        available_stock: available,
      }
    })
    const valid = results.filter(({ is_valid }) => is_valid).length
    const counts = { valid_count: valid, invalid_count: results.length - valid }
    // An empty list is valid, since 0 of 0 results are.
    return done({ results, is_valid: valid === results.length, ...counts })
  })

  // Saving, reading and deleting must build the key alike, or a draft would not be found again. It
  // uses the id of the shop found for the person, and refuses an unreadable day.
  const draftKey = (me: Person, shopId: unknown, day: unknown) =>
    `${me.id} ${world.get(Shops).of(me, shopId).id} ${readIsoDay(String(day).slice(0, 10)) ?? refuse(400, 'No such day')}`

  api.post(`${PATH}/draft`, async (c) => {
    const body = await fieldsOf(c)
    // Kept as it was sent, without the checks of a sheet, and in place of an earlier draft with
    // the same key.
    drafts.set(draftKey(world.who(c), body.shop_id, body.record_date), body)
    return done({ saved: true })
  })

  api.get(`${PATH}/draft`, (c) => {
    const { shop_id, record_date } = c.req.query()
    return done({ draft: drafts.get(draftKey(world.who(c), shop_id, record_date)) ?? refuse(404, 'No draft') })
  })

  api.delete(`${PATH}/draft`, (c) => {
    const { shop_id, record_date } = c.req.query()
    // Deleting a draft that does not exist succeeds, too.
    drafts.delete(draftKey(world.who(c), shop_id, record_date))
    return done({ deleted: true })
  })
})
