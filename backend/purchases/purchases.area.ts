/*
 * Serves the purchases of a person's shops: two paged lists, the decisions on a purchase, photo
 * upload and the late delivery of bottles that were short. Each handler takes the person from the
 * request first, checks the role where the action is reserved, and leaves the change itself to the
 * shared Purchases store. Both lists run through one helper that filters, counts and cuts.
 * `refuse` ends the request on the spot, which is why it can stand inside an expression in place
 * of a value.
 */
import { displaySize, probePage } from '#core/photos/imageHeader.ts'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { may, type ServerAction } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { type Purchase, Purchases } from './Purchases.ts'

const USUAL_PAGE = 20
const MOST_IMAGES = 5
const PATH = '/api/inventory/purchases'

export default area((api, world) => {
  const purchases = world.get(Purchases)
  // Hands the person back, so that a handler checks the right and keeps the person in one step,
  // before it touches a purchase.
  const allowed = (person: Person, what: ServerAction): Person =>
    may(person, what) ? person : refuse(403, { code: 'not_allowed', error: 'Not for this role' })

  // The total is counted before the cut, so that a caller knows how much is left to read: 24
  // matches with a limit of 20 give 20 purchases and a total of 24. A limit that is missing, 0 or
  // no number becomes 20.
  const listed = (c: Parameters<World['who']>[0], isWanted: (one: Purchase) => boolean, from: number) => {
    const me = world.who(c)
    const { shop_id, limit: size } = c.req.query()
    const shopId = shop_id && world.get(Shops).of(me, shop_id).id
    const limit = Number(size) || USUAL_PAGE
    const found = purchases.seenBy(me).filter((one) => (!shopId || one.shopId === shopId) && isWanted(one))
    return done({ purchases: found.slice(from, from + limit).map(purchases.toJson), total: found.length, limit })
  }

  api.get(PATH, (c) => {
    // Days are compared as text. An empty `from` sorts before any day and '9' after a day that
    // starts with 2, so a bound that is left out holds nothing back. Both bounds are inclusive.
    const { status, has_shortage, from = '', to = '9', offset = '0' } = c.req.query()
    const isWanted = (one: Purchase) =>
      (!status || one.status === status) &&
      // Short on arrival: also once all has come, or a list that is read in pages would skip one.
      (has_shortage !== '1' || one.lines.some(({ short }) => short > 0)) &&
      purchases.dayOf(one) >= from &&
      purchases.dayOf(one) <= to
    return listed(c, isWanted, Number(offset))
  })

  api.get(`${PATH}/pending`, (c) => {
    const { page = '1', limit } = c.req.query()
    // Page 2 with a limit of 20 starts at 20. The fallback has to be the one that `listed` uses,
    // or pages would overlap or leave gaps.
    return listed(c, ({ status }) => status === 'pending', (Number(page) - 1) * (Number(limit) || USUAL_PAGE))
  })

  api.post(`${PATH}/:id/approve`, (c) => {
    const me = allowed(world.who(c), 'approveStockPurchases')
    return done(purchases.toJson(purchases.decide(c.req.param('id'), me, { status: 'approved' })))
  })

  api.post(`${PATH}/:id/reject`, async (c) => {
    const me = allowed(world.who(c), 'approveStockPurchases')
    // A blank reason ends the request before `decide` is called, so the purchase stays undecided.
    const reason = textOf(await fieldsOf(c), 'reason') || refuse(400, 'A reason is needed')
    return done(purchases.toJson(purchases.decide(c.req.param('id'), me, { status: 'rejected', reason })))
  })

  api.post(`${PATH}/:id/cancel`, (c) => {
    const me = allowed(world.who(c), 'cancelStockPurchases')
    return done(purchases.toJson(purchases.cancel(c.req.param('id'), me)))
  })

  api.post(`${PATH}/upload-images`, async (c) => {
    const me = world.who(c)
    // A body that cannot be parsed rejects, and is answered as the caller's mistake.
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const files = form.getAll('images')
    if (files.length === 0 || files.length > MOST_IMAGES) refuse(400, `1 to ${MOST_IMAGES} images`)
    // The answer keeps the order of the files. One that is not recognised as a picture gets '' in
    // its place, so the others still go through and positions still match.
    const addresses = files.map(async (file) => {
      // A text field named `images` arrives as a string and is treated as a file of no bytes.
      const bytes = file instanceof Blob ? new Uint8Array(await file.arrayBuffer()) : new Uint8Array()
      const photo = probePage(bytes)
      if (!photo) return ''
      const picture = { mime: (file as Blob).type || 'image/jpeg', ...displaySize(photo), bytes: async () => bytes }
      return `/api/inventory/register-photos/${world.get(Pictures).add(me.tenantId, picture)}`
    })
    return done({ image_urls: await Promise.all(addresses) })
  })

  api.get(`${PATH}/:id/short-recoveries`, (c) => {
    const { id, shopId, vendorId, lines } = purchases.of(world.who(c), c.req.param('id'))
    // `short` stays as it was on arrival, and what came later is counted apart. With 48 billed, 3
    // short and 1 broken, 44 were received at first; once 2 have followed, 1 is outstanding.
    const json = lines.map((line) => {
      const recovered = purchases.broughtLater(line.id)
      return {
        purchase_item_id: line.id,
        product_id: line.productId,
        billed: line.billed,
        initially_received: line.billed - line.short - (line.broken ?? 0),
        short_received: line.short,
        recovered,
        outstanding: line.short - recovered,
      }
    })
    return done({ purchase_id: id, shop_id: shopId, vendor_id: vendorId, lines: json })
  })

  api.post(`${PATH}/:id/items/:item/short-recoveries`, async (c) => {
    const me = allowed(world.who(c), 'recordShortDeliveries')
    const purchase = purchases.of(me, c.req.param('id'))
    const line = purchase.lines.find(({ id }) => id === c.req.param('item')) ?? refuse(404, 'No such line')
    const fields = await fieldsOf(c)
    const [key, reference] = [textOf(fields, 'idempotency_key'), textOf(fields, 'receipt_reference')]
    const quantity = Number(fields.quantity)
    // The body names shop, supplier and product again, and all three must agree with the purchase
    // and line in the path.
    const isOfLine =
      fields.shop_id === purchase.shopId &&
      fields.vendor_id === purchase.vendorId &&
      fields.product_id === line.productId
    // The whole-number test looks at the field as sent, so the text '2' is refused although
    // `Number` would accept it.
    if (!key || !reference || !isOfLine || !Number.isInteger(fields.quantity) || quantity < 1) refuse(400, 'Not whole')

    const answer = { purchase_id: purchase.id, purchase_item_id: line.id, idempotency_key: key }
    // First of all: a repeat of what is booked must not be refused because nothing is pending any more.
    const booked = purchases.late.find((one) => one.key === key)
    if (booked) {
      // The same key with the same content is answered like the first time and books nothing. If
      // line, quantity or reference differ, it is a conflict.
      const isSame = booked.itemId === line.id && booked.quantity === quantity && booked.reference === reference
      return isSame ? done(answer) : refuse(409, { code: 'idempotency_conflict' })
    }
    // A reference counts once for each line; another line may carry the same one.
    if (purchases.late.some((one) => one.itemId === line.id && one.reference === reference)) {
      refuse(409, { code: 'receipt_reference_used' })
    }
    // With 3 short and 2 brought later, 1 more passes and 2 are refused.
    if (quantity > line.short - purchases.broughtLater(line.id)) refuse(422, { code: 'more_than_pending' })
    // There is no await between the look at `late` and this call, so no other request can slip in
    // between the checks and the booking.
    purchases.deliver(purchase, line, { key, purchaseId: purchase.id, itemId: line.id, quantity, reference, by: me.id })
    return done(answer)
  })
})
