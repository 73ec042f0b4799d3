/*
 * Turns a bill that was read and checked, or a delivery that was typed, into a purchase, and finds
 * or creates the supplier that a bill names. The bill's route asks one question after another: is
 * the job booked already, does it belong to this shop, is the invoice number in use, is a bottle
 * photo missing, is a warning unconfirmed. Then `bookItems` makes lines of the rows. The typed
 * route takes its products from the shop's shelf and insists that the total fits. Both end in
 * `purchases.enter`, the step that records the purchase.
 */
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { purchaseTotals } from '#data/stock/purchases/newPurchase.ts'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Jobs } from '../jobs/Jobs.ts'
import type { Person } from '../people/People.ts'
import { may } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import { LabelPhotos } from '../stock/LabelPhotos.ts'
import { Shelves } from '../stock/Shelves.ts'
import { Suppliers } from '../suppliers/Suppliers.ts'
import { bookItems, readSentItem, type SentItem } from './bookItems.ts'
import { type Purchase, type PurchaseLine, Purchases } from './Purchases.ts'

const PATH = '/api/inventory/purchases'
/**
 * Seven days in milliseconds: how far back an invoice number counts as used.
 */
const SAME_NUMBER_MS = 7 * 24 * 3_600_000

export default area((api, world) => {
  const [purchases, suppliers] = [world.get(Purchases), world.get(Suppliers)]
  // If no supplier is found, both fields are empty text and the purchase is still entered.
  const supplierOf = (me: Person, id: string | undefined) => {
    const { id: vendorId = '', name: vendorName = '' } = suppliers.of(me.tenantId, id) ?? {}
    return { vendorId, vendorName }
  }
  // Rejected and cancelled purchases do not count, so their bill can be entered again.
  const entered = (isSame: (one: Purchase) => boolean) =>
    purchases.all.find((one) => !['rejected', 'cancelled'].includes(one.status) && isSame(one))

  /** A bill that was read and checked. */
  api.post(`${PATH}/smart-purchase/apply`, async (c) => {
    const me = world.who(c)
    const sent = new JsonFields(await fieldsOf(c))
    // A missing `job_id` becomes '' and skips the search for a repeat.
    const [jobId, shopId] = [sent.anyText('job_id') ?? '', sent.anyText('shop_id')]
    // First of all: a repeat of what is booked must not be refused for another reason.
    const booked = jobId && entered((one) => one.tenantId === me.tenantId && one.jobId === jobId)
    if (booked) refuse(409, duplicate(booked, 'same_job'))
    const job = world.get(Jobs).find(me.tenantId, `${PATH}/smart-purchase/jobs`, jobId) ?? refuse(404, 'Job not found')
    // Rows were matched against the stock of the shop that the job was started for, so they cannot
    // be booked for another.
    if (job.shopId !== shopId) refuse(400, { error: 'job_shop_mismatch', hint: 'Photographed for another shop' })
    const shop = world.get(Shops).of(me, shopId)

    const number = sent.anyText('invoice_number')
    // ISO times in UTC sort as text in the order of time, so they can be compared as they are. A
    // bill entered six days ago is found, one from eight days ago is not.
    const since = new Date(world.clock.now().getTime() - SAME_NUMBER_MS).toISOString()
    const same = entered((one) => one.shopId === shop.id && one.number === number && one.createdAt >= since)
    // The test for `number` is needed because two bills without one would otherwise count as the
    // same.
    if (number && same) refuse(409, duplicate(same, 'same_invoice'))

    const items = sent.list('items', readSentItem)
    // The photo check is passed as a function, so it is asked only about products for which the
    // reading wanted a photo.
    const unseen = withoutPhoto(items, job.result, (id) => !world.get(LabelPhotos).of(me.tenantId, id, 'front'))
    if (unseen.length > 0) {
      const message = 'Some products need a bottle photo before purchase.'
      refuse(409, { error: 'image_required', message, image_required_products: unseen })
    }
    const rejected_rows = unconfirmed(items)
    if (rejected_rows.length > 0) refuse(422, { error: 'Some rows still have unconfirmed warnings.', rejected_rows })

    // Stands after the checks above because it can create products, and a bill refused by them
    // should leave none behind.
    const { lines, created, skipped } = bookItems(world, me, shop.id, items)
    // Skipped rows do not stop the rest. They are listed in the answer as long as one line
    // remains.
    if (lines.length === 0) refuse(400, 'None of the rows can be booked')
    const purchase = purchases.enter(
      {
        shopId: shop.id,
        shopName: shop.name,
        ...supplierOf(me, sent.anyText('vendor_id')),
        number,
        photos: sent.texts('receipt_images'),
        lines,
        total: owedFor(lines, sent, job.result),
        jobId,
        ...(sent.anyText('invoice_date') && { receiptDate: sent.anyText('invoice_date') }),
      },
      me,
    )
    const answer = {
      purchase_id: purchase.id,
      purchase_number: purchase.purchaseNumber,
      items_created: lines.length,
      auto_created_count: created,
      skipped_items: skipped,
      skipped_count: skipped.length,
    }
    // Sent as it is, without the wrapping of `done` that the typed route uses.
    return c.json(answer, 201)
  })

  /** The supplier that a bill names. */
  api.post(`${PATH}/smart-purchase/vendor`, async (c) => {
    const me = world.who(c)
    if (!may(me, 'addSuppliers')) refuse(403, 'Only a manager can add a supplier')
    const fields = await fieldsOf(c)
    const name = textOf(fields, 'detected_name') || refuse(400, 'A supplier needs a name')
    const gst = textOf(fields, 'gst_number')
    // The tax number or the name is enough, and case does not matter in the name. A blank tax
    // number is left out of the comparison, so it cannot match a supplier whose own is blank.
    // Another tenant's supplier is never taken.
    const known = suppliers.all.find(
      (one) =>
        one.tenant_id === me.tenantId && ((gst && one.tax_id === gst) || one.name.toLowerCase() === name.toLowerCase()),
    )
    const now = world.clock.now().toISOString()
    // A supplier that is known is returned unchanged: phone and address from the bill are used
    // only for a new one.
    const { id: vendor_id, name: vendor_name } =
      known ??
      suppliers.put({
        id: crypto.randomUUID(),
        tenant_id: me.tenantId,
        name,
        ...(gst && { tax_id: gst }),
        phone: textOf(fields, 'phone'),
        address: textOf(fields, 'address'),
        is_active: true,
        bank_accounts: [],
        created_at: now,
        updated_at: now,
      })
    return c.json({ vendor_id, vendor_name, action: known ? 'matched_existing' : 'created' }, known ? 200 : 201)
  })

  /** A delivery that was typed. */
  api.post(PATH, async (c) => {
    const me = world.who(c)
    const sent = new JsonFields(await fieldsOf(c))
    const shop = world.get(Shops).of(me, sent.anyText('shop_id'))
    // Serves as lookup and as check: a product that is not on this shop's shelf is refused below.
    const shelf = new Map(
      world
        .get(Shelves)
        .of(shop.id)
        .map(({ product }) => [product.id, product]),
    )
    const amounts = sent.list('items', (item) => item.anyNumber('total_price') ?? 0)
    const total = sent.number('total_amount') ?? refuse(400, 'total_amount is missing')
    const { subtotal, tax } = purchaseTotals(amounts)
    const sum = subtotal + tax + (sent.number('round_off') ?? 0)
    // Compared in whole paise, since sums of fractions such as 0.1 + 0.2 are not exact.
    // `round_off` may be negative: 1,020.40 with -0.40 fits a total of 1,020.
    if (toPaise(sum) !== toPaise(total)) refuse(400, 'total_amount is not their sum')
    const lines = sent.list('items', (item): PurchaseLine => {
      const { id, name, brand, size } = shelf.get(item.anyText('product_id') ?? '') ?? refuse(400, 'No such product')
      const billed = item.integer('quantity') ?? 0
      if (billed < 0) refuse(400, 'quantity must not be below 0')
      // The cost of a bottle follows from the line's price: 1,200 for 24 bottles is 50. A quantity
      // of 0 gives a cost of 0 and avoids the division.
      const cost = billed && (item.anyNumber('total_price') ?? 0) / billed
      // A typed delivery has nothing short, so no late bottles can be booked on it.
      return { id: crypto.randomUUID(), productId: id, name, brand, size, billed, short: 0, cost }
    })
    // A line of the bill of which nothing was bought.
    const bought = lines.filter(({ billed }) => billed > 0)
    if (bought.length === 0) refuse(400, 'items is empty')
    const [notes, receiptNotes] = [sent.nonEmptyText('notes'), sent.nonEmptyText('receipt_notes')]
    const receiptDate = sent.anyText('receipt_date')
    // The last argument is true for an owner or admin only; the bill's route passes none.
    const purchase = purchases.enter(
      {
        shopId: shop.id,
        shopName: shop.name,
        ...supplierOf(me, sent.anyText('vendor_id')),
        number: sent.nonEmptyText('receipt_no'),
        photos: sent.texts('receipt_images'),
        lines: bought,
        total,
        ...(receiptDate && { receiptDate }),
        ...(notes && { notes }),
        ...(receiptNotes && { receiptNotes }),
      },
      me,
      ['owner', 'admin'].includes(me.role),
    )
    return done(purchases.toJson(purchase), undefined, 201)
  })
})

