/*
 * Sets a shop's opening stock from rows that somebody has checked, and tends products that lack a
 * catalogue brand. An apply by a person who doesn't run the shop leaves only a record of totals;
 * otherwise `put` brings each row to the shelves, and one row that succeeds is enough to mark the
 * setup as applied. The audit, link and autofix routes go through Orphans, and autofix deletes by
 * way of ProductChanges.
 */
import { GoodsByBottle, isUnread } from '#data/stock/stock/bottleKey.ts'
import { readSize, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { MasterBrands } from '../brands/MasterBrands.ts'
import type { Person } from '../people/People.ts'
import { runsTheShop } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import { Orphans } from './Orphans.ts'
import { ProductChanges } from './ProductChanges.ts'
import { SetupRecords } from './SetupRecords.ts'
import { Shelves } from './Shelves.ts'
import { StockSetups } from './StockSetups.ts'

const PATH = '/api/inventory/stocks/smart-setup'

interface Row {
  readonly product_id?: string
  readonly brand_name?: string
  readonly size?: string
  readonly category_name?: string
  readonly quantity?: number
  readonly mrp?: number
}

/** Opening stocks that the shop has checked itself, and products that are no brand of the catalogue. */
export default area((api, world) => {
  const shops = world.get(Shops)
  const shelves = world.get(Shelves)
  const records = world.get(SetupRecords)
  const orphans = world.get(Orphans)

  /** In place of what stands there. Answers why it can't be. */
  const put = (me: Person, shopId: string, row: Row): string | undefined => {
    const { product_id: id, size = '', quantity = 0, mrp } = row
    const name = row.brand_name?.trim() ?? ''
    // Both refusals come before the first change, so a refused row leaves the shelves and prices
    // as they were.
    if (isUnread(name)) return 'A row has no name'
    // Fetched again for each row, after the rows before it have been put.
    const lines = shelves.of(shopId)
    // A bottle of glass that is new to the shop isn't its can of the same beer.
    const knownId = id || new GoodsByBottle(lines.map(({ product }) => product)).find({ name, size })?.id
    const known = lines.find(({ product }) => product.id === knownId)
    // An id that the shop doesn't have is refused rather than made into a product; only a row
    // without an id can add one.
    if (!known && id) return `${name} is no product of this shop`
    // The size is written anew from its ml and its pack; `trim` takes off the blank that remains
    // when the pack is empty.
    const product = known?.product ?? {
      id: crypto.randomUUID(),
      name,
      brand: name,
      size: `${sizeMl(size)}ml ${readSize(size).pack}`.trim(),
      category: row.category_name || 'Whisky',
      mrp,
    }
    // A new product has to stand on the shelves before its bottles can be moved. For a known one,
    // a missing MRP or one of 0 leaves the old price.
    if (!known) shelves.stand(shopId, product)
    else if (mrp && mrp !== product.mrp) world.get(ProductChanges).put(me, product.id, { mrp })
    // `move` takes a difference, so that the row's quantity replaces the count: 24 over a present
    // 30 moves by -6, and a new product moves by the full 24. A row without a quantity brings the
    // count to 0.
    shelves.move(shopId, product.id, quantity - (known?.bottles ?? 0))
    return undefined
  }

  api.post(`${PATH}/apply`, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const shop = shops.of(me, fields.shop_id)
    const items: readonly Row[] = Array.isArray(fields.items) ? fields.items : refuse(400, 'items is missing')
    // Decided before anything is put on the shelves. The record gets the totals and not the rows,
    // and its category name comes from the first row alone.
    if (!runsTheShop(me)) {
      const sum = (of: (row: Row) => number) => items.reduce((all, row) => all + of(row), 0)
      records.add(me, shop.id, {
        category: textOf(fields, 'category_id'),
        category_name: items[0]?.category_name ?? '',
        size: textOf(fields, 'size'),
        total_items: items.length,
        total_quantity: sum(({ quantity = 0 }) => quantity),
        total_value: sum(({ quantity = 0, mrp = 0 }) => quantity * mrp),
      })
      return c.json({
        status: 'pending_approval',
        message: 'Sent to the manager for approval',
        items_received: items.length,
        items_applied: 0,
      })
    }
    // `put` answers undefined for a row that went well, which `?? []` turns into nothing, so there
    // is one text for each refused row. A refusal neither stops the rows after it nor takes back
    // those before.
    const errors = items.flatMap((row) => put(me, shop.id, row) ?? [])
    // Three rows with one refusal give 2 applied and "partial". An empty list gives 0 applied and
    // therefore "failed".
    const applied = items.length - errors.length
    if (applied > 0) world.get(StockSetups).set(shop.id, 'applied')
    return c.json({
      status: applied === 0 ? 'failed' : errors.length > 0 ? 'partial' : 'applied',
      message: applied === 0 ? 'No row could be saved' : 'The stock is set',
      items_received: items.length,
      items_applied: applied,
      items_failed: errors.length,
      products_set: applied,
      cleaned_up: 0,
      errors,
    })
  })

  api.get(`${PATH}/records`, (c) => {
    const { shop_id, status } = c.req.query()
    const me = world.who(c)
    const ids = shops.idsFor(me, shop_id)
    const found = records.all.filter((one) => ids.includes(one.shop_id) && (!status || one.status === status))
    // Last kept, first shown. `toReversed` makes a copy, so the order in `records` stays.
    return c.json({ records: found.toReversed() })
  })

  api.get(`${PATH}/calibration`, (c) => {
    // The person isn't used further: the threshold is the same for everyone.
    world.who(c)
    return c.json({ threshold: 0.75 })
  })

  api.get(`${PATH}/audit`, (c) =>
    c.json({ audit: orphans.audit(world.who(c).tenantId, { size: c.req.query('size') ?? '' }) }),
  )

  api.post('/api/inventory/products/:id/link-master', async (c) => {
    const { tenantId } = world.who(c)
    const brandId = textOf(await fieldsOf(c), 'saas_brand_id')
    // `id &&` keeps a brand with an empty id from matching an empty field.
    const brand = world.get(MasterBrands).all.find(({ id }) => id && id === brandId) ?? refuse(404, 'No such brand')
    const id = c.req.param('id')
    // `link` gets the product's id without a tenant, so whether it is this tenant's orphan must be
    // settled here.
    if (!orphans.of(tenantId).some((one) => one.id === id)) refuse(404, 'No such product')
    orphans.link(id)
    return c.json({ master_display_name: brand.name })
  })

  api.post('/api/inventory/orphans/autofix', (c) => {
    const me = world.who(c)
    const found = orphans.autofix(me.tenantId)
    // Only `dry_run=false` links and deletes. Without the parameter, or with another value, the
    // findings are returned and both loops are skipped.
    if (c.req.query('dry_run') === 'false') {
      for (const { product_id } of found.linked) orphans.link(product_id)
      for (const { product_id } of found.deleted) world.get(ProductChanges).delete(me, product_id)
    }
    return c.json(found)
  })
})
