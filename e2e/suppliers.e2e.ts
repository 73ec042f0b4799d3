import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, EXECUTIVE, SALESMAN] = ['9000000001', '9000000003', '9000000005', '9000000006'] as const
/**
 * Spread into the fail and delay orders, so that they name the sending of a payment and not the
 * reading of the ledger.
 */
const PAY = { path: '/api/finance/vendors/transactions', method: 'POST' }

interface Held {
  id: string
  name: string
  vendor_id: string
  amount: number
}

/** The suppliers of the demo world by name. */
async function ids(standIn: StandIn): Promise<Map<string, string>> {
  const { vendors } = await standIn.call('GET /standin/world')
  // A name that isn't in the world later yields undefined, and the template strings turn that into
  // /vendors/undefined without a type error.
  return new Map(vendors.map(({ name, id }: Held) => [name, id]))
}

/**
 * Counts by the amount alone, over all suppliers. A road therefore needs a sum that no other
 * payment in the world has, or a count of 1 proves nothing. Fractions are compared exactly:
 * ₹500.50 is looked up as 500.5.
 */
async function booked(standIn: StandIn, rupees: number): Promise<number> {
  const { vendor_transactions: all } = await standIn.call('GET /standin/world')
  return all.filter(({ amount }: Held) => amount === rupees).length
}

/**
 * Expects the supplier's page to be open and returns after the tap, without waiting for an answer.
 * Callers that depend on the booking poll booked afterwards.
 */
async function pay(phone: Pick<Phone, 'get'>, amount: string): Promise<void> {
  // The form before may still be leaving.
  await expect(phone.get('v2-supd-rakam')).toHaveCount(0)
  await phone.get('v2-supd-bhugtaan').tap()
  await phone.get('v2-supd-rakam').fill(amount)
  await phone.get('v2-supd-likho').tap()
}

road('an owner adds a supplier, and pays each payment once, though answers get lost', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  await phone.get('v2-setting-kholo').tap()
  await phone.page.getByText('Godown and suppliers').tap()
  await expect(phone.get('v2-godam-kul')).toContainText('₹11,23,521')
  await expect(phone.get('v2-godam-band')).toContainText('to inactive suppliers')
  const rows = phone.get('v2-godam-scroll').locator('button')
  await expect(rows.first()).toContainText('Deccan Beverages')
  await expect(rows.last()).toContainText('Inactive')

  await phone.get('v2-godam-jodo').tap()
  await phone.get('v2-supplier-naam').fill(' sri  lakshmi  depot ')
  await phone.get('v2-supplier-phone').fill('+91 98765 43210')
  await phone.get('v2-supplier-gst').fill('29abcde1234f1z5')
  await standIn.call('POST /standin/fail', { path: '/api/finance/vendors', method: 'POST', cut: true })
  await phone.get('v2-supplier-bhejo').tap()
  await expect(phone.page.getByText('sri lakshmi depot added')).toBeVisible()
  await expect(rows.filter({ hasText: 'sri lakshmi depot' })).toHaveCount(1)

  await rows.first().tap()
  await expect(phone.get('v2-supd-baaki')).toContainText('₹8,42,350')
  await phone.get('v2-supd-phone').tap()
  await expect(phone.get('v2-supd-phone')).toContainText('+918312460011')
  await phone.get('v2-supd-bhugtaan').tap()
  // The typed comma is accepted: 8,42,350 less 1,250.50 leaves 8,41,099.50.
  await phone.get('v2-supd-rakam').fill('1,250.50')
  await phone.get('v2-supd-tarika-UPI').tap()
  await phone.get('v2-supd-likho').tap()
  await expect(phone.page.getByText('₹1,250.50 payment recorded')).toBeVisible()
  await expect(phone.get('v2-supd-baaki')).toContainText('₹8,41,099.50')

  // After a 503 the app can't tell whether the payment was booked, so the form locks the amount
  // and offers to send the same payment again. 8,41,099.50 less 300 is 8,40,799.50: the balance
  // falls once for two sends.
  await standIn.call('POST /standin/fail', { ...PAY, status: 503 })
  await pay(phone, '300')
  await expect(phone.get('v2-supd-galti')).toContainText('We could not confirm this payment')
  await expect(phone.get('v2-supd-rakam')).not.toBeEditable()
  await expect(phone.get('v2-supd-likho')).toHaveText('Send the same payment again')
  await phone.screenshot('supplier-doubt')
  await phone.get('v2-supd-likho').tap()
  await expect(phone.get('v2-supd-baaki')).toContainText('₹8,40,799.50')
  expect(await booked(standIn, 300)).toBe(1)

  // Unlike after the 503, nobody taps a second time here; the app has to reach the confirmation by
  // itself. 8,40,799.50 less 301 gives 8,40,498.50.
  await standIn.call('POST /standin/fail', { ...PAY, cut: true })
  await pay(phone, '301')
  await expect(phone.page.getByText('₹301 payment recorded')).toBeVisible()
  await expect(phone.get('v2-supd-baaki')).toContainText('₹8,40,498.50')
  expect(await booked(standIn, 301)).toBe(1)
})

