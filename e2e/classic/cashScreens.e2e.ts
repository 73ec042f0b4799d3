import { eveningOf } from '#core/time/businessDay.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const [ADMIN, MANAGER, SALESMAN] = ['9000000002', '9000000003', '9000000006'] as const
const CASH = '/api/finance/cash'

const open = async (phone: Phone, who: string, screen: string) => {
  await phone.signIn(who)
  await phone.open('/gallery.html?phone#CashScreens.older')
  await phone.get(`cash-screens-${screen}`).tap()
}

/** What everybody holds, by phone number. */
async function held(standIn: StandIn): Promise<Record<string, number>> {
  const { cash_holdings: all } = await standIn.call('GET /standin/world')
  const sums: Record<string, number> = {}
  // A person may have several holdings, which are added up: 300 and 200 under one number give 500.
  for (const { phone, balance } of all) sums[phone] = (sums[phone] ?? 0) + balance
  return sums
}

const ask = (standIn: StandIn, amount: number, seconds: number) =>
  standIn.call('POST /standin/cash-request', { from: SALESMAN, to: MANAGER, amount, seconds })

road(
  'a manager decides once about what waits, and whoever asked reads why not',
  async ({ phone, newPhone, standIn }) => {
    const { page } = phone
    await open(phone, MANAGER, 'cash')
    const onItsWay = phone.get('cash-screen-entries').locator('> *').first()
    // The text of the whole entry is read as one string, so its parts run together without spaces.
    await expect(onItsWay).toHaveText('Suresh Yadav hands over cashNot accepted yet+₹5,000')
    const urgent = await ask(standIn, 1500, 170)
    // Opened again so that the dashboard counts the request just made; it is among the four that
    // wait.
    await open(phone, MANAGER, 'dashboard')
    await expect(phone.get('cash-holdings')).toContainText('₹18,400.00')
    await expect(phone.get('cash-approvals-count')).toHaveText('4')
    await phone.get('cash-team').tap()
    await expect(phone.get('cash-team-list')).toContainText('Suresh Yadav')
    // A manager sees his team but gets no button to reset it; the admin's road below does.
    await expect(phone.get('cash-reset')).toHaveCount(0)

    await phone.get('cash-approvals').tap()
    await phone.get('approvals-deposits').tap()
    const { cash_deposits: deposits } = await standIn.call('GET /standin/world')
    const deposit = deposits.find(
      (one: { phone: string; status: string }) => one.phone === SALESMAN && one.status === 'pending',
    )
    await standIn.call('POST /standin/fail', { path: `${CASH}/submissions`, method: 'POST', cut: true })
    await phone.get(`cash-${deposit.id}-approve`).tap()
    await page.getByText('Submission approved!').waitFor()
    await expect(phone.get(`waiting-${deposit.id}`)).toHaveCount(0)
    // The salesman began with 26,500, and the deposit may be taken off once although the approval
    // was cut.
    expect((await held(standIn))[SALESMAN]).toBe(26_500 - deposit.amount)

    await phone.get('approvals-requests').tap()
    await expect(phone.get(`waiting-${urgent.id}`)).toContainText('URGENT: Request expiring soon')
    await phone.get(`waiting-${urgent.id}-open`).tap()
    await phone.get(`cash-${urgent.id}-reject`).tap()
    // Spaces alone must not pass for a reason.
    await phone.get('reject-reason').fill('  ')
    await phone.get('reject-yes').tap()
    await page.getByText('Please provide a reason for rejection').waitFor()
    await phone.get('reject-reason').fill('No change left')
    await phone.get('reject-yes').tap()
    await page.getByText('Cash request rejected').waitFor()
    await page.goBack()
    await page.goBack()

    const salesman = await newPhone()
    await open(salesman, SALESMAN, 'requests')
    // The reason typed by the manager has to reach the one who asked.
    await expect(salesman.get(`request-${urgent.id}`)).toContainText('Reason: No change left')
    // Made only now, because it lives for eight seconds: the card must first be seen with under a
    // minute left, and then run out while it is open.
    const short = await ask(standIn, 700, 8)
    await phone.get('cash-screens-requests').tap()
    await phone.get('requests-received').tap()
    const card = phone.get(`request-${short.id}`)
    await expect(card).toContainText('Expires in: 0m')
    await expect(card).toContainText('This request has expired')
    await expect(phone.get(`cash-${short.id}-approve`)).toHaveCount(0)

    await salesman.page.goBack()
    await salesman.get('cash-screens-dashboard').tap()
    // The holdings are awaited first, or the two checks for absence would pass on a page that
    // hasn't loaded.
    await salesman.get('cash-holdings').waitFor()
    await expect(salesman.get('cash-do-approvals')).toHaveCount(0)
    await expect(salesman.get('cash-approvals')).toHaveCount(0)
  },
)

