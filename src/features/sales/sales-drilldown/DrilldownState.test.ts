import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { DrilldownState } from './DrilldownState.ts'

test('a sheet that is corrected in the group above changes the figures, also while they are still coming', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, order } = phone
  const shopId = world.get(Shops).all[0]!.id
  const window = { start_date: '2026-01-15', end_date: '2026-01-15' }
  const state = new DrilldownState(app, { shopId, shopName: '', label: '', dates: '', window })
  const end = state.start()
  for (const amount of [700, 300]) {
    await order('sheet', { shop_id: shopId, date: '2026-01-15', amount })
    app.get(SalesTaazgi).raise()
  }
  await expect.poll(() => state.total.amount).toBe(1000)
  end()
})
