/*
 * Sends a back label through `verifyProduct` to the test app's server, then reads the product
 * again to see that photo and price have stayed with it. Afterwards it tries a failing server and
 * a file that is no picture.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { verifyProduct } from './verifyProduct.ts'

// As much of a picture as tells its size.
const PNG = Uint8Array.from(
  atob('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='),
  (letter) => letter.charCodeAt(0),
)

test('a product has the photo of its label afterwards, and the price that was read from it', async () => {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { app, order } = phone
  // Prefers a hit that has a back photo, so that the second search finds the product just
  // photographed; where no hit has one, the first counts.
  const find = async (search: string) => {
    const { data } = await app.get(ProductService).getProducts({ limit: 50, search })
    return data!.products.find(({ backImageUrl }) => backImageUrl) ?? data!.products[0]!
  }
  const { id: productId, mrp } = await find('Coral Bay')
  const [shopId] = Object.keys(
    (await phone.world.fetch(new Request('http://localhost/standin/world')).then((r) => r.json())).shelves,
  )
  const label = {
    productId,
    shopId: shopId!,
    face: 'back',
    photo: new Blob([PNG], { type: 'image/png' }),
    name: 'Coral Bay',
  } as const
  expect(await verifyProduct(app, label)).toMatchObject({
    success: true,
    data: { verifiedViaImage: true, extractedMrp: mrp },
  })
  expect(await find('Coral Bay')).toMatchObject({ id: productId, backImageMrp: mrp, verifiedViaImageBack: true })

  // The error page is HTML, so there is no message to pass on: `said` stays undefined and only the
  // reason tells what happened.
  await order('fail', { path: '/api/inventory/products', method: 'POST', status: 503, body: '<html>Down</html>' })
  expect(await verifyProduct(app, label)).toMatchObject({ said: undefined, reason: 'refused' })
  expect((await verifyProduct(app, { ...label, photo: new Blob(['no picture']) })).said).toBe('This is no photo')
})