road('cash is asked for once, and no form moves any by itself', async ({ phone, standIn }) => {
  const { page } = phone
  const before = await held(standIn)
  // Counts what the manager has asked for so far, whether or not it was answered.
  const sent = async () => {
    const { cash_requests: all } = await standIn.call('GET /standin/world')
    return all.filter((one: { requester: { phone: string } }) => one.requester.phone === MANAGER).length
  }
  await standIn.call('POST /standin/fail', { path: `${CASH}/balance`, status: 400, times: 9 })
  await open(phone, MANAGER, 'request')
  // A balance that can't be read is shown as a dash, not as zero, and the form can still be used.
  await expect(phone.get('cash-balance')).toContainText('—')
  await page.locator('label', { hasText: 'Deepa Nair' }).tap()
  await phone.get('cash-amount').fill('9500')
  await phone.get('cash-ask').tap()
  // 9,500 is more than the 9,200 she holds. The app tells him so, and a further tap still tries to
  // send.
  await page.getByText("You're requesting ₹9500.00 but they only have ₹9200.00 available.").waitFor()
  await phone.offline()
  await phone.get('cash-ask').tap()
  await page.getByText('Unable to connect to the server.').waitFor()
  await expect(phone.get('cash-amount')).toHaveValue('9500')
  await phone.offline(false)
  await phone.get('cash-amount').fill('900')
  await standIn.call('POST /standin/fail', { path: `${CASH}/request`, method: 'POST', cut: true })
  await phone.get('cash-ask').tap()
  await page.getByText('Request sent for ₹900.00').waitFor()
  // The offline try and the cut one together leave a single request.
  expect(await sent()).toBe(1)

  await phone.get('cash-screens-send').tap()
  await page.getByRole('button', { name: 'Suresh Yadav' }).tap()
  await phone.get('send-amount').fill('250')
  await standIn.call('POST /standin/delay', { path: `${CASH}/request`, method: 'POST', ms: 30_000 })
  await phone.get('send-money').tap()
  await expect.poll(sent).toBe(2)
  await page.reload()
  // The form begins with it, and finds it by itself.
  await phone.get('cash-screens-send').tap()
  await page.getByText('Cash request sent').waitFor()
  // Still two requests after the reload, and all balances as at the start: cash moves when someone
  // accepts, not when a form is sent.
  expect([await sent(), await held(standIn)]).toEqual([2, before])

  await phone.get('cash-screens-history').tap()
  await phone.get('history-more').tap()
  // Loading more must come to an end that the list itself announces.
  await page.getByText('— end of history —').waitFor()
  await page.getByRole('button', { name: 'Sale' }).first().tap()
  await page.getByText('Balaji Wines Main Road').first().waitFor()
})

road('an admin resets two people and nobody else', async ({ phone, standIn }) => {
  const before = await held(standIn)
  await open(phone, ADMIN, 'dashboard')
  await phone.get('cash-team').tap()
  await phone.get('cash-reset').tap()
  await phone.get('reset-all').tap()
  // Choosing everybody is not enough to go on, as the new amount and the reason are still open.
  await expect(phone.get('reset-review')).toBeDisabled()
  // Tapping a chosen name takes it out again, which leaves the manager and the salesman.
  for (const name of ['Ramesh Agarwal', 'Deepa Nair', 'Kiran Gowda'])
    await phone.page.locator('label', { hasText: name }).tap()
  await phone.get('reset-500').tap()
  await phone.get('reset-reason').tap()
  await phone.get('reset-reason-audit_fix').tap()
  await phone.get('reset-review').tap()
  // The manager's 18,400 and the salesman's 26,500 make 44,900.
  await expect(phone.get('reset-summary')).toContainText('₹44,900.00')
  await expect(phone.get('reset-summary')).toContainText('₹500.00')
  await phone.get('reset-confirm').tap()
  await phone.page.getByText('2 user(s) reset to ₹500').waitFor()
  // Everybody else is compared as well, so a reset that reached a third person would show.
  expect(await held(standIn)).toEqual({ ...before, [MANAGER]: 500, [SALESMAN]: 500 })
})

