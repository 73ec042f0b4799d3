import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'

const [OWNER, SALESMAN, IMRAN, STRANGER] = ['9000000001', '9000000006', '9000000007', '9000000010'] as const

/**
 * Signs in before opening the page; screen must be one of the three entries offered there.
 */
async function open(phone: Phone, who: string, screen: 'shops' | 'users' | 'tips') {
  await phone.signIn(who)
  await phone.open('/gallery.html?phone#ShopsAndStaff.older')
  await phone.get(`open-${screen}`).tap()
}

/**
 * Finds the menu button by its accessible name, which carries the name of the shop or person. With
 * a count of 0 it also serves to show that someone is not listed.
 */
const menuOf = (phone: Phone, name: string) => phone.page.getByRole('button', { name: `More: ${name}` })

road('an owner opens a shop over a broken line, closes it and deletes it', async ({ phone, newPhone, standIn }) => {
  const { page } = phone
  await open(phone, OWNER, 'shops')
  await phone.get('shops-add').tap()
  await phone.get('shop-form-save').tap()
  await page.getByText('Shop name is required').waitFor()
  await phone.get('shop-form-name').fill('Balaji Wines Hill')
  await phone.get('shop-form-address').fill('1 Hill Road')
  // Failing the POST alone leaves the list of shops, read from the same address, in working order.
  await standIn.call('POST /standin/fail', { path: '/api/admin/shops', method: 'POST', cut: true })
  await phone.get('shop-form-save').tap()
  await page.getByText('Shop created successfully ✓').waitFor()
  const named = async () =>
    (await standIn.call('GET /standin/world')).shops.filter(
      ({ name }: { name: string }) => name === 'Balaji Wines Hill',
    )
  // The success message could also follow a second creation, so the shops of this name are
  // counted.
  expect(await named()).toHaveLength(1)
  await phone.get('shop-setup-chal-rahi').tap()
  await phone.get('ai-stock-photos').waitFor()
  await page.goBack()

  const menu = menuOf(phone, 'Balaji Wines Hill')
  await menu.tap()
  await phone.get('shop-menu-edit').tap()
  // The switch is changed and then abandoned, which brings up the question. The shop thus remains
  // active, and the menu below can still deactivate it.
  await phone.get('shop-form-active').tap()
  await page.goBack()
  await page.getByText('Leave this page?').waitFor()
  await page.waitForTimeout(700)
  // exact keeps the name from matching a longer one that contains the word.
  await page.getByRole('button', { name: 'Leave', exact: true }).tap()
  await menu.tap()
  // Sooner it would pass for the second half of a double tap.
  await page.waitForTimeout(700)
  await phone.get('shop-menu-toggle').tap()
  await page.getByText('Shop deactivated successfully').waitFor()
  await menu.tap()
  await phone.get('shop-menu-delete').tap()
  await phone.get('shop-delete').tap()
  await page.getByText('Shop deleted successfully').waitFor()
  await expect(menu).toHaveCount(0)

  const his = await newPhone()
  await open(his, SALESMAN, 'shops')
  // Waiting for a known shop makes sure the list is there. The zero counts below would hold on an
  // empty page as well.
  await his.page.getByText('Balaji Wines Main Road').waitFor()
  await expect(his.get('shops-add')).toHaveCount(0)
  await expect(his.page.getByRole('button', { name: /^More/ })).toHaveCount(0)
})

