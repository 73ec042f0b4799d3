import { expect, road } from './road.ts'

const PAGE = '/gallery.html?phone#UnfinishedWork'

road(
  'a job, a draft and a payment go on after the browser has died, and nothing is booked twice',
  async ({ phone, standIn }) => {
    await phone.signIn('9000000006')
    await standIn.call('POST /standin/jobs', { path: '/api/sales/smart-sale', seconds: 15 })
    await phone.page.goto(PAGE)
    await phone.get('unfinished-send').tap()
    await expect(phone.get('unfinished-job')).toHaveText(/Queued|pending|processing/)

    await standIn.call('POST /standin/fail', { path: '/api/finance/vendors/transactions', cut: true })
    await phone.get('unfinished-pay').tap()
    await expect(phone.get('unfinished-payment')).toHaveText(/^waiting /)
    const attempt = await phone.get('unfinished-payment').textContent()

    await phone.get('unfinished-text').fill('forty rows')
    await phone.page.reload()
    await expect(phone.get('unfinished-text')).toHaveValue('forty rows')
    await expect(phone.get('unfinished-job')).toHaveText('done', { timeout: 60_000 })

    await phone.killBrowser()
    // The app brings the session back.
    await phone.open()
    await expect(phone.get('v2-inbox-search')).toBeVisible()
    await phone.page.goto(PAGE)
    await expect(phone.get('unfinished-drafts')).toContainText('forty rows')
    await expect(phone.get('unfinished-payment')).toHaveText(String(attempt))
    await phone.get('unfinished-pay').tap()
    await expect(phone.get('unfinished-payment')).toHaveText('none')

    const { jobs, payments } = await standIn.call('GET /standin/world')
    expect({ jobs: jobs.length, payments: payments.length }).toEqual({ jobs: 1, payments: 1 })
  },
)
