/*
 * Draws the page for a signed-in salesman with "" as the shop, and waits for a colleague's button.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import SendMoneyScreen from './SendMoneyScreen.tsx'

test('a salesman finds the colleagues whom he may ask, too', async () => {
  const { platform, world } = testApp()
  // Nothing is drawn until somebody is signed in.
  const view = testView(null, platform)
  await signIn({ app: view.app, world }, '9000000006')
  view.redraw(<SendMoneyScreen shopId="" close={() => {}} />)
  await expect.element(page.getByRole('button', { name: /Vikram Rao/ })).toBeVisible()
})
