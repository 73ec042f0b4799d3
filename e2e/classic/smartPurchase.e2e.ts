import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import { addPages as add, enterPurchase as enter, readPages as read } from './purchaseSteps.ts'

const [EXECUTIVE, MANAGER] = ['9000000005', '9000000003'] as const
const JOBS = '/api/inventory/purchases/smart-purchase/jobs'
/**
 * Without this variable no screenshot is taken and `shot` returns before its half-second pause.
 */
const SHOTS = process.env.SHOTS

let shots = 0
const shot = async (phone: Phone, name: string) => {
  if (!SHOTS) return
  await phone.page.waitForTimeout(500)
  // The counter is shared by both roads, so file names sort in the order taken: the first is
  // p01-empty.png.
  await phone.page.screenshot({ path: `${SHOTS}/p${String(++shots).padStart(2, '0')}-${name}.png` })
}

const showsRows = (phone: Phone) => expect(phone.get('purchase-summary')).toHaveText(/^Items40/)
const says = (phone: Phone, text: string) => expect(phone.page.getByText(text)).toBeVisible()

road('a bill is photographed, read once, and outlives the browser', async ({ phone, standIn }) => {
  await phone.signIn(EXECUTIVE)
  await enter(phone)
  await shot(phone, 'empty')
  await phone.get('ai-purchase-back').tap()
  await expect(phone.get('ai-purchase')).toHaveCount(0)

  await phone.get('gallery-purchase').tap()
  await add(phone, 'bill', '1', '2', '3')
  await expect(phone.get('purchase-bill-count')).toHaveText('3/10')
  await expect(phone.get('purchase-process')).toHaveText('Add the gate pass first')
  await shot(phone, 'bill')
  // Page 1 is attached already, so it is recognised as a duplicate and adds nothing.
  await add(phone, 'bill', '1')
  await says(phone, 'Already attached — no new images added.')
  const unclear = { advisory: true, severe: true, issues: ['blur'] }
  // One clear and one blurred answer for the two gate pass photos. Retaking drops the blurred one,
  // which leaves 1/10.
  await standIn.call('POST /standin/photo-quality', { answers: [{}, unclear] })
  await add(phone, 'gatePass', '4', '5')
  await expect(phone.get('purchase-doubtful')).toContainText('(gate-pass)')
  await shot(phone, 'doubt')
  await phone.get('purchase-retake').tap()
  await says(phone, '1 added · 1 rejected for blur/contrast.')
  await expect(phone.get('purchase-gatePass-count')).toHaveText('1/10')

  // With photos only.
  await phone.killBrowser()
  await enter(phone)
  await shot(phone, 'offered')
  await phone.get('purchase-draft').tap()
  await expect(phone.get('purchase-bill-count')).toHaveText('3/10')
  await shot(phone, 'whole')
  await phone.get('purchase-gatePass-0').tap()
  await expect(phone.get('slip-title')).toHaveText('GATE PASS · 1 / 1')
  // The viewer's strip holds both kinds, counted from 0 with the bill first, so slip-2 is the
  // third bill page even when opened from the gate pass.
  await phone.get('slip-2').tap()
  await expect(phone.get('slip-title')).toHaveText('BILL · 3 / 3')
  await shot(phone, 'viewer')
  await phone.get('slip-close').tap()

  // While the server reads.
  await standIn.call('POST /standin/jobs', { path: JOBS, seconds: 50 })
  // Two answers are lost in a row, which brings up the retry message. The check for a single job
  // near the end shows that the resends started no second reading.
  await standIn.call('POST /standin/fail', { path: JOBS, cut: true, times: 2 })
  await phone.get('purchase-process').tap()
  await expect(phone.get('purchase-chips').locator('> *')).toHaveCount(4)
  await shot(phone, 'ask')
  await phone.get('purchase-extract').tap()
  await says(phone, 'Network hiccup — retrying (attempt 2)...')
  await says(phone, 'Reading bill…')
  await shot(phone, 'reading')
  await phone.killBrowser()
  await enter(phone)
  await phone.get('purchase-draft').tap()
  // The reading had got as far as the bill when the browser died. Finding it at the gate pass
  // shows that the job went on without the page.
  await says(phone, 'Reading gate pass…')
  await showsRows(phone)
  await shot(phone, 'rows')
  // The wait has to start before the tap, or a quick download would be missed. Awaiting the same
  // promise twice gives the same download.
  const download = phone.page.waitForEvent('download')
  await phone.get('purchase-download-gp').tap()
  expect((await download).suggestedFilename()).toMatch(/^gp-photocopy-.{8}\.xlsx$/)
  await (await download).saveAs(`${SHOTS ?? '/tmp'}/gp.xlsx`)

  // With the rows on the screen.
  await phone.killBrowser()
  await enter(phone)
  await expect(phone.get('purchase-draft')).toContainText('40 rows to check')
  await shot(phone, 'offered-rows')
  await phone.get('purchase-draft').tap()
  await showsRows(phone)
  expect((await standIn.call('GET /standin/world')).jobs).toHaveLength(1)
  await phone.get('ai-purchase-back').tap()
  await shot(phone, 'discard')
  // Leaving on purpose throws the draft away, unlike a killed browser, so none is offered
  // afterwards.
  await phone.get('purchase-leave').tap()
  await phone.get('gallery-purchase').tap()
  await phone.get('purchase-add-bill').waitFor()
  await expect(phone.get('purchase-draft')).toHaveCount(0)
})