road('a payment outlives the browser and a lost network, and is booked once', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  const page = `/vendors/${(await ids(standIn)).get('State Depot FL-2')}`
  await phone.open(page)
  // The 8 seconds open a gap between the booking and its answer. The browser is killed inside it,
  // once the poll has seen the payment, so the app has to learn the result in another way.
  await standIn.call('POST /standin/delay', { ...PAY, ms: 8000 })
  await pay(phone, '400')
  await expect.poll(() => booked(standIn, 400)).toBe(1)
  await phone.killBrowser()
  await phone.open(page)
  await expect(phone.get('v2-supd-baaki')).toContainText('₹2,15,000.50')
  await expect(phone.get('v2-supd-atka-suchi')).toHaveCount(0)
  await phone.get('v2-supd-bhugtaan').tap()
  await expect(phone.get('v2-supd-rakam')).toBeEditable()

  await phone.offline()
  // This payment is sent three times: without a network, into a 503, and for good. The amount and
  // the chosen Cheque survive leaving the form, though 500.5 comes back as 500.50. 2,15,000.50
  // less 500.50 leaves 2,14,500.
  await phone.get('v2-supd-rakam').fill('500.5')
  await phone.get('v2-supd-tarika-Cheque').tap()
  await phone.get('v2-supd-likho').tap()
  await expect(phone.get('v2-supd-galti')).toContainText('Check your network')
  await phone.offline(false)
  await standIn.call('POST /standin/fail', { ...PAY, status: 503 })
  await phone.get('v2-supd-likho').tap()
  await phone.get('v2-supd-itihaas').tap()
  await expect(phone.get('v2-supd-atka-suchi')).toContainText('₹500.50')
  await phone.get('v2-supd-bhugtaan').tap()
  await expect(phone.get('v2-supd-rakam')).toHaveValue('500.50')
  await expect(phone.get('v2-supd-tarika-Cheque')).toHaveAttribute('aria-pressed', 'true')
  await phone.get('v2-supd-likho').tap()
  await expect(phone.get('v2-supd-baaki')).toContainText('₹2,14,500')
  await expect(phone.get('v2-supd-atka-suchi')).toHaveCount(0)
  expect(await booked(standIn, 500.5)).toBe(1)
})

road(
  'while a payment in doubt is looked for on a slow line, the next one can’t be typed and lost',
  async ({ phone, standIn }) => {
    await phone.signIn(OWNER)
    const page = `/vendors/${(await ids(standIn)).get('State Depot FL-2')}`
    await phone.open(page)
    await standIn.call('POST /standin/delay', { ...PAY, ms: 8000 })
    await pay(phone, '68')
    await expect.poll(() => booked(standIn, 68)).toBe(1)
    await phone.killBrowser()
    // The supplier's page can't find out either.
    const ledger = '**/api/finance/vendors/*/transactions*'
    // Blocked before the page opens, so that its look at the ledger fails and the 68 stays in
    // doubt. The notice must be up before the block is lifted, or the page could settle the matter
    // first.
    await phone.page.route(ledger, (call) => call.abort())
    await phone.open(page)
    await phone.get('v2-supd-atka-suchi').waitFor()
    await phone.page.unroute(ledger)
    await standIn.call('POST /standin/delay', { path: '/api/finance/vendors', method: 'GET', ms: 4000, times: 9 })
    await phone.get('v2-supd-bhugtaan').tap()
    await expect(phone.get('v2-supd-dekh')).toContainText('Checking whether your last payment has arrived')
    await phone.screenshot('supplier-looking')
    // As soon as the form lets him.
    await phone.get('v2-supd-rakam').fill('83')
    await phone.get('v2-supd-likho').tap()
    await expect(phone.page.getByText('₹83 payment recorded')).toBeVisible()
    expect([await booked(standIn, 68), await booked(standIn, 83)]).toEqual([1, 1])
  },
)