road('counted notes reach the bank once, and the night’s slip its books', async ({ phone, standIn }) => {
  const { page } = phone
  // Allowed before the screens open, so that no permission question gets in the way of the scans.
  await phone.allow('camera')
  await open(phone, MANAGER, 'submit')
  await phone.get('submit-fill').tap()
  await expect(phone.get('submit-total')).toContainText('₹18,400.00')
  await phone.get('submit-10-plus').tap()
  // Filling used up all of the 18,400, so one more note of 10 is already too much.
  await expect(phone.get('submit-total')).toContainText('Exceeds available cash')
  await phone.get('submit-10-minus').tap()
  // The amount is right again, but the slip has not been photographed yet.
  await expect(phone.get('submit-send')).toBeDisabled()
  const scan = async () => {
    await phone.get('submit-scan').tap()
    await phone.get('camera-take').tap()
    await phone.get('crop-done').tap()
  }
  await scan()
  await phone.get('preview-accept').tap()
  // Runs inside the page and so can use nothing from outside it. It lists the scans in the
  // browser's private storage and keeps the names of raw photos, of which none may remain once the
  // preview is accepted.
  const rawPhotos = async () => {
    const files = await (await navigator.storage.getDirectory()).getDirectoryHandle('files')
    const names = await Array.fromAsync((await files.getDirectoryHandle('scans')).keys())
    return names.filter((name) => name.endsWith('_raw.jpg'))
  }
  // Polled, since the files may go a little after the tap.
  await expect.poll(() => page.evaluate(rawPhotos)).toEqual([])
  await standIn.call('POST /standin/fail', { path: `${CASH}/submit`, method: 'POST', cut: true })
  await phone.get('submit-send').tap()
  await page.getByText('Cash submitted successfully! Awaiting approval.').waitFor()
  const { cash_deposits: deposits, shops } = await standIn.call('GET /standin/world')
  // One deposit of the full amount, although the sending was cut.
  expect(deposits.filter(({ amount }: { amount: number }) => amount === 18_400)).toHaveLength(1)

  await phone.get('cash-screens-dashboard').tap()
  await phone.get('cash-do-deposit').tap()
  await phone.get('submissions-new').tap()
  // The form starts from nothing: the notes already handed in aren't offered again.
  await expect(phone.get('submit-total')).toContainText('₹0.00')
  await phone.get('submit-500').fill('2')
  await scan()
  await phone.get('submit-send').tap()
  // The sheet is gone, and the deposit stands in the list.
  await expect(phone.get('submit-total')).toHaveCount(0)
  // Two notes of 500 make the 1,000 in the list.
  await expect(page.locator('[data-testid^="submission-"]').getByText('₹1,000.00')).toBeVisible()
  await page.goBack()
  await page.goBack()

  await phone.get('cash-screens-slip').tap()
  const [send, result] = [phone.get('slip-send'), phone.get('slip-result')]
  // A comma between the thousands is accepted as typed.
  await phone.get('slip-paytm').fill('1,000')
  await phone.get('slip-nightCash').fill('500.50')
  await phone.get('slip-cashLeft').fill('0')
  await phone.get('slip-expense').fill('1.2.3')
  // The slip names one obstacle at a time: first a figure that isn't a number, then an expense
  // without a note, then the photo. Each send therefore follows one correction.
  await send.tap()
  await page.getByText('Enter a number (0 or more)').waitFor()
  await phone.get('slip-expense').fill('100')
  await send.tap()
  await page.getByText('Write what the expense was for').waitFor()
  await phone.get('slip-expenseNote').fill('Ice')
  await send.tap()
  await page.getByText('Slip photo needed').waitFor()
  await phone.get('slip-camera').tap()
  await phone.get('camera-take').tap()
  await send.tap()
  await expect(result).toContainText('v1')
  // There is no sheet for this evening yet, so the slip has nothing to be compared with.
  await expect(result).toContainText('Not in the books yet')
  // Until four in the morning the slip belongs to the evening before, and so must its sheet.
  const date = eveningOf(new Date())
  await standIn.call('POST /standin/sheet', { shop_id: shops[0].id, date, status: 'approved', amount: 1600 })
  await send.tap()
  await expect(result).toContainText('v2')
  // The slip comes to 1,000 + 500.50 + 0 + 100 = 1,600.50, and the sheet says 1,600, which leaves
  // 0.5. Sending again made a second version of the same slip.
  await expect(result).toContainText('₹ 0.5')
})
