/*
 * Serves the product list with its sizes, categories and brands, and the calls that price, name
 * and delete a product. The lists start from linesOf, which joins the shelves of the chosen shops
 * into one line for each product, so their counts agree under the same filters. Changes go to
 * ProductChanges with the caller. toJson puts each line together with its label photos, last price
 * change and further details.
 */
import { isFound } from '#core/text/isFound.ts'
import { sizeRangeOf } from '#data/stock/products/sizeRanges.ts'
import { sizeKey } from '#data/stock/stock/bottleSize.ts'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { demoId } from '../demo.ts'
import { pictureId } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { Purchases } from '../purchases/Purchases.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { Product } from './demoGoods.ts'
import { LabelPhotos } from './LabelPhotos.ts'
import { Orphans } from './Orphans.ts'
import { ProductChanges } from './ProductChanges.ts'
import { ProductDetails } from './ProductDetails.ts'
import { type ShelfLine, Shelves } from './Shelves.ts'
import { costOf } from './shelves.area.ts'

const USUAL_PAGE = 100
const PATH = '/api/inventory/products'

type Call = Parameters<World['who']>[0]

export default area((api, world) => {
  const shops = world.get(Shops)
  const changes = world.get(ProductChanges)
  const labels = world.get(LabelPhotos)
  const details = world.get(ProductDetails)
  const orphans = world.get(Orphans)

  /** Of one shop, or of all that the caller sees; narrowed by category and size. */
  const linesOf = (c: Call): ShelfLine[] => {
    const { shop_id, category_id, category_ids, size } = c.req.query()
    const me = world.who(c)
    // An empty parameter counts as absent, and the list of ids wins over the single one.
    const categories = (category_ids || category_id)?.split(',')
    return productLines(world, me, shops.idsFor(me, shop_id)).filter(
      ({ product }) =>
        (!categories || categories.includes(categoryId(categoryOf(product)))) && (!size || isOfSize(product, size)),
    )
  }

  api.get(PATH, (c) => {
    const { offset = '0', limit: asked, search = '', purchase_priority } = c.req.query()
    const me = world.who(c)
    // The search also looks at the name the app shows and at the stock code, not only at name,
    // brand and size.
    const found = linesOf(c).filter(({ product: { name, displayName, brand, size, id } }) =>
      isFound(search, name, displayName ?? NAMES[name]?.display_name, brand, size, skuOf(id)),
    )
    // Ranks are worked out only when asked for; otherwise the order of the shelves stays.
    const rankOf =
      purchase_priority === 'true' ? buyingRanks(world, c.req.query('shop_id')?.split(',') ?? me.shopIds) : undefined
    // Sorting in place is fine, as filter has made a new array. Equal ranks keep their order, so
    // pages stay steady.
    if (rankOf) found.sort((a, b) => rankOf(a) - rankOf(b))
    // Missing, 0 or not a number all give the usual page.
    const limit = Number(asked) || USUAL_PAGE
    const from = Number(offset)
    // total and total_stock cover everything found, not just this page.
    return done({
      products: found
        .slice(from, from + limit)
        .map((line) => ({ ...toJson(line, me.tenantId), ...(rankOf && { purchase_priority: rankOf(line) }) })),
      total: found.length,
      offset: from,
      limit,
      total_stock: found.reduce((sum, { bottles }) => sum + bottles, 0),
    })
  })

  api.get(`${PATH}/sizes`, (c) => {
    // Grouped by the normalised size, so that different spellings share a row; the first one found
    // is shown.
    const sizes = Map.groupBy(linesOf(c), ({ product }) => sizeKey(product.size))
    return done({
      sizes: [...sizes.values()].map((lines) => ({
        size: lines[0]!.product.size,
        product_count: lines.length,
        total_stock: lines.reduce((sum, { bottles }) => sum + bottles, 0),
      })),
      total: sizes.size,
    })
  })

  api.get('/api/inventory/categories', (c) => {
    // Products without a category are left out, so the counts here can sum to less than the
    // product list.
    const named = linesOf(c).filter(({ product }) => categoryOf(product))
    const categories = Map.groupBy(named, ({ product }) => categoryOf(product))
    return done({
      categories: [...categories].map(([name, lines], at) => ({
        id: categoryId(name),
        name,
        description: '',
        is_active: true,
        sort_order: at,
        product_count: lines.length,
      })),
    })
  })

  api.get('/api/inventory/brands', (c) => {
    const names = new Set(linesOf(c).map(({ product }) => product.brand))
    names.delete('')
    return done({ brands: [...names].map((name) => ({ id: brandId(name), name, description: '', is_active: true })) })
  })

  api.put(`${PATH}/:id/pricing`, async (c) => {
    const { mrp } = await fieldsOf(c)
    // Written as a negation so that NaN is refused as well.
    if (typeof mrp !== 'number' || !(mrp > 0)) refuse(400, 'mrp must be more than 0')
    const me = world.who(c)
    const id = c.req.param('id')
    // A falsy result means the price waits for approval; only otherwise is the line read again, to
    // answer with the new state.
    if (!changes.price(me, id, mrp)) return done({ status: 'pending' }, 'Sent for approval')
    const line = productLines(world, me, me.shopIds).find(({ product }) => product.id === id)
    return done(line ? toJson(line, me.tenantId) : {})
  })

  api.patch('/api/products/:id/display-name', async (c) => {
    const label = textOf(await fieldsOf(c), 'display_name') || refuse(400, 'display_name is required')
    changes.name(world.who(c), c.req.param('id'), label)
    return done({ display_name: label })
  })

  api.delete(`${PATH}/:id`, (c) => {
    changes.delete(world.who(c), c.req.param('id'))
    return done(null, 'Product deleted')
  })

  // Later spreads win: the shop's own display name replaces the one from NAMES, and its bold
  // length becomes 0 because the bold part was measured on another text. The details come last and
  // can override any field before them.
  function toJson(line: ShelfLine, tenantId: string) {
    const { product, bottles, changedAt } = line
    const { id, name, brand, size, mrp = 0 } = product
    const category = categoryOf(product)
    const change = changes.lastOf(tenantId, id)
    const hasPhoto = name === 'Old Fort'
    const front = labels.of(tenantId, id, 'front')
    const back = labels.of(tenantId, id, 'back')
    return {
      id,
      name,
      display_name: name,
      ...NAMES[name],
      ...(product.displayName && { display_name: product.displayName, display_name_bold_length: 0 }),
      category_id: categoryId(category),
      category_name: category || null,
      subcategory_id: null,
      brand_id: brandId(brand),
      brand_name: brand || null,
      template_id: null,
      size,
      alcohol_content: category === 'Beer' ? 5 : 42.8,
      description: '',
      barcode: '',
      sku: skuOf(id),
      image_url: hasPhoto ? photo : '',
      name_verified: !product.isUnchecked,
      is_active: true,
      cost_price: costOf(mrp),
      duty_fee: 0,
      total_cost: costOf(mrp),
      selling_price: mrp,
      mrp,
      current_stock: bottles,
      last_mrp_change_at: change?.at ?? null,
      last_mrp_change_by_name: change?.by ?? null,
      last_mrp_change_previous: change?.previous ?? 0,
      // In the catalogue a firm's whisky and its rum are two brands.
      saas_brand_id: orphans.has(id) ? null : brand && brandId(name === `${brand} ${category}` ? name : brand),
      front_image_url: front?.url ?? (hasPhoto ? photo : ''),
      back_image_url: back?.url ?? '',
      back_image_mrp: back?.mrp ?? 0,
      verified_via_image_front: front?.isVerified ?? hasPhoto,
      verified_via_image_back: back?.isVerified ?? false,
      created_at: '2025-04-01T06:00:00Z',
      updated_at: changedAt,
      ...details.of(tenantId, id),
    }
  }
})

