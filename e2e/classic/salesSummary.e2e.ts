/*
 * Takes a drawn register page through reading, correcting and sending, and checks that one sale is
 * booked although the server refuses at first and the browser is killed. A second road moves the
 * rows of a stored sale and checks that the new order outlives a reload while a changed quantity
 * does not. Both share a drag made of raw touch events. Totals are read from the screen before the
 * risky step and compared with it afterwards, so the order of those lines matters.
 */
import type { Locator } from 'playwright'
import { drawRegisterPage } from '../../backend/media/drawRegisterPage.ts'
import type { Phone } from '../Phone.ts'
import { expect, patient, road } from '../road.ts'

const READ = '/gallery.html?phone#SmartSale.older'
const SUMMARY = '/gallery.html?phone#SalesSummary.older'

/** With one finger, as the row follows it. */
async function drag({ page }: Phone, handle: Locator, to: Locator) {
  // A page that has just opened takes no touch yet.
  await handle.tap({ trial: true })
  // Playwright's own touchscreen can only tap, so the moving finger is sent through the DevTools
  // protocol, which ties this helper to Chromium.
  const browser = await page.context().newCDPSession(page)
  const middle = async (what: Locator) => {
    const { x, y, width, height } = (await what.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  // Both places are measured before the finger goes down, because the rows shift while one is
  // being dragged.
  const [from, end] = [await middle(handle), await middle(to)]
  await browser.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] })
  for (let step = 1; step <= 8; step++) {
    // Eight even steps straight down or up, with x unchanged. From 100 to 300 the finger passes
    // 125, 150 and so on, and ends exactly on 300.
    const y = from.y + ((end.y - from.y) * step) / 8
    await browser.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: from.x, y }] })
    await page.waitForTimeout(30)
  }
  await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  // No finger taps in the very moment in which it has let go. Such a tap does nothing.
  await page.waitForTimeout(500)
}

