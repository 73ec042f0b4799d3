/*
 * Serves the requests around a bill's rows: the order of goods on the last sale sheet, a learned
 * rate, two ways to add a product, and the matching of a row's photo to the shop's goods. Each
 * handler first settles the shop through `Shops.of` with the person who asks. Both ways of adding
 * go through `newProductOf` for the right and the shop, then put a product with a fresh id on the
 * shelf. The photo counter is shared by all requests to this area.
 */
import { isFound } from '#core/text/isFound.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import type { Person } from '../people/People.ts'
import { may } from '../people/rights.ts'
import { DailySales } from '../sales/DailySales.ts'
import { Shops } from '../shops/Shops.ts'
import { productIdOf } from '../stock/demoGoods.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { knownProduct } from './knownProduct.ts'
import { LearnedRates } from './LearnedRates.ts'

const PATH = '/api/inventory/purchases/smart-purchase'

type Fields = Awaited<ReturnType<typeof fieldsOf>>

/** What settles the rows of a bill that was read: products that the shop lacks, and what is known of the others. */
export default area((api, world) => {
  const shelves = world.get(Shelves)
  const rates = world.get(LearnedRates)
  let pastBills = 0

  api.get(`${PATH}/parcha-order`, (c) => {
    const shop = world.get(Shops).of(world.who(c), c.req.query('shop_id'))
    const sheets = world.get(DailySales).all.filter(({ shopId }) => shopId === shop.id)
    // The latest day wins, and among sheets of one day the one created last. `toSorted` leaves the
    // shared list in its order. Without a sheet the answer is an empty order.
    const last = sheets.toSorted((a, b) => a.day.localeCompare(b.day) || a.createdAt.localeCompare(b.createdAt)).at(-1)
    const order = last?.lines.map(({ productId, name }, position) => ({
      product_id: productId ?? productIdOf(name),
      position,
    }))
    return c.json({ order: order ?? [] })
  })

  api.get('/api/inventory/shop-product-rates/:shop/:product', (c) => {
    const shop = world.get(Shops).of(world.who(c), c.req.param('shop'))
    return c.json(rates.of(shop.id, c.req.param('product')) ?? refuse(404, 'Nothing learned'))
  })

  api.post(`${PATH}/onboard-new`, async (c) => {
    const { shopId, fields } = await newProductOf(world, world.who(c), fieldsOf(c))
    const name = textOf(fields, 'brand_name') || refuse(400, 'brand_name is missing')
    const [ml, mrp] = [Number(fields.size_ml), Number(fields.mrp)]
    // The conditions are negated rather than turned round because a missing or unreadable number
    // becomes NaN, which fails every comparison and so is refused too.
    if (!(ml >= 1) || !(mrp > 0) || !(Number(fields.cost) > 0)) refuse(400, 'size_ml, mrp and cost must be more than 0')
    // Whatever isn't exactly "Beer" counts as IMFL.
    const category = textOf(fields, 'category') === 'Beer' ? 'Beer' : 'IMFL'
    const id = crypto.randomUUID()
    shelves.stand(shopId, { id, name, brand: name, size: `${ml}ml`, category, mrp })
    return c.json({ product_id: id, brand_name: name, action: 'created' }, 201)
  })

  api.post(`${PATH}/onboard-from-master`, async (c) => {
    const me = world.who(c)
    const { shopId, fields } = await newProductOf(world, me, fieldsOf(c))
    const ml = Number(fields.size_ml)
    const known = knownProduct(world, me, textOf(fields, 'saas_brand_id'), ml)
    // The product found belongs to another shop or to the catalogue, so the shop's copy needs its
    // own id.
    const product = { ...(known ?? refuse(400, 'No such brand in this size')), id: crypto.randomUUID() }
    shelves.stand(shopId, product)
    return c.json({ product_id: product.id, brand_name: product.name, action: 'created' }, 201)
  })

  /** Every third photo can't be read. */
  api.post(`${PATH}/disambig`, async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const shop = world.get(Shops).of(me, form.get('shop_id'))
    if (!(form.get('image') instanceof File)) refuse(400, 'image is missing')
    pastBills += 1
    // Requests without a form or an image were refused above and don't count. The third and the
    // sixth that get here fail, whoever sent them.
    if (pastBills % 3 === 0) refuse(422, 'The photo is not clear')
    const [name, ml] = [String(form.get('gp_canonical') ?? ''), Number(form.get('size_ml'))]
    const candidates = String(form.get('candidate_ids') ?? '').split(',')
    const goods = shelves.of(shop.id).map(({ product }) => product)
    // Goods among the candidates go first, in the order of the shelf and not of the sent list.
    // Failing that, the size must be equal and the first word of the name must be found.
    const found =
      goods.find(({ id }) => candidates.includes(id)) ??
      goods.find((product) => sizeMl(product.size) === ml && isFound(name.split(' ')[0]!, product.name))
    // A row without a match is no error: the ids come back empty and the brand as it was sent.
    return c.json({
      product_id: found?.id ?? '',
      product_name: found?.name ?? '',
      brand_resolved: found?.brand ?? name,
    })
  })
})

/** Only some may add products. */
async function newProductOf(world: World, me: Person, sent: Promise<Fields>) {
  // The right is checked before the fields and the shop are looked at, so whoever lacks it gets
  // 403 and learns nothing about the shop.
  if (!may(me, 'manageProducts')) refuse(403, 'Only a manager can add a product')
  const fields = await sent
  return { fields, shopId: world.get(Shops).of(me, fields.shop_id).id }
}
