/*
 * Tries merging, price changes and label photos against a backend of the test's own, with answers
 * that fail or get lost on order. Each test signs somebody in through shop(), acts through the
 * services, and then asks for the product list again to see what was really saved. Who signs in
 * decides what is allowed: one may merge and set prices, another is refused or has to wait.
 */
import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { productIdOf } from '#backend/stock/demoGoods.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { LabelPhotos, labelNews } from './LabelPhotos.ts'
import { getPhotoStatus } from './PhotoStatus.ts'
import { ProductMergeService } from './ProductMergeService.ts'
import { ProductProvider } from './ProductProvider.ts'
import { ProductService } from './ProductService.ts'

const MERGE = '/api/inventory/product-merge'
/**
 * Three spellings of one bottle: the first row is kept, the other two are merged into it.
 */
const [KEPT, ...EXTRA] = ['Lantern Oak 750 ML', 'LANTERN OAK 750ml', 'Lantern Oak 750 750 ml'].map(productIdOf)

async function shop(phone = '9000000003') {
  const with_ = testApp()
  await signIn(with_, phone)
  const { app, world } = with_
  const shopId = world.get(Shops).all[0]!.id
  // Asks the service for the whole list at each call, so a test sees what a change has done and
  // not a product it held before.
  const find = async (id: string) => (await app.get(ProductService).getAll(shopId))!.find((one) => one.id === id)
  // Each call makes a new SureSave, so that one attempt doesn't carry on the state of the one
  // before.
  return { ...with_, shopId, find, saving: () => new SureSave(app) }
}

test('rows of one bottle become one with all its bottles; a lost answer is no failure, a repeated call no refusal', async () => {
  const { app, order, shopId, find, saving } = await shop()
  const service = app.get(ProductMergeService)
  const merge = { shopId, canonicalId: KEPT!, duplicateIds: EXTRA }
  // The kept row has 14 bottles, the others 9 and 3: 14 + 9 + 3 = 26.
  expect((await service.preview(merge)).data).toMatchObject({
    duplicates: [{ stock: 9 }, { stock: 3 }],
    stockBefore: 14,
    stockAfter: 26,
  })
  // The preview only counts: the row that would go is still there.
  expect(await find(EXTRA[0]!)).toBeDefined()
  await order('fail', { path: MERGE, cut: true })
  expect(await service.merge(saving(), merge)).toBe('')
  // The merge was carried out although its answer never came: both extra rows are gone and their
  // bottles are on the kept one.
  expect([(await find(KEPT!))?.currentStock, await find(EXTRA[0]!), await find(EXTRA[1]!)]).toEqual([
    26,
    undefined,
    undefined,
  ])
  expect(await service.merge(saving(), merge)).toBe('')
  // Still 26: the second call must not add the 9 and 3 bottles again.
  expect((await find(KEPT!))?.currentStock).toBe(26)
})

test('whoever may not merge is told so, and nothing has changed', async () => {
  const { app, shopId, find, saving } = await shop('9000000006')
  const refused = saving()
  const merge = { shopId, canonicalId: KEPT!, duplicateIds: EXTRA }
  expect(await app.get(ProductMergeService).merge(refused, merge)).toBeUndefined()
  expect([refused.state, refused.refusal?.statusCode]).toEqual(['refused', 403])
  // 14 is what the kept row had at the start, so the refusal came before any bottle was moved.
  expect((await find(KEPT!))?.currentStock).toBe(14)
})

test('a price whose answer was lost is found again: on the product, or among those that wait', async () => {
  const pricing = { path: '/api/inventory/products', method: 'PUT', cut: true }
  // The same change by two people: for the first it takes effect at once, for the second it
  // becomes a request. After a lost answer the outcome has to be looked for in a different place
  // for each.
  for (const [phone, end] of [
    ['9000000003', 'applied'],
    ['9000000004', 'pending'],
  ] as const) {
    // A new app in each round, so the price set in the first can't be taken for the result of the
    // second.
    const { app, order, shopId, saving } = await shop(phone)
    const provider = new ProductProvider(app)
    await provider.loadProducts({ shopId })
    await order('fail', pricing)
    expect(await provider.updateProductMrp(saving(), KEPT!, 555)).toBe(end)
  }
})

