/*
 * Runs the brand services against the demo backend: onboarding from the catalogue, Excel import,
 * own brands, edits and requests for new stock figures. Each test signs in on a fresh device,
 * orders a failure or delay for a path where it needs one, and then compares what the app reports
 * with what the backend's shelves hold. An ordered failure is used up by one request, so the next
 * attempt gets through. With a cut the backend still does its work and just the answer is lost,
 * which is why stock must not be counted twice afterwards.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { productIdOf } from '#backend/stock/demoGoods.ts'
import { ProductDetails } from '#backend/stock/ProductDetails.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { ProductService } from '../products/ProductService.ts'
import { StockFigureRequests } from '../stock-changes/StockFigureRequests.ts'
import { BrandEditService } from './BrandEditService.ts'
import { BrandImport, downloadBrandTemplate } from './BrandImport.ts'
import { BrandOnboarding } from './BrandOnboarding.ts'
import { BrandOnboardingProvider } from './BrandOnboardingProvider.ts'
import { BrandOnboardingService } from './BrandOnboardingService.ts'
import { editModelOf, updateOf, whyUnsaved } from './BrandVariantEditModel.ts'
import { customBrandBooking } from './CustomBrand.ts'
import { freeVariants, isAdded } from './catalogue.ts'
import t from './texts/en.ts'

const ONBOARD = '/api/inventory/saas-brands/onboard'
const IMPORT = '/api/super-admin/brands/bulk-import'

/**
 * Signs in and hands out the device with its first shop and three readers. They ask anew at every
 * call, so a test sees the state after its last step.
 */
async function open(phone = '9000000003') {
  const device = testApp()
  await signIn(device, phone)
  const { app, world } = device
  const [shop] = world.get(Shops).all
  // A failed request reads as an empty catalogue here.
  const catalogue = async (shopId?: string) =>
    (await app.get(BrandOnboardingService).getAvailableBrands(shopId)).data ?? []
  // One number for each shelf line whose product name starts so: two sizes give two numbers, and a
  // brand made twice would show as extra entries or higher counts.
  const bottles = (name: string) =>
    world
      .get(Shelves)
      .of(shop!.id)
      .flatMap((line) => (line.product.name.startsWith(name) ? line.bottles : []))
  const products = async () =>
    (await app.get(ProductService).getProducts({ shopId: shop!.id, limit: 4000 })).data!.products
  return { ...device, shop: shop!, catalogue, bottles, products }
}

test.each(['answered', 'lost', 'repeated'])(
  'a brand comes once with its opening stock, its answer %s',
  async (kind) => {
    const { app, catalogue, bottles, shop, order, world } = await open('9000000006')
    const brand = (await catalogue(shop.id)).find(({ name }) => name === 'Festival Mix')!
    const [size] = brand.variants
    // One size is chosen by itself, without its brand, and starts with 24 bottles. Stock added
    // twice would show as 48.
    const chosen = { brandIds: [], variantIds: [size!.id], shopId: shop.id, initialStocks: { [size!.id]: 24 } }
    if (kind === 'lost') await order('fail', { path: ONBOARD, cut: true })
    // As a browser does by itself when its line breaks: the second answer says that nothing was added.
    const { fetch } = world
    if (kind === 'repeated') {
      // The original fetch was taken out beforehand, so this doesn't call itself. The clone goes
      // first because a request's body can be read just once; its answer is dropped and the app
      // sees the second.
      world.fetch = async (request) => {
        if (request.method === 'POST') await fetch(request.clone())
        return fetch(request)
      }
    }
    const onboarding = new BrandOnboarding(app)
    expect(await entryOf(app, onboarding.booking).save(chosen)).toBe('saved')
    // One brand and one product are reported in all three cases, even where the answer got lost or
    // spoke of nothing new.
    expect(onboarding.result).toMatchObject({ onboardedBrands: 1, onboardedProducts: 1 })
    expect(bottles('Festival Mix')).toEqual([24])
    // Somebody else has added it: nothing comes to it.
    const late = new BrandOnboarding(app)
    // What was asked for is already there, so this counts as saved, with 0 products added and the
    // 24 bottles untouched.
    expect(await entryOf(app, late.booking).save(chosen)).toBe('saved')
    expect(late.result.onboardedProducts).toBe(0)
    expect(bottles('Festival Mix')).toEqual([24])
  },
)

