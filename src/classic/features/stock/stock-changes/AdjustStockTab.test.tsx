/*
 * Draws the adjustment tab for a real product of a signed-in test shop, with 5 bottles in stock,
 * and checks how chips, clear and plus count.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { testView } from '#kit/testView.tsx'
import AdjustStockTab from './AdjustStockTab.tsx'

test('a case and two bottles are twelve', async () => {
  const { platform, world } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000003')
  const [product] = (await app.get(ProductService).getAll(world.get(Shops).all[0]!.id))!
  redraw(<AdjustStockTab product={product!} current={5} onDone={() => {}} />)
  for (const chip of ['+10', '+1', '+1']) await page.getByRole('button', { name: chip, exact: true }).click()
  // The sign between 5 and 12 is an icon without text, so the figures run together.
  await expect.element(page.getByTestId('adjust-preview')).toHaveTextContent('512=17')
  await page.getByTestId('adjust-clear').click()
  // Clearing leaves the shown quantity at 1, so one more makes 2.
  await page.getByTestId('adjust-plus').click()
  await expect.element(page.getByTestId('adjust-quantity')).toHaveTextContent('2')
})
