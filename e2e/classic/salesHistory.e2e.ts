import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const PAGE = '/gallery.html?phone#SalesHistory.older'
const [ADMIN, MANAGER, SALESMAN, STRANGER] = ['9000000002', '9000000003', '9000000006', '9000000010'] as const
const SALES = '/api/sales/daily-sales'

const world = (standIn: StandIn) => standIn.call('GET /standin/world')
/**
 * Reads the world anew, so it shows the state after the latest tap. An unknown id gives undefined,
 * and reading its status would then throw.
 */
const saleOf = async (standIn: StandIn, id: string) =>
  (await world(standIn)).daily_sales.find((sale: { id: string }) => sale.id === id)

/**
 * Leaves the phone in the history list, signed in as the given number.
 */
async function openHistory(phone: Phone, who: string) {
  await phone.signIn(who)
  await phone.page.goto(PAGE)
  await phone.get('gallery-history').tap()
}

road(
  'a manager finds what waits, approves it once though the answer was lost, and sends another back',
  async ({ phone, standIn }) => {
    const { shops, daily_sales } = await world(standIn)
    const [main, station] = shops
    // This is the first pending sale of whatever shop, yet the shelves compared at the end are
    // those of the first shop. The starting data must therefore have it there, and it must differ
    // from the station's sale, which is sent back before this one is approved.
    const waiting = daily_sales.find((sale: { status: string }) => sale.status === 'pending')
    const ofStation = daily_sales.find(
      (sale: { status: string; shopId: string }) => sale.status === 'pending' && sale.shopId === station.id,
    )
    // More than a day's first pages hold.
    for (let at = 0; at < 100; at++) await standIn.call('POST /standin/sheet', { shop_id: main.id, amount: 500 })
    await openHistory(phone, MANAGER)
    const cards = phone.page.locator('[data-testid^="history-sale-"], [data-testid="history-group"]')
    await expect(phone.get('history-pending')).toHaveText('103')
    // The locator takes single sales and groups alike. A count of 1 therefore means that the
    // waiting sales stand folded in one card until a shop is chosen.
    await expect(cards).toHaveCount(1)
    await phone.get(`history-shop-${station.id}`).tap()
    await expect(phone.get(`history-sale-${ofStation.id}`)).toBeVisible()

    await phone.get(`history-open-${ofStation.id}`).tap()
    await phone.get('parcha-wapas').tap()
    const reason = phone.get('parcha-wapas-bhejo-reason')
    // Spaces alone are no reason, so the button stays disabled. The spaces around the next text
    // are gone when the reason is quoted on the rejected sale.
    await reason.fill('   ')
    await expect(phone.get('parcha-wapas-bhejo')).toBeDisabled()
    await reason.fill(' Count again ')
    // The first sending fails for want of a network and says so. The second goes through with the
    // reason still in place, without filling it again.
    await phone.offline()
    await phone.get('parcha-wapas-bhejo').tap()
    await expect(phone.get('parcha-wapas-bhejo-error')).toBeVisible()
    await phone.offline(false)
    await phone.get('parcha-wapas-bhejo').tap()
    await expect(phone.page.getByText('Daily sales record rejected')).toBeVisible()
    await phone.get('history-status-rejected').tap()
    await expect(phone.get(`history-sale-${ofStation.id}`)).toContainText(/Sent back by Vikram Rao · "Count again"/)

    await phone.get('history-shop-all').tap()
    await phone.get('history-status-pending').tap()
    // Scrolling stops at the end of the list, so 9000 need only exceed its height. The sale looked
    // for is older than the hundred made here, hence the further page before it is opened.
    await phone.get('history-list').evaluate((list) => list.scrollTo(0, 9000))
    await phone.get('history-more').tap()
    await phone.get(`history-open-${waiting.id}`).tap()
    const answers = phone
      .get('sale-details')
      .locator('[data-testid^="parcha-sujhaav-"], [data-testid^="parcha-waisa-"]')
    // count() does not wait. Without this line the loop below could find 0 reasons on a sheet that
    // is not drawn yet and be skipped.
    await phone.get('parcha-manzoor').waitFor()
    // As long as a reason stands against approving, one open row is answered. The old reason must
    // vanish before the next turn, or the loop would read a stale text and tap too early; if it
    // never changes, the expectation fails instead of looping for ever.
    while ((await phone.get('parcha-manzoor-wajah').count()) > 0) {
      const left = await phone.get('parcha-manzoor-wajah').textContent()
      await answers.first().tap()
      await expect(phone.page.getByText(left!)).toHaveCount(0)
    }
    // Taken after the rows are answered and right before approving, so that the difference is the
    // work of the approval alone.
    const before = (await world(standIn)).shelves[main.id]
    await standIn.call('POST /standin/fail', { path: `/api/sales/daily-records/${waiting.id}/approve`, cut: true })
    await phone.get('parcha-manzoor').tap()
    await phone.get('parcha-manzoor-haan').tap()
    await expect(phone.page.getByText('Daily sales record approved successfully')).toBeVisible()
    await expect(phone.get('history-approve')).toHaveCount(0)
    const sale = await saleOf(standIn, waiting.id)
    expect(sale.status).toBe('approved')
    const after = (await world(standIn)).shelves[main.id]
    const sum = (bottles: Record<string, number>) => Object.values(bottles).reduce((all, one) => all + one, 0)
    // The shelves must lose exactly what the sale lists. With lines of 3 and 2 bottles the
    // difference has to be 5; an approval carried out twice would make it 10.
    expect(sum(before) - sum(after)).toBe(sale.lines.reduce((all: number, line: { qty: number }) => all + line.qty, 0))
  },
)

