/*
 * Plays one case through the supplier's screen in a browser: a payment fails, its supplier
 * vanishes from the test backend, and the user opens the payment again, tries it and learns that
 * nothing was recorded.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { SupplierPayment } from '#data/money/suppliers/SupplierPayment.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { testView } from '#kit/testView.tsx'
import V2SupplierDetail from './V2SupplierDetail.tsx'

test('a payment that waits for its proof can be ended after its supplier was deleted', async () => {
  const { platform, world, order } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  await app.get(AuthProvider).restoreSession()
  const suppliers = world.get(Suppliers)
  const { id } = suppliers.all[0]!
  const payment = new SupplierPayment(app, id)
  payment.change({ amount: '77' })
  // Must be ordered before the save, which is to meet this 503 and leave the payment waiting.
  await order('fail', { path: '/api/finance/vendors/transactions', method: 'POST', status: 503 })
  await payment.entry.save()
  // Deleted only now, as the payment was to be made while he still existed.
  suppliers.all = suppliers.all.filter((one) => one.id !== id)

  redraw(<V2SupplierDetail id={id} close={() => {}} />)
  const notice = page.getByTestId('v2-supd-atka-suchi')
  await expect.element(notice).toBeVisible()
  await page.getByTestId('v2-supd-bhugtaan').click()
  await page.getByTestId('v2-supd-likho').click()
  await expect.element(page.getByText('This supplier is no longer available. Nothing was recorded.')).toBeVisible()
  // After the refused attempt nothing waits any more, so the notice and the button must both be
  // gone.
  history.back()
  await expect.element(notice).not.toBeInTheDocument()
  await expect.element(page.getByTestId('v2-supd-bhugtaan')).not.toBeInTheDocument()
})
