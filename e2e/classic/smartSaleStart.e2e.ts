import { drawRegisterPage } from '../../backend/media/drawRegisterPage.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const [ADMIN, MANAGER, ASSISTANT, SALESMAN] = ['9000000002', '9000000003', '9000000004', '9000000006'] as const
const PROCESS = '/api/sales/smart-sale/process'

/** The start screen is reached from the gallery alone. */
async function start(phone: Phone) {
  await phone.open('/gallery.html?phone#SmartSale.older')
  await phone.get('gallery-smart-sale').tap()
  await expect(phone.get('smart-sale-chosen')).toBeVisible()
}

async function choose(phone: Phone, count: number) {
  const files = Array.from({ length: count }, async (_, at) => {
    // The label depends on the index alone, so choosing one page twice draws "Page 0" both times.
    const buffer = Buffer.from(await drawRegisterPage(`Page ${at}`, { longSide: 900 }).bytes())
    return { name: 'image.jpg', mimeType: 'image/jpeg', buffer }
  })
  const gallery = phone.page.waitForEvent('filechooser')
  await phone.get('smart-sale-gallery').tap()
  await (await gallery).setFiles(await Promise.all(files))
}

async function chooseShop(phone: Phone, name: string) {
  await phone.get('smart-sale-shop').tap()
  // The name may also stand on the page behind the opened list, so the last match is taken.
  await phone.page.getByRole('button', { name }).last().tap()
  await expect(phone.get('smart-sale-chosen')).toContainText(name)
}

async function submit(phone: Phone) {
  await phone.get('smart-sale-submit').tap()
  await phone.get('smart-sale-send').tap()
}

/**
 * Counts the jobs the server has started, which the screen can't tell.
 */
const readings = async (standIn: StandIn) => (await standIn.call('GET /standin/world')).jobs.length

road('pages are read once, for the sale that has asked, and outlive the browser', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await start(phone)
  await chooseShop(phone, 'Station Road')
  await choose(phone, 2)
  await expect(phone.get('smart-sale-photo')).toHaveCount(2)
  await phone.get('smart-sale-submit').tap()
  await phone.get('smart-sale-send').tap()
  await phone.get('page-grid-proceed').tap()
  await expect(phone.get('sale-result')).toBeVisible()
  await phone.page.goBack()
  await expect(phone.get('smart-sale-continue')).toBeVisible()
  // The same pages are sent a second time. The result comes back from the reading already made, so
  // the count stays at 1.
  await submit(phone)
  await expect(phone.get('sale-result')).toBeVisible()
  await phone.page.goBack()
  expect(await readings(standIn)).toBe(1)

  // The beer sale has its own photos, so those of the first sale must not show here.
  await phone.get('smart-sale-beer').tap()
  await expect(phone.get('smart-sale-photo')).toHaveCount(0)
  await choose(phone, 2)
  // Holds the answer for 4 seconds, which leaves time to change the shop while the reading is
  // under way.
  await standIn.call('POST /standin/delay', { path: PROCESS, ms: 4000 })
  await submit(phone)
  await chooseShop(phone, 'Market Yard')
  // The request has to have reached the server before the wait begins, or 4500 ms might not cover
  // the 4000 ms delay.
  await expect.poll(() => readings(standIn)).toBe(2)
  await phone.page.waitForTimeout(4500)
  // The late answer belongs to Station Road, where the pages were sent, and must not appear under
  // Market Yard.
  await expect(phone.get('smart-sale-photo')).toHaveCount(0)
  await expect(phone.get('smart-sale-continue')).toBeHidden()
  await chooseShop(phone, 'Station Road')
  await expect(phone.get('smart-sale-continue')).toBeVisible()

  await phone.killBrowser()
  await phone.open()
  await phone.get('v2-inbox-scroll').waitFor()
  await start(phone)
  await expect(phone.get('smart-sale-found')).toContainText('Station Road')
  await phone.get('smart-sale-resume').tap()
  await expect(phone.get('sale-result')).toContainText('Station Road')
})

road('a reading whose answer was lost is offered again, unless it is booked', async ({ phone, standIn, newPhone }) => {
  // Leaves a phone in the doubtful state: the server has made the reading, but the answer was cut,
  // so the page shows a connection error and keeps the photo.
  const lose = async (on: Phone) => {
    await start(on)
    await choose(on, 1)
    await standIn.call('POST /standin/fail', { path: PROCESS, cut: true })
    await submit(on)
    await expect(on.get('smart-sale-error')).toContainText(/connect/)
    await expect(on.get('smart-sale-photo')).toHaveCount(1)
  }
  await phone.signIn(ADMIN)
  await lose(phone)
  await phone.page.reload()
  await phone.get('gallery-smart-sale').tap()
  await expect(phone.get('smart-sale-found')).toContainText('items extracted')
  await phone.get('smart-sale-recover').tap()
  await expect(phone.get('sale-result')).toBeVisible()

  const other = await newPhone()
  await other.signIn(ASSISTANT)
  await lose(other)
  // The newest job is the one just lost. A sheet for the same shop and date makes it count as
  // booked, so it must not be offered after the reload.
  const { shopId, about } = (await standIn.call('GET /standin/world')).jobs.at(-1)
  await standIn.call('POST /standin/sheet', { shop_id: shopId, date: about.sale_date })
  await other.page.reload()
  // Set up before the tap that causes the request, or the answer could come unseen.
  const asked = other.page.waitForResponse(/daily-sales/)
  await other.get('gallery-smart-sale').tap()
  // `finished()` knows no time-out: under load it has waited for ever.
  await asked
  await expect(other.get('smart-sale-photo')).toHaveCount(1)
  // An offer that hasn't been drawn yet is hidden too, so it gets half a second to appear before
  // the check.
  await other.page.waitForTimeout(500)
  await expect(other.get('smart-sale-found')).toBeHidden()
})