road('staff is found, hired with a number of another firm, and has its cash set right', async ({ phone, standIn }) => {
  const { page } = phone
  await open(phone, OWNER, 'users')
  await phone.get('users-salesman').tap()
  await phone.get('users-search').fill('imr')
  await expect(menuOf(phone, 'Suresh Yadav')).toHaveCount(0)
  await expect(menuOf(phone, 'Imran Shaikh')).toBeVisible()
  // The search word must still be there after leaving the list and opening it again.
  await page.goBack()
  await phone.get('open-users').tap()
  await expect(phone.get('users-search')).toHaveValue('imr')

  await menuOf(phone, 'Imran Shaikh').tap()
  await phone.get('user-menu-balance').tap()
  await expect(phone.get('balance-held')).toContainText(/₹\d/)
  // Typed key by key, so the field has to cope with each digit as it comes. Saving stays disabled
  // until a reason is chosen as well.
  await phone.get('balance-balance').pressSequentially('500')
  await expect(phone.get('balance-save')).toBeDisabled()
  await phone.get('balance-reason').tap()
  await phone.get('balance-reason-correction').tap()
  await standIn.call('POST /standin/fail', { path: '/api/finance/cash/admin', method: 'POST', cut: true })
  await phone.get('balance-save').tap()
  await page.getByText(/Balance updated: ₹[\d,]+ → ₹500/).waitFor()
  const { cash_entries: entries } = await standIn.call('GET /standin/world')
  // Here phone is the number in the cash entry and hides the phone that is being driven.
  const isSet = ({ phone, type }: { phone: string; type: string }) => phone === IMRAN && type === 'admin_adjustment'
  // The answer was cut, yet one adjustment may exist. This relies on his having none in the
  // starting data.
  expect(entries.filter(isSet)).toHaveLength(1)

  await phone.get('users-add').tap()
  // This number already belongs to someone in another firm, so saving leads on to a transfer
  // confirmed by a code.
  await phone.get('user-phone').fill(STRANGER)
  await page.getByText(/Registered to Meena Kumari in Lakshmi Wines/).waitFor()
  await phone.get('user-firstName').fill('Ravi')
  await phone.get('user-lastName').fill('Kumar')
  // The salary may be entered with its sign, space and comma.
  await phone.get('user-salary').fill('₹ 12,000')
  await phone.get('user-role').tap()
  await phone.get('user-role-salesman').tap()
  await phone.get('user-save').tap()
  await expect(phone.get('user-error')).toHaveText('Please select a shop for the salesman')
  await phone.get('user-shop').tap()
  await page.getByText('Balaji Wines Lake View').tap()
  await phone.get('user-save').tap()
  // The text of neighbouring elements is joined without spaces, hence name and role run together.
  await expect(phone.get('transfer-holder')).toContainText('Meena KumariRole: OwnerBusiness: Lakshmi Wines')
  await phone.get('transfer-send').tap()
  // Five digits bring no complaint while typing; it comes when they are to be verified.
  await phone.get('transfer-code').fill('12345')
  await expect(phone.get('transfer-error')).toHaveCount(0)
  await phone.get('transfer-verify').tap()
  await expect(phone.get('transfer-error')).toHaveText('Enter 6-digit OTP')
  const { code } = await standIn.call(`GET /standin/code?phone=${STRANGER}`)
  await phone.get('transfer-code').fill(code)
  // The code is right this time, but creating the user fails with a 503, which leaves the outcome
  // open.
  await standIn.call('POST /standin/fail', { path: '/api/admin/users', method: 'POST', status: 503 })
  await phone.get('transfer-verify').tap()
  // One place says how it stands, and the code goes along once more.
  await expect(page.getByTestId('entry-correct')).toHaveCount(1)
  await expect(phone.get('transfer-verify')).toHaveCount(0)
  await expect(phone.get('entry-drop')).toBeInViewport({ ratio: 1 })
  await phone.get('user-save').tap()
  await page.getByText('User created successfully (phone transferred)').waitFor()
})

road('a tip is booked once, and a failed payment is told', async ({ phone, standIn }) => {
  const { page } = phone
  await open(phone, OWNER, 'tips')
  // Drops all but the digits, so ₹1,250 gives 1250. It suits amounts shown in whole rupees, as
  // decimals would run into the number.
  const rupees = async (id: string) => Number((await phone.get(id).textContent())!.replace(/\D/g, ''))
  await phone.get('tips-total').waitFor()
  const total = await rupees('tips-total')
  await phone.get('tips-add').tap()
  // Thirteen digits are too much for a tip, and saving stays disabled.
  await phone.get('tip-amount').fill('8901234567890')
  await expect(phone.get('tip-save')).toBeDisabled()
  await phone.get('tip-amount').fill('250')
  await standIn.call('POST /standin/fail', { path: '/api/tips', method: 'POST', cut: true })
  await phone.get('tip-save').tap()
  await page.getByText('Tip of ₹250 added!').waitFor()
  // The total grows by 250 once. A tip booked twice over the cut answer would add 500.
  await expect(phone.get('tips-total')).toHaveText(`₹${(total + 250).toLocaleString('en-IN')}`)

  await phone.get('tips-tab-payouts').tap()
  const { tip_payouts: payouts } = await standIn.call('GET /standin/world')
  const { id } = payouts.find(({ status }: { status: string }) => status === 'approved')
  // The first payment fails. The payout has to stay approved, and the sheet stays open so that
  // paying can be tried again from it.
  await standIn.call('POST /standin/fail', { path: `/api/tips/payouts/${id}/pay` })
  await phone.get(`payout-${id}-approve`).tap()
  await phone.get('payout-pay').tap()
  await expect(phone.get('payout-pay-error')).toHaveText('Failed to mark as paid')
  await expect(phone.get(`payout-${id}-status`)).toHaveText('Approved')
  await phone.get('payout-pay').tap()
  await page.getByText('Payout marked as paid!').waitFor()
  await expect(phone.get(`payout-${id}-status`)).toHaveText('Paid')
})
