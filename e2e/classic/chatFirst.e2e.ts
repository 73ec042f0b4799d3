import { addDays, businessToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const PAGE = '/gallery.html?phone#ChatFirst.older'
const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const
const [SALES, CLOSING] = ['/api/sales/daily-sales', '/api/sales/day-closing']
/**
 * The stars at the end let the pattern match whatever query follows the path.
 */
const SUMMARY = '**/api/sales/dashboard/summary**'

const world = (standIn: StandIn) => standIn.call('GET /standin/world')

async function openPage(phone: Phone, who: string, door: string) {
  await phone.signIn(who)
  await phone.page.goto(PAGE)
  await phone.get(`chat-first-${door}`).tap()
}

road('a day is approved and closed once, and never with the figures of another day', async ({ phone, standIn }) => {
  const { daily_sales, shops } = await world(standIn)
  const waiting = daily_sales.find((sale: { status: string }) => sale.status === 'pending')
  const today = businessToday()
  // Finds a day by its label, counted back from the business day: `day(1)` is yesterday.
  const day = (ago: number) => phone.page.getByRole('button', { name: formatDate(addDays(today, -ago), 'EEE d MMM') })
  await openPage(phone, MANAGER, 'home')
  await phone.get('bikri-darj').waitFor()

  // The slower answer belongs to a day that isn't marked any more.
  await standIn.call('POST /standin/delay', { path: SALES, ms: 1500, times: 2 })
  await day(2).tap()
  await day(1).tap()
  await expect(phone.get('manzoori-baki')).toHaveText('1 पर्चा मंज़ूरी बाक़ी · ₹39,370')
  // Outlasts the delay of 1500 ms, so a late answer has arrived by the time the same figures are
  // looked for again.
  await phone.page.waitForTimeout(1600)
  await expect(phone.get('manzoori-baki')).toHaveText('1 पर्चा मंज़ूरी बाक़ी · ₹39,370')
  await expect(phone.get('din-band-karo')).toBeDisabled()
  await expect(phone.get('din-band-wajah')).toHaveText('पहले 1 पर्चा मंज़ूर होना बाक़ी है')

  await phone.get('parche-dekho').tap()
  // `waiting` has to be a slip of the first shop, or it wouldn't be in the history opened here.
  await phone.get(`history-shop-${shops[0].id}`).tap()
  await phone.get(`history-open-${waiting.id}`).tap()
  const rows = phone.get('sale-details').locator('[data-testid^="parcha-sujhaav-"], [data-testid^="parcha-waisa-"]')
  // `count()` doesn't wait, so without this line the loop could find no reason on a page that is
  // still loading, and end at once.
  await phone.get('parcha-manzoor').waitFor()
  // While the page gives a reason against approving, the first open row is answered. The old
  // reason must go before the next round reads it; if a tap changes nothing, the road fails there
  // instead of looping for ever.
  while ((await phone.get('parcha-manzoor-wajah').count()) > 0) {
    const left = await phone.get('parcha-manzoor-wajah').textContent()
    await rows.first().tap()
    await expect(phone.page.getByText(left!)).toHaveCount(0)
  }
  await phone.get('parcha-manzoor').tap()
  await phone.get('parcha-manzoor-haan').tap()
  await expect(phone.get('sale-details')).toHaveCount(0)
  await phone.page.goBack()
  await expect(phone.get('din-band-karo')).toBeEnabled()

  // Half of the figures would say that nothing was spent.
  await phone.page.route(SUMMARY, (call) => call.fulfill({ status: 403 }))
  // Leaving the day and coming back makes the page ask for the summary again, which is now
  // refused.
  await day(2).tap()
  await day(1).tap()
  await expect(phone.get('haath-mein')).toHaveText('—')
  await expect(phone.get('hisaab-farak')).toHaveCount(0)
  // Lifted before the retry, which would otherwise be refused as well.
  await phone.page.unroute(SUMMARY)
  await phone.get('summary-dobara').tap()
  // The first digit may not be 0, so neither the dash nor an empty sum passes.
  await expect(phone.get('haath-mein')).toHaveText(/^₹[1-9]/)
  await phone.get('hisaab-farak').waitFor()

  await standIn.call('POST /standin/fail', { path: CLOSING, method: 'POST', cut: true })
  await phone.get('din-band-karo').tap()
  await phone.get('din-band-haan').tap()
  await expect(phone.get('closed-day')).toContainText('Closed by Vikram Rao')
  await phone.page.goBack()
  await phone.get('din-dekho').waitFor()
  const closings = (await world(standIn)).day_closings as { date: string }[]
  // Other days may have closings of their own; yesterday, the day marked above, must have exactly
  // one.
  expect(closings.filter(({ date }) => date === addDays(today, -1))).toHaveLength(1)
})

road('a pack for the inspector is made once, and belongs to its dates', async ({ phone, standIn }) => {
  await openPage(phone, MANAGER, 'export')
  await expect(phone.get('export-jaanch')).toContainText('✓ 10 days are closed')
  await phone.loseAnswer('**/api/v1/exports')
  await phone.get('export-banao').tap()
  await phone.get('export-error').waitFor()
  // The first tap ended in an error because its answer was lost. The second must come to the same
  // export, so the world holds one and not two.
  await phone.get('export-banao').tap()
  await phone.get('export-taiyar').waitFor()
  expect((await world(standIn)).exports).toHaveLength(1)
  // The download opens a page of its own, and the wait for it has to start before the tap.
  const download = phone.page.context().waitForEvent('page')
  await phone.get('export-download').tap()
  await download

  await phone.get('export-phir-se').tap()
  await phone.get('export-chal-raha').waitFor()
  await phone.get('export-tak').tap()
  // The dates change while a pack is still being made. The five seconds below give that pack time
  // to finish, and it must not be offered under the new dates.
  await phone.pickDay(addDays(businessToday(), -1))
  await phone.get('export-banao').waitFor()
  await phone.page.waitForTimeout(5000)
  await expect(phone.get('export-taiyar')).toHaveCount(0)
})

road('a day that fits its slip is approved with one tap, and taken back', async ({ phone, newPhone }) => {
  await openPage(phone, MANAGER, 'approvals')
  await expect(phone.get('lane-card')).toHaveCount(3)
  await phone.loseAnswer('**/api/v1/approvals/*/approve')
  await phone.get('lane-darj-btn').tap()
  await expect(phone.get('lane-card').first()).toContainText('net नहीं है')
  await phone.get('lane-darj-btn').tap()
  // The approval can be taken back, and the button to approve returns.
  await phone.get('darj-wapas-btn').tap()
  await expect(phone.get('lane-darj-btn')).toBeVisible()

  const salesman = await newPhone()
  // The salesman sees the cards with the reason why he can't approve: one is his own entry, the
  // other needs a manager or owner.
  await openPage(salesman, SALESMAN, 'approvals')
  await expect(salesman.get('lane-card').nth(0)).toContainText('आपकी भेजी entry')
  await expect(salesman.get('lane-card').nth(1)).toContainText('Manzoori manager/maalik dete hain')
  await expect(salesman.get('lane-darj-btn')).toHaveCount(0)
})

road('the older list of chats leads to a group and to the account', async ({ phone }) => {
  await openPage(phone, SALESMAN, 'chats')
  await phone.get('chat-inbox').getByText('Balaji Wines Main Road').first().tap()
  await phone.get('v2-chat-suchi').waitFor()
  await phone.page.goBack()
  await phone.get('chat-khata').tap()
  await expect(phone.get('khata-role')).toHaveText('सेल्समैन')
  // Looked for after the role is shown, so the account is already there when this entry is found
  // missing.
  await expect(phone.get('khata-nayi-baat')).toHaveCount(0)
  await phone.get('khata-bahar').tap()
  await phone.get('v2-bahar-haan').tap()
  await expect(phone.get('chat-inbox')).toHaveCount(0)
})