/** The foot of the bill, as long as its lines add up to its subtotal. One without tax is owed without it. */
function owedFor(lines: readonly PurchaseLine[], sent: JsonFields, read: unknown): number {
  // Say the lines come to 10,000, the reading's subtotal is 10,000 and the bill's foot says
  // 10,200: then 10,200 is owed. If rows were changed and the lines come to 9,000, the foot no
  // longer fits, and the amount is worked out from the lines, with tax only if the bill shows
  // some.
  const { subtotal, total } = purchaseTotals(lines.map(({ billed, cost }) => billed * cost))
  const [printed = 0, tax = 0] = [sent.anyNumber('total_amount'), sent.anyNumber('tax_amount')]
  // The reading's subtotal goes first. If it is missing or 0, the foot less its tax takes its
  // place.
  const beforeTax = new JsonFields(read).anyNumber('sub_total') || printed - tax
  // A difference of up to one rupee is allowed for rounding.
  if (printed > 0 && Math.abs(subtotal - beforeTax) <= 1) return printed
  return tax > 0 ? total : subtotal
}

/**
 * The date given is the business day on which the purchase was entered, not the one printed on the
 * bill.
 */
const duplicate = ({ purchaseNumber = '', createdAt }: Purchase, reason: 'same_job' | 'same_invoice'): JsonObject => ({
  error: 'duplicate_receipt',
  reason,
  message: 'This bill is in the books already',
  purchase_number: purchaseNumber,
  purchase_date: businessToday(new Date(createdAt)),
})

