import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [MANAGER, STRANGER] = ['9000000003', '9000000010'] as const
const SETUP = '/api/inventory/stocks/smart-setup'
const SHOTS = process.env.SHOTS

let shots = 0
/**
 * Does nothing unless SHOTS is set, so the counter moves only with a picture: s01-empty.png, then
 * s02-read.png.
 */
const shot = async (phone: Phone, name: string, fullPage = false) => {
  if (!SHOTS) return
  await phone.page.waitForTimeout(700)
  await phone.page.screenshot({ path: `${SHOTS}/s${String(++shots).padStart(2, '0')}-${name}.png`, fullPage })
}

/** The seventh shop has no stock yet. */
async function begin(phone: Phone, standIn: StandIn): Promise<string> {
  const features = { stock_setup_async_jobs: { on: true }, scanner_mlkit: { on: true } }
  await standIn.call('POST /standin/config', { features })
  await phone.allow('camera')
  await phone.signIn(MANAGER)
  return (await standIn.call('GET /standin/world')).shops[6].id
}

/** No button leads to a new scan. */
async function openScan(phone: Phone, shopId: string) {
  await phone.open('/gallery.html?phone#StockScans.older')
  await phone.get(`gallery-stock-scan-${shopId}`).tap()
}

async function openStock(phone: Phone, shopId: string) {
  await phone.open('/')
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shopId}`).tap()
}

/**
 * Pages count from 0: page 0 goes through the scan button, later ones through the add button.
 * take(phone, '750', 3) taps scan, add, add and waits for stock-page-750-0, -1 and -2 in turn.
 */
async function take(phone: Phone, kind: string, count: number, first = 0) {
  for (let page = first; page < first + count; page++) {
    await phone.get(page === 0 ? `stock-sheet-scan-${kind}` : `stock-sheet-add-${kind}`).tap()
    await phone.get('camera-take').tap()
    await phone.get(`stock-page-${kind}-${page}`).waitFor()
  }
}

/**
 * toHaveText compares the whole text, so a longer status that merely contains Read doesn't pass.
 */
const isRead = (phone: Phone, kind: string) =>
  expect(phone.get(`stock-sheet-status-${kind}`)).toHaveText('Read', { timeout: patient(60_000) })

road(
  'a stock register is scanned sheet by sheet, its refused rows are checked, and it is filed once',
  async ({ phone, standIn }) => {
    const shopId = await begin(phone, standIn)
    await openScan(phone, shopId)
    await shot(phone, 'empty')
    await take(phone, 'beer', 2)
    await isRead(phone, 'beer')
    // Set before the camera is used, since these outcomes later give the zero notice on page 0 and
    // the remark about a 180ml page.
    await standIn.call('POST /standin/register-pages', { size: '750ml', pages: ['empty', 'other_size'] })
    await take(phone, '750', 3)
    await expect(phone.get('stock-sheet-count-750')).toHaveText('3/5 pages')
    await isRead(phone, '750')
    await expect(phone.get('stock-page-beer-0')).toContainText('Rows read: ')
    await shot(phone, 'read')

    await openStock(phone, shopId)
    const card = phone.get('stock-na-bheja')
    // Two beer pages and three of 750 make 5.
    await expect(card).toContainText('Beer, 750 ML · pages: 5')
    await shot(phone, 'card')
    await phone.get(`stock-na-bheja-${shopId}`).tap()
    await expect(phone.get('stock-scan-submit')).toBeEnabled()
    await expect(phone.page.getByText('This looks like a 180ml page')).toBeVisible()
    // The scanner of this phone lets him cut the page out.
    const retaken = phone.get('stock-page-zero-750-0')
    await retaken.scrollIntoViewIfNeeded()
    await shot(phone, 'zero')
    await standIn.call('POST /standin/register-pages', { size: '750ml', pages: [] })
    await phone.get('stock-page-retake-750-0').tap()
    await phone.get('camera-take').tap()
    await phone.get('crop-done').tap()
    // The status was Read before the retake too, so the old notice has to go first; isRead alone
    // could pass too early.
    await expect(retaken).toHaveCount(0)
    await isRead(phone, '750')

    await phone.get('stock-scan-submit').tap()
    await expect(phone.get('stock-scan-answer')).toContainText('Rows to check before sending: 2')
    await shot(phone, 'refused')
    // all() doesn't wait, so the answer naming two rows must be on screen first. Its locators go
    // by position, so a checked row has to keep its place in the list.
    const [first, second] = await phone.page.locator('[data-testid^="stock-row-verify-"]').all()
    await first!.tap()
    await phone.get('pick-camera').tap()
    await phone.get('camera-take').tap()
    await expect(first!).toHaveText('Checked')
    const number = (await second!.getAttribute('data-testid'))!.replace('stock-row-verify-', '')
    await phone.get(`stock-row-reread-${number}`).tap()
    await expect(phone.get(`stock-row-reread-${number}`)).toHaveText('Read again')
    await expect(phone.get(`stock-row-reread-${number}`)).toBeDisabled()
    await shot(phone, 'checked')
    // The submit is cut off, yet the road must reach ok. The exact list at the end would show a
    // second filing as an extra record.
    await standIn.call('POST /standin/fail', { path: `${SETUP}/submit`, cut: true })
    await phone.get('stock-scan-submit').tap()
    await phone.get('stock-scan-ok').waitFor({ timeout: patient(60_000) })
    await shot(phone, 'sent')
    await phone.get('stock-scan-ok').tap()
    await expect(phone.page.getByText('Opening stock is under review')).toBeVisible()
    await expect(card).toHaveCount(0)
    const { desk_records: records } = await standIn.call('GET /standin/world')
    expect(records.map(({ category }: { category: string }) => category)).toEqual(['beer', 'non_beer'])
  },
)

road(
  'pages that were taken without a network outlive the browser, and wait for their own people',
  async ({ phone, standIn }) => {
    const shopId = await begin(phone, standIn)
    await openScan(phone, shopId)
    await phone.get('stock-sheet-scan-180').waitFor()
    // The camera's code is there before the network goes.
    await take(phone, '90', 1)
    await isRead(phone, '90')
    await phone.offline()
    await take(phone, '180', 2)
    await expect(phone.get('stock-sheet-status-180')).toContainText('It will be tried again')
    await shot(phone, 'offline')
    const jobs = async () => (await standIn.call('GET /standin/world')).jobs.length
    await phone.killBrowser()
    await phone.signIn(STRANGER)
    await phone.get('v2-tab-2').tap()
    // An upload that must not happen gives nothing to wait for, so a fixed 3 seconds pass. The one
    // job is that of the 90 page.
    await phone.page.waitForTimeout(3000)
    expect(await jobs()).toBe(1)
    await phone.signIn(MANAGER)
    // The two 180 pages make one job together, which joins the one for 90.
    await expect.poll(jobs).toBe(2)
    await openStock(phone, shopId)
    await expect(phone.get('stock-na-bheja')).toContainText('90 ML, 180 ML · pages: 3')
    await phone.get(`stock-na-bheja-${shopId}`).tap()
    await isRead(phone, '180')
  },
)
