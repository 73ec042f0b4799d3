import { addDays, businessToday } from '#core/time/businessDay.ts'
import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [MANAGER, ASSISTANT, SALESMAN] = ['9000000003', '9000000004', '9000000006'] as const
/**
 * Reports and the manager's questions both go out by POST under this path, so the same target
 * serves for losing either answer.
 */
const REPORTS = { path: '/api/chat/groups', method: 'POST' }

interface Told {
  readonly version: number
  readonly business_date: string
  readonly actor_name: string
  /**
   * In paise, a hundredth of a rupee: 5000 typed in the form is 500,000 here.
   */
  readonly cash_received_paise: number
}

async function openAccounts(phone: Phone) {
  await phone.signIn(SALESMAN)
  await phone.get('v2-tab-3').tap()
  await expect(phone.get('v2-skhate-in-hand')).toBeVisible()
}

/**
 * Worked out at each call, so a day is counted from the business day at that moment.
 */
const dayAgo = (ago: number) => addDays(businessToday(), -ago)

async function pickDay(phone: Phone, button: string, ago: number) {
  await phone.get(button).tap()
  await phone.pickDay(dayAgo(ago))
}

/** The reports of the first shop's staff. */
async function openCheck(phone: Phone, person: string, standIn: StandIn) {
  await phone.signIn(person)
  const { shops } = await standIn.call('GET /standin/world')
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-scope-button').tap()
  // The shop is chosen before the check is opened, so the rows are those of the shop whose reports
  // the roads compare.
  await phone.get(`v2-scope-${shops[0].id}`).tap()
  await phone.get('v2-khate-din-hisaab').tap()
  await pickDay(phone, 'v2-jaanch-date-change', 3)
}

/** What Suresh has reported of yesterday. */
async function reported(standIn: StandIn): Promise<readonly Told[]> {
  const { daily_declarations } = await standIn.call('GET /standin/world')
  // Each version is a report of its own, so the length tells a repeated sending, which adds
  // nothing, from a second version, which adds one.
  return daily_declarations.filter((one: Told) => one.business_date === dayAgo(1) && /^Suresh/.test(one.actor_name))
}

