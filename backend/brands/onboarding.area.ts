/*
 * Lists the brands a shop can take, takes the chosen sizes into it with their first stock, and
 * files requests for a new stock figure. Each route first finds out who asks and which shops that
 * person may act for.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { StockUpdates } from '../stock/StockUpdates.ts'
import { ShopBrands } from './ShopBrands.ts'

const PATH = '/api/inventory/saas-brands'

/** Whoever belongs to a shop brings brands into it, and asks for new figures. */
export default area((api, world) => {
  const shops = world.get(Shops)
  const brands = world.get(ShopBrands)

  api.get(`${PATH}/available`, (c) => {
    const me = world.who(c)
    const { shop_id } = c.req.query()
    return done({ brands: brands.available(shops.idsFor(me, shop_id)) })
  })

  /** Goes by the sizes alone. One that is there already adds nothing. */
  api.post(`${PATH}/onboard`, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    if (fields.tenant_id !== me.tenantId) refuse(403, 'Not your firm')
    const { variant_ids: ids, brand_variants: stocked = [] } = fields
    if (!Array.isArray(ids) || ids.length === 0 || !Array.isArray(stocked)) refuse(400, 'variant_ids is missing')
    const shopIds = shops.idsFor(me, fields.shop_id)
    // Sizes without an entry here start with 0 bottles. If one is named twice, the last figure
    // counts.
    const stocks = new Map(stocked.map((one) => [one.saas_brand_variant_id, Number(one.initial_stock)]))
    // Checked ahead of the first take, so a bad figure leaves nothing half done. A missing
    // initial_stock becomes NaN and is refused as well.
    if ([...stocks.values()].some((bottles) => !Number.isInteger(bottles) || bottles < 0)) refuse(400, 'Not a quantity')
    // Where take gives nothing back, the empty list makes the id vanish from the result. Three ids
    // that yield the same brand count as 3 products and 1 brand.
    const taken = ids.flatMap((id) => brands.take(me, shopIds, String(id), stocks.get(id) ?? 0) ?? [])
    const answer = { onboarded_brands: new Set(taken).size, onboarded_products: taken.length, errors: [] }
    return done({ ...answer, message: 'Brands onboarded successfully' })
  })

  /** `product_id` is the catalogue's size. */
  api.post('/api/inventory/stock-update-requests', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const shopId = shops.of(me, fields.shop_id).id
    const requested = fields.requested_qty
    if (typeof requested !== 'number' || !Number.isInteger(requested) || requested < 0) refuse(400, 'Not a quantity')
    // The request is filed under the id of the product on the shelf, not under the catalogue's id
    // that was sent.
    const [line] = brands.linesOf([shopId]).get(textOf(fields, 'product_id')) ?? []
    if (!line) refuse(404, 'The shop has no such product')
    const [reason, notes] = [textOf(fields, 'reason'), textOf(fields, 'notes')]
    const updates = world.get(StockUpdates)
    return done(updates.toJson(updates.ask({ shopId, productId: line.product.id, requested, reason, notes })), '', 201)
  })
})
