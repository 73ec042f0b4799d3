/*
 * Checks where `loadReviewedPages` gets its photos, and that a failed download comes back as a
 * response and is not thrown. A sale is processed first, so that the server has images to give
 * out.
 */
import { expect, test } from 'vitest'
import { demoId } from '#backend/demo.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { SmartSaleService } from '#data/sales/smart-sale/SmartSaleService.ts'
import { loadReviewedPages } from './loadPages.ts'

test('pages come from the phone, else from the server, and a photo that can’t be had is told', async () => {
  const phone = testApp()
  const { app, order, sent } = phone
  await signIn(phone, '9000000006')
  const shopName = 'Balaji Wines Main Road'
  const photos = [new Blob(['1']), new Blob(['2'])]
  const sale = {
    category: 'non_beer',
    date: '2024-03-05' as BookingDay,
    photos,
    shopId: demoId(shopName),
    shopName,
  } as const
  const { imageUrls } = (await app.get(SmartSaleService).processSmartSale(sale)).data!
  const load = (pageBytes: readonly Blob[], urls = imageUrls) => loadReviewedPages(app, { pageBytes, imageUrls: urls })

  // Forgets the requests made so far. The set then holds page-grid calls alone, which shows that
  // no image was fetched when the bytes were at hand.
  sent.length = 0
  const ofPhone = await load(photos)
  expect(ofPhone).toMatchObject([{ number: 1, photo: photos[0], grid: { isOk: true } }, { number: 2 }])
  expect(new Set(sent)).toEqual(new Set(['POST /api/sales/smart-sale/page-grid']))

  // Spoils one request: the first load reports the 404, the next succeeds.
  await order('fail', { path: imageUrls[1], status: 404 })
  expect(await load([])).toMatchObject({
    success: false,
    statusCode: 404,
  })
  expect(await load([])).toMatchObject([{ size: { width: 1200, height: 1600 }, grid: { isOk: true } }, { number: 2 }])
  // Neither bytes nor addresses is no failure, just no pages.
  expect(await load([], [])).toEqual([])
})