/** The reading has asked for a photo, and still there is none. */
function withoutPhoto(items: readonly SentItem[], result: unknown, isMissing: (productId: string) => boolean) {
  // Rows that need no photo leave '' in the list. The test for `productId` below keeps items
  // without a product from matching it.
  const asked = new JsonFields(result).list('items', (row) =>
    row.isTrue('needs_image') ? row.anyText('product_id') : '',
  )
  const wanted = items.filter(({ productId }) => productId && asked.includes(productId) && isMissing(productId))
  // Names each product once, even if several rows hold it. The map keeps the place of the first
  // such row and the name of the last.
  return [...new Map(wanted.map((item) => [item.productId, item])).values()].map(({ productId, name }) => ({
    product_id: productId,
    name,
    missing_front: true,
    missing_back: false,
  }))
}

/** What the rows themselves show. One row of a product is enough to say that all of them are meant. */
function unconfirmed(items: readonly SentItem[]) {
  // The twins include the row itself, which is why more than one is needed for a double. Rows
  // without a product have none.
  const twinsOf = ({ productId }: SentItem) => items.filter((one) => productId !== '' && one.productId === productId)
  return items.flatMap((item, at) => {
    const twins = twinsOf(item)
    const isTwice = twins.length > 1 && !twins.some(({ confirmed }) => confirmed.includes('duplicate_product'))
    const sum = item.bottles * toPaise(item.cost)
    // Allows one per cent of the computed sum plus one rupee. For 24 bottles at 100 the sum is
    // 2,400 and the margin 25, so an amount of 2,425 passes and 2,426 is off.
    const isOff = item.cost > 0 && item.amount > 0 && Math.abs(sum - toPaise(item.amount)) * 100 > sum + 100 * 100
    // A row can be off or without cost, but not both, since `isOff` needs a cost above 0.
    const warnings = [
      ...(isTwice ? ['duplicate_product'] : []),
      ...(isOff && !item.confirmed.includes('math_fail') ? ['math_fail'] : []),
      ...(item.cost <= 0 && !item.confirmed.includes('zero_cost') ? ['zero_cost'] : []),
    ]
    // The row disappears from the answer, but the others keep their position among all rows sent.
    if (warnings.length === 0) return []
    return {
      position: at + 1,
      product_id: item.productId,
      product_name: item.name,
      unconfirmed_warnings: warnings,
      duplicate_partner_positions: isTwice
        ? twins.filter((one) => one !== item).map((one) => items.indexOf(one) + 1)
        : [],
      cost_price: item.cost,
      bottles: item.bottles,
      amount: item.amount,
      size_ml: item.sizeMl,
    }
  })
}
