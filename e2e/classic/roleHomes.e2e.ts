import { addDays, businessToday } from '../../src/core/time/businessDay.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const
const GALLERY = '/gallery.html?phone#RoleHomes.older'
const SUMMARY = '/api/sales/dashboard/summary'
/**
 * Worked out once at load. isSold compares it with a sheet's day as plain text.
 */
const yesterday = addDays(businessToday(), -1)

/**
 * Signs in first, as the home that opens depends on who is signed in. The gallery entry then opens
 * it by a tap, so the home has a page behind it to go back to.
 */
async function openHome(phone: Phone, number: string) {
  await phone.signIn(number)
  await phone.open(GALLERY)
  await phone.get('role-home').tap()
}

road("a salesman's evening adds to the morning's expenses, and each day keeps its own", async ({ phone, standIn }) => {
  const { page } = phone
  // This has to be set before the home opens. Of the two shortcuts one leads to a route without a
  // page, and the exact list of button texts below proves that it is left out.
  await standIn.call('POST /standin/config', {
    feature_flags: { cash_slip: true },
    home_shortcuts: [
      { title: 'Expenses', icon: 'payments', route: '/expenses' },
      { title: 'Nowhere', icon: 'circle', route: '/nowhere' },
    ],
  })
  await openHome(phone, SALESMAN)
  await expect(phone.get('home-cash-slip')).toBeVisible()
  await expect(phone.get('home-shortcuts').getByRole('button')).toHaveText(['Expenses'])
  // Returns after the tap on done and doesn't wait for the save, so each caller checks the outcome
  // itself.
  const enter = async (id: string, amount: string) => {
    await phone.get('home-add-expenses').tap()
    await phone.get(`amount-${id}`).fill(amount)
    await phone.get('amount-done').tap()
  }
  await enter('transport', '2000')
  await expect(phone.get('home-expenses')).toHaveText('₹2,000')
  // The next save is cut off on its way. The total must still come to 2,000 + 50 = 2,050, with
  // neither amount lost or counted twice.
  await standIn.call('POST /standin/fail', { path: '/api/sales/day-closing', method: 'POST', cut: true })
  await phone.get('home-add-expenses').tap()
  // The form opens with what the morning entered. An empty field here would let the evening's save
  // wipe out the 2,000.
  await expect(phone.get('amount-transport')).toHaveValue('2000')
  await phone.get('amount-cleaning').fill('50')
  await phone.get('amount-done').tap()
  await expect(phone.get('home-expenses')).toHaveText('₹2,050')

  await page.getByRole('button', { name: 'Last 7 Days' }).tap()
  await enter('misc', '20')
  await expect(phone.get('home-closing-again')).toHaveCount(0)
  await phone.get(`strip-${addDays(businessToday(), -3)}`).tap()
  await expect(phone.get('home-day')).toContainText('3 days ago')
  await phone.get('home-sales-button').tap()
  const day = addDays(businessToday(), -3)
  // slice(8) leaves the day of the month: a date ending in -07 gives "07", and the space after it
  // keeps the match to a whole number.
  await expect(phone.get('setup-day')).toContainText(`${day.slice(8)} `)
  await page.goBack()

  await phone.get('strip-all').tap()
  // The network stays off until the error shows, so the save surely fails. The entry is then sent
  // again by the retry button, without being typed anew.
  await phone.offline()
  await enter('misc', '30')
  await expect(phone.get('home-closing-error')).toContainText('Not saved')
  await phone.offline(false)
  await phone.get('home-closing-again').tap()
  await expect(phone.get('home-closing-again')).toHaveCount(0)
})

road(
  'a manager goes from tab to tab and back, and sees no figures but those of his shop',
  async ({ phone, standIn }) => {
    const { page } = phone
    await openHome(phone, MANAGER)
    // Two rows here and eight for the owner below: the other shops are left out.
    await expect(phone.get('home-yesterday').getByRole('row')).toHaveCount(2)
    await phone.get('main-tab-sales').tap()
    await phone.get('sales-history').waitFor()
    await page.goBack()
    await expect(phone.get('main-tab-home')).toHaveAttribute('aria-current', 'page')
    // Each tab adds a step to the history. From home the taps give home, inventory, home,
    // inventory, so three steps back must show home, inventory, home, and a fourth leaves the tabs
    // for the gallery.
    for (const tab of ['inventory', 'home', 'inventory']) await phone.get(`main-tab-${tab}`).tap()
    for (const tab of ['home', 'inventory', 'home']) {
      await page.goBack()
      await expect(phone.get(`main-tab-${tab}`)).toHaveAttribute('aria-current', 'page')
    }
    await page.goBack()
    await expect(phone.get('main-navigation')).toHaveCount(0)

    await phone.get('role-home-month').tap()
    await expect(phone.get('role-home-month')).toContainText('last_30_days')
    // Planted before the home opens, as opening it loads the summary. Figures that failed to load
    // must not pass for "nothing pending", hence the check against "All clear".
    await standIn.call('POST /standin/fail', { path: SUMMARY, status: 400 })
    await phone.get('role-home').tap()
    await expect(phone.get('home-failed')).toBeVisible()
    await expect(phone.get('home-pending-sales')).not.toContainText('All clear')
    // Tapping the failure message loads the figures again, and the sums below need them.
    await phone.get('home-failed').tap()
    const { daily_sales: sheets, shops } = await standIn.call('GET /standin/world')
    // Pending sheets count as sold, rejected ones don't. With 1,000 pending, 500 rejected and 700
    // in another shop the sum is 1,000.
    const isSold = (one: { day: string; status: string; shopId: string }) =>
      one.day === yesterday && one.status !== 'rejected' && one.shopId === shops[0].id
    const sold = sheets.filter(isSold).reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0)
    // Rounded to whole rupees and grouped the Indian way: 123456.4 becomes ₹1,23,456.
    await expect(phone.get('home-yesterday')).toContainText(`₹${Math.round(sold).toLocaleString('en-IN')}`)
  },
)

road('an owner compares all his shops', async ({ phone }) => {
  await openHome(phone, OWNER)
  await expect(phone.get('home-yesterday').getByRole('row')).toHaveCount(8)
  await phone.get('home-team-1').tap()
  await expect(phone.get('home-team').getByRole('heading', { level: 3 })).toHaveCount(0)
  await phone.get('home-tile-Team').tap()
  await phone.get('users').waitFor()
  await phone.page.goBack()
  await phone.get('home-tile-Finance').tap()
  await phone.get('finance-month').waitFor()
})
