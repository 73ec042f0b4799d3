/*
 * Runs the states behind two forms, the editing of a product and the entry of a custom brand,
 * against the test app. In the edit tests save() answers the name of the saved product, or
 * undefined when it was refused; then `errors` or `wrong` tells why. What was really stored is
 * read back from the product service, not from the state.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { ProductDetails } from '#backend/stock/ProductDetails.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { editModelOf } from '#data/stock/brands/BrandVariantEditModel.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { CustomBrandState } from './CustomBrandState.ts'
import { EditVariantState } from './EditVariantState.ts'

/**
 * Opens the first product whose name starts with `name` for editing. Choices and sizes are both
 * loaded before a test goes on, so that save() has them to check against. `find` asks the service
 * anew at each call, which is why tests use it to see what was saved.
 */
async function edit(name: string) {
  const device = testApp()
  await signIn(device, '9000000003')
  const { app } = device
  // Another name can be given for a product that was renamed meanwhile, as with "Zafar" below.
  const find = async (now = name) => {
    const { data } = await app.get(ProductService).getProducts({ limit: 4000 })
    return data!.products.find((one) => one.name.startsWith(now))!
  }
  const product = await find()
  const state = new EditVariantState(app, editModelOf(product), product)
  await Promise.all([state.choices.load(), state.sizes.load()])
  return { ...device, state, product, find }
}

// Two ways to lose an answer: the connection is cut, or a 502 comes back.
test.each([{ cut: true }, { status: 502 }])('a new price is saved, also when its answer is lost: %j', async (fault) => {
  const { state, find, order } = await edit('Old Fort')
  state.change({ sellingPrice: '' })
  expect([await state.save(), state.errors.sellingPrice]).toEqual([undefined, 'Required'])
  // A scanner has written the barcode into the wrong field.
  state.change({ sellingPrice: '8901234567890' })
  expect([await state.save(), state.errors.sellingPrice]).toEqual([undefined, 'Invalid'])
  state.change({ sellingPrice: '655' })
  await order('fail', { path: '/api/inventory/products/', method: 'PUT', ...fault })
  // The first save may answer undefined because of the ordered fault; then the same state saves
  // once more. Either way the name must come out, and the price must stand at 655.
  const name = (await state.save()) ?? (await state.save())
  expect(name).toBe(`Old Fort - ${state.size}`)
  expect(await find()).toMatchObject({ name: 'Old Fort', size: state.size, sellingPrice: 655 })
})

test('who mends a barcode leaves the price and name that a colleague has given since', async () => {
  const { app, state, product, find } = await edit('Old Fort')
  // Both states start from the same product, so the first one still holds the old name and price
  // when its turn to save comes.
  const colleague = new EditVariantState(app, editModelOf(product), product)
  await Promise.all([colleague.choices.load(), colleague.sizes.load()])
  colleague.change({ sellingPrice: '655', brandName: 'Zafar' })
  await colleague.save()
  state.change({ barcode: '8901234567890' })
  // Only the barcode was changed here, so the colleague's name shows even in the answer of this
  // save.
  expect(await state.save()).toMatch(/^Zafar - /)
  expect(await find('Zafar')).toMatchObject({ sellingPrice: 655, barcode: '8901234567890' })
})

test('a new barcode needs no other size than the product has, no price that nobody knows, and rounds none', async () => {
  const { app, product, find } = await edit('Old Fort')
  // A price of 0 shows as an empty field, and 250 / 3 = 83.333… shows as 83.33. The size is one
  // that the product has, whatever the catalogue offers.
  const odd = { ...product, size: '700ml', sellingPrice: 0, costPrice: 250 / 3 }
  const state = new EditVariantState(app, editModelOf(odd), odd)
  await Promise.all([state.choices.load(), state.sizes.load()])
  expect([state.typed.sellingPrice, state.typed.buyingPrice]).toEqual(['', '83.33'])
  state.change({ barcode: '8901234567890', alcoholContent: '40' })
  expect([await state.save(), state.wrong]).toEqual([expect.stringMatching(/^Old Fort - /), ''])
  const { sellingPrice } = product
  // The price expected is the one the stored product has, not the 0 of `odd`: an empty field that
  // nobody touched must not overwrite it.
  expect(await find()).toMatchObject({ barcode: '8901234567890', alcoholContent: 40, sellingPrice })
  state.pickCategory('another')
  // The product's own size stays on offer even after the category has changed.
  expect(state.offeredSizes).toContain('700ml')
})

