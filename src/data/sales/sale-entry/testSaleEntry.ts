/*
 * Prepares tests in which a salesman enters yesterday's sale. `entering` signs in and picks a
 * shop, its products and some numbers; its result and an entry made by its `open` go into
 * `sendInVain`, which brings the sending to an unknown end. `drafts` reads the stored drafts from
 * the test world.
 */
import { expect } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { SALESMAN, settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { DailySalesProvider } from './DailySalesProvider.ts'

export const PATH = '/api/sales/daily-sales'

/** A shop's day before it is entered, and some numbers that may be typed for it. */
export async function entering(phone = SALESMAN, shopAt = 0, made = testApp()) {
  await signIn(made, phone)
  const { app, world } = made
  answerWritten(app, false)
  const shop = world.get(Shops).all[shopAt]!
  const day = addDays(businessToday(world.clock.now()), -1)
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: shop.id, limit: 4000 })
  // More than 5 in stock covers the 3 and 2 typed below. At least three such products must exist.
  const products = list.products.filter(({ id }) => (list.stock?.get(id)?.quantity ?? 0) > 5)
  const typed = new Map([
    [products[0]!.id, 3],
    [products[1]!.id, 0],
    [products[2]!.id, 2],
  ])
  const sheets = () => world.get(DailySales).all.filter((sale) => sale.shopId === shop.id && sale.day === day)
  const before = sheets().length
  const again = made.open
  const open = (from = app) => new DailySalesProvider(from, { shopId: shop.id, day })
  // Counts on new sheets being added at the end of the list.
  const newSheets = () => sheets().slice(before)
  return { ...made, again, shop, day, products, typed, newSheets, open, server: app.get(ApiClient) }
}

export const drafts = async ({ world }: Pick<ReturnType<typeof testApp>, 'world'>) =>
  (await (await world.fetch(new Request('http://localhost/standin/world'))).json()).sale_drafts

/** Nobody learns whether it has arrived. */
export async function sendInVain(
  { order, clock, world }: Awaited<ReturnType<typeof entering>>,
  entry: DailySalesProvider,
  fault: object,
) {
  await order('fail', { path: PATH, method: 'POST', ...fault })
  await order('delay', { path: PATH, method: 'POST', ms: 1000 })
  const sending = entry.submit()
  await settle()
  // Set only after the sending has started, so that reads before it still get their answer, while
  // later looks for the sale fail.
  await order('fail', { path: PATH, method: 'GET', status: 500, times: 20 })
  await clock.move(60_000)
  expect(await sending).toBe('unknown')
  // Later calls in the test are answered normally again.
  world.switches.clear()
}