road('a bad photo is refused, and without a network the photos wait for one tap', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN)
  await start(phone)
  // Three photos, three outcomes: a severe one can only be retaken, a clear one passes, and a
  // merely tilted one may be used anyway. Dropping the first leaves 2.
  const answers = [{ advisory: true, severe: true, issues: ['blur'] }, {}, { advisory: true, issues: ['tilted'] }]
  await standIn.call('POST /standin/photo-quality', { answers })
  await choose(phone, 3)
  await expect(phone.get('photo-retake')).toHaveText('Retake Photo')
  await expect(phone.get('photo-use-anyway')).toBeHidden()
  await phone.get('photo-retake').tap()
  await phone.get('photo-use-anyway').tap()
  await expect(phone.get('smart-sale-photo')).toHaveCount(2)

  await phone.offline()
  await submit(phone)
  await expect(phone.get('smart-sale-error')).toContainText(/connect/)
  await expect(phone.get('smart-sale-photo')).toHaveCount(2)
  await phone.offline(false)
  // One tap is enough now: the confirmation given before the failed sending isn't asked for again.
  await phone.get('smart-sale-submit').tap()
  await phone.get('page-grid-proceed').tap()
  await expect(phone.get('sale-result')).toBeVisible()
})

road(
  'a sale of which nobody knows whether it is booked can’t be thrown away, and is booked once',
  async ({ phone, standIn }) => {
    const { page } = phone
    await phone.signIn(MANAGER)
    await start(phone)
    await chooseShop(phone, 'Lake View')
    await choose(phone, 1)
    await submit(phone)
    await phone.get('page-grid-proceed').tap()
    await phone.get('sale-next').tap()
    await phone.get('pay-fill').tap()
    await phone.get('sale-next').tap()
    const sheets = async () => (await standIn.call('GET /standin/world')).daily_sales.length
    const before = await sheets()
    // A 503 at the last step leaves it unknown whether the sale was booked, so the draft has to be
    // kept.
    await standIn.call('POST /standin/fail', { path: '/api/sales/smart-sale/finalize', status: 503 })
    await phone.get('sale-next').tap()
    await phone.get('sale-go-on').tap()
    await expect(phone.get('entry-correct')).toBeVisible()

    await page.reload()
    await phone.get('gallery-smart-sale').tap()
    // Discarding must have no effect here: the next tap needs the draft to be there still.
    await phone.get('smart-sale-discard').tap()
    await phone.get('smart-sale-draft').tap()
    await page.getByText('Send again').tap()
    await expect(phone.get('sale-result')).toHaveCount(0)
    await expect(phone.get('smart-sale-chosen')).toBeVisible()
    await expect(phone.get('smart-sale-draft')).toHaveCount(0)
    // One sheet more, although the sale was sent twice.
    expect(await sheets()).toBe(before + 1)
  },
)

road(
  'a page that was photographed twice for one day is asked about, and stays one sheet',
  async ({ phone, standIn }) => {
    const { page } = phone
    const sheets = async () => (await standIn.call('GET /standin/world')).daily_sales.length
    // Goes from a fresh photo to the final confirmation and doesn't wait for the outcome, because
    // the first booking returns to the start screen and the second opens a question.
    const book = async () => {
      await choose(phone, 1)
      await submit(phone)
      await phone.get('page-grid-proceed').tap()
      await phone.get('sale-next').tap()
      await phone.get('pay-fill').tap()
      await phone.get('sale-next').tap()
      await phone.get('sale-next').tap()
      await phone.get('sale-go-on').tap()
    }
    await phone.signIn(MANAGER)
    await start(phone)
    await chooseShop(phone, 'Lake View')
    const before = await sheets()
    await book()
    // The photo goes once the booking is through. Counting sheets earlier could still give the old
    // number.
    await phone.get('smart-sale-photo').waitFor({ state: 'detached' })
    expect(await sheets()).toBe(before + 1)

    await book()
    await expect(page.locator('dialog[open]').last()).toContainText('Written already:')
    // Settles the question without writing a second sheet, which the last count confirms.
    await phone.get('v2-supd-wahi').tap()
    await expect(phone.get('sale-next')).toHaveCount(0)
    // What is there already is nothing to go on with.
    await expect(phone.get('smart-sale-continue')).toHaveCount(0)
    expect(await sheets()).toBe(before + 1)
  },
)
