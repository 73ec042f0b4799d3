/*
 * Follows one expense of ₹300 from the desk's question in the chat, over the photo reference, to
 * the manager's cash, while requests fail, the phone is offline or a reply gets lost. `answerDesk`
 * makes the server ask and returns the way to the review, and the test goes on from there. The
 * balance is read before the first step and again after the last, and must have dropped by ₹300
 * just once.
 */
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const MANAGER = '9000000003'

async function cashOf(standIn: StandIn, phone: string): Promise<number> {
  const { cash_holdings } = await standIn.call('GET /standin/world')
  // Throws if nobody with this number holds cash, so a wrong number can't pass as a balance of
  // zero.
  return cash_holdings.find((one: { phone: string }) => one.phone === phone).balance
}

/** The desk asks for last night's expenses, and the manager answers in the chat. Answers the way to the review. */
async function answerDesk(phone: Phone, standIn: StandIn) {
  const { chat } = await standIn.call('GET /standin/world')
  const { id: group_id } = chat.find(({ profile }: { profile: string }) => profile === 'sales')
  await standIn.call('POST /standin/notice', { group_id, key: 'correction.day_source_reply_requested' })
  await phone.get('v2-neeche-jao').tap()
  const question = phone.get('v2-chat-suchi').getByText('reply to this question with the Expense total')
  await phone.hold(question, phone.get('v2-message-menu'))
  await phone.get('v2-reply-action').tap()
  await phone.get('v2-likhiye').fill('300')
  await phone.get('v2-bhejo').tap()
  // A locator is looked up anew at each use. That is why the test can tap the same one again after
  // it has left the page and come back.
  return phone.page.locator('[data-testid^="day-source-reply-action-"]')
}

road('proven expenses leave the cash once, though the line breaks at each step', async ({ phone, standIn }) => {
  const cash = await cashOf(standIn, MANAGER)
  await phone.signIn(MANAGER)
  await phone.openSales()
  const review = await answerDesk(phone, standIn)
  await review.waitFor()
  await review.tap()
  await expect(phone.get('day-source-recorded')).toHaveText('Recorded amount: ₹300.00')
  await phone.get('day-source-confirm').waitFor()
  await phone.offline()
  await phone.get('day-source-confirm').tap()
  await expect(phone.get('day-source-status')).toHaveText('Unable to load the reference. Retry the read.')
  await phone.offline(false)
  await phone.get('day-source-reload').tap()
  // The first confirmation was made offline and didn't get through, so after the reload it has to
  // be given again.
  await phone.get('day-source-confirm').tap()
  await expect(phone.get('day-source-status')).toContainText('Photo reference confirmed')

  await phone.get('day-source-record-cash-expense').tap()
  // Who notes expenses when he pays them has them out of his cash already.
  await expect(phone.get('written')).toContainText('₹300')
  await phone.get('v2-supd-alag').tap()
  const record = async () => {
    // Checked at each attempt: after a failure the tick for cash must be gone, so that nobody
    // sends the expense again without confirming it anew.
    await expect(phone.get('source-expense-consume')).toBeDisabled()
    await phone.get('source-expense-cash').tap()
    await phone.get('source-expense-consume').tap()
  }
  await phone.page.getByText('Diesel').tap()
  await standIn.call('POST /standin/fail', { path: '/api/finance/expense-categories' })
  await record()
  await expect(phone.get('source-expense-error')).toBeVisible()
  await phone.offline()
  await record()
  await expect(phone.get('source-expense-error')).toBeVisible()
  await phone.offline(false)
  // After the failing category list and the missing connection comes the harder case, a write
  // whose reply gets lost. The app can't tell whether the expense was booked, so it offers to
  // recover the same one instead of recording another.
  await phone.loseAnswer('**/consume-cash-expense/*')
  await record()
  await expect(phone.page.getByText('Saved category: Diesel')).toBeVisible()
  await phone.get('source-expense-cash').tap()
  await phone.page.getByText('Recover the same expense').tap()
  await expect(phone.get('source-expense-recorded')).toBeVisible()
  await phone.page.goBack()
  await phone.get('day-source-record-cash-expense').waitFor()
  await phone.page.goBack()
  await review.tap()
  await phone.get('day-source-record-cash-expense').tap()
  await expect(phone.get('source-expense-recorded')).toBeVisible()
  // Three attempts, a recovery and a second visit to the page may take ₹300 from the cash once,
  // not once for each try.
  expect(await cashOf(standIn, MANAGER)).toBe(cash - 300)

  // Nothing of it is left when he signs out in another window.
  await phone.signOutElsewhere()
  // Waiting for the signed-out page comes first. A count of 0 could otherwise be met by a page
  // that is just changing.
  await expect(phone.get('v2-bhasha-en')).toBeVisible()
  await expect(phone.page.getByText('300')).toHaveCount(0)
})
