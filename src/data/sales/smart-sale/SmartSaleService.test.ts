import { expect, test, vi } from 'vitest'
import { demoId } from '#backend/demo.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { type SalePhotos, SmartSaleService } from './SmartSaleService.ts'

const PROCESS = '/api/sales/smart-sale/process'

async function salesman() {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const photos = ['page 1', 'page 2'].map((text) => new Blob([text]))
  const shopName = 'Balaji Wines Main Road'
  const pages: SalePhotos = {
    category: 'non_beer',
    date: '2024-03-05' as BookingDay,
    photos,
    shopId: demoId(shopName),
    shopName,
  }
  return { ...phone, pages, service: phone.app.get(SmartSaleService) }
}

test('pages are read from the shop’s own shelves, in one call or as a job', async () => {
  const { service, pages, clock } = await salesman()
  const onProgress = vi.fn()
  // Steps 0 and 1 come from preparing the files, step 2 just before the request, and step 3 only
  // after a successful answer.
  const { data: result } = await service.processSmartSale({ ...pages, onProgress })
  expect(onProgress.mock.calls.map(([step, of, text]) => `${step}/${of} ${text}`)).toEqual([
    '0/3 Compressing images...',
    '1/3 Uploading images...',
    '2/3 Processing with AI...',
    '3/3 Complete!',
  ])
  expect(result).toMatchObject({ isSuccess: true, imageUrls: { length: 2 }, coverage: { length: 2 } })
  expect(result!.extractedItems.filter(({ productId }) => !productId)).toHaveLength(1)
  expect(result!.extractedItems.filter(({ source }) => source === 'setup_rescue')).toHaveLength(1)

  const grid = await service.getPageGrid(pages.photos[0]!, 'page_1.jpg')
  expect(grid).toMatchObject({ ok: true })
  expect((grid!.cells as object[])[0]).toMatchObject({ row_idx: 1, col_name: 'brand', has_writing: true })

  const { data: id } = await service.submitSmartSaleJob(pages)
  // The same pages sent twice join the job that exists; another category makes a separate one.
  expect((await service.submitSmartSaleJob(pages)).data).toBe(id)
  expect((await service.submitSmartSaleJob({ ...pages, category: 'beer' })).data).not.toBe(id)
  // Not awaited yet: the polling runs on the test clock, which the next line has to move first.
  const wait = service.waitForSmartSaleJob(id!, { stopped: () => false })
  await clock.move(9000)
  const end = await wait
  expect(end.end).toBe('done')
  expect('job' in end && end.job.result?.extractedItems).toEqual(result!.extractedItems)
})

test('a reading whose answer is lost waits among the jobs of that person only', async () => {
  const phone = await salesman()
  const { service, pages, order, sent } = phone
  // The request arrives and only its answer is cut off, which is why the job can be found as done
  // below.
  await order('fail', { path: PROCESS, cut: true })
  expect(await service.processSmartSale(pages)).toMatchObject({
    success: false,
    reason: 'offline',
  })
  expect(sent.filter((call) => call.endsWith(PROCESS))).toHaveLength(1)
  const { data: jobs } = await service.listSmartSaleJobs()
  expect(jobs).toMatchObject([{ status: 'done', shopName: pages.shopName, saleDate: pages.date }])
  expect(jobs![0]!.completedAt).toBeInstanceOf(Date)
  await phone.app.session.clearSession()
  await signIn(phone, '9000000003')
  expect((await service.listSmartSaleJobs()).data).toEqual([])
})

// In turn: a page without JSON, an error text that is kept from the user, a message whose double
// space is closed up, and a status 200 whose rows are no list.
test.each([
  [
    { status: 404, body: '<html>' },
    { reason: 'refused', statusCode: 404 },
  ],
  [
    { status: 500, body: { error: 'traceback: …' } },
    { reason: 'hidden', statusCode: 500 },
  ],
  [{ status: 422, body: { message: 'The pages are  empty' } }, { said: 'The pages are empty' }],
  [{ status: 200, body: { extracted_items: 'odd' } }, { reason: 'unreadable' }],
])('a refusal is told in plain words: %j', async (fault, why) => {
  const { service, pages, order } = await salesman()
  await order('fail', { path: PROCESS, ...fault })
  expect(await service.processSmartSale(pages)).toMatchObject({ success: false, ...why })
})

test('the number of photos is checked before anything is sent', async () => {
  const { service, pages, sent } = await salesman()
  // Counted after signing in, so that only calls made for the photos could raise it.
  const before = sent.length
  // Just outside the allowed range of 1 to 5.
  for (const count of [0, 6]) {
    const photos = Array(count).fill(new Blob(['x']))
    expect(await service.processSmartSale({ ...pages, photos })).toMatchObject({ mayHaveArrived: false })
  }
  expect(sent.length).toBe(before)
})