road('an administrator takes an approval back with two codes, once', async ({ phone, standIn }) => {
  const { shops, daily_sales } = await world(standIn)
  const id = daily_sales.findLast(
    (sale: { status: string; shopId: string }) => sale.status === 'approved' && sale.shopId === shops[1].id,
  ).id
  await openHistory(phone, ADMIN)
  await phone.get('history-status-approved').tap()
  await phone.get(`history-shop-${shops[1].id}`).tap()
  // Goes from the sale's button to the code fields, trying once without a reason on the way. It is
  // called twice because the road starts over after the wrong codes.
  const begin = async () => {
    await phone.get(`history-revert-${id}`).tap()
    await phone.get('revert-request').tap()
    await expect(phone.page.getByText('Please enter a reason for reverting')).toBeVisible()
    await phone.get('revert-reason').fill('Wrong day')
    await phone.get('revert-request').tap()
    await phone.get('revert-codes').waitFor()
  }
  await begin()
  // Typed without choosing a field, so the dialog must have put the focus there itself. Eleven
  // digits are one short and the dialog stays; the single zero pressed below makes twelve, and
  // then the server refuses them.
  await phone.page.keyboard.type('00000000000')
  await phone.get('revert-verify').tap()
  await expect(phone.get('revert-codes')).toBeVisible()
  await phone.page.keyboard.press('End')
  await phone.get('revert-phone-0').press('0')
  await phone.get('revert-verify').tap()
  await expect(phone.page.getByText(/❌ Failed to revert: /)).toBeVisible()
  expect((await saleOf(standIn, id)).status).toBe('approved')

  await begin()
  await phone.get('revert-resend').tap()
  await expect(phone.page.getByText(/Resend in \d+s/)).toBeVisible()
  await expect(phone.get('revert-resend')).toBeDisabled()
  // Read after the new request and the resend, since the codes come into being only when they are
  // asked for.
  const [code] = (await world(standIn)).revert_codes
  await phone.get('revert-email-0').fill(code.email)
  await phone.get('revert-phone-0').fill(code.phone)
  await standIn.call('POST /standin/fail', { path: `${SALES}/${id}/revert`, cut: true })
  await phone.get('revert-verify').tap()
  await expect(phone.page.getByText('✅ Sale reverted successfully. Stock has been restored.')).toBeVisible()
  // The list still shows approved sales from the filter set above, and this one has just left
  // them.
  await phone.get('history-status-all').tap()
  await expect(phone.get(`history-sale-${id}`)).toContainText('REVERTED')
  expect((await saleOf(standIn, id)).status).toBe('returned')
})

road('the calendar names its month, and a refused approval says why', async ({ phone, newPhone, standIn }) => {
  const { daily_sales } = await world(standIn)
  const { id } = daily_sales.find((sale: { status: string }) => sale.status === 'pending')
  await phone.signIn(SALESMAN)
  await phone.page.goto(PAGE)
  await phone.get('gallery-calendar').tap()
  for (const side of ['before', 'before', 'after']) await phone.get(`calendar-${side}`).tap()
  // Now is moved on by 5 hours 30 minutes and then read as UTC, so the month changes at midnight
  // of a clock that far ahead. Day 0 is the last day of the month before: 20:00 UTC on 31 March
  // becomes 1 April, and then 31 March. That matches the taps, two months back and one forward.
  const month = new Date(Date.now() + 19_800_000)
  month.setUTCDate(0)
  await expect(phone.get('calendar-month')).toHaveText(
    month.toLocaleDateString('en-GB', { month: 'long', year: 'numeric', timeZone: 'UTC' }),
  )
  await expect(phone.get('calendar-total')).not.toHaveText('₹0.00')
  // The prefix leaves out ids such as calendar-month and calendar-total, and the filter keeps the
  // days that show an amount.
  const sold = phone.page.locator('[data-testid^="calendar-2"]').filter({ hasText: '₹' })
  for (const day of [sold.first(), sold.last()]) {
    await day.tap()
    await expect(phone.get('calendar-day')).toContainText('View Details')
  }
  await expect(phone.page.getByRole('button', { name: 'Approve' })).toHaveCount(0)
  // Going back closes the day but stays on the gallery page.
  await phone.page.goBack()
  await expect(phone.get('calendar-day')).toHaveCount(0)
  await expect(phone.get('gallery-calendar')).toBeVisible()

  const manager = await newPhone()
  await manager.signIn(MANAGER)
  await manager.page.goto(PAGE)
  await manager.get('gallery-history').tap()
  await manager.get(`history-sale-${id}`).getByTestId('ai-validation-badge').tap()
  await manager.get('ai-report-approve').tap()
  await manager.get('history-approve').tap()
  // Its rows are there at once, with what stands in the way.
  await expect(manager.get('sale-details').getByTestId('parcha-jhagda')).toContainText('Some rows are not checked yet')
  await manager.page.goBack()
  await expect(manager.get('sale-details')).toHaveCount(0)
  await manager.page.goBack()
  await manager.get('gallery-records').tap()
  await manager.get(`record-approve-${id}`).tap()
  await manager.get('parcha-manzoor-haan').tap()
  await expect(manager.get('parcha-jhagda')).toBeVisible()
  // The refused approval leaves its reason on the page and takes the button away.
  await expect(manager.get(`record-approve-${id}`)).toHaveCount(0)

  // The same phone changes hands here, so sales kept from the manager would show up under the
  // widest filter.
  await manager.signIn(STRANGER)
  await manager.page.goto(PAGE)
  await manager.get('gallery-history').tap()
  await manager.get('history-status-all').tap()
  await expect(manager.page.getByText('Balaji')).toHaveCount(0)
})
