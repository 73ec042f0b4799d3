/*
 * Answers a label photo as if its print had been read: the front gives a name, the back a price.
 * What it reads is compared with the product on the shelf and is then either filled in at once,
 * sent as a change request, or left alone. The photo is kept in each case with the outcome, for
 * other calls to show.
 */
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { type Product, productIdOf, USUAL } from './demoGoods.ts'
import { LabelPhotos } from './LabelPhotos.ts'
import { ProductChanges } from './ProductChanges.ts'
import { Shelves } from './Shelves.ts'
import { takeLabel } from './takeLabel.ts'

/** Its label is worn: the name on it can't be read. */
const WORN = 'Night Heron'

/** Somebody has checked it against another bottle. */
const OTHERWISE = { id: productIdOf('Bluekite 650'), name: 'Bluekite Premium', mrp: 195 }

/** What is printed on a bottle stays, whatever the shop has changed since. */
function printedOn({ id, name, mrp = 0 }: Product) {
  // Goes by the id in the usual goods, so a product renamed or repriced in the shop still has its
  // first name and price on the label.
  const usual = USUAL.find((one) => one.id === id)
  return id === OTHERWISE.id ? OTHERWISE : { name: usual?.name ?? name, mrp: usual?.mrp ?? mrp }
}

export default area((api, world) => {
  const photos = world.get(LabelPhotos)
  const changes = world.get(ProductChanges)

  api.post('/api/inventory/products/:id/verify-photo', async (c) => {
    const { me, shop, face, url } = await takeLabel(world, c)
    const { product } =
      world
        .get(Shelves)
        .of(shop.id)
        .find((line) => line.product.id === c.req.param('id')) ?? refuse(404, 'No such product')
    const isFront = face === 'front'
    const isReadable = product.name !== WORN
    const label = printedOn(product)
    const wish = isFront ? { name: label.name } : { mrp: label.mrp }
    // A front is new while the name is unchecked, a back while the product has no price. A Banyan
    // Reserve 375 ML without one gets 1150 from its label at once.
    const isNew = isFront ? isReadable && product.isUnchecked === true : !product.mrp && label.mrp > 0
    const isOther = isFront ? isReadable && label.name !== product.name : label.mrp !== product.mrp
    // What nobody has checked yet is filled in; all else somebody has to decide.
    if (isNew) changes.put(me, product.id, wish)
    // Bluekite 650 has another name on its front, and that name has been checked, so a request is
    // made and the shelf keeps the old one.
    const request = isOther && !isNew ? changes.ask(me, product.id, wish) : undefined
    // A front that contradicts a checked name isn't verified; a readable bottle's back is, even
    // when its price differs.
    const isVerified = isReadable && (isNew || !isFront || !isOther)
    const mrp = isFront ? 0 : label.mrp
    photos.keep(me.tenantId, product.id, face, { url, isVerified, mrp })
    const reason = isReadable ? 'The label has another name' : 'The name on the label can’t be read'
    return c.json({
      canonical_name: isReadable ? label.name : '',
      master_brand_id: '',
      size: product.size,
      gemini_agreed: isVerified,
      confidence: isVerified ? 0.96 : 0.31,
      reason: isVerified ? '' : reason,
      cache_hit: false,
      photo_url: url,
      verified_via_image: isVerified,
      face,
      extracted_mrp: mrp,
      auto_applied: isNew,
      queued: request !== undefined,
      change_request_id: request?.id ?? '',
    })
  })
})