test('of a brand that the firm has in part, only what is missing is chosen and sent', async () => {
  const { app, order } = await open()
  const provider = new BrandOnboardingProvider(app)
  await provider.loadBrands()
  expect(provider.selected.size).toBe(0)
  const brand = provider.brands.find(({ name }) => name === 'Red Grape')!
  // Three sizes, one of them in a shop already: two are left to choose.
  expect([brand.variants.length, freeVariants(brand).length]).toEqual([3, 2])
  // Neither a size that is already in nor a brand that is wholly added can be chosen; both toggles
  // leave the selection empty.
  provider.toggleVariant(brand, brand.variants.find(({ isOnboarded }) => isOnboarded)!.id)
  provider.toggleBrand(provider.brands.find(isAdded)!)
  expect(provider.selected.size).toBe(0)
  const [first] = freeVariants(brand)
  provider.toggleVariant(brand, first!.id)
  // One of two free sizes doesn't make the brand a chosen one.
  expect(provider.chosenBrands).toEqual([])
  // Toggling a partly chosen brand fills it up to both free sizes instead of clearing it.
  provider.toggleBrand(brand)
  expect([provider.chosenBrands, provider.selected.size]).toEqual([[brand], 2])

  await order('fail', { path: ONBOARD, status: 422, body: { error: 'Duty is missing' } })
  expect([await provider.onboardSelected(), provider.error]).toEqual(['failed', 'Duty is missing'])
  // An answer of 200 without counts reads as 0 products, so it is a failure in spite of its
  // status, and its errors are joined to the message by blank lines.
  await order('fail', { path: ONBOARD, status: 200, body: { data: { errors: ['A', 'B'] } } })
  expect(await provider.onboardSelected()).toBe('failed')
  expect(provider.error).toBe('No products were created from the selected brands.\n\nA\n\nB')
  // Both failures have left the selection in place, so the same two sizes can be sent again
  // without choosing anew.
  expect(provider.selected.size).toBe(2)
  expect(await provider.onboardSelected()).toBe('added')
  expect(provider.lastResult).toMatchObject({ onboardedBrands: 1, onboardedProducts: 2 })
})

/** Of the template's three rows. */
const COME = { toCompare: expect.stringMatching(/^[^,]+ \+24, [^,]+ \+48, [^,]+ \+12$/) }

test('an import is read though prices come as numbers, and its stock comes once', async () => {
  const { app, shop, bottles, order } = await open()
  const { data: template } = await downloadBrandTemplate(app)
  // The backend takes the file in, but its answer never comes back.
  await order('fail', { path: IMPORT, cut: true })
  const lost = new BrandImport(app)
  // Only somebody who knows the file can say whether these came from it.
  expect([await lost.upload(template!, shop), lost.entry.known]).toEqual(['unknown', COME])
  // Says that the listed bottles came from this file. The next upload of it then ends as saved
  // without being sent.
  await lost.entry.say(true)
  expect(await lost.upload(template!, shop)).toBe('saved')
  // The shelf on the page below is told of them.
  expect(app.get(StockTaazgi).revision).toBe(1)
  // Two of the template's three rows are Lotus Lake, with 24 and 48 bottles; the row with 12 is
  // another brand. A second sending would have made 48 and 96.
  expect(bottles('Lotus Lake')).toEqual([24, 48])

  // The same brands again: whose bottles these are can't be told.
  await order('fail', { path: IMPORT, cut: true })
  const again = new BrandImport(app)
  expect(await again.upload(template!, shop)).toBe('unknown')
  expect(again.entry.known).toEqual(COME)
  expect(await again.upload(template!, shop)).toBe('unknown')
  // Nor after a reload: the same file isn't sent again before somebody has said so.
  expect(await new BrandImport(app).upload(template!, shop)).toBe('unknown')
  // The second import arrived once: 24 + 24 and 48 + 48. Had either of the two repeated uploads
  // gone out as well, this would be 72 and 144.
  expect(bottles('Lotus Lake')).toEqual([48, 96])
  await again.entry.say(true)
  expect(await again.upload(template!, shop)).toBe('saved')

  // With the open question settled, the same file goes out as a new import, and this time its
  // answer arrives.
  const answered = new BrandImport(app)
  expect(await answered.upload(template!, shop)).toBe('saved')
  expect(answered.result).toMatchObject({ totalRows: 3, successCount: 3, errorCount: 0, errors: [] })
  expect(answered.result?.importedBrands[0]).toMatchObject({ brandName: 'Lotus Lake Whisky', size: '750', mrp: '640' })

  const { default: write } = await import('write-excel-file/universal')
  // The header counts as row 1, so the one line of goods is reported as row 2.
  const rows = [['brand_name'], ['Lotus Lake Gin', '', 'Gin', '', '750ml', 42, 0]]
  const bad = await write(rows.map((row) => row.map((value) => ({ value })))).toBlob()
  const partly = new BrandImport(app)
  // The file as a whole was taken, so it is saved; what is wrong with single rows stands in the
  // result.
  expect(await partly.upload(new File([bad], 'bad.xlsx'), shop)).toBe('saved')
  expect(partly.result).toMatchObject({ errorCount: 1, errors: [{ row: 2, message: 'MRP must be more than 0' }] })

  const odd = new BrandImport(app)
  // A success whose body has the wrong shape proves nothing either way, so the outcome is unknown
  // rather than saved or refused.
  await order('fail', { path: IMPORT, status: 200, body: { data: [] } })
  expect(await odd.upload(template!, shop)).toBe('unknown')
  const refused = new BrandImport(app)
  expect(await refused.upload(new File(['x'], 'a.xlsx'), shop)).toBe('refused')
  expect(refused.saving.refusal?.said).toBe('This is no Excel file')
})

