import { addDays, businessToday } from '#core/time/businessDay.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'

const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const
const COUNTS = { path: '/api/chat/groups', method: 'POST', cut: true }

/**
 * The row argument is the beginning of a test id, so one helper serves both lists of groups.
 * Waiting at the end keeps the caller's next tap from coming before the group is on the screen.
 */
async function openGroup(phone: Phone, row: string, title: string) {
  await phone.page.locator(`[data-testid^="${row}"]`, { hasText: title }).first().tap()
  await expect(phone.get('v2-likhiye')).toBeVisible()
}

async function openCount(phone: Phone) {
  await openGroup(phone, 'v2-hisaab-', 'Balaji Wines Main Road')
  await phone.get('v2-photo').tap()
  await phone.get('v2-srot-cash_count').tap()
  await expect(phone.get('cash-note-500')).toBeEnabled()
}

road('a count outlives the app, and its group hears of it once', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN)
  await openCount(phone)
  await phone.screenshot('count-1')
  await phone.get('cash-note-500').fill('3')
  // Letters of 130 %, and the keyboard open.
  await phone.page.setViewportSize({ width: 300, height: 330 })
  // Both heights are measured afresh at each poll, because the layout follows the new size with a
  // delay. The box of rows must stay taller than one row, or the line being filled could not be
  // seen whole.
  const seen = async () => (await phone.get('cash-count-rows').boundingBox())!.height
  const row = async () => (await phone.get('cash-count-row-20').boundingBox())!.height
  await expect.poll(async () => (await seen()) > (await row())).toBe(true)
  await phone.get('cash-note-20').fill('7')
  await phone.page.setViewportSize({ width: 390, height: 844 })
  // Three notes of 500 make 1,500 on their row, and seven of 20 add 140, which gives the total of
  // 1,640.
  await expect(phone.get('cash-count-row-500')).toContainText('₹1,500')
  await expect(phone.get('cash-count-total')).toHaveText('₹1,640')
  await phone.screenshot('count-2')
  await phone.page.goBack()
  // The form has to be gone before the browser is killed, so that the count is put aside by
  // leaving it.
  await expect(phone.get('cash-count-embedded')).toHaveCount(0)
  await phone.killBrowser()
  await phone.open()
  await openCount(phone)
  // Nothing has been typed since the restart, so this total can come only from what the app had
  // kept.
  await expect(phone.get('cash-count-total')).toHaveText('₹1,640')

  await expect(phone.get('cash-count-review')).toBeEnabled()
  await phone.doubleTap('cash-count-review', 'cash-count-submit')
  // Submit must still be waiting after the double tap: going to the review may not send the count
  // as well.
  await expect(phone.get('cash-count-submit')).toBeEnabled()
  await phone.offline()
  await phone.get('cash-count-submit').tap()
  await expect(phone.get('cash-count-error')).toContainText('Count not confirmed')
  await phone.screenshot('count-3')
  await phone.offline(false)
  await standIn.call('POST /standin/fail', COUNTS)
  await phone.get('cash-count-submit').tap()
  await expect(phone.get('cash-count-submit')).toHaveText('Retry')
  await phone.get('cash-count-submit').tap()
  await expect(phone.page.getByText('Count recorded in this group')).toBeVisible()
  await expect(phone.get('cash-chat-total')).toHaveText('₹1,640')
  await phone.screenshot('count-4')
  const { cash_counts } = await standIn.call('GET /standin/world')
  // Submit was tapped once offline, once with the request cut and once as a retry, yet one count
  // may stand.
  expect(cash_counts).toHaveLength(1)

  await phone.get('v2-photo').tap()
  await phone.get('v2-srot-cash_count').tap()
  // A count that was sent leaves no draft: the next one begins with a dash, not with 1,640.
  await expect(phone.get('cash-count-total')).toHaveText('—')
  await phone.get('cash-count-close').tap()
  await phone.page.goBack()
  await openGroup(phone, 'v2-group-', 'Vikram Rao')
  await phone.get('v2-photo').tap()
  // The gallery entry is awaited first, because a check for absence would also pass while the menu
  // is still closed.
  await expect(phone.get('v2-srot-gallery')).toBeVisible()
  await expect(phone.get('v2-srot-cash_count')).toHaveCount(0)
})

road('a count of a shop asks for the group where there are several, and tells its day', async ({ phone, newPhone }) => {
  await phone.signIn(MANAGER)
  await phone.open('/gallery.html?phone#CashCount')
  await phone.get('cash-count-shop').tap()
  // An exact match is needed, as a longer text with this word in it would otherwise match too.
  await phone.page.getByRole('dialog').getByText('Cash', { exact: true }).tap()
  await phone.get('cash-count-date').tap()
  await phone.screenshot('count-5')
  // Yesterday's would be tonight's until four in the morning.
  const earlier = addDays(businessToday(), -2)
  // As people say it: "1 January 2027".
  const said = new Intl.DateTimeFormat('en-IN', { dateStyle: 'long' }).format(new Date(earlier))
  await phone.pickDay(earlier)
  await phone.get('cash-count-night').tap()
  await phone.get('cash-count-edit').tap()
  await expect(phone.get('cash-details-context')).toContainText(said)
  await phone.get('cash-note-200').last().fill('4')
  await phone.screenshot('count-6')
  await phone.get('cash-details-apply').tap()
  // Four notes of 200 make 800.
  await expect(phone.get('cash-count-total')).toContainText('₹800')
  await phone.screenshot('count-7')
  // Tonight's notes must not be typed over it unasked.
  await phone.page.goBack()
  await expect(phone.get('cash-count-date')).toHaveCount(0)
  await phone.get('cash-count-shop').tap()
  await phone.page.getByRole('dialog').getByText('Cash', { exact: true }).tap()
  await phone.get('cash-count-go-on').tap()
  // Going on with the kept count brings back the 800 without typing.
  await expect(phone.get('cash-count-total')).toContainText('₹800')
  await phone.get('cash-count-submit').tap()
  await expect(phone.get('cash-count-saved')).toBeVisible()
  await phone.screenshot('count-8')
  await phone.page.goBack()
  await expect(phone.page.getByText('Receipt for ₹800')).toBeVisible()
  await phone.open()
  await openGroup(phone, 'v2-group-', 'Cash')
  await phone.get('cash-chat-info').last().tap()
  // The newest message stands last, and it must name the day that was picked, not the day of
  // sending.
  await expect(phone.page.getByText(`Business date: ${said}`).last()).toBeVisible()
  await expect(phone.page.getByText('Night cash', { exact: true }).last()).toBeVisible()
  await phone.screenshot('count-9')

  const salesman = await newPhone()
  await salesman.signIn(SALESMAN)
  await salesman.open('/gallery.html?phone#CashCount')
  await salesman.get('cash-count-shop').tap()
  // For the salesman the date follows the shop at once, with no group to choose in between.
  await expect(salesman.get('cash-count-date')).toBeVisible()
})
