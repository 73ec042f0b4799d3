import { addDays, businessToday } from '../../src/core/time/businessDay.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'

const [MANAGER, SALESMAN, STRANGER] = ['9000000003', '9000000006', '9000000010'] as const
const GALLERY = '/gallery.html?phone#ServerScreens.older'
const SUMMARY = '/api/sales/dashboard/summary'

/**
 * Ends with the navigation drawn, so the tabs can be tapped or counted at once.
 */
async function openTabs(phone: Phone, number: string) {
  await phone.signIn(number)
  await phone.open(GALLERY)
  await phone.get('server-tabs').tap()
  await phone.get('server-navigation').waitFor()
}

/**
 * A locator is looked up again at each use, so this stays right after the tabs have changed.
 */
const tabsOf = (phone: Phone) => phone.get('server-navigation').getByRole('navigation').getByRole('button')

road(
  'the server’s tabs and pages show the figures of their chips, and lead only where one may go',
  async ({ phone, standIn, newPhone }) => {
    const { page } = phone
    await standIn.call('POST /standin/screens', { signed: true })
    await openTabs(phone, MANAGER)
    // A list of texts fixes both the number and the order of the tabs. Chat is a pattern because
    // its button may hold more than the word.
    await expect(tabsOf(phone)).toHaveText([/Chat/, 'Home', 'Cash', 'Stock', 'Reports', 'Tools'])
    for (const tab of ['finance', 'reports', 'tools']) await phone.get(`shell-tab-${tab}`).tap()
    // Back retraces the tabs in reverse, down to the one that was open at the start. One step
    // further leaves the navigation.
    for (const tab of ['reports', 'finance', 'chat']) {
      await page.goBack()
      await expect(phone.get(`shell-tab-${tab}`)).toHaveAttribute('aria-current', 'page')
    }

    await page.goBack()
    await expect(phone.get('server-navigation')).toHaveCount(0)
    await phone.get('server-home').tap()
    const { daily_sales: sheets, shops } = await standIn.call('GET /standin/world')
    // Sums the first shop's sales over the given number of days, ending yesterday. With 1 both
    // limits are yesterday; with 15 the span runs from 15 days ago to yesterday, and today is left
    // out in both cases. Rejected sales do not count.
    const soldFrom = (daysAgo: number) => {
      const [from, to] = [addDays(businessToday(), -daysAgo), addDays(businessToday(), -1)]
      const sold = sheets.filter(
        (one: { day: string; status: string; shopId: string }) =>
          one.shopId === shops[0].id && one.status !== 'rejected' && one.day >= from && one.day <= to,
      )
      const sum = sold.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0)
      return `₹ ${Math.round(sum).toLocaleString('en-IN')}`
    }
    await expect(phone.get('amount-sold')).toHaveText(soldFrom(1))
    // The slow answer keeps the seven days under way while fifteen are chosen. The figure must
    // belong to the last choice, whichever answer arrives first.
    await standIn.call('POST /standin/delay', { path: SUMMARY, ms: 1500 })
    await phone.get('period-7d').tap()
    await phone.get('period-15d').tap()
    await expect(phone.get('amount-sold')).toHaveText(soldFrom(15))
    await phone.get('period-7d').tap()
    await phone.get(`strip-${addDays(businessToday(), -3)}`).tap()
    await expect(phone.get('amount-sold')).not.toHaveText(soldFrom(15))

    // A failed figure shows a dash and not the amount of the period before. Tapping the strip then
    // asks again.
    await standIn.call('POST /standin/fail', { path: SUMMARY, status: 404 })
    await phone.get('period-yesterday').tap()
    await expect(phone.get('amount-sold')).toHaveText('—')
    await phone.get('mana-strip').tap()
    await expect(phone.get('amount-sold')).toHaveText(soldFrom(1))
    await phone.get('tile-staff').tap()
    await phone.get('users').waitFor()

    const salesman = await newPhone()
    await openTabs(salesman, SALESMAN)
    await expect(tabsOf(salesman)).toHaveText([/Chat/, 'Sales', 'Stock', 'Tools'])
    await salesman.get('shell-tab-tools').tap()
    await salesman.get('more-day').tap()
    // The tile that took the manager to the staff list leads a salesman nowhere: he is still among
    // the tiles and no list opens.
    await salesman.get('tile-staff').tap()
    await salesman.get('tile-expenses').waitFor()
    await expect(salesman.get('users')).toHaveCount(0)
  },
)

road('a form keeps what is typed, and nobody finds the pages of the last person', async ({ phone, standIn }) => {
  const { page } = phone
  const name = 'Balaji Wines Hill Top'
  const made = async () => {
    const { shops } = await standIn.call('GET /standin/world')
    return shops.filter((shop: { name: string }) => shop.name === name).length
  }
  await standIn.call('POST /standin/screens', { signed: true })
  await openTabs(phone, MANAGER)
  await page.goBack()
  await expect(phone.get('server-navigation')).toHaveCount(0)
  await phone.get('server-shop_form').tap()
  await phone.get('field-name').fill(name)
  await phone.get('field-phone').fill('123')
  await phone.get('form-submit').tap()
  await expect(page.getByText('पूरे 10 अंक चाहिए')).toBeVisible()
  // The server changes the page while the form is half filled. Redrawing must bring the new title
  // and keep the typed name.
  await standIn.call('POST /standin/config', { screens: { shop_form: { props: { title: 'A new shop' } } } })
  await phone.get('tile-renew').tap()
  await expect(page.getByRole('heading', { name: 'A new shop' })).toBeVisible()
  await expect(phone.get('field-name')).toHaveValue(name)

  await phone.get('field-phone').fill('9876543210')
  // The shop is stored but the phone never hears of it. The next submit asks before sending again,
  // and declining leaves one shop and the typed text.
  await phone.loseAnswer('**/api/admin/shops')
  await phone.get('form-submit').tap()
  await expect(phone.get('form-unsure')).toContainText('may have been saved')
  await phone.get('form-submit').tap()
  await phone.get('form-not-again').tap()
  await expect(phone.get('field-name')).toHaveValue(name)
  expect(await made()).toBe(1)

  await phone.open()
  await phone.signOut()
  // The new person's own layout is refused again and again, and the network goes next. If the
  // manager's tabs had been kept, they would appear now.
  await standIn.call('POST /standin/fail', { path: '/api/app/config', status: 404, times: 9 })
  await phone.signIn(STRANGER)
  await phone.open(GALLERY)
  await phone.get('server-tabs').waitFor()
  await phone.offline()
  await phone.get('server-tabs').tap()
  await expect(tabsOf(phone)).toHaveText([/Chat/, 'Home', 'Stock'])
  await expect(page.getByText('Balaji')).toHaveCount(0)
})