// As much of a picture as tells its size.
const PNG = Uint8Array.from(
  atob('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='),
  (letter) => letter.charCodeAt(0),
)
const takePhoto = async () => new Blob([PNG], { type: 'image/png' })

test('what both labels say is taken over in one go, and each keeps its own request', async () => {
  const { app, world, shopId, find } = await shop()
  const id = productIdOf('Bluekite 650')
  const { data } = await getPhotoStatus(app, 'Beer', shopId)
  // The product has to be among the incomplete ones before its labels are photographed.
  expect([data?.incomplete, data?.products.some((one) => one.id === id)]).toEqual([3, true])
  const labels = new LabelPhotos(app, { id, name: 'Bluekite 650' })
  const news = await labels.take('front', shopId, takePhoto)
  expect(labelNews(app, 'front', news!).text).toBe('Photo saved but not auto-verified (The label has another name).')
  await labels.take('back', shopId, takePhoto)
  // The same photo once more asks nothing new.
  await labels.take('back', shopId, takePhoto)
  // Two doubts after three photos: the name from the front, the price from the back, which was
  // taken twice.
  expect(labels.doubts.map(({ reading }) => reading)).toEqual(['Bluekite Premium', 195])
  // A reading that differs from what is known changes nothing until somebody accepts it.
  expect(await find(id)).toMatchObject({ name: 'Bluekite 650', mrp: 180 })
  expect(await labels.acceptReadings()).toBeUndefined()
  expect(await find(id)).toMatchObject({ name: 'Bluekite Premium', mrp: 195 })
  expect([labels.doubts, labels.front.taken, labels.back.taken]).toEqual([[], 'Bluekite Premium', 195])
  const requests = world.holds().product_change_requests as { product_id: string; status: string }[]
  // One request for the name and one for the price, both approved; a third would mean that the
  // repeated photo had raised its own.
  expect(requests.filter((one) => one.product_id === id).map(({ status }) => status)).toEqual(['approved', 'approved'])
})

test('a photo in place of another takes the question back that the first one has raised', async () => {
  const { app, world, order, shopId, find } = await shop()
  const id = productIdOf('Bluekite 650')
  const labels = new LabelPhotos(app, { id, name: 'Bluekite 650' })
  await labels.take('back', shopId, takePhoto)
  expect(labels.doubts).toMatchObject([{ reading: 195 }])
  const path = `/api/inventory/products/${id}/verify-photo`
  // The second photo is answered with 180, the price that the product has already, so nothing is
  // left to ask about the 195 of the first.
  await order('fail', {
    path,
    status: 200,
    body: { gemini_agreed: true, verified_via_image: true, extracted_mrp: 180 },
  })
  await labels.take('back', shopId, takePhoto)
  expect([labels.doubts, labels.mrp, (await find(id))?.mrp]).toEqual([[], 180, 180])
  // The rejection may reach the server after take() has answered, so this waits for it instead of
  // looking once.
  await vi.waitFor(() =>
    expect(world.holds().product_change_requests).toContainEqual(
      expect.objectContaining({ product_id: id, status: 'rejected' }),
    ),
  )
})

test('a label fills in what nobody knew; without a shop nothing is sent', async () => {
  const { app, shopId, find, sent } = await shop('9000000006')
  const id = productIdOf('Banyan Reserve 375 ML')
  const labels = new LabelPhotos(app, { id, name: 'Banyan Reserve' })
  const before = sent.length
  expect(labelNews(app, 'back', (await labels.take('back', undefined, takePhoto))!).text).toBe('Select a shop first.')
  // The count of requests is compared as well, since the message alone wouldn't show that nothing
  // went out.
  expect(sent).toHaveLength(before)
  await labels.take('back', shopId, takePhoto)
  // No price was known, so the reading contradicts nothing: it goes onto the product without a
  // doubt, also for somebody who may not merge.
  expect([labels.back.taken, labels.doubts, (await find(id))?.mrp]).toEqual([labels.mrp, [], labels.mrp])
})
