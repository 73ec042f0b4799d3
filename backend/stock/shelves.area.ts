/*
 * Shows a shop's shelf lines as stock records and serves a sale sheet with the shop's name as a
 * PDF. Both routes get the shop through Shops, for the person who asks. `costOf` takes 80 percent
 * of the MRP, rounded: 155 gives 124, and a product without an MRP costs 0.
 */
import { done } from '../answers.ts'
import { area } from '../area.ts'
import { typedPdf } from '../chat/typedPdf.ts'
import { demoId } from '../demo.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from './Shelves.ts'

export default area((api, world) => {
  const shelves = world.get(Shelves)
  const shops = world.get(Shops)

  api.get('/api/inventory/stock', (c) => {
    const { id: shop_id, createdAt } = shops.of(world.who(c), c.req.query('shop_id'))
    // `created_at` is the shop's own date on each line, while `updated_at` belongs to the line.
    // The id is made from shop and product together, since the same product can stand in several
    // shops.
    const stocks = shelves.of(shop_id).map(({ product, bottles, least, changedAt }) => ({
      id: demoId(`${shop_id} ${product.id}`),
      shop_id,
      product_id: product.id,
      product_name: product.name,
      display_name: product.name,
      brand_name: product.brand,
      size: product.size,
      category_name: product.category,
      quantity: bottles,
      reserved_quantity: 0,
      minimum_level: least,
      maximum_level: 0,
      average_cost: costOf(product.mrp),
      last_purchase_price: costOf(product.mrp),
      created_at: createdAt.toISOString(),
      updated_at: changedAt,
    }))
    return done({ stocks })
  })

  api.get('/api/sales/smart-sale/shops/:shop/parcha-template.pdf', (c) => {
    const { name } = shops.of(world.who(c), c.req.param('shop'))
    return new Response(typedPdf(`${name}: sale sheet`), { headers: { 'Content-Type': 'application/pdf' } })
  })
})

/** What the shop pays for a bottle. */
export const costOf = (mrp = 0): number => Math.round(mrp * 0.8)