test('an import that never arrived isn’t taken for what a colleague has added since', async () => {
  const { app, shop, order } = await open()
  const { data: template } = await downloadBrandTemplate(app)
  // Unlike a cut, this failure comes without the file being taken in; the app can't tell the two
  // apart.
  await order('fail', { path: IMPORT, status: 502 })
  expect(await new BrandImport(app).upload(template!, shop)).toBe('unknown')
  // Plays the colleague: the same file goes straight through ApiClient, past BrandImport, which
  // therefore knows nothing of it.
  await app.get(ApiClient).uploadFile(IMPORT, template!, { additionalData: { shop_id: shop.id } })
  const reloaded = new BrandImport(app)
  // The stock now looks just as if the first try had arrived. That isn't enough to call it saved;
  // a person has to say so.
  expect([await reloaded.upload(template!, shop), reloaded.entry.known]).toEqual(['unknown', COME])
})

test('a file that is uploaded again, for what came isn’t from it, comes once with its late first try', async () => {
  const { app, shop, order, clock, world, bottles } = await open()
  const { data: template } = await downloadBrandTemplate(app)
  // The request is held for 300 seconds before the backend sees it, longer than the app waits for
  // an answer.
  await order('delay', { path: IMPORT, before: true, ms: 300_000 })
  const upload = new BrandImport(app)
  const first = upload.upload(template!, shop)
  // The upload has to be under way before the bottles move, or the 5 wouldn't show as a change
  // since it began.
  await settle()
  world.get(Shelves).move(shop.id, productIdOf('Old Fort 750 ML'), 5)
  await clock.move(200_000)
  // After 200 seconds the app has given up waiting. The one change it can show is the 5 bottles,
  // which have nothing to do with the file.
  expect([await first, upload.entry.known]).toEqual(['unknown', { toCompare: 'Old Fort 750 ML +5' }])
  await upload.entry.say(false)
  expect(await upload.upload(template!, shop)).toBe('saved')
  // Now at 400 seconds, the held first try has reached the backend too, after the second was
  // saved. It must be recognised as the same import: the shelf stays at 24 and 48.
  await clock.move(200_000)
  expect(bottles('Lotus Lake')).toEqual([24, 48])
})

test('an own brand is made once', async () => {
  const { app, bottles, products, order } = await open()
  const { data } = await app.get(BrandOnboardingService).getBrandMetadata()
  const { id: categoryId } = data!.categories.find(({ name }) => name === 'Beer')!
  // Both sizes share these amounts, so the size alone tells their products apart.
  const variant = { duty: 0, cost: 90, price: 120 }
  const variants = [
    { ...variant, size: '330ML' },
    { ...variant, size: '650ML' },
  ]
  const brand = {
    name: 'Anna Lager',
    description: '',
    categoryId,
    subcategoryId: undefined,
    image: undefined,
    variants,
  }
  await order('fail', { path: '/api/inventory/brands/custom', cut: true })
  // The answer is lost, yet the entry ends as saved, because the product list shows products that
  // match the brand.
  expect(await entryOf(app, customBrandBooking(app)).save(brand)).toBe('saved')
  // One entry for each size, without stock. Made twice, the brand would have four.
  expect(bottles('Anna Lager')).toEqual([0, 0])
  expect((await products()).filter(({ name }) => name === 'Anna Lager')).toMatchObject([
    { sellingPrice: 120, costPrice: 90 },
    { size: '650ML' },
  ])
})

