/*
 * Takes two roads through the older sales pages: a photographed receipt that is read into lines
 * and made into a sale, and the sales report over several spans of time. What the screen shows is
 * held against `sheetsOf`, which fetches the stored sheets anew at each call. Failures are armed
 * ahead of the request they are meant for, and the stored sheets are then counted to show that a
 * disturbed step left one record, or none.
 */
import { drawRegisterPage } from '../../backend/media/drawRegisterPage.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const PAGE = '/gallery.html?phone#QuickSaleAndReport.older'
const SESSIONS = '/api/sales/ocr/sessions'
const SHEETS = '/api/sales/daily-sales'
const SHOTS = process.env.SHOTS

let shots = 0
const shot = async ({ page }: Phone, name: string) => {
  if (!SHOTS) return
  await page.waitForTimeout(400)
  await page.screenshot({ path: `${SHOTS}/q${String(++shots).padStart(2, '0')}-${name}.png` })
}

/**
 * Holds the fields that the roads read. `ocrSessionId` marks a sheet made from a receipt, and
 * `place` one that can be opened on a map.
 */
interface Sheet {
  readonly id: string
  readonly shopId: string
  readonly day: string
  readonly status: string
  readonly amount: number
  readonly ocrSessionId?: string
  readonly place?: object
}
const sheetsOf = async (standIn: StandIn): Promise<Sheet[]> => (await standIn.call('GET /standin/world')).daily_sales

road('a photographed receipt becomes one sale, whatever becomes of the answer', async ({ phone, standIn }) => {
  const buffer = Buffer.from(await drawRegisterPage('Receipt', { longSide: 2400 }).bytes())
  await phone.signIn('9000000003')
  await phone.open(PAGE)
  await phone.get('gallery-quick-sale').tap()
  await shot(phone, 'start')
  const picker = phone.page.waitForEvent('filechooser')
  await phone.get('receipt-gallery').tap()
  await (await picker).setFiles([{ name: 'receipt.jpg', mimeType: 'image/jpeg', buffer }])
  await phone.get('receipt-quality').waitFor()
  await shot(phone, 'preview')

  // Ends the first reading as failed. The same button is then tapped again, without choosing the
  // photo a second time.
  await standIn.call('POST /standin/jobs', { path: SESSIONS, end: 'failed', seconds: 1 })
  await phone.get('receipt-process').tap()
  await expect(phone.page.getByText('Failed to process image: Exception: Processing failed').first()).toBeVisible()
  await phone.get('receipt-process').tap()
  await phone.page.getByText('Reading receipt content').waitFor()
  await shot(phone, 'reading')
  await expect(phone.get('receipt-count')).toHaveText('8 items found')
  await shot(phone, 'lines')
  await phone.get('receipt-reject-0').tap()
  await phone.get('receipt-reject-1').tap()
  for (const at of [2, 3, 4, 5, 7]) await phone.get(`receipt-confirm-${at}`).tap()
  await shot(phone, 'reviewed')

  await standIn.call('POST /standin/fail', { path: `${SESSIONS}/`, method: 'POST', status: 503 })
  await phone.get('receipt-create').tap()
  await phone.get('receipt-go-on').tap()
  await expect(phone.get('receipt-error')).toContainText('Failed to create sale: ')
  await shot(phone, 'refused')
  // Asked twice: the refusal must leave no such sheet, and the double tap exactly one, since a
  // list is matched by its length too.
  const made = async () => (await sheetsOf(standIn)).filter(({ ocrSessionId }) => ocrSessionId)
  expect(await made()).toEqual([])
  // The last job is the reading that succeeded, as the failed one came before it. Its id is needed
  // to name the exact path that is to fail.
  const { jobs } = await standIn.call('GET /standin/world')
  await standIn.call('POST /standin/fail', { path: `${SESSIONS}/${jobs.at(-1).id}/quick-sale`, cut: true })
  await phone.get('receipt-create').dblclick()
  await expect(phone.page.getByText('Sale created successfully!').first()).toBeVisible()
  await expect(phone.get('gallery-quick-sale')).toBeVisible()
  expect(await made()).toMatchObject([{ status: 'pending' }])
})

