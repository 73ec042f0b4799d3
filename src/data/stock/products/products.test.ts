/*
 * Tests how products, pages and sizes are read from the server's JSON, and how a provider loads,
 * pages, refreshes, changes and deletes them. The reading tests call the readers directly. The
 * others sign somebody in through inventory() and order delays, failures or lost answers before
 * the call that is to meet them. The order of those steps matters: an order given after its
 * request would come too late.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { searchMasterBrands } from '../brands/searchMasterBrands.ts'
import { productsPage, readBrandList, readProduct, readSizesWithCounts } from './Product.ts'
import { ProductProvider } from './ProductProvider.ts'
import { ALL_PRODUCTS, ProductService } from './ProductService.ts'

const PATH = '/api/inventory/products'
const times = { created_at: '2026-01-05T06:00:00Z', updated_at: '2026-01-05T06:00:00Z' }
/**
 * The times are filled in because a product without them can't be read; what a test gives
 * overrides them.
 */
const readOne = (json: object) => readProduct(new JsonFields({ ...times, ...json }))

test('a product is read as the server means it', () => {
  // A previous price of 0 means that there was none, while a price that comes as text is read as a
  // number.
  const price = {
    mrp: 0,
    last_mrp_change_previous: 0,
    back_image_mrp: '1250.50',
    saas_brand_id: '',
    name_verified: 'false',
  }
  // A brand name without a brand id makes no brand, but a category with both is built from them.
  // Stock below zero is kept as it is, since more can be sold than was entered.
  expect(
    readOne({ ...price, brand_name: 'Old Fort', category_name: 'Rum', category_id: 'r', stock_quantity: -2 }),
  ).toMatchObject({
    nameVerified: true,
    lastMrpChangePrevious: undefined,
    backImageMrp: 1250.5,
    saasBrandId: undefined,
    brand: undefined,
    category: { id: 'r', name: 'Rum', isActive: true },
    currentStock: -2,
  })
  // The boolean false is what unsets it; the text 'false' above still counts as verified.
  expect(readOne({ name_verified: false }).nameVerified).toBe(false)
})

test.each([{ size: 750 }, { mrp: '120' }, { current_stock: 1.5 }, { created_at: null }, { updated_at: 'soon' }])(
  'a page with %o fails as a whole',
  async (wrong) => {
    const { app, order } = await inventory()
    // The first product is readable, so it is the second alone that fails the page. Leaving out
    // just the bad one would make the list look complete when it isn't.
    await order('fail', { path: PATH, status: 200, body: { products: [times, { ...times, ...wrong }] } })
    const answer = await app.get(ProductService).getProducts({ limit: 30 })
    expect(answer).toMatchObject({ success: false, data: undefined, reason: 'unreadable' })
  },
)

// Each row has the JSON, then the total, page and limit expected when page 2 with 60 each was
// asked for. A bare list of three keeps that page and limit. An offset of 120 at 60 a page is page
// 120 / 60 + 1 = 3. With a limit of 0 there is nothing to divide by, so the page asked for stays.
// What is no page at all becomes an empty first one.
test.each([
  [[times, times, times], 3, 2, 60],
  [{ products: [], total: 250, offset: 120, limit: 60 }, 250, 3, 60],
  [{ total: 250, offset: 120, limit: 0 }, 250, 2, 0],
  ['nothing', 0, 1, 30],
])('a page of products: %#', (json, total, page, limit) => {
  const products = Array.isArray(json) ? json.map(() => readOne({})) : []
  expect(productsPage({ page: 2, limit: 60 }, json, products)).toMatchObject({ total, page, limit, totalStock: 0 })
})

test('sizes are one however they were typed, the smallest first', () => {
  const typed = [
    { size: '750ml', count: 1 },
    { SIZE: 'Bulk (5L+)', product_count: 1 },
    { size: '180 ml', product_count: 2, total_stock: '5' },
    { size: '180ML', product_count: 3, total_stock: 7 },
    { size: ' Below 180ml ' },
  ]
  const sizes = readSizesWithCounts({ sizes: typed })
  // Sizes that can be read get one spelling; the others keep their words, without the spaces
  // around them. "Below 180ml" comes after 180ML and not before it.
  expect(sizes.map(({ size }) => size)).toEqual(['180ML', 'Below 180ml', '750ML', 'Bulk (5L+)'])
  // Two spellings of 180 ml are added up: 2 + 3 products and 5 + 7 bottles, one of the stocks
  // given as text.
  expect(sizes[0]).toEqual({ size: '180ML', productCount: 5, totalStock: 12 })
  expect(readSizesWithCounts(['750ml', '90ml']).map(({ size }) => size)).toEqual(['90ML', '750ML'])
  // An empty "sizes" is an answer of its own: the filled "data" beside it isn't used.
  expect(readSizesWithCounts({ sizes: [], data: typed })).toEqual([])
  expect([readBrandList(5), readBrandList([{ name: 'Old Fort' }])[0]?.name]).toEqual([[], 'Old Fort'])
})