test('a new price leaves the SKU alone', async () => {
  const { app, products, shop, world } = await open()
  const product = (await products()).find(({ name }) => name === 'Old Fort')!
  // The MRP is set along with the price, since editModelOf works it out from the old price and
  // whyUnsaved refuses one below the new price.
  const model = { ...editModelOf(product), sellingPrice: 650, mrp: 650 }
  expect(whyUnsaved(t, model)).toEqual([])
  // The reasons come in the order in which whyUnsaved checks them; an MRP of 1 is below the price
  // of 650.
  expect(whyUnsaved(t, { ...model, brandName: '', size: '', mrp: 1 })).toEqual([
    'Brand name is required',
    'Size is required',
    'MRP cannot be less than selling price',
  ])
  expect(
    await app.get(BrandEditService).updateProduct(product.id, updateOf(model, product), newEntryId()),
  ).toMatchObject({
    success: true,
  })
  const after = (await products()).find(({ id }) => id === product.id)
  expect(after).toMatchObject({ sellingPrice: 650, sku: product.sku, brand: { name: 'Old Fort' } })
  // One whose SKU is its barcode gets the new barcode.
  expect(updateOf({ ...model, barcode: '2' }, { ...product, sku: '1', barcode: '1' }).sku).toBe('2')
  // A list that leaves them out says nothing of them; an emptied field does.
  const unlisted = { ...product, sku: '', barcode: '', description: '' }
  // The texts are empty in the product and in the model, so nobody has emptied them and their keys
  // stay out of the update.
  const dearer = updateOf({ ...editModelOf(unlisted), sellingPrice: 660 }, unlisted)
  // One pattern covers the three names: a single matching key would satisfy arrayContaining and so
  // fail the test.
  expect(Object.keys(dearer)).not.toEqual(
    expect.arrayContaining([expect.stringMatching(/^(sku|barcode|description)$/)]),
  )
  // Here the product had a barcode and the model has none: that is a deliberate clearing, so empty
  // texts are sent for the barcode and for the SKU that copied it.
  expect(updateOf({ ...model, barcode: '' }, { ...product, sku: '1', barcode: '1' })).toMatchObject({
    barcode: '',
    sku: '',
  })
  expect(
    world
      .get(Shelves)
      .of(shop.id)
      .some(({ product: { id } }) => id === product.id),
  ).toBe(true)
  expect(world.get(ProductDetails).of('other', product.id)).toBeUndefined()
})

test('what the editor chooses from', async () => {
  const { app, order } = await open()
  const service = app.get(BrandEditService)
  const { data = [] } = await service.getCategories()
  const beer = data.find(({ name }) => name === 'Beer')!
  expect(await service.getSizesOf(beer.id)).toEqual(['330ml', '500ml', '650ml'])
  // A category that isn't known gets the whole choice of 13 sizes rather than none.
  expect(await service.getSizesOf('unknown')).toHaveLength(13)
  expect(await service.getCategorySizes()).toContainEqual({ categoryId: beer.id, sizeName: '650ml' })
  // Two of these come with status 200. Without usable data that is still a failure, told by the
  // server's message if there is one and as unreadable if not.
  for (const [answer, why] of [
    [{ status: 200, body: { message: 'Later' } }, { said: 'Later' }],
    [{ status: 200, body: {} }, { reason: 'unreadable' }],
    [{ status: 422 }, { statusCode: 422 }],
  ] as const) {
    await order('fail', { path: '/api/inventory/brand-categories', ...answer })
    expect(await service.getCategories()).toMatchObject({ success: false, ...why })
  }
})

test('new stock figures are asked for once each, and a refused one stays', async () => {
  const { app, catalogue, shop, order, world } = await open('9000000006')
  // Takes the first two sizes that the shop already has.
  const [one, two] = (await catalogue(shop.id)).flatMap(({ name: brandName, variants }) =>
    variants.flatMap(({ id: variantId, size, isOnboarded }) =>
      isOnboarded ? { variantId, brandName, size, quantity: 10 } : [],
    ),
  )
  const requests = new StockFigureRequests(app, shop.id)
  const sent: string[] = []
  // The callback gets the id of each figure that went through, which shows what a caller could
  // tick off.
  const ask = (...figures: NonNullable<typeof one>[]) => requests.ask(figures, (id) => sent.push(id))
  const path = '/api/inventory/stock-update-requests'
  // Requests without notes are left out of the count.
  const waiting = () =>
    (world.holds().stock_update_requests as readonly { notes: string }[]).filter(({ notes }) => notes)
  await order('fail', { path, method: 'POST', cut: true })
  // One answer is cut, yet both count as sent, and two requests are waiting, not three.
  expect(await ask(one!, two!)).toEqual({ sent: 2, refused: 0, notSent: 0, unknown: 0 })
  expect([sent, waiting().length]).toEqual([[one!.variantId, two!.variantId], 2])
  // The same figure again is another request, as long as it gets an answer.
  await order('fail', { path, method: 'POST', status: 422 })
  expect(await ask({ ...one!, quantity: 11 })).toMatchObject({ sent: 0, refused: 1 })
  await order('fail', { path, method: 'POST', status: 502 })
  // A 502 leaves open whether the request arrived, so the size stays open until the same figure is
  // asked for again.
  expect(await ask({ ...one!, quantity: 11 })).toMatchObject({ unknown: 1 })
  expect(requests.isOpen(one!.variantId)).toBe(true)
  expect(await ask({ ...one!, quantity: 11 })).toMatchObject({ sent: 1 })
  // Two from the start and one for the figure of 11: neither the refused try nor the unknown one
  // has left a request behind.
  expect(waiting()).toHaveLength(3)
})
