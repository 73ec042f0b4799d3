import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ProductChanges } from '#backend/stock/ProductChanges.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import ProductChangeApprovalScreen from './ProductChangeApprovalScreen.tsx'

test('after the last one of the list come those for which it had no room', async () => {
  const { platform, world } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  const { requests } = world.get(ProductChanges)
  const [left, listed] = requests
  left!.status = 'rejected'
  redraw(<ProductChangeApprovalScreen close={() => {}} />)
  await expect.element(page.getByTestId(`product-change-${listed!.id}`)).toBeVisible()
  left!.status = 'pending'
  await userEvent.click(page.getByTestId(`product-change-${listed!.id}-approve`))
  await expect.element(page.getByTestId(`product-change-${left!.id}`)).toBeVisible()
})
