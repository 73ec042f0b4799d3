import { addDays, businessToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import { drawRegisterPage } from '../../backend/media/drawRegisterPage.ts'
import { expect, road } from '../road.ts'

const PAGE = '/gallery.html?phone#SalesByHand.older'
const SALES = '/api/sales/daily-sales'

road('a typed sale outlives the app, and is one sheet though the answer was lost', async ({ phone, standIn }) => {
  const photos = await Promise.all(
    ['A bill', 'Its back'].map(async (title) => {
      // The bills are drawn here, each with its own title, so the two files differ in content.
      const buffer = Buffer.from(await drawRegisterPage(title, { longSide: 900 }).bytes())
      return { name: `${title}.jpg`, mimeType: 'image/jpeg', buffer }
    }),
  )
  const fields = phone.page.locator('[data-testid^="sale-qty-"]')
  const sheets = async () => (await standIn.call('GET /standin/world')).daily_sales
  await phone.signIn('9000000006')
  // Read after signing in and before any entry. The end of the road expects this number plus one.
  const before = (await sheets()).length
  await phone.page.goto(PAGE)
  await phone.get('gallery-sale-whisky').tap()
  for (let at = 0; at < 3; at++) await fields.nth(at).fill('2')
  // Far more than there is, to bring up the limit. The count is then replaced, so the sheet ends
  // with three lines of 2 and one of 1.
  await fields.nth(3).fill('9999')
  await expect(phone.page.getByText(/^Max: /)).toBeVisible()
  // As a Hindi keyboard may write it.
  await fields.nth(3).fill('१')
  const picker = phone.page.waitForEvent('filechooser')
  await phone.get('bill-add').tap()
  await phone.get('bill-gallery').tap()
  // The first photo is given twice, and the count of 2 shows that the repeat is dropped.
  await (await picker).setFiles([photos[0]!, photos[1]!, photos[0]!])
  await expect(phone.get('bill-count')).toHaveText('2 images attached')
  // Gives the entry time to be stored. Killed at once, the browser could take the last of it
  // along.
  await phone.page.waitForTimeout(700)
  await phone.killBrowser()

  await phone.open(PAGE)
  await phone.get('gallery-sale-whisky').tap()
  await expect(phone.page.getByText(/Restored 4 products/)).toBeVisible()
  const first = phone.page.locator('[data-testid^="sale-row-"]').first()
  // The start of the first row's name narrows the list, so that few fields have to be gone through
  // below.
  await phone.get('sale-search').fill((await first.locator('b, span').first().innerText()).slice(0, 12))
  const shown = phone.page.locator('[data-testid^="sale-qty-"]')
  // Just the empty fields get a 0, as the restored counts must stay. A zero makes no line: the
  // sheet has four lines at the end, as many as were restored.
  for (const field of await shown.all()) if ((await field.inputValue()) === '') await field.fill('0')
  await expect(phone.get('bill-count')).toHaveText('2 images attached')
  await phone.get('sale-review').tap()
  await phone.get('summary-edit-1').tap()
  // A rate with half a rupee, so the total on screen and the booked amount have to agree on
  // fractions too.
  await phone.get('edit-rate').fill('1111.5')
  await phone.get('edit-save').tap()
  await phone.get('summary-remark').fill('One broke')
  const total = await phone.get('summary-totals').locator('b').innerText()
  await phone.get('summary-submit').tap()
  // The failure is planted after this page is ready, right before the one save that it is meant
  // for.
  await phone.get('sale-send').waitFor()
  await standIn.call('POST /standin/fail', { path: SALES, method: 'POST', cut: true })
  await phone.get('sale-send').tap()
  await expect(phone.page.getByText('Daily sales record submitted successfully!').first()).toBeVisible()
  const after = await sheets()
  expect(after).toHaveLength(before + 1)
  expect(after.at(-1).lines).toHaveLength(4)
  expect(after.at(-1).notes).toBe('One broke')
  // The sign, the commas and the spaces are taken out: "₹12,345.50" becomes 12345.5.
  expect(Number(total.replace(/[₹ ,]/g, ''))).toBe(after.at(-1).amount)
  // No payment was told, so the whole amount counts as cash.
  expect(after.at(-1).paid.cash).toBe(after.at(-1).amount)
})

road('nothing can be entered before it is known what of that day is sold already', async ({ phone }) => {
  await phone.signIn('9000000006')
  // Cuts off the question for the day's sales. Until it is answered, not even the choice of
  // language may appear.
  await phone.page.route(`**${SALES}?*`, (call) => call.abort())
  await phone.page.goto(PAGE)
  await phone.get('gallery-sale-setup').tap()
  await phone.get('setup-failed').waitFor()
  await expect(phone.get('setup-English')).toHaveCount(0)
  // Must name the same pattern as above, or the calls would go on failing and the retry with them.
  await phone.page.unroute(`**${SALES}?*`)
  await phone.get('setup-again').tap()
  await phone.get('setup-English').tap()
  await expect(phone.get('sale-size-4')).toBeVisible()
})

road(
  'another shop keeps the day that was chosen, and a missing bill is asked for where it belongs',
  async ({ phone }) => {
    await phone.signIn('9000000003')
    await phone.page.goto(PAGE)
    await phone.get('gallery-sale').tap()
    await phone.get('sale-day').tap()
    await phone.get('sale-pick-day').tap()
    // A day other than the current one, so that a reset by the change of shop would show.
    const day = addDays(businessToday(new Date()), -7)
    await phone.pickDay(day)
    const named = formatDate(day, 'dd MMM yyyy')
    await expect(phone.get('sale-day')).toContainText(named)
    await phone.get('sale-day').tap()
    await phone.get('sale-pick-shop').tap()
    // Dialogs may lie on top of each other, and the last open one is the one to tap in.
    await phone.page.locator('dialog[open]').last().getByText('Balaji Wines Station Road').tap()
    await expect(phone.get('sale-day')).toContainText('Station Road')
    await expect(phone.get('sale-day')).toContainText(named)

    const fields = phone.page.locator('[data-testid^="sale-qty-"]')
    await phone.get('sale-search').fill('Mayurgarh Gold')
    // Something has to be sold, so that the missing bill is what stops the review.
    for (const field of await fields.all()) await field.fill('1')
    await phone.get('sale-review').tap()
    await expect(phone.get('bill-count')).toHaveText('Please upload Sales Bill before proceeding')
    // The text alone isn't enough: the page must have brought the place for the bill into view.
    await expect(phone.get('bill-count')).toBeInViewport()
  },
)

road('correcting one bottle changes its line, the total and the cash', async ({ phone, standIn }) => {
  // Finds the sheet by its credit and its status. The correction changes neither, so the same call
  // finds it before and after.
  const waiting = async () => {
    const { daily_sales: sales } = await standIn.call('GET /standin/world')
    return sales.find(({ credit, status }: { credit: number; status: string }) => credit > 0 && status === 'pending')
  }
  const buffer = Buffer.from(await drawRegisterPage('A bill', { longSide: 900 }).bytes())
  await phone.signIn('9000000003')
  const before = await waiting()
  await phone.page.goto(PAGE)
  await phone.get('gallery-sale-edit').tap()
  await phone.get('sale-search').fill('Thunderkite')
  const field = phone.page.locator('[data-testid^="sale-qty-"]')
  // Makes sure that the search left one field, since reading and filling need a single match.
  await expect(field).toHaveCount(1)
  // One bottle fewer than was booked, whatever that number was.
  await field.fill(String(Number(await field.inputValue()) - 1))
  const picker = phone.page.waitForEvent('filechooser')
  await phone.get('bill-add').tap()
  await phone.get('bill-gallery').tap()
  await (await picker).setFiles([{ name: 'bill.jpg', mimeType: 'image/jpeg', buffer }])
  await expect(phone.get('bill-count')).toHaveText('1 image attached')
  await phone.get('sale-review').tap()
  await phone.get('summary-submit').tap()
  // Another line has more than the shelf: it was so before.
  await phone.get('sale-anyway').tap()
  await phone.get('sale-send').tap()
  await expect(phone.page.getByText('Daily sales record updated successfully!').first()).toBeVisible()
  const after = await waiting()
  const less = before.amount - after.amount
  expect(less).toBeGreaterThan(0)
  // Cash alone takes the difference. If the amount falls from 10,000 to 9,050, then 950 goes off
  // the cash, and card and UPI stay as they were.
  expect(after.paid).toEqual({ ...before.paid, cash: before.paid.cash - less })
  expect([after.credit, after.expenses]).toEqual([before.credit, before.expenses])
})

road('sizes that are typed one after the other become one sheet, paid as it was told', async ({ phone, standIn }) => {
  const sheets = async () => (await standIn.call('GET /standin/world')).daily_sales
  await phone.signIn('9000000006')
  const before = (await sheets()).length
  await phone.page.goto(PAGE)
  await phone.get('gallery-sale-sizes').tap()
  const lines = phone.page.locator('[data-testid^="size-line-"]')
  // Adds one bottle to the first size. This and the size after it are the two lines that the sheet
  // must have in the end.
  await lines.first().getByRole('button', { name: 'more' }).tap()
  await phone.get('size-next').tap()
  // The count itself: a number can be typed.
  await lines.nth(1).locator('[data-testid^="size-qty-"]').nth(1).tap()
  await phone.get('bottles-field').fill('9999')
  await phone.get('bottles-done').tap()
  // 9999 is brought down to what is on the shelf, which leaves nothing over.
  await expect(lines.nth(1)).toContainText('0 will be left')
  // Passes the remaining sizes without a count. How many there are depends on the stock, so it
  // goes on until there is no next one.
  while (await phone.get('size-next').isVisible()) await phone.get('size-next').tap()
  await phone.get('size-save').tap()
  // The cash field starts out with the whole total, so this is also the amount expected of the
  // sheet.
  const cash = Number(await phone.get('paid-cash').inputValue())
  // 50 less in cash leaves the payment short, and saving is barred until UPI makes up for it.
  await phone.get('paid-cash').fill(`${cash - 50}`)
  await expect(phone.get('paid-match')).toHaveText('₹50 less than the total')
  await expect(phone.get('paid-save')).toBeDisabled()
  await phone.get('paid-upi').fill('50')
  await standIn.call('POST /standin/fail', { path: SALES, method: 'POST', cut: true })
  await phone.get('paid-save').tap()
  await expect(phone.page.getByText(/^Recorded — /)).toBeVisible()
  const after = await sheets()
  expect(after).toHaveLength(before + 1)
  // Both parts arrive as they were typed, and together they give the amount.
  expect(after.at(-1)).toMatchObject({ amount: cash, paid: { cash: cash - 50, upi: 50 } })
  expect(after.at(-1).lines).toHaveLength(2)
})
