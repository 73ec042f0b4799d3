import { expect, test } from 'vitest'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { DailySales } from '../sales/DailySales.ts'
import { Shelves } from '../stock/Shelves.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'

test('a day’s register tells what its sheets have brought, also once a bottle costs more', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const yesterday = addDays(businessToday(world.clock.now()), -1)
  const { shopId, amount } = world.get(DailySales).all.find(({ day }) => day === yesterday)!
  const { product } = world
    .get(Shelves)
    .of(shopId)
    .find(({ product }) => product.name === 'Bluekite 650')!
  world.get(Shelves).replace([shopId], product.id, { ...product, mrp: product.mrp! + 10 })
  const page = async (day: string) => {
    const { data } = (await phone.call(`GET /api/reports/purcha/preview?shop_id=${shopId}&date=${day}`)).json
    const lines = data.pages.flatMap(({ categories }: { categories: { items: object[] }[] }) =>
      categories.flatMap(({ items }) => items),
    )
    return [data.total_amount, lines.find((line: { product_id: string }) => line.product_id === product.id).rate]
  }
  expect(await page(yesterday)).toEqual([amount, product.mrp])
  expect(await page(addDays(yesterday, 1))).toEqual([0, product.mrp! + 10])
})

test('a corrected shelf changes the register of its own day, and no day before', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const today = businessToday(world.clock.now())
  const { shop_id, product_id } = (await phone.call('GET /standin/world')).json.stock_update_requests.at(-1)
  const closing = async (day: string) =>
    (await phone.call(`GET /api/reports/purcha/preview?shop_id=${shop_id}&date=${day}`)).json.data.total_closing
  const [yesterday, now] = [await closing(addDays(today, -1)), await closing(today)]
  const correction = { shop_id, product_id, quantity: 3, adjustment_type: 'remove', reason: 'Bottles broke' }
  expect((await phone.call('POST /api/inventory/stocks/adjust', correction)).status).toBe(200)
  expect([await closing(addDays(today, -1)), await closing(today)]).toEqual([yesterday, now - 3])
})
