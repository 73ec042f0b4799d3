/*
 * Mounts the shop field when the list has already failed to load, and checks that a tap on its
 * retry brings the shops.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { testView } from '#kit/testView.tsx'
import { ShopChoice } from './ShopChoice.tsx'

test('after the list of shops has failed, a form asks for it anew, and lets him ask', async () => {
  const { platform, world, order } = testApp()
  const view = testView(null, platform)
  await signIn({ app: view.app, world }, '9000000003')
  // The first failure meets the `loadShops` call below, the second the load that `ShopChoice`
  // starts when it is mounted. The request after the tap gets through.
  await order('fail', { path: '/api/shops', status: 400, times: 2 })
  await view.app.get(ShopSelectionProvider).loadShops()
  view.redraw(<ShopChoice label="Shop" shopId={undefined} testId="shop" onPick={() => {}} />)
  await page.getByText('Try again').click()
  await expect.element(page.getByText('Balaji Wines Station Road')).toBeVisible()
})