road(
  'a read sale is booked once as it was corrected, though the browser dies on the way',
  async ({ phone, standIn }) => {
    const buffer = Buffer.from(await drawRegisterPage('A page', { longSide: 1600 }).bytes())
    const photo = { name: 'page.jpg', mimeType: 'image/jpeg', buffer }
    const sheets = async () => (await standIn.call('GET /standin/world')).daily_sales
    const total = () => phone.get('summary-totals').locator('b')
    await phone.signIn('9000000006')
    const before = (await sheets()).length
    await phone.page.goto(READ)
    await phone.get('gallery-ai-entry').tap()
    // The wait must begin before the tap that opens the chooser, or its event could be missed. It
    // is awaited only when the files are handed over.
    const picker = phone.page.waitForEvent('filechooser')
    await phone.get('ai-entry-add').tap()
    await phone.get('ai-entry-gallery').tap()
    // The same picture goes in twice.
    await (await picker).setFiles([photo, photo])
    await phone.get('ai-entry-proceed').tap()
    await phone.get('ai-entry-process').tap()
    await expect(phone.get('summary-extraction')).toContainText('1 missed', { timeout: patient(90_000) })

    // The third row is another product, with its own name, price and stock.
    const third = phone.get('summary-row-2')
    await third.getByText('Old Fort 750 ML').tap()
    await expect(third).toContainText('Old Fort')
    await expect(third).toContainText('₹620')
    await drag(phone, phone.get('summary-move-2'), phone.get('summary-row-1'))
    await expect(phone.get('summary-row-1')).toContainText('Old Fort')
    await phone.get('summary-edit-1').tap()
    // More than the stock allows, so sending is blocked until the row is put right.
    await phone.get('edit-quantity').fill('400')
    await phone.get('edit-save').tap()
    await expect(phone.get('summary-submit')).toHaveText('Fix 1 over-sell row to submit')
    await phone.get('summary-set-sold').tap()
    await phone.get('summary-add').tap()
    // Eight hex digits after the prefix pick out the products. Ids such as add-item-quantity and
    // add-item-add do not match.
    await phone.page
      .getByTestId(/^add-item-[0-9a-f]{8}/)
      .first()
      .tap()
    await phone.get('add-item-quantity').fill('2')
    await phone.get('add-item-add').tap()
    await expect(phone.page.getByTestId(/^summary-row-\d+$/).last()).toContainText('ADDED')

    // With a 503 it stays open whether the sale was booked. The rows are therefore locked against
    // editing until the sale is sent again or taken up for correction.
    await standIn.call('POST /standin/fail', { path: '/api/sales/smart-sale/apply', status: 503 })
    // Noted before sending. The same text must return after the restart and after the abandoned
    // correction, and must match the stored amount in the end.
    const shown = await total().innerText()
    await phone.get('summary-submit').tap()
    await phone.get('summary-reviewed').tap()
    await expect(phone.get('entry-correct')).toBeVisible()
    await expect(phone.get('summary-edit-0')).toBeDisabled()
    await phone.killBrowser()

    // The killed browser has lost its memory, so the corrected rows seen here come from what the
    // phone had stored.
    await phone.open(READ)
    await phone.get('gallery-ai-entry').tap()
    await expect(phone.get('entry-correct')).toBeVisible()
    await expect(phone.get('summary-row-1')).toContainText('Old Fort')
    await expect(total()).toHaveText(shown)
    // He corrects it, and gives that up: it may still arrive.
    await phone.get('entry-correct').tap()
    await phone.get('summary-back').tap()
    await phone.get('summary-leave').tap()
    await phone.get('ai-entry-check').tap()
    await expect(phone.get('entry-correct')).toBeVisible()
    await expect(total()).toHaveText(shown)
    await phone.page.getByText('Send again').tap()
    await expect(phone.get('sales-summary')).toHaveCount(0)
    const after = await sheets()
    // Sent twice, booked once: one more sale than at the start.
    expect(after).toHaveLength(before + 1)
    // The stored number is written the way the screen writes it, so 123456 becomes ₹ 1,23,456.
    expect(`₹ ${after.at(-1).amount.toLocaleString('en-IN')}`).toBe(shown)
  },
)

road('rows of a stored sale keep their order, and nothing else', async ({ phone }) => {
  const open = async () => {
    await phone.page.goto(SUMMARY)
    // Going to an address that differs at most after the # does not load the page again. The
    // reload does, and drops whatever was held in memory.
    await phone.page.reload()
    await phone.get('gallery-sold').tap()
    await phone.get('summary-row-2').waitFor()
  }
  await phone.signIn('9000000006')
  await open()
  const first = phone.get('summary-row-0')
  const name = await phone.get('summary-row-2').locator('header span').nth(1).innerText()
  await drag(phone, phone.get('summary-move-2'), phone.get('summary-move-0'))
  await expect(first).toContainText(name)
  // Taken after the move and before the quantity is changed, as this is the total that must come
  // back.
  const sold = await phone.get('summary-totals').innerText()
  await phone.get('summary-edit-0').tap()
  await phone.get('edit-quantity').fill('1')
  await phone.get('edit-save').tap()
  await expect(phone.get('summary-unsaved')).toContainText('not saved')
  // At once: an order that was just made isn't lost.
  await phone.get('summary-back').tap()
  // The reload inside open ends whatever the page is still doing, so the new order gets a moment
  // to be stored.
  await phone.page.waitForTimeout(300)
  await open()
  await expect(first).toContainText(name)
  // The noted text came from innerText, with its line breaks. The default textContent runs the
  // parts together and would not match.
  await expect(phone.get('summary-totals')).toHaveText(sold, { useInnerText: true })
  await phone.get('summary-edit').tap()
  await expect(phone.page.getByText('Only pending sales can be edited (this one is approved).')).toBeVisible()
})