road('two windows pay the same supplier: one payment, and the other says so', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  const page = `/vendors/${(await ids(standIn)).get('Ganesh Soda')}`
  const window = await phone.newWindow()
  await window.goto(page)
  await phone.open(page)
  // This window fills its form before the other one pays, so what it knows is stale when it sends.
  // It must be turned away: 600 is booked once, and 1,250 stays due.
  await window.getByTestId('v2-supd-bhugtaan').tap()
  await window.getByTestId('v2-supd-rakam').fill('600')
  await standIn.call('POST /standin/delay', { ...PAY, ms: 5000 })
  await pay(phone, '600')
  await expect.poll(() => booked(standIn, 600)).toBe(1)
  await window.getByTestId('v2-supd-likho').tap()
  await expect(window.getByTestId('v2-supd-galti')).toContainText('changed on this device')
  await expect(phone.get('v2-supd-baaki')).toContainText('₹1,250')
  expect(await booked(standIn, 600)).toBe(1)
})

road(
  'whoever pays what a colleague has just paid is asked whether his is another one',
  async ({ phone, newPhone, standIn }) => {
    const his = await newPhone()
    await phone.signIn(OWNER)
    await his.signIn(MANAGER)
    const page = `/vendors/${(await ids(standIn)).get('Ganesh Soda')}`
    await phone.open(page)
    // The owner's page has to show its history before the colleague pays, so that the ledger it
    // has read lacks the 650.
    await expect(phone.page.getByText('Payment', { exact: true }).first()).toBeVisible()
    await phone.get('v2-supd-bhugtaan').tap()
    await phone.get('v2-supd-rakam').fill('650')
    await phone.get('v2-supd-ref').fill('UTR 7')
    await his.open(page)
    await pay(his, '650')
    await expect.poll(() => booked(standIn, 650)).toBe(1)
    await phone.get('v2-supd-likho').tap()
    // Says that it is the same payment, so nothing more is booked and the balance falls by the
    // colleague's 650 alone.
    await phone.get('v2-supd-wahi').tap()
    await expect(phone.get('v2-supd-baaki')).toContainText('₹1,200')
    expect(await booked(standIn, 650)).toBe(1)
    // He sees that it wasn't, and has it back as he had typed it.
    await phone.get('v2-supd-bhugtaan').tap()
    // Takes that answer back: the draft returns with its reference, and the next tap books a
    // second 650, which brings 1,200 down to 550.
    await phone.get('entry-after-all').tap()
    await expect(phone.get('v2-supd-ref')).toHaveValue('UTR 7')
    await phone.get('v2-supd-likho').tap()
    await expect(phone.get('v2-supd-baaki')).toContainText('₹550')
  },
)

road('what the server says of a payment, and to whom it is told', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  const all = await ids(standIn)
  const page = (name: string) => `/vendors/${all.get(name)}`
  // A removed payment is final: the notice and the disabled button outlast a fresh opening of the
  // page. After the 400 further down the form can be corrected instead, and after the 503 the
  // payment is in doubt.
  await standIn.call('POST /standin/fail', { ...PAY, status: 409, body: { code: 'client_request_removed' } })
  await phone.open(page('Ganesh Soda'))
  await pay(phone, '700')
  const notice = phone.get('v2-supd-atka')
  await expect(notice).toContainText('later removed')
  await expect(phone.get('v2-supd-likho')).toBeDisabled()
  await phone.open(page('Ganesh Soda'))
  await phone.get('v2-supd-bhugtaan').tap()
  await expect(notice).toContainText('later removed')
  await expect(phone.get('v2-supd-likho')).toBeDisabled()

  await standIn.call('POST /standin/fail', { ...PAY, status: 400, body: { code: 'vendor_transaction_invalid' } })
  await phone.open(page('Deccan Beverages'))
  await pay(phone, '701')
  await expect(phone.get('v2-supd-galti')).toContainText('did not accept')
  await expect(phone.get('v2-supd-rakam')).toBeEditable()

  await standIn.call('POST /standin/fail', { ...PAY, status: 503 })
  await phone.get('v2-supd-likho').tap()
  await expect(phone.get('v2-supd-galti')).toContainText('could not confirm')
  // Another person on the same phone must not meet the owner's doubt: the manager's form is
  // editable, where a form in doubt is locked. The owner finds the notice again after signing back
  // in.
  await phone.signIn(MANAGER)
  await phone.open(page('Deccan Beverages'))
  await expect(phone.get('v2-supd-baaki')).toBeVisible()
  await phone.get('v2-supd-bhugtaan').tap()
  await expect(phone.get('v2-supd-rakam')).toBeEditable()
  await phone.signIn(OWNER)
  await phone.open(page('Deccan Beverages'))
  await expect(phone.get('v2-supd-atka-suchi')).toContainText('₹701')
})