/** The same goods in several shops are one product, with the bottles of all. */
function productLines(world: World, me: Person, shopIds: readonly string[]): ShelfLine[] {
  // Shops the person doesn't have are dropped first. The first shop's line is the base and later
  // shops only add bottles: 20 and 14 give 34, while price, name and time of change stay the first
  // shop's. A product found only in a later shop keeps the line from there.
  const shelves = world.get(Shelves)
  const [first = '', ...others] = shopIds.filter((id) => me.shopIds.includes(id))
  const all = new Map(shelves.of(first).map((line) => [line.product.id, line]))
  for (const line of others.flatMap(shelves.of)) {
    const bottles = (all.get(line.product.id)?.bottles ?? 0) + line.bottles
    all.set(line.product.id, { ...(all.get(line.product.id) ?? line), bottles })
  }
  return [...all.values()]
}

/**
 * Start counts characters from 0: in "Mayurgarh Gold 750", 10 and 4 mark "Gold".
 */
interface Shown {
  readonly display_name?: string
  readonly display_name_bold_start?: number
  readonly display_name_bold_length?: number
}
/** How the app shows some of them: the part that tells them apart, or a name as the shop says it. */
const NAMES: Readonly<Record<string, Shown>> = {
  'Mayurgarh Gold 750': { display_name_bold_start: 10, display_name_bold_length: 4 },
  'Hampi Hills Red': { display_name_bold_start: 12, display_name_bold_length: 3 },
  'Hampi Hills White': { display_name_bold_start: 12, display_name_bold_length: 5 },
  'Village Spirit': { display_name: 'गाँव की देसी' },
}

/** Nobody has put this one into a category yet. */
const categoryOf = ({ name, category }: ShelfLine['product']): string => (name === 'Mango Spark' ? '' : category)

const photo = `/api/inventory/register-photos/${pictureId('shop')}`
/**
 * An empty name stays empty instead of getting an id, so goods without a category don't look like
 * a category of their own.
 */
export const categoryId = (name: string): string => name && demoId(`category ${name}`)
export const brandId = (name: string): string => name && demoId(`brand ${name}`)
/**
 * Uses just the first six characters of the id: one that starts with 3fa9c1 becomes BW-3FA9C1.
 */
export const skuOf = (id: string): string => `BW-${id.slice(0, 6).toUpperCase()}`
/** One size, however it was typed. Some ask for a whole range: "750ML (FULL)". */
export const isOfSize = ({ category, size }: Pick<Product, 'category' | 'size'>, asked: string): boolean =>
  sizeKey(size) === sizeKey(asked) ||
  (/\W/.test(asked) && sizeRangeOf(category, size)?.label.toUpperCase() === asked.toUpperCase())

/**
 * Thirty days.
 */
const LATELY_MS = 30 * 24 * 3_600_000

/** What somebody buys first: 1 was bought lately, 2 is in stock, 3 was bought before, 4 is the rest. */
function buyingRanks(world: World, shopIds: readonly string[]) {
  const bought = world.get(Purchases).lastBought(shopIds)
  // ISO times sort as text in the order of time, so the comparison below needs no parsing.
  const lately = new Date(world.clock.now().getTime() - LATELY_MS).toISOString()
  return ({ product, bottles }: ShelfLine): 1 | 2 | 3 | 4 => {
    const last = bought.get(product.id)
    // A recent purchase wins even when the shelf is empty. Last bought 40 days ago, a product is 2
    // with bottles left and 3 without.
    if (last && last >= lately) return 1
    return bottles > 0 ? 2 : last ? 3 : 4
  }
}