road('what was given up stays so, and each finds only his own bills', async ({ phone, standIn }) => {
  await phone.signIn(EXECUTIVE)
  await enter(phone)
  await add(phone, 'bill', ...Array.from({ length: 8 }, (_, at) => `page ${at}`))
  await expect(phone.get('purchase-bill-count')).toHaveText('8/10')
  // Only two of the three fit: 8 + 3 is cut to the limit of 10.
  await add(phone, 'bill', 'a', 'b', 'c')
  await expect(phone.get('purchase-bill-count')).toHaveText('10/10')
  await add(phone, 'gatePass', 'd')

  await phone.offline()
  await read(phone)
  await phone.get('purchase-failure-more').tap()
  await expect(phone.get('purchase-original-read-failure')).toHaveText('No connection. Not sent — please try again.')
  await shot(phone, 'failure')
  await phone.offline(false)
  // Set before the retry, so that this reading reaches the server and fails there, with a
  // different message from the one shown offline.
  await standIn.call('POST /standin/jobs', { path: JOBS, end: 'failed', seconds: 1 })
  await phone.get('purchase-read-retry').tap()
  await phone.get('purchase-failure-more').tap()
  await expect(phone.get('purchase-original-read-failure')).toHaveText('The pages could not be read.')
  await phone.get('purchase-read-retry').tap()
  await expect(phone.get('purchase-bill-count')).toHaveText('10/10')

  await standIn.call('POST /standin/jobs', { path: JOBS, seconds: 16 })
  await read(phone)
  await says(phone, 'Reading bill…')
  await phone.get('purchase-stop').tap()
  await shot(phone, 'stop')
  await phone.get('purchase-leave').tap()
  await expect(phone.get('purchase-bill-count')).toHaveText('10/10')
  // The stopped job was to take 16 seconds. The pause gives a late result time to arrive, and it
  // must not replace the photos.
  await phone.page.waitForTimeout(13_000)
  await expect(phone.get('purchase-bill-count')).toHaveText('10/10')
  await phone.killBrowser()

  // Another bill of the same day.
  await enter(phone)
  // Ten bill pages and one gate pass page.
  await expect(phone.get('purchase-draft')).toContainText('11 pages')
  // Adding a page without opening the offered draft begins a new purchase, hence 1/10 and later
  // two drafts.
  await add(phone, 'bill', 'another')
  await expect(phone.get('purchase-bill-count')).toHaveText('1/10')
  await phone.page.reload()
  await phone.get('gallery-purchase').tap()
  await expect(phone.get('purchase-draft')).toHaveCount(2)
  await shot(phone, 'two')

  for (const [who, bills] of [
    [MANAGER, 0],
    [EXECUTIVE, 2],
  ] as const) {
    await phone.signIn(who)
    await enter(phone)
    // A count of 0 would also hold on a page still loading, so the form has to be there first.
    await phone.get('purchase-add-bill').waitFor()
    await expect(phone.get('purchase-draft')).toHaveCount(bills)
  }
})