road('on a slow line a supplier opens again at once, before the list is read anew', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  await phone.open('/vendors')
  const supplier = phone.get(`v2-godam-${(await ids(standIn)).get('Deccan Beverages')}`)
  const due = phone.get('v2-supd-baaki')
  await supplier.tap()
  await expect(due).toBeVisible()
  // Ordered after the first visit, which had to load the supplier. A fresh list now takes 8
  // seconds, so a balance shown within patient(4000) comes from what the app already holds, as
  // long as patient keeps that limit below the delay.
  await standIn.call('POST /standin/delay', { path: '/api/finance/vendors', ms: 8000, times: 9 })
  await phone.page.goBack()
  await expect(due).toHaveCount(0)
  await supplier.tap()
  await expect(due).toBeVisible({ timeout: patient(4000) })
})

road('an executive sees what is due and no more; a salesman sees none of it', async ({ phone, newPhone, standIn }) => {
  await phone.signIn(EXECUTIVE)
  await phone.open('/vendors')
  await expect(phone.get('v2-godam-kul')).toBeVisible()
  // A check for absence passes at once on a page that hasn't loaded, so something visible is
  // awaited first, here and before the pay button below.
  await expect(phone.get('v2-godam-jodo')).toHaveCount(0)
  await phone.open(`/vendors/${(await ids(standIn)).get('Deccan Beverages')}`)
  await expect(phone.page.getByText('Your role cannot view supplier transaction history')).toBeVisible()
  await expect(phone.get('v2-supd-baaki')).toBeVisible()
  await expect(phone.get('v2-supd-bhugtaan')).toHaveCount(0)
  const his = await newPhone()
  await his.signIn(SALESMAN)
  await his.open('/vendors')
  await his.page.waitForURL('**/home')
})

road('the older pages: what can’t be emptied is said, and a payment goes the same way', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  await phone.page.goto('/gallery.html?phone#Vendors')
  await phone.get('gallery-vendors').tap()
  await phone.get('vendors-add').tap()
  await phone.get('vendor-form-name').fill('Nandi Depot')
  await phone.get('vendor-form-phone').fill('08362 212345')
  await phone.get('vendor-form-email').fill('nandi@example.com')
  await phone.get('vendor-form-save').tap()
  await phone.get('vendors-search').fill('nandi')
  await phone.page.getByText('Nandi Depot').tap()
  await phone.get('vendor-edit').tap()
  await phone.get('vendor-form-email').fill('')
  await phone.get('vendor-form-save').tap()
  // The refusal puts the old address back into the form, so the save that follows goes out with
  // it.
  await expect(phone.page.getByText("This field couldn't be emptied")).toBeVisible()
  await expect(phone.get('vendor-form-email')).toHaveValue('nandi@example.com')
  await phone.get('vendor-form-save').tap()

  // The 503 leaves the payment of the older form in doubt, and the second send must not book
  // another 900.
  await standIn.call('POST /standin/fail', { ...PAY, status: 503 })
  await phone.get('vendor-pay').tap()
  await phone.get('vendor-pay-amount').fill('900')
  await phone.get('vendor-pay-save').tap()
  // It may have arrived: another page can send it again.
  await phone.get('v2-supd-likho').tap()
  await expect(phone.page.getByText('₹900 payment recorded')).toBeVisible()
  expect(await booked(standIn, 900)).toBe(1)
  await phone.page.getByRole('tab', { name: 'Payments' }).tap()
  await phone.page.getByText('Payment to vendor').tap()
  // The gallery shows one of its own below.
  const entry = phone.get('vendor-entry').last()
  // A locator is looked up anew at each use, so entry also serves after the reload, where it finds
  // the receipt with its TCS line.
  await expect(entry).toContainText('Total Amount')
  await expect(entry).not.toContainText('TCS')

  await phone.page.reload()
  await phone.get('gallery-vendors').tap()
  await phone.page.getByText('Deccan Beverages').tap()
  await phone.page.getByText('Receipt', { exact: true }).first().tap()
  await expect(entry).toContainText('TCS (2%)')
  await phone.get('vendor-receipt').scrollIntoViewIfNeeded()
  await expect(phone.get('vendor-receipt').locator('img')).toBeVisible()
})
