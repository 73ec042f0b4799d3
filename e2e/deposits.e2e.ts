import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, ASSISTANT] = ['9000000001', '9000000003', '9000000004'] as const
const CASH = '/api/finance/cash'

/**
 * Holds the fields that the first two roads compare. The last road reads shopId as well, straight
 * from the world and without this type.
 */
interface Deposit {
  readonly id: string
  readonly phone: string
  readonly amount: number
  readonly slipNumber: string | null
  readonly status: string
}

const deposits = async (standIn: StandIn): Promise<Deposit[]> =>
  (await standIn.call('GET /standin/world')).cash_deposits

/**
 * Needs a phone that is signed in. It narrows the view to the first shop before the form opens, so
 * the form has no shop to ask for. After a reload it has to be called again, as the way to the
 * form starts anew.
 */
async function openForm(phone: Phone, standIn: StandIn): Promise<void> {
  const { shops } = await standIn.call('GET /standin/world')
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shops[0].id}`).tap()
  await phone.get('v2-khate-jama').tap()
}

/**
 * Needs the camera allowed beforehand. Waiting for the shown picture keeps the next step from
 * running while the form still lacks its photo.
 */
async function photograph(phone: Phone): Promise<void> {
  await phone.get('jama-photo').tap()
  await phone.get('camera-take').tap()
  await expect(phone.get('jama-photo-shown')).toBeVisible()
}

road('cash is taken to the bank once, and no more than is in hand', async ({ phone, standIn }) => {
  await phone.allow('camera')
  await phone.signIn(ASSISTANT)
  await openForm(phone, standIn)
  const [send, ready, trouble] = [phone.get('jama-bhejo'), phone.get('jama-ready'), phone.get('jama-galti')]
  await expect(phone.get('jama-held')).toContainText('₹9,200')
  await phone.screenshot('jama-1')
  await expect(ready).toContainText('First enter the count of notes')
  await expect(send).toBeDisabled()
  // 19 notes of 500 make ₹9,500, which is ₹300 more than the ₹9,200 in hand. The form names one
  // obstacle at a time: the missing photo comes first, and the excess is told only once the photo
  // is there.
  await phone.get('jama-note-500').fill('19')
  await expect(ready).toContainText('Slip photo needed')
  await photograph(phone)
  await expect(ready).toContainText('You hold ₹9,200, the deposit is ₹9,500')
  await phone.get('jama-note-500').fill('10')
  await expect(phone.get('jama-total')).toContainText('₹5,000')
  // As when the phone needs the memory for its camera.
  await phone.page.waitForTimeout(700)
  // The reload drops what the page had in memory, so count and photo must have been stored within
  // the pause before it. The total of ₹5,000 from 10 notes must come back without being typed
  // again.
  await phone.page.reload()
  await openForm(phone, standIn)
  await expect(phone.get('jama-photo-shown')).toBeVisible()
  await expect(phone.get('jama-total')).toContainText('₹5,000')
  await phone.screenshot('jama-2')
  await phone.get('jama-slip-label').fill('SBI-9')
  await phone.screenshot('jama-3')
  // Set before the tap, so that this very submission is disturbed. The screen must still report it
  // as sent, and the world must hold it once.
  await standIn.call('POST /standin/fail', { path: `${CASH}/submit`, cut: true })
  await send.tap()
  await expect(phone.page.getByText('₹5,000 sent')).toBeVisible()
  await expect(phone.get('v2-khate-bank-mein')).toContainText('taken to the bank, waits for approval')
  // Other people's deposits are in the same list, so person and amount together pick out this one.
  // Had a repeat been booked anew, the filter would find two.
  const isMine = ({ phone: who, amount }: Deposit) => who === ASSISTANT && amount === 5000
  expect((await deposits(standIn)).filter(isMine)).toHaveLength(1)

  await phone.get('v2-khate-jama').tap()
  await phone.get('jama-receipt').tap()
  // Sign, space and comma are typed on purpose: the field keeps 1120.50, as is checked after the
  // refusal.
  await phone.get('jama-amount').fill('₹ 1,120.50')
  await expect(ready).toContainText('slip/reference number')
  // The number of the first deposit is used again, which brings up the question whether this is
  // another slip.
  await phone.get('jama-slip-label').fill('SBI-9')
  await photograph(phone)
  await send.tap()
  // That slip is there. He says that his is another one, and the server knows better.
  await phone.get('v2-supd-alag').tap()
  await expect(trouble).toContainText('already been submitted')
  await expect(phone.get('jama-amount')).toHaveValue('1120.50')
  await phone.screenshot('jama-4')
  // Only the number is changed. Amount and photo stay from the refused attempt, and the same form
  // is sent again after the lost network.
  await phone.get('jama-slip-label').fill('SBI-10')
  await phone.offline()
  await send.tap()
  await expect(trouble).toContainText('Check your network')
  await phone.offline(false)
  await send.tap()
  await expect(phone.page.getByText('₹1,120.50 sent')).toBeVisible()
})

road('a deposit is approved once; who comes too late with his answer is told', async ({ phone, standIn, newPhone }) => {
  // Reads the world anew on each call. A slip that is not there gives undefined in spite of the
  // exclamation mark, and the road then breaks at the first use of its id.
  const find = async (slip: string) => (await deposits(standIn)).find(({ slipNumber }) => slipNumber === slip)!
  const [counted, read] = [await find('SBI-44120'), await find('HD-7781')]
  await phone.signIn(MANAGER)
  await phone.open('/v2/deposits')
  await phone.get(`v2-deposit-${counted.id}`).tap()
  await expect(phone.page.locator('img')).toBeVisible()
  await phone.screenshot('deposit-1')
  await phone.get('v2-deposit-manzoor').tap()
  await phone.screenshot('deposit-2')
  // The answer is disturbed on its way, yet the row must turn to Approved with no error shown. An
  // approval that counted twice would show as a second bank entry of 12,500 or as a balance other
  // than 14,000.
  await standIn.call('POST /standin/fail', { path: `${CASH}/submissions/${counted.id}`, cut: true })
  await phone.get('v2-deposit-haan').tap()
  await expect(phone.get(`v2-deposit-${counted.id}`)).toContainText('Approved')
  await expect(phone.get('v2-deposit-galti')).toHaveCount(0)
  const { bank_entries, cash_holdings } = await standIn.call('GET /standin/world')
  expect(bank_entries.filter(({ amount }: { amount: number }) => amount === 12_500)).toHaveLength(1)
  expect(cash_holdings.find((one: { phone: string }) => one.phone === counted.phone).balance).toBe(14_000)
  // The buttons inside a deposit carry no id of it, so this one is tapped again before the next is
  // opened.
  await phone.get(`v2-deposit-${counted.id}`).tap()

  await phone.get(`v2-deposit-${read.id}`).tap()
  await phone.get('v2-deposit-manzoor').tap()
  // The manager's question stays open from here while the owner rejects the same deposit on a
  // second phone. His yes is tapped only after the owner's screen shows Rejected; earlier, the two
  // answers would race.
  await expect(phone.get('v2-deposit-haan')).toBeVisible()
  const owner = await newPhone()
  await owner.signIn(OWNER)
  await owner.open('/v2/deposits')
  await owner.get(`v2-deposit-${read.id}`).tap()
  await owner.get('v2-deposit-mana').tap()
  await expect(owner.get('v2-deposit-mana-bhejo')).toBeDisabled()
  await owner.get('v2-deposit-kaaran').fill('Slip is not readable')
  await owner.screenshot('deposit-3')
  await owner.get('v2-deposit-mana-bhejo').tap()
  await expect(owner.get(`v2-deposit-${read.id}`)).toContainText('Rejected')
  await phone.get('v2-deposit-haan').tap()
  await expect(phone.page.getByText('Could not update this deposit')).toBeVisible()
  await expect(phone.get(`v2-deposit-${read.id}`)).toContainText('Rejected')
  await expect(phone.page.getByText('Slip is not readable')).toBeVisible()
})

// Does not use openForm, since that would choose a shop. With count and photo given, the shop is
// the one thing the form still asks for.
road('with all shops in view a deposit is of the one that is picked for it', async ({ phone, standIn }) => {
  const { shops } = await standIn.call('GET /standin/world')
  await phone.allow('camera')
  await phone.signIn(MANAGER)
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-khate-jama').tap()
  await phone.get('jama-note-500').fill('1')
  await photograph(phone)
  await expect(phone.get('jama-ready')).toContainText('Select a shop first')
  // The second shop is picked, so a form that quietly fell back to the first would fail at the
  // shopId below.
  await phone.get(`jama-shop-${shops[1].id}`).tap()
  await phone.get('jama-bhejo').tap()
  await expect(phone.page.getByText('₹500 sent')).toBeVisible()
  // Takes the first entry as the newest, so this relies on the world listing the latest deposit
  // first.
  const [newest] = (await standIn.call('GET /standin/world')).cash_deposits
  expect(newest).toMatchObject({ phone: MANAGER, amount: 500, shopId: shops[1].id })
})
