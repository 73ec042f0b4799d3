import { expect, test } from 'vitest'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { DailySales } from './DailySales.ts'

test('a corrected row changes what was paid with the total, to the paisa', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const { shopId } = world.get(DailySales).all[0]!
  const line = { category: 'Beer', name: 'Bluekite 650', brand: 'Bluekite', size: '650 ML', rate: 210.1 }
  const sale = world.get(DailySales).add({
    shopId,
    day: '2027-01-01',
    amount: 1470.7,
    lines: [{ ...line, qty: 7, amount: 1470.7 }],
    paid: { cash: 1000, upi: 470.7, card: 0 },
  })
  const count = async (quantity: number) => {
    const path = `/api/sales/daily-records/${sale.id}/items/${sale.id}-1`
    const { record } = (await phone.call(`PATCH ${path}`, { quantity })).json.data
    const { total_sales_amount: total, total_cash_amount: cash, total_upi_amount: upi, items } = record
    return [total, cash, upi, items[0].unit_price]
  }
  expect(await count(5)).toEqual([1050.5, 579.8, 470.7, 210.1])
  expect(await count(1)).toEqual([210.1, 0, 210.1, 210.1])
})
