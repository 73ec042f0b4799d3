/*
 * Turns the photographed pages of a setup form into stored pictures and then into a register
 * reading. Each photo is added to Pictures under the tenant, and its address takes the page's
 * place in the result. The shop's shelf lines, the brands and an audit for the same size range go
 * along to `readSetupRegister`, which builds the rows.
 */
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { MasterBrands } from '../brands/MasterBrands.ts'
import { demoId } from '../demo.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { Orphans } from './Orphans.ts'
import { Shelves } from './Shelves.ts'
import { readSetupRegister } from './setupRegister.ts'

/** `pages` tell the photos apart, so that the same one lies there once. */
export async function readForSetup(world: World, { tenantId }: Person, form: FormData, pages: readonly string[]) {
  const range = String(form.get('size'))
  const urls = await Promise.all(
    pages.map(async (page, at) => {
      // `pages` and the form's images are matched by index, so both must keep the same order.
      const photo = form.getAll('images')[at] as File
      const info = await probePhoto(photo)
      // A photo whose header can't be read is stored all the same, as a JPEG of 0 by 0.
      const picture = { ...(info ? displaySize(info) : { width: 0, height: 0 }), mime: info?.mime ?? 'image/jpeg' }
      const bytes = new Uint8Array(await photo.arrayBuffer())
      const id = world.get(Pictures).add(tenantId, { ...picture, bytes: async () => bytes }, demoId(`page ${page}`))
      return `/api/inventory/register-photos/${id}`
    }),
  )
  return readSetupRegister({
    lines: world.get(Shelves).of(String(form.get('shop_id'))),
    brands: world.get(MasterBrands),
    range,
    column: String(form.get('stock_column') || 'opening'),
    pages: urls,
    audit: world.get(Orphans).audit(tenantId, { size: range }),
  })
}
