/*
 * Lets a manager create a brand of his own and change a product. A product is kept in two places:
 * the shelves hold what identifies it, such as name, size and category, and the details hold the
 * rest per firm, such as costs, description and picture. Both routes write to both, joined by the
 * product's id. A photo that comes along is stored first and then referred to by its address.
 */
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { may } from '../people/rights.ts'
import type { Product } from '../stock/demoGoods.ts'
import { ProductDetails } from '../stock/ProductDetails.ts'
import { categoryId } from '../stock/products.area.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { ShopBrands } from './ShopBrands.ts'

type Fields = Awaited<ReturnType<typeof fieldsOf>>

/** Brands that the catalogue lacks, and what is changed about a product. */
export default area((api, world) => {
  const shelves = world.get(Shelves)
  const details = world.get(ProductDetails)
  const brands = world.get(ShopBrands)
  // Ids can't be turned back into names, so each name's id is compared. An unknown id gives
  // undefined, and the callers decide what that means.
  const categoryOf = (id: unknown) => brands.categories.find((name) => categoryId(name) === id)

  /** Called twice it makes two. */
  api.post('/api/inventory/brands/custom', async (c) => {
    const me = world.who(c)
    if (!may(me, 'manageProducts')) refuse(403, 'Only a manager can create a brand')
    const fields = await fieldsOf(c)
    const name = textOf(fields, 'brand_name') || refuse(400, 'brand_name is missing')
    const category = categoryOf(fields.category_id) ?? refuse(400, 'No such category')
    const { variants } = fields
    if (!Array.isArray(variants) || variants.length === 0) refuse(400, 'variants is missing')
    const image = await pictureOf(world, me, fields)
    const description = textOf(fields, 'description')
    const made = variants.map((variant: Fields) => {
      const [size, price] = [textOf(variant, 'size'), Number(variant.selling_price)]
      // The negated comparison catches NaN as well. A price of 0 passes, but leaves the product
      // without an MRP.
      if (!size || !(price >= 0)) refuse(400, 'A size or its price is missing')
      const product: Product = { id: crypto.randomUUID(), name, brand: name, size, category, mrp: price || undefined }
      const [cost_price, duty_fee] = [Number(variant.cost_price), Number(variant.duty_fee)]
      details.keep(me.tenantId, product.id, { ...image, description, cost_price, duty_fee, total_cost: cost_price })
      return product
    })
    // Each new product goes to all shops of the person under the same id, and not before every
    // variant has passed its check.
    for (const shopId of me.shopIds) for (const product of made) shelves.stand(shopId, product)
    return done({ id: crypto.randomUUID(), name, variants: made.map(({ id, size }) => ({ id, size })) }, '', 201)
  })

  api.put('/api/inventory/products/:id', async (c) => {
    const me = world.who(c)
    if (!may(me, 'manageProducts')) refuse(403, { message: 'Only a manager can change a product' })
    const id = c.req.param('id')
    // The search covers the person's own shops only, so a product that stands elsewhere is
    // answered with 404.
    const before = me.shopIds.flatMap(shelves.of).find(({ product }) => product.id === id)?.product
    if (!before) refuse(404, { message: 'No such product' })
    const fields = await fieldsOf(c)
    const [name, size] = [textOf(fields, 'name'), textOf(fields, 'size')]
    // Undefined means that no price was sent, and the one already kept stays. A price that was
    // sent must be above 0.
    const price = 'selling_price' in fields ? Number(fields.selling_price) : undefined
    if (!name || !size || (price !== undefined && !(price > 0))) {
      refuse(400, { message: 'Name, size and price are needed' })
    }
    // A product that stands in no category of the catalogue keeps its own.
    const category = categoryOf(fields.category_id) ?? before.category
    // A changed name also gives the brand, less its size: "Harbour Light Beer - 650ml" of size
    // "650ml" becomes "Harbour Light Beer". With an unchanged name this is false, and the old
    // brand stays.
    const brand = name !== before.name && name.replace(` - ${size}`, '')
    const product = {
      ...before,
      name,
      size,
      category,
      brand: brand || before.brand,
      variantId: brands.variantIdOf(before),
    }
    shelves.replace(me.shopIds, id, product)
    const { description, barcode, sku, alcohol_content, cost_price, duty_fee, total_cost, is_active } = fields
    const { image_url, subcategory_id } = fields
    // The order of the spreads matters: a newly sent photo comes last, so its address replaces the
    // image_url from the fields.
    details.keep(me.tenantId, id, {
      ...({ description, barcode, sku, alcohol_content, cost_price, duty_fee, total_cost, is_active } as object),
      ...(price !== undefined && { selling_price: price }),
      image_url: textOf({ image_url }, 'image_url'),
      subcategory_id: textOf({ subcategory_id }, 'subcategory_id') || null,
      ...(await pictureOf(world, me, fields)),
    })
    // An undefined value drops out of JSON, so the photo isn't sent back.
    return c.json({ ...fields, image_base64: undefined, id })
  })
})

/**
 * Without a photo the result is an empty object, so that spreading it changes no image_url.
 */
async function pictureOf(world: World, me: Person, fields: Fields): Promise<{ image_url?: string }> {
  const sent = textOf(fields, 'image_base64')
  if (!sent) return {}
  // The decoded text has one character per byte, so the character codes are the bytes.
  const bytes = Uint8Array.from(atob(sent), (letter) => letter.charCodeAt(0))
  const info = (await probePhoto(new Blob([bytes]))) ?? refuse(400, { message: 'This is no photo' })
  const id = world.get(Pictures).add(me.tenantId, { ...displaySize(info), mime: info.mime, bytes: async () => bytes })
  return { image_url: `/api/inventory/register-photos/${id}` }
}
