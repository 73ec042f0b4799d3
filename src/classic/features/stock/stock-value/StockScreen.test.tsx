/*
 * Checks that the stock screen takes in a booking made on the same phone without being reloaded by
 * hand. It waits for the starting figure first, so that the later one can only come from the
 * adjustment.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { StockAdjustment } from '#data/stock/stock-changes/StockAdjustment.ts'
import { testView } from '#kit/testView.tsx'
import StockScreen from './StockScreen.tsx'

test('bottles that this phone has booked stand there at once', async () => {
  const { platform, world } = testApp()
  const view = testView(null, platform)
  await signIn({ app: view.app, world }, '9000000001')
  const { id: shopId } = world.get(Shops).all[0]!
  const line = world.get(Shelves).of(shopId)[0]!
  view.redraw(<StockScreen onPurchase={() => {}} close={() => {}} />)
  const shown = () => page.getByTestId('stock-value').element().textContent
  await expect.poll(shown).toContain(`${line.bottles}`)

  const { id: productId } = line.product
  const more = new StockAdjustment(view.app, { shopId, productId })
  // The count is added to what is there, hence the sum expected below. So large a number is
  // unlikely to turn up in the screen's text by chance.
  more.change({ counted: 654_321 })
  expect(await more.save()).toBe('saved')
  await expect.poll(shown).toContain(`${line.bottles + 654_321}`)
})