road(
  'a salesman reports a day once, whatever becomes of the answer, and the manager asks about it',
  async ({ phone, newPhone, standIn }) => {
    await openAccounts(phone)
    await phone.screenshot('days-1')
    // Locators look for their element at each use, so these two serve through all the changes
    // between the accounts and the form.
    const [status, submit] = [phone.get('v2-skhate-decl-status'), phone.get('v2-hisaab-submit')]
    await phone.get('v2-skhate-date-change').tap()
    await expect(phone.page.locator('[data-day] button:not(:disabled)').first()).toBeVisible()
    await phone.screenshot('days-2')
    await phone.pickDay(dayAgo(3))
    await expect(status).toHaveText('Sent · version 2')
    await expect(phone.get('v2-skhate-milan')).toContainText('Collections match')
    await expect(phone.get('v2-skhate-decl')).toContainText('Seen by manager')
    await phone.screenshot('days-3')
    await pickDay(phone, 'v2-skhate-date-change', 1)
    // Three days ago has a report and yesterday has none, so the text shows that the status
    // changes with the day picked.
    await expect(status).toHaveText('Not sent yet for this day')
    await expect(phone.get('v2-skhate-sheet')).toContainText('1 sale sheet awaiting approval')

    // Nothing leaves the phone before the form is whole.
    await phone.get('v2-skhate-likho').tap()
    await expect(phone.get('v2-hisaab-sheet-received')).toBeVisible()
    await submit.tap()
    await expect(phone.page.getByText('Enter an amount (0 if none)')).toBeVisible()
    await phone.screenshot('days-4')
    // Three decimals are refused, as a paisa is the smallest part. The comma in the next amount is
    // accepted, and 20,000 counts as twenty thousand below.
    await phone.get('v2-hisaab-cash').fill('12.345')
    await expect(phone.page.getByText('up to 2 decimal places')).toBeVisible()
    await phone.get('v2-hisaab-cash').fill('20,000')
    await phone.get('v2-hisaab-digital-upi').fill('9000')
    await phone.get('v2-hisaab-more-apps').tap()
    await phone.get('v2-hisaab-digital-phonepe').fill('500.50')
    // 9,000 by UPI and 500.50 by PhonePe.
    await expect(phone.get('v2-hisaab-digital-total')).toContainText('₹9,500.50')
    // The first row is there to be removed. The index from entries() is the number in the ids, and
    // a row must be added before its fields exist.
    for (const [row, [purpose, amount]] of [
      ['Twice', '1'],
      ['Auto', '150'],
      ['Ice', '80'],
    ].entries()) {
      await phone.get('v2-hisaab-expense-add').tap()
      await phone.get(`v2-hisaab-expense-purpose-${row}`).fill(purpose!)
      await phone.get(`v2-hisaab-expense-amount-${row}`).fill(amount!)
    }
    await expect(phone.get('v2-hisaab-expense-remove-0')).toBeEnabled()
    // It takes one: the next expense stands under the finger by then.
    await phone.doubleTap('v2-hisaab-expense-remove-0')
    // With the first row gone the others have moved up: Auto is now 0 and Ice is 1, so it is the
    // 80 for ice that was paid by UPI.
    await phone.get('v2-hisaab-expense-method-1').tap()
    await phone.get('v2-hisaab-expense-method-1-upi').tap()
    // 20,000 less the 150 for Auto. Had Ice stayed a cash expense, 19,770 would stand here.
    await expect(phone.get('v2-hisaab-net')).toContainText('₹19,850')
    await phone.get('v2-hisaab-expense-0').scrollIntoViewIfNeeded()
    await phone.screenshot('days-5')
    await phone.get('v2-hisaab-net').scrollIntoViewIfNeeded()
    await phone.screenshot('days-6')
    await phone.get('v2-hisaab-note').fill('₹300 on credit to Ramesh')

    await standIn.call('POST /standin/fail', { ...REPORTS, cut: true })
    await submit.tap()
    await expect(phone.get('v2-hisaab-error')).toContainText('Not confirmed yet')
    await phone.screenshot('days-7')
    // The server has the report although the phone can't know it: only the answer was lost.
    expect(await reported(standIn)).toHaveLength(1)
    // Sending again must be recognised as the same report. The status stays at version 1, and the
    // stored number stays at one.
    await submit.tap()
    await expect(status).toHaveText('Sent · version 1')
    expect(await reported(standIn)).toHaveLength(1)
    // 20,000 less this is the net cash; what was paid by UPI isn't off it.
    await expect(phone.get('v2-skhate-decl')).toContainText('Cash expenses₹150')
    await phone.screenshot('days-8')

    // Once more, asked first; and this time he goes back without knowing.
    await phone.get('v2-skhate-likho').tap()
    // The form opens with what was sent, so a correction needs just the changed amount.
    await expect(phone.get('v2-hisaab-digital-phonepe')).toHaveValue('500.50')
    await phone.get('v2-hisaab-cash').fill('20100')
    await submit.tap()
    await expect(phone.page.getByText('You have already sent version 1')).toBeVisible()
    await phone.screenshot('days-9')
    await phone.page.getByRole('button', { name: 'Cancel' }).tap()
    // Cancel closes the question and sends nothing. The stored number is compared to make sure of
    // it.
    await expect(phone.get('v2-hisaab-resubmit-ok')).toHaveCount(0)
    expect(await reported(standIn)).toHaveLength(1)
    await standIn.call('POST /standin/fail', { ...REPORTS, cut: true })
    await submit.tap()
    await phone.get('v2-hisaab-resubmit-ok').tap()
    await expect(phone.get('v2-hisaab-error')).toContainText('Not confirmed yet')
    await phone.page.goBack()
    // The answer was lost here too, but going back is enough: the accounts show version 2 without
    // another sending.
    await expect(status).toHaveText('Sent · version 2')

    const manager = await newPhone()
    await openCheck(manager, MANAGER, standIn)
    const row = (name: string) => manager.page.locator('[data-testid^="v2-jaanch-row-"]', { hasText: name })
    await expect(row('Suresh')).toContainText('version 2')
    // His own, not the reader's.
    await expect(row('Suresh')).toContainText('Counted cashNot counted')
    await expect(row('Imran')).toContainText('−₹1,300')
    await expect(row('Vikram').getByRole('button')).toHaveCount(0)
    await expect(row('Vikram')).toContainText('Waiting for manager')
    await manager.screenshot('days-10')
    // The acknowledged row must still be on the screen afterwards, so the list may not jump away
    // under the reader.
    await row('Imran').locator('[data-testid^="v2-jaanch-ack-"]').tap()
    await expect(row('Imran').getByText('Seen by manager')).toBeInViewport()
    // On a slow line a wrong day is left before its figures are there.
    await standIn.call('POST /standin/delay', { path: '/api/sales/daily-sales', method: 'GET', ms: 20_000 })
    // The first pick starts the delayed request, and the second leaves that day while it is under
    // way. The rows checked next must belong to yesterday, not to the day passed through.
    await pickDay(manager, 'v2-jaanch-date-change', 2)
    await pickDay(manager, 'v2-jaanch-date-change', 1)
    await expect(row('Suresh')).toContainText('₹300 on credit to Ramesh')
    // All expenses are 150 and 80, while the cash part is the 150 alone, as Ice was paid by UPI.
    await expect(row('Suresh')).toContainText('Expenses₹230Cash expenses₹150')
    // Takes the text that the field should hold on opening. It is empty at first, and after the
    // lost answer the question typed before has to stand there again.
    const ask = async (before: string) => {
      await row('Suresh').locator('[data-testid^="v2-jaanch-question-"]').tap()
      await expect(manager.get('v2-jaanch-question-note')).toHaveValue(before)
      await manager.get('v2-jaanch-question-note').fill('Which ice?')
      await manager.screenshot('days-11')
      await manager.page.getByRole('button', { name: 'Ask question' }).last().tap()
      await expect(manager.get('v2-jaanch-question-note')).toHaveCount(0)
    }
    await standIn.call('POST /standin/fail', { ...REPORTS, cut: true })
    await ask('')
    await expect(manager.page.getByText('Not confirmed yet')).toBeVisible()
    await ask('Which ice?')
    await expect(row('Suresh')).toContainText('Manager asked a question')

    const assistant = await newPhone()
    await openCheck(assistant, ASSISTANT, standIn)
    // The assistant sees all three rows as the manager does, but has no button to acknowledge one.
    await expect(assistant.page.locator('[data-testid^="v2-jaanch-row-"]')).toHaveCount(3)
    await expect(assistant.get('v2-jaanch-view-only')).toBeVisible()
    await expect(assistant.page.locator('[data-testid^="v2-jaanch-ack-"]')).toHaveCount(0)

    await phone.page.reload()
    await phone.get('v2-tab-0').tap()
    await phone.page.locator('[data-testid^="v2-hisaab-"]', { hasText: 'Balaji Wines Main Road' }).first().tap()
    // It opens at the first unread message, and the question may lie far below.
    await expect(async () => {
      await phone.get('v2-chat-suchi').press('End')
      // Exactly one, though the question was sent twice. The short limit lets the loop press End
      // again soon if the list has grown meanwhile.
      await expect(phone.page.getByText('Which ice?')).toHaveCount(1, { timeout: patient(1000) })
    }).toPass()
    await expect(phone.page.getByText('₹20,100')).toBeVisible()
    await phone.screenshot('days-12')
  },
)

