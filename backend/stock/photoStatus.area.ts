/*
 * Tells which goods taken over from a register photo still lack a front or back label photo in one
 * shop. It takes that shop's shelf, keeps the listed products and asks LabelPhotos for both faces
 * of each.
 */
import { kindOf } from '#data/stock/products/goodsKind.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { productIdOf } from './demoGoods.ts'
import { LabelPhotos } from './LabelPhotos.ts'
import { Shelves } from './Shelves.ts'

/** What came into the shop from photos of its register: nobody has seen these bottles yet. */
const FROM_REGISTER = new Set(
  [
    'Bluekite 650',
    'Kingbird 500ml',
    'Kingbird 330 ML',
    'Mayurgarh 90',
    'Red Grape 750',
    'Banyan Reserve 375 ML',
    'Coral Bay 90 ml',
    'Monsoon Dark 90 ml',
    'Hill Orchard 90 ml',
    'Temple Bell 90 ml',
    'White Lotus 90 ml',
    'Juniper Lane 180ml',
  ].map(productIdOf),
)

export default area((api, world) => {
  const labels = world.get(LabelPhotos)

  api.get('/api/inventory/products/photo-status', (c) => {
    const me = world.who(c)
    const { shop_id, category = '' } = c.req.query()
    const shop = world.get(Shops).of(me, shop_id)
    const wanted = category.toLowerCase()
    // The category only parts beer from the rest: "beer" keeps beer, while any other word, such as
    // "rum", keeps everything that isn't beer. Without one, both stay.
    const needed = world
      .get(Shelves)
      .of(shop.id)
      .map(({ product }) => product)
      .filter(({ id }) => FROM_REGISTER.has(id))
      .filter((product) => !wanted || (kindOf(product.category) === 'Beer') === (wanted === 'beer'))
      .map(({ id, name, size, mrp, isUnchecked }) => {
        // Photos are kept by firm and product, so one taken in another shop of the firm counts
        // here too.
        const [front, back] = (['front', 'back'] as const).map((face) => labels.of(me.tenantId, id, face))
        return {
          product_id: id,
          name,
          size,
          missing_front: !front,
          missing_back: !back,
          front_image_url: front?.url ?? '',
          back_image_url: back?.url ?? '',
          name_verified: !isUnchecked,
          mrp: mrp ?? null,
        }
      })
    // One missing face is enough to stay on the list. Of 12 needed with 9 done, 3 remain; if none
    // is needed, the shop counts as complete.
    const products = needed.filter(({ missing_front, missing_back }) => missing_front || missing_back)
    return c.json({
      shop_id: shop.id,
      required_total: needed.length,
      complete: needed.length - products.length,
      incomplete: products.length,
      is_complete: products.length === 0,
      products,
    })
  })
})
