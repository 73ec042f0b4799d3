import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Pictures } from '../media/Pictures.ts'
import { Shops } from '../shops/Shops.ts'
import { LabelPhotos } from './LabelPhotos.ts'
import { Shelves } from './Shelves.ts'

/** Its label is worn: the name on it can't be read. */
const WORN = 'Night Heron'

export default area((api, world) => {
  const photos = world.get(LabelPhotos)

  api.post('/api/inventory/products/:id/verify-photo', async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const shop = world.get(Shops).of(me, form.get('shop_id'))
    const face = form.get('face')
    const photo = form.get('photo')
    if (face !== 'front' && face !== 'back') refuse(400, 'face is "front" or "back"')
    if (!(photo instanceof File)) refuse(400, 'photo is missing')
    const info = (await probePhoto(photo)) ?? refuse(400, 'This is no photo')
    const { product } =
      world
        .get(Shelves)
        .of(shop.id)
        .find((line) => line.product.id === c.req.param('id')) ?? refuse(404, 'No such product')
    const bytes = new Uint8Array(await photo.arrayBuffer())
    const id = world.get(Pictures).add(me.tenantId, { ...displaySize(info), mime: info.mime, bytes: async () => bytes })
    const isVerified = product.name !== WORN
    const url = `/api/inventory/register-photos/${id}`
    photos.keep(me.tenantId, product.id, face, { url, isVerified, mrp: face === 'back' ? (product.mrp ?? 0) : 0 })
    return c.json({
      canonical_name: isVerified ? product.name : '',
      master_brand_id: '',
      size: product.size,
      gemini_agreed: isVerified,
      confidence: isVerified ? 0.96 : 0.31,
      reason: isVerified ? '' : 'The name on the label can’t be read',
      cache_hit: false,
      photo_url: url,
      verified_via_image: isVerified,
      face,
      extracted_mrp: face === 'back' ? (product.mrp ?? 0) : 0,
      auto_applied: isVerified,
      queued: false,
      change_request_id: '',
    })
  })
})