road('who closes the shop after midnight counts and reports the day that he has picked', async ({ phone, standIn }) => {
  await openAccounts(phone)
  await pickDay(phone, 'v2-skhate-date-change', 1)
  await phone.get('v2-skhate-cash-count').tap()
  await phone.get('cash-count-edit').tap()
  // 53 notes of 500 make the ₹26,500 that the form shows below.
  await phone.get('cash-note-500').last().fill('53')
  await phone.get('cash-details-apply').tap()
  await phone.get('cash-count-submit').tap()
  await expect(phone.get('cash-count-saved')).toBeVisible()
  await phone.page.goBack()
  const { cash_counts } = await standIn.call('GET /standin/world')
  // The count must be stored under the day picked in the accounts. Under today's date the report
  // of yesterday wouldn't find it.
  expect(cash_counts).toMatchObject([{ business_date: dayAgo(1) }])
  await phone.get('v2-skhate-likho').tap()
  await expect(phone.get('v2-hisaab-count-status')).toContainText('₹26,500')
  await phone.get('v2-hisaab-cash').fill('5000')
  await phone.get('v2-hisaab-submit').tap()
  await expect(phone.get('v2-skhate-decl-status')).toHaveText('Sent · version 1')
  // Received and counted cash are kept apart: ₹5,000 from the form and ₹26,500 from the notes,
  // both in paise.
  expect(await reported(standIn)).toMatchObject([{ cash_received_paise: 500_000, counted_cash_paise: 2_650_000 }])
})

