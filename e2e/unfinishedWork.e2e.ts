/*
 * Drives a gallery page through a reload and then a killed browser, to see that a queued job
 * reaches its end and that typed text is still at hand afterwards.
 */
import { expect, patient, road } from './road.ts'

const PAGE = '/gallery.html?phone#UnfinishedWork'

road('a job and a draft go on after the browser has died', async ({ phone, standIn }) => {
  await phone.signIn('9000000006')
  await standIn.call('POST /standin/jobs', { path: '/api/sales/smart-sale', seconds: 15 })
  await phone.page.goto(PAGE)
  await phone.get('unfinished-send').tap()
  await expect(phone.get('unfinished-job')).toHaveText(/Queued|pending|processing/)

  await phone.get('unfinished-text').fill('forty rows')
  await phone.page.reload()
  await expect(phone.get('unfinished-text')).toHaveValue('forty rows')
  await expect(phone.get('unfinished-job')).toHaveText('done', { timeout: patient(60_000) })

  await phone.killBrowser()
  // The app brings the session back.
  await phone.open()
  await expect(phone.get('v2-inbox-search')).toBeVisible()
  await phone.page.goto(PAGE)
  await expect(phone.get('unfinished-drafts')).toContainText('forty rows')

  const { jobs } = await standIn.call('GET /standin/world')
  expect(jobs).toHaveLength(1)
})
