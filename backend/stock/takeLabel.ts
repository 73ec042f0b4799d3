/*
 * Checks a form with a bottle's label and stores the photo for the person's tenant. The picture is
 * added last, so a form refused for its shop, face or photo leaves none behind.
 */
import type { Context } from 'hono'
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { refuse } from '../answers.ts'
import { Pictures } from '../media/Pictures.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

/** A photo of a bottle's label that came in a form, and for which shop. */
export async function takeLabel(world: World, c: Context) {
  const me = world.who(c)
  const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
  const shop = world.get(Shops).of(me, form.get('shop_id'))
  const face = form.get('face')
  const photo = form.get('photo')
  if (face !== 'front' && face !== 'back') refuse(400, 'face is "front" or "back"')
  if (!(photo instanceof File)) refuse(400, 'photo is missing')
  // Stricter than `readForSetup`, which stores a photo with an unreadable header too: here the
  // request ends with a 400.
  const info = (await probePhoto(photo)) ?? refuse(400, 'This is no photo')
  const bytes = new Uint8Array(await photo.arrayBuffer())
  const id = world.get(Pictures).add(me.tenantId, { ...displaySize(info), mime: info.mime, bytes: async () => bytes })
  return { me, form, shop, face, url: `/api/inventory/register-photos/${id}` } as const
}