/**
 * The provider belongs to the app that is signed in, so a test can follow one person through
 * several loads.
 */
async function inventory(phone = '9000000003') {
  const with_ = testApp()
  await signIn(with_, phone)
  const provider = new ProductProvider(with_.app)
  const [first, second, third] = with_.world.get(Shops).all.map(({ id }) => id)
  return { ...with_, provider, shops: { first: first!, second: second!, third: third! } }
}

test('a slow answer for the shop before shows nowhere: neither its products nor its bottles', async () => {
  const { provider, shops, order, clock } = await inventory()
  await order('delay', { path: PATH, ms: 3000 })
  await order('delay', { path: '/api/inventory/stock', ms: 3000 })
  // This load starts first and meets both delays; the one for the first shop overtakes it.
  const slow = provider.loadProducts({ shopId: shops.third, limit: 4000 })
  const quick = provider.loadProducts({ shopId: shops.first, limit: 4000 })
  await clock.move(10)
  await quick
  const seen = [provider.products.length, provider.stock?.size]
  expect(seen).toEqual([87, 87])
  // Far enough for the delayed answers to arrive, so that they have their chance to overwrite the
  // newer ones.
  await clock.move(5000)
  await slow
  expect([provider.products.length, provider.stock?.size]).toEqual(seen)
  // Equal counts could hide bottles of the other shop, so each record's shop is checked too.
  expect([...provider.stock!.values()].every(({ shopId }) => shopId === shops.first)).toBe(true)
})

test('a load names all its filters; a refresh and the next page keep the last ones', async () => {
  const { provider, shops, order } = await inventory()
  await provider.loadCategories(shops.third)
  const idOf = (name: string) => provider.categories.find((one) => one.name === name)!.id
  // Which categories are on the list, and how many different sizes.
  const shown = () => [
    new Set(provider.products.map(({ category }) => category?.name)),
    new Set(provider.products.map(({ size }) => size)).size,
  ]
  await provider.loadProducts({ shopId: shops.third, categoryIds: [idOf('Whisky')], size: '750ml' })
  expect([provider.products.length, provider.hasMore, ...shown()]).toEqual([30, true, new Set(['Whisky']), 1])
  await provider.loadMore()
  // The second page is added to the first: 60 of 120, still under the same category and size.
  expect([provider.products.length, provider.total, ...shown()]).toEqual([60, 120, new Set(['Whisky']), 1])
  await provider.refreshProducts()
  // A refresh starts again with the first page, so 60 products become 30.
  expect([provider.products.length, ...shown()]).toEqual([30, new Set(['Whisky']), 1])

  await provider.loadProducts({ categoryId: idOf('Beer') })
  // Only a category was named this time. The size of the load before is dropped, hence four sizes,
  // but the shop stays.
  expect([provider.shopId, ...shown()]).toEqual([shops.third, new Set(['Beer']), 4])

  await order('fail', { path: PATH, status: 500, body: { error: 'The shelves are being counted' } })
  await provider.refreshProducts()
  // What was there stays: an empty list would say that the shop has nothing.
  expect([provider.failure?.said, provider.products.length]).toEqual(['The shelves are being counted', 30])
  // The stock is kept through the failure as well. It covers 2400 products, not just the 30 on the
  // list.
  expect(provider.stock?.size).toBe(2400)
})

