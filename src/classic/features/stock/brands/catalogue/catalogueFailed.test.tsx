/*
 * Checks that a refused catalogue shows its error and no counts at all, and that Retry then brings
 * real ones. The failure is ordered after signing in and before the screen is drawn, so that the
 * first load meets it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import BrandCatalogModernScreen from './BrandCatalogModernScreen.tsx'

test('a catalogue that could not be had counts no brands', async () => {
  const { platform, world, order } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  await order('fail', { path: '/api/inventory/saas-brands/available', status: 403 })
  redraw(<BrandCatalogModernScreen close={() => {}} />)
  const counts = page.getByTestId('catalogue-counts')
  await expect.element(page.getByText('Error Loading Brands')).toBeVisible()
  await expect.element(counts).not.toBeInTheDocument()
  await page.getByRole('button', { name: 'Retry' }).click()
  // The first digit must be 1 to 9: "12 remaining" passes, "0 remaining" doesn't.
  await expect.poll(() => counts.element().textContent).toMatch(/[1-9]\d* remaining/)
})
