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