test('a server that gives fewer products at once than it was asked for loses none', async () => {
  const { app, provider, shops, order } = await inventory()
  const all = (await app.get(ProductService).getAll(shops.first))!.map(({ id }) => id)
  // The server gives 40 where 2000 are asked for. Whoever goes on from the number asked for,
  // instead of the number received, skips all between them.
  const products = all.slice(0, 40).map((id) => ({ ...times, id }))
  await order('fail', { path: PATH, status: 200, body: { data: { products, total: all.length } } })
  await provider.loadProducts({ shopId: shops.first, limit: 2000 })
  while (provider.hasMore) await provider.loadMore()
  expect(provider.products.map(({ id }) => id)).toEqual(all)
  await order('fail', { path: PATH, status: 200, body: { data: { products, total: all.length } } })
  // With ALL_PRODUCTS the one load has to fetch the remaining pages itself: nobody calls
  // loadMore() here.
  await provider.loadProducts({ shopId: shops.first, limit: ALL_PRODUCTS })
  expect(provider.products.map(({ id }) => id)).toEqual(all)
  await order('fail', { path: PATH, status: 200, body: { data: { products, total: all.length } } })
  expect((await app.get(ProductService).getAll(shops.first))?.map(({ id }) => id)).toEqual(all)
  // One that begins with the same ones each time has no more.
  await order('fail', { path: PATH, status: 200, body: { data: { products, total: all.length } }, times: 9 })
  await provider.refreshProducts()
  // The same 40 come back each time. Asking has to stop when a page brings nothing new, or it
  // would go on without end.
  expect(provider.products).toHaveLength(products.length)
})

test('another person finds nothing of it', async () => {
  const phone = await inventory()
  await phone.provider.loadProducts({ shopId: phone.shops.first })
  // Somebody else signs in on the same app, and the provider that was filled for the first person
  // is looked at again.
  await signIn(phone, '9000000006')
  const { products, stock, shopId, hasLoaded, total } = phone.provider
  expect([products, stock, shopId, hasLoaded, total]).toEqual([[], undefined, undefined, false, 0])
})

test('a price is applied or waits for a manager; a deleted product is gone though the answer was lost', async () => {
  const manager = await inventory()
  const { app, provider, order } = manager
  // A new SureSave for each change, as each is an attempt of its own.
  const saving = (of = app) => new SureSave(of)
  await provider.loadProducts({ shopId: manager.shops.first, search: 'old fort' })
  const { id } = provider.products[0]!
  expect(await provider.updateProductMrp(saving(), id, 815)).toBe('applied')
  await provider.refreshProducts()
  // The list is loaded again first, so the price and the name of who changed it come from the
  // server.
  expect(provider.products[0]).toMatchObject({ id, mrp: 815, lastMrpChangeByName: 'Vikram Rao' })
  await order('fail', { path: PATH, method: 'DELETE', status: 500 })
  // An answer of 500 with the product still there is a failure; the lost answer below is none,
  // because the product is gone.
  expect(await provider.deleteProduct(saving(), id)).toBe(false)
  await order('fail', { path: PATH, method: 'DELETE', cut: true })
  expect(await provider.deleteProduct(saving(), id)).toBe(true)
  // As when the browser itself has sent it twice.
  expect(await provider.deleteProduct(saving(), id)).toBe(true)
  // Both the list and the stock have to forget the product, or its bottles would still be counted.
  expect([provider.products.some((one) => one.id === id), provider.stock?.has(id)]).toEqual([false, false])
  // The shop's shelf, on the page below, is told each time.
  expect(app.get(StockTaazgi).revision).toBe(3)

  const salesman = await inventory('9000000006')
  await salesman.provider.loadProducts({ shopId: salesman.shops.first })
  const other = salesman.provider.products[0]!
  const his = () => saving(salesman.app)
  // The same call that was applied for the manager only leaves a request here.
  expect(await salesman.provider.updateProductMrp(his(), other.id, 1)).toBe('pending')
  expect(await salesman.provider.deleteProduct(his(), other.id)).toBe(false)
  // A product that doesn't exist is an error and must not look like a price that waits.
  expect(await salesman.provider.updateProductMrp(his(), 'nobody', 1)).toBe('error')
})

test('the catalogue is searched; without a text it has the popular brands, and a failure is no empty list', async () => {
  const { app, order } = await inventory()
  // Neither capitals in the name nor in the size matter to the search.
  const found = await searchMasterBrands(app, 'mctavrin', { limit: 5, size: '750ML' })
  expect(found.data).toHaveLength(5)
  expect(found.data?.[0]).toMatchObject({ brandName: 'McTavrin Peacock Brandy', size: '750ml' })
  expect((await searchMasterBrands(app, '', { limit: 8 })).data).toHaveLength(8)
  await order('fail', { path: '/api/inventory/master-brands' })
  expect(await searchMasterBrands(app, 'x', { limit: 8 })).toMatchObject({ success: false })
})
