/*
 * Checks how the reading of a sale's two pages is shown when one or both fail, and then how a
 * doubtful row is marked on the photo. Failures of the page grid are planted before each
 * verification, which asks once for each page. The second half taps a row's frame, zooms the photo
 * and taps again, so the frame must stay on its row at both sizes.
 */
import { expect, patient, road } from '../road.ts'

const GRID = '/api/sales/smart-sale/page-grid'

road('a sale’s pages show how they were read, and why a row is doubtful', async ({ phone, standIn }) => {
  const { page } = phone
  await phone.signIn('9000000006')
  await phone.open('/gallery.html?phone#SalePages')
  const verify = page.getByRole('button', { name: 'Page verification' })
  const proceed = phone.get('page-grid-proceed')

  // Two failures, one for each page. Even with no page read the user may proceed.
  await standIn.call('POST /standin/fail', { path: GRID, times: 2 })
  await verify.tap()
  await expect(page.getByText('Page 2: cell-grid detection failed')).toBeVisible()
  await expect(proceed).toBeEnabled()
  await phone.get('page-grid-retry').tap()
  // One failure this time, so one page of two is read and the button says 1/2.
  await standIn.call('POST /standin/fail', { path: GRID })
  await verify.tap()
  await expect(proceed).toHaveText(/^Proceed \(1\/2 pages, \d+ cells\)$/)
  await proceed.tap()
  await expect(page.getByText('Answer: true')).toBeVisible()

  await page.getByRole('button', { name: 'Review from the server’s photos' }).tap()
  const frame = phone.get('row-frame-4')
  const tapFrame = async () => {
    // What has just appeared takes no taps yet.
    await expect(async () => {
      // Measured anew on each try, as the frame may still be moving. The short timeout on the flag
      // ends a missed try soon and lets toPass tap again.
      const { x, y, width, height } = (await frame.boundingBox())!
      await page.touchscreen.tap(x + width / 2, y + height / 2)
      await expect(phone.get('row-flag')).toContainText('Brand not matched to catalog', { timeout: patient(1000) })
    }).toPass()
    await phone.get('row-flag').getByRole('button', { name: 'Close' }).tap()
    await expect(phone.get('row-flag')).toBeHidden()
  }
  await expect(frame).toBeVisible()
  await tapFrame()
  // The size before zooming. The wheel turns over a point of the frame, and the poll waits until
  // it is more than half as high again.
  const { x, y, height } = (await frame.boundingBox())!
  await page.mouse.move(x + 100, y)
  await page.mouse.wheel(0, -400)
  await expect.poll(async () => (await frame.boundingBox())!.height).toBeGreaterThan(1.5 * height)
  await tapFrame()
  await phone.get('sale-page-tab-2').tap()
  await expect(phone.get('sale-page-2')).toBeVisible()
  await expect(page.getByText('Needs review')).toBeVisible()
})