road('a failure is told where it is, and takes nothing that was typed', async ({ phone, standIn }) => {
  await openAccounts(phone)
  // The failure is ordered first, and picking the day then makes the screen load its figures, so
  // the request meets it.
  const again = async (path: string, status: number) => {
    await standIn.call('POST /standin/fail', { path, status })
    await pickDay(phone, 'v2-skhate-date-change', 1)
  }
  await again('/api/finance/cash/holding', 500)
  const retry = phone.page.getByRole('button', { name: 'Try again' })
  await expect(phone.get('v2-skhate-cash').getByRole('button', { name: 'Try again' })).toBeVisible()
  // Only the part that failed offers another try. A second button would mean that the failure had
  // spread over the page.
  await expect(retry).toHaveCount(1)
  await phone.screenshot('days-20')
  await retry.tap()
  await expect(phone.get('v2-skhate-in-hand')).toBeVisible()

  const status = phone.get('v2-skhate-decl-status')
  await phone.offline()
  await pickDay(phone, 'v2-skhate-date-change', 1)
  await expect(status).toHaveText("Couldn't load")
  await phone.offline(false)
  // Nothing is tapped here. The status has to load by itself once the network is back.
  await expect(status).toHaveText('Not sent yet for this day')

  await phone.offline()
  await phone.get('v2-skhate-likho').tap()
  await phone.get('v2-hisaab-cash').fill('5000')
  const submit = phone.get('v2-hisaab-submit')
  await submit.tap()
  const error = phone.get('v2-hisaab-error')
  // The form was opened offline, so it doesn't know the group to send to yet. It says that and not
  // that a report is unconfirmed.
  await expect(error).toContainText("Couldn't load this shop's group")
  await phone.screenshot('days-21')
  await phone.offline(false)

  // A count of another day isn't his report's. It begins with the right one.
  const count = async (ago?: number) => {
    await phone.get('v2-hisaab-count-notes').tap()
    // The date must be ready before it can be changed. Without an argument it is left alone, which
    // tests the day that the form hands over.
    await expect(phone.get('cash-count-date')).toBeEnabled()
    if (ago) await pickDay(phone, 'cash-count-date', ago)
    await phone.get('cash-count-zero').tap()
    await phone.get('cash-count-submit').tap()
    await expect(phone.get('cash-count-saved')).toBeVisible()
    await phone.page.goBack()
    await expect(phone.get('cash-count-date')).toHaveCount(0)
  }
  await count(2)
  await expect(phone.page.getByText('for another shop or day')).toBeVisible()
  // The count of another day was not attached, so there is nothing to unlink.
  await expect(phone.get('v2-hisaab-count-unlink')).toHaveCount(0)
  await count()
  // A count of zero is a count all the same, and it is shown as ₹0 and not as missing.
  await expect(phone.get('v2-hisaab-count-status')).toContainText('₹0')

  await phone.offline()
  await submit.tap()
  // This time the group is known, so the report was tried and its outcome is open. The typed
  // amount must still be there for the next tap.
  await expect(error).toContainText('Not confirmed yet')
  await expect(phone.get('v2-hisaab-cash')).toHaveValue('5000')
  await phone.offline(false)
  await submit.tap()
  await expect(phone.get('v2-skhate-decl-status')).toHaveText('Sent · version 1')
  expect(await reported(standIn)).toHaveLength(1)

  // A report of another day than the one that he has come from.
  await phone.get('v2-skhate-likho').tap()
  await expect(phone.get('v2-hisaab-sheet-received')).toBeVisible()
  // The figures of the first day picked are held back, so the form moves on to the fourth day
  // while they are still on their way.
  await standIn.call('POST /standin/delay', { path: '/api/sales/daily-sales', method: 'GET', ms: 20_000 })
  await pickDay(phone, 'v2-hisaab-date-change', 5)
  await pickDay(phone, 'v2-hisaab-date-change', 4)
  await phone.get('v2-hisaab-cash').fill('4000')
  await submit.tap()
  // Yesterday's report is at version 1 too, so the status alone wouldn't tell the days apart. The
  // ₹4,000 does: after sending, the accounts stand at the day reported.
  await expect(phone.get('v2-skhate-decl')).toContainText('₹4,000')
  await expect(phone.get('v2-skhate-decl-status')).toHaveText('Sent · version 1')

  await phone.get('v2-skhate-likho').tap()
  await expect(phone.get('v2-hisaab-cash')).toHaveValue('4000')
  await phone.signOutElsewhere()
  // After signing out elsewhere, both the open form and the amount already sent have to leave this
  // window.
  await expect(phone.get('v2-hisaab-cash')).toHaveCount(0)
  await expect(phone.page.getByText('₹4,000')).toHaveCount(0)
})
