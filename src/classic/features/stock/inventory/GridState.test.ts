/*
 * Tests the state behind the product grid against the test app, whose clock is moved by hand and
 * whose server can be ordered to fail or to be slow. They cover search, sizes, order and the
 * difference between an empty shop and one that couldn't be read. There `value` is undefined as
 * long as nothing is known, and [] only once it is known that nothing is there.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { sizesOfKind } from '#data/stock/products/goodsOfKind.ts'
import { effectiveStock } from '#data/stock/products/shownProducts.ts'
import { GridState } from './GridState.ts'

const PRODUCTS = '/api/inventory/products'

/**
 * `shop` is an index into the backend's shops. Without `size` all sizes are meant, while "" means
 * only goods that have none.
 */
async function grid(shop: number, size?: string) {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const shopId = phone.world.get(Shops).all[shop]!.id
  return { ...phone, state: new GridState(phone.app, { shopId, kind: 'English', size }) }
}

test('a bottle is found wherever it stands in a long list', async () => {
  const { state, clock } = await grid(2)
  await state.load()
  expect([state.value?.length, state.isPartial]).toEqual([1920, false])
  state.type('Mango Bridge Vod')
  state.type('Mango Bridge Vodka')
  // Neither text is searched for yet: each keystroke starts the wait of 300 ms again, so all 1920
  // are still shown.
  expect(state.shown.products).toHaveLength(1920)
  await clock.move(300)
  expect(state.shown.products).toHaveLength(4)
})

test('what nobody has put into a category stands on the shelf all the same', async () => {
  const { app, state, order } = await grid(0, '275ML')
  await state.load()
  expect([state.value?.map(({ name }) => name), state.pieces > 0]).toEqual([['Mango Spark'], true])
  const sizesOf = async (kind: SaleKind) =>
    (await sizesOfKind(app, state.goods.shopId!, kind)).data!.map(({ size }) => size)
  expect(await sizesOf('English')).toEqual(expect.arrayContaining(['275ML', '750ML']))
  expect(await sizesOf('English')).not.toContain('1.75L')
  expect(await sizesOf('Beer')).toContain('1.75L')
  // A server that counts nothing.
  const sizes = '/api/inventory/products/sizes'
  // Three answers, used up one after the other. 650ml is in the second list and drops out, 750ml
  // is in the third and stays, and 275ml is in neither of these and stays too.
  await order('fail', { path: sizes, status: 200, body: { data: ['275ml', '650ml', '750ml'] } })
  await order('fail', { path: sizes, status: 200, body: { data: ['330ml', '650ml'] } })
  await order('fail', { path: sizes, status: 200, body: { data: ['750ml'] } })
  expect(await sizesOf('English')).toEqual(['275ML', '750ML'])
})

test('what runs low comes first, and what has no size is found by itself', async () => {
  const { state } = await grid(0, '750ML')
  await state.load()
  state.showLow()
  const bottles = state.shown.products.map(effectiveStock)
  // showLow() also hides what is out of stock, so the lowest amount is above 0.
  expect(Math.min(...bottles)).toBeGreaterThan(0)
  expect(bottles.at(-1)).toBe(Math.max(...bottles))
  const { state: without } = await grid(0, '')
  await without.load()
  expect(without.value).toEqual([])
})

test('a shop is empty only when the server has said so', async () => {
  const { state, order, clock } = await grid(0, '750ML')
  // The categories are read first, so their failure ends the load before any product is asked for.
  await order('fail', { path: '/api/inventory/categories', status: 400, body: { error: 'Not now' } })
  await state.load()
  expect([state.value, state.hasFailed, state.failure?.said]).toEqual([undefined, true, 'Not now'])
  await order('delay', { path: PRODUCTS, ms: 500 })
  const loading = state.load()
  await clock.move(10)
  // After 10 of the 500 ms nothing has come, and that must not look like an empty shop.
  expect([state.value, state.isLoading]).toEqual([undefined, true])
  await clock.move(1000)
  await loading
  expect([state.value?.length, state.hasFailed]).toEqual([22, false])
  await order('fail', { path: PRODUCTS, status: 400, body: { error: 'Not now' } })
  await state.load()
  // A reload that fails keeps the 22 products already there and reports the failure beside them.
  expect([state.value?.length, state.hasFailed]).toEqual([22, true])
})
