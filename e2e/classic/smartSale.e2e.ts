import { drawRegisterPage } from '../../backend/media/drawRegisterPage.ts'
import { expect, patient, road } from '../road.ts'

const PAGE = '/gallery.html?phone#SmartSale.older'
const JOBS = '/api/sales/smart-sale/jobs'

road('photos of a register become rows, though the browser dies and the network goes', async ({ phone, standIn }) => {
  const buffer = Buffer.from(await drawRegisterPage('A page', { longSide: 1600 }).bytes())
  const photo = { name: 'page.jpg', mimeType: 'image/jpeg', buffer }
  const attach = async () => {
    // Listening starts before the taps, or the file chooser could open unnoticed.
    const picker = phone.page.waitForEvent('filechooser')
    await phone.get('ai-entry-add').tap()
    await phone.get('ai-entry-gallery').tap()
    // The same photo twice counts as two images here, which gives 2/5.
    await (await picker).setFiles([photo, photo])
  }
  await phone.signIn('9000000003')
  await standIn.call('POST /standin/jobs', { path: JOBS, seconds: 40 })
  await phone.page.goto(PAGE)
  await phone.get('gallery-ai-entry').tap()
  await attach()
  await expect(phone.get('ai-entry-count')).toHaveText('2/5 images attached')
  await expect(phone.get('ai-entry-sale')).toContainText('Balaji Wines Main Road')
  await phone.get('ai-entry-photo-1').tap()
  await expect(phone.page.getByRole('heading', { name: '2 / 2' })).toBeVisible()
  await phone.get('photo-close').tap()
  await phone.get('ai-entry-proceed').tap()
  await phone.get('ai-entry-process').tap()
  await expect(phone.get('ai-entry-processing')).toContainText('AI is reading your receipt...', {
    timeout: patient(60_000),
  })
  await phone.killBrowser()

  // Only calls for a single job, one step below the jobs path, are aborted. The page must keep
  // showing the reading as under way and not give it up.
  await phone.page.route(`**${JOBS}/*`, (call) => call.abort())
  await phone.open()
  await phone.get('v2-inbox-scroll').waitFor()
  await phone.page.goto(PAGE)
  await phone.get('gallery-ai-beer').tap()
  await expect(phone.get('ai-entry-processing')).toBeVisible()
  await phone.page.unroute(`**${JOBS}/*`)
  await expect(phone.get('summary-extraction')).toContainText('Whisky · 750ML', { timeout: patient(90_000) })
  await expect(phone.get('summary-no-payment')).toContainText('open “Sale from photos” in “More tools”')
  await phone.get('summary-submit').tap()
  await phone.get('summary-reviewed').tap()

  // Ten minutes, so that the job can't finish before it is canceled.
  await standIn.call('POST /standin/jobs', { path: JOBS, seconds: 600 })
  await attach()
  await phone.get('ai-entry-proceed').tap()
  await phone.get('ai-entry-process').tap()
  await expect(phone.get('ai-entry-processing')).toContainText('AI is reading', { timeout: patient(60_000) })
  await phone.get('ai-entry-cancel').tap()
  await phone.get('ai-entry-yes').tap()
  await expect(phone.get('ai-entry-count')).toBeVisible()
  const { jobs } = await standIn.call('GET /standin/world')
  // Jobs are listed in the order they were started: the finished one first, then the canceled one.
  expect(jobs.map(({ isCanceled }: { isCanceled: boolean }) => isCanceled)).toEqual([false, true])
})