road('a year’s report holds every sheet that counts, or says that one is missing', async ({ phone, standIn }) => {
  const [first] = (await standIn.call('GET /standin/world')).shops
  // Lies 300 days back, inside the year but far outside the shorter spans, so the year's total
  // comes out wrong if old sheets are left out.
  await standIn.call('POST /standin/sheet', { shop_id: first.id, days: 300, status: 'approved', amount: 12_345 })
  // Works out the expected text from the stored sheets, leaving out drafts and rejected ones. The
  // grouping is Indian: 1234567 becomes ₹12,34,567.00.
  const total = async (wanted: (sheet: Sheet) => boolean = () => true) => {
    const counted = (await sheetsOf(standIn)).filter(({ status }) => status === 'approved' || status === 'pending')
    const rupees = counted.filter(wanted).reduce((sum, { amount }) => sum + amount, 0)
    return `₹${new Intl.NumberFormat('en-IN', { minimumFractionDigits: 2 }).format(rupees)}`
  }
  await phone.signIn('9000000003')
  await phone.open(PAGE)
  await phone.get('gallery-sales-sheet').tap()
  await shot(phone, 'sheet')
  await phone.get('sales-reports').tap()
  await phone.get('report-total').waitFor()
  await shot(phone, 'report')

  const today = await phone.page.evaluate(() => new Date().toLocaleDateString('en-CA'))
  // `Date.UTC` counts months from 0, hence `month - 1`. The date is both built and printed in UTC,
  // so no time zone can move it by a day.
  const [year = 0, month = 0, day] = today.split('-').map(Number)
  // A year before a leap day it was 1 March.
  const lastYear = new Date(Date.UTC(year - 1, month - 1, day)).toISOString().slice(0, 10)
  // Names page 3 alone, so the failure strikes in the middle of the year. No total may be shown
  // then, since a sum of the other pages would look complete.
  const third = `${SHEETS}?start_date=${lastYear}&end_date=${today}&page=3`
  await standIn.call('POST /standin/fail', { path: third })
  await phone.get('report-oneYear').tap()
  await expect(phone.get('report-failed')).toContainText('Failed to fetch daily sales records')
  await expect(phone.get('report-total')).toHaveCount(0)
  await shot(phone, 'failed')
  await phone.get('report-retry').tap()
  await expect(phone.get('report-total')).toContainText(await total())
  await expect(phone.get('report-items')).toContainText(/\d/)
  await shot(phone, 'year')

  await phone.get('report-yesterday').tap()
  const yesterday = await phone.page.evaluate(() => new Date(Date.now() - 86_400_000).toLocaleDateString('en-CA'))
  await expect(phone.get('report-total')).toContainText(await total(({ day }) => day === yesterday))
  await phone.get(`report-row-${first.id}`).tap()
  await expect(phone.get('report-shops')).toHaveCount(0)
  await expect(phone.get('report-total')).toContainText(
    await total(({ day, shopId }) => day === yesterday && shopId === first.id),
  )
  await shot(phone, 'yesterday')
  // The sheet has to be on the screen to be tapped, so it must belong to yesterday and to the shop
  // chosen above.
  const placed = (await sheetsOf(standIn)).find(({ place }) => place)!
  await phone.get(`report-sheet-${placed.id}`).tap()
  const map = phone.page.waitForEvent('popup')
  await phone.get('sale-maps').tap()
  await (await map).close()
  await phone.page.keyboard.press('Escape')

  // A rejected sheet is copied, and counts no more than before.
  await phone.get('report-sevenDays').tap()
  await phone.get('report-total').waitFor()
  // Read before the copying. The copy is a draft, and drafts do not count, so the same text must
  // stand there afterwards.
  const before = await phone.get('report-total').textContent()
  const rejected = (await sheetsOf(standIn)).find((one) => one.status === 'rejected' && one.shopId === first.id)!
  await phone.get('report-shop-all').tap()
  await phone.get(`report-shop-${first.id}`).tap()
  await phone.get(`report-sheet-${rejected.id}`).tap()
  await shot(phone, 'rejected')
  await standIn.call('POST /standin/fail', { path: `${SHEETS}/${rejected.id}/copy`, cut: true })
  await phone.get('sale-copy').tap()
  await expect(phone.page.getByText('Record copied! New draft created.').first()).toBeVisible()
  await expect(phone.get('report-total')).toHaveText(before!)
  const drafts = (await sheetsOf(standIn)).filter(({ status }) => status === 'draft')
  expect(drafts).toMatchObject([{ day: rejected.day, amount: rejected.amount }])
  await shot(phone, 'copied')
})