test('a new barcode leaves unknown what nobody has said of a product', async () => {
  const { app, product, world, find } = await edit('Old Fort')
  const unknown = { alcohol_content: null, cost_price: null, duty_fee: null }
  // Sets three details of the product to null in the backend, so that the next find() brings them
  // as undefined.
  world.get(ProductDetails).keep(world.get(Shops).all[0]!.tenantId, product.id, unknown as object)
  const now = await find()
  const state = new EditVariantState(app, editModelOf(now), now)
  await Promise.all([state.choices.load(), state.sizes.load()])
  state.change({ barcode: '8901234567890' })
  expect([await state.save(), state.wrong]).toEqual([expect.stringMatching(/^Old Fort - /), ''])
  // They must come back undefined after the save, not as 0, which would be a statement about the
  // product.
  const nobodyKnows = { alcoholContent: undefined, costPrice: undefined, dutyFee: undefined }
  expect(await find()).toMatchObject({ barcode: '8901234567890', ...nobodyKnows })
})

test('nobody sells a bottle above the price that is printed on it', async () => {
  const { state, product } = await edit('Old Fort')
  // One above the MRP is refused, the MRP itself is accepted: the limit is inclusive.
  state.change({ sellingPrice: String(product.mrp + 1) })
  expect([await state.save(), state.wrong]).toEqual([undefined, 'MRP cannot be less than selling price'])
  state.change({ sellingPrice: String(product.mrp) })
  expect(await state.save()).toMatch(/^Old Fort - /)
})

test('another category has other sizes; one that the catalogue doesn’t know is kept', async () => {
  const { state } = await edit('Old Fort')
  expect([state.isLegacy, state.errors.size]).toEqual([false, undefined])
  const beer = state.choices.value!.categories.find(({ name }) => name === 'Beer')!
  // Kept so that the load of the old category can be finished after the new one was picked.
  const before = state.sizes
  state.pickCategory(beer.id)
  // What comes late is of the category before.
  await before.load()
  // The size chosen before doesn't pass in the new category, so nothing is saved until another one
  // is picked.
  expect([await state.save(), state.wrong]).toEqual([undefined, 'Check what is marked above'])
  // Nobody here awaits the load of the new sizes, so the test polls until they are there.
  await expect.poll(() => state.sizes.value).toContain('330ml')
  state.pickSize('330ml')
  expect(await state.save()).toBe('Old Fort - 330ml')

  // Here the category is the unknown one: a change of price must leave its size and categoryId as
  // they were.
  const old = await edit('Desi')
  expect(old.state.isLegacy).toBe(true)
  old.state.change({ sellingPrice: '65' })
  expect(await old.state.save()).toBe('Desi 180 - 180 ML')
  expect(await old.find()).toMatchObject({
    name: 'Desi 180',
    size: '180 ML',
    categoryId: old.product.categoryId,
    sellingPrice: 65,
  })
})

test('a brand that is being typed is there again with its sizes', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  // Each call opens the app again on the same phone, so the second state can know only what the
  // first one left stored there. `entry.ready` is awaited before the form is touched or read.
  const opened = async () => {
    const app = phone.open()
    await app.session.isAuthenticated()
    const state = new CustomBrandState(app)
    await state.entry.ready
    return { state, leave: state.entry.keepOnLeaving() }
  }
  const { state, leave } = await opened()
  state.change({ name: 'Sahyadri' })
  state.pickCategory('c')
  state.addVariant()
  // Index 1 is the variant just added; the form has one from the start.
  state.variants[1]!.change({ size: '750ML', cost: '400', price: '520' })
  leave()
  // Lets the pending work finish before the app is opened again.
  await settle()
  const { state: again } = await opened()
  expect([again.name, again.categoryId, again.variants]).toEqual(['Sahyadri', 'c', state.variants])

  // Thrown away, it leaves an empty form in which nothing is called wrong yet.
  await again.save()
  // The save before it has marked the form as tried, and the drop must clear that mark along with
  // the name.
  await again.entry.drop()
  expect([again.name, again.hasTried]).toEqual(['', false])
})
