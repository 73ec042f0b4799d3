/*
 * Checks the grouping of sale lines by itself, and then a drilldown's state inside a test app. The
 * first test hands bare lines to brandsOf and looks at the sizes that come out. The second needs a
 * signed-in app and a started state, because only start() listens for changes of the revision.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import type { V2SaleLine } from '#data/sales/sales/V2SaleLine.ts'
import { DrilldownState } from './DrilldownState.ts'
import { brandsOf } from './saleGroups.ts'

test('cans aren’t told as glass bottles', async () => {
  const line = (size: string, quantity: number) =>
    ({ record: {}, item: { brandName: 'Kite', size, quantity, totalAmount: 90 * quantity } }) as V2SaleLine
  // All three lines are of one brand, so one group comes back. "330 ML" and "330ML" fall under one
  // key, 40 + 1 = 41, while the can keeps its own 2.
  const [brand] = await brandsOf([line('330 ML can', 2), line('330 ML', 40), line('330ML', 1)])
  expect(brand!.sizes.map(({ label, quantity }) => [label, quantity])).toEqual([
    ['330 ML', 41],
    ['330 ML can', 2],
  ])
})

test('a sheet that is corrected in the group above changes the figures, also while they are still coming', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, order } = phone
  const shopId = world.get(Shops).all[0]!.id
  const window = { start_date: '2026-01-15', end_date: '2026-01-15' }
  const state = new DrilldownState(app, { shopId, shopName: '', label: '', dates: '', window })
  const end = state.start()
  // The second sheet is entered without waiting for the figures of the first, so its raise may
  // meet a load that still runs. The total must end at 700 + 300 = 1000.
  for (const amount of [700, 300]) {
    await order('sheet', { shop_id: shopId, date: '2026-01-15', amount })
    app.get(SalesTaazgi).raise()
  }
  await expect.poll(() => state.total.amount).toBe(1000)
  end()
})
