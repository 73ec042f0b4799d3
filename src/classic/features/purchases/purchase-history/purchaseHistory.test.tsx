/*
 * Picks a range in the previous year on the history screen and checks two texts: the label of the
 * date button and the empty state.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import StockPurchaseHistoryScreen from './StockPurchaseHistoryScreen.tsx'

test('days of last year are named with it, and an empty list speaks of them alone', async () => {
  const { platform, world } = testApp()
  // Starts with an empty view, so that the sign-in is finished before the screen asks for shops
  // and purchases.
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  redraw(<StockPurchaseHistoryScreen close={() => {}} />)
  await page.getByTestId('history-days').click()
  const back = page.getByRole('button', { name: 'Previous month' })
  // Six steps back have to bring July 2025 into view; another starting month needs another count.
  for (let month = 0; month < 6; month++) await back.click()
  for (const day of ['2025-07-03', '2025-07-05']) {
    await page.elementLocator(document.querySelector(`[data-day="${day}"] button`)!).click()
  }
  await page.getByTestId('dates-done').click()
  await expect.element(page.getByText('03 Jul 2025 – 05 Jul 2025')).toBeVisible()
  await expect.element(page.getByText('No purchases found for these dates')).toBeVisible()
})
