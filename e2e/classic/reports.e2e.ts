/*
 * Checks the older month register and day sheet against figures that can be worked out
 * independently: the month against the stored sales, one day against the day before it. The pages
 * are opened through `openPage`, which signs in first. In between, the roads go offline and delay
 * or refuse requests, to see that figures already loaded stay usable, that a late answer does not
 * replace a newer one, and that a failure is told in words and can be retried.
 */
import { readFile } from 'node:fs/promises'
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { Phone } from '../Phone.ts'
import { expect, patient, road } from '../road.ts'

const MANAGER = '9000000003'

async function openPage(phone: Phone, page: 'day' | 'month', language = 'en') {
  await phone.signIn(MANAGER)
  await phone.open(`/gallery.html?phone&language=${language}#Reports.older`)
  await phone.get(`reports-open-${page}`).tap()
}

road('the month is told in bottles and rupees, and never under another month’s name', async ({ phone, standIn }) => {
  const { daily_sales, shops } = await standIn.call('GET /standin/world')
  const sheets = (daily_sales as { shopId: string; day: string; status: string; lines: { qty: number }[] }[]).filter(
    ({ shopId, status }) => shopId === shops[0].id && (status === 'approved' || status === 'pending'),
  )
  // Adds up bottles by the start of the date, so one function serves both spans: `2024-03` takes
  // the month, `2024-03-07` the single day.
  const soldIn = (time: string) =>
    sheets
      .filter(({ day }) => day.startsWith(time))
      .flatMap(({ lines }) => lines)
      .reduce((sum, { qty }) => sum + qty, 0)
  const today = businessToday()
  const yesterday = addDays(today, -1)
  // Gives the last day of the month before, by stepping back from the first: 2024-03-15 becomes
  // 2024-03-01, then 2024-02-29.
  const monthBefore = (day: IsoDay) => addDays(`${day.slice(0, 7)}-01` as IsoDay, -1)
  await openPage(phone, 'month')
  await phone.get('register-sheet').waitFor()
  // On the first of a month yesterday lies in the month before, so the register has to go back one
  // month to show it.
  if (yesterday.slice(0, 7) !== today.slice(0, 7)) await phone.get('register-month-prev').tap()
  const bottles = phone.get('register-btl')
  await expect(bottles).toHaveText(`${soldIn(yesterday.slice(0, 7))} btl`)
  const total = phone.page.locator(`[data-kind="total"] > [data-day="${Number(yesterday.slice(8))}"]`)
  // Scrolling and looking are repeated together through `toPass`, as the total row may not be
  // there yet after a single scroll.
  const toTheEnd = async () => {
    await phone.get('register-sheet').evaluate((sheet) => sheet.scrollTo(0, sheet.scrollHeight))
    await expect(total).toBeAttached({ timeout: patient(1000) })
  }
  await expect(toTheEnd).toPass()
  await expect(total).toHaveText(String(soldIn(yesterday)))

  await phone.offline()
  await phone.get('register-toggle').tap()
  await expect(toTheEnd).toPass()
  await expect(total).toHaveText(/^₹\d/)
  await phone.offline(false)

  await phone.get('register-category').tap()
  await phone.page.getByText('IMFL', { exact: true }).last().tap()
  await expect(phone.get('register-items')).toHaveText('3 items')
  await phone.get('register-clear').tap()
  await expect(phone.get('register-items')).toHaveText('87 items')

  const twoBefore = monthBefore(monthBefore(yesterday))
  // Holds back one report, while the two taps below ask for two months in a row. The wait of 1600
  // ms outlasts the delay of 1500, so a late answer has had time to arrive before the bottles are
  // compared again.
  await standIn.call('POST /standin/delay', { path: '/api/sales/reports', ms: 1500, times: 1 })
  await phone.get('register-month-prev').tap()
  await phone.get('register-month-prev').tap()
  await expect(phone.get('register-month')).toHaveText(formatDate(twoBefore, 'MMMM yyyy'))
  await expect(bottles).toHaveText(`${soldIn(twoBefore.slice(0, 7))} btl`)
  await phone.page.waitForTimeout(1600)
  await expect(bottles).toHaveText(`${soldIn(twoBefore.slice(0, 7))} btl`)
})

road('the day’s sheet is read, printed and gone with the session', async ({ phone }) => {
  await openPage(phone, 'day')
  const today = businessToday()
  const line = phone.page.locator('tr', { hasText: 'Mayurgarh Gold' })
  // The first two cells are left out, and the next three are opening, sale and closing. An opening
  // of 40 and a sale of 6 must give a closing of 34.
  const figures = async (ago: number) => {
    await phone.get('purcha-date').tap()
    await phone.pickDay(addDays(today, -ago))
    await expect(phone.get('purcha-date')).toHaveText(formatDate(addDays(today, -ago), 'dd/MM/yyyy'))
    await phone.get('purcha-size-750 ML').tap()
    const cells = await line.locator('td').allTextContents()
    return cells.slice(2).map(Number)
  }
  const [opening, sale, closing] = await figures(2)
  expect(closing).toBe(opening! - sale!)
  // Yesterday must open with what the day before closed with. The call also leaves the page on
  // yesterday, which the file name below relies on.
  expect((await figures(1))[0]).toBe(closing)

  const print = async () => {
    const [file] = await Promise.all([phone.page.waitForEvent('download'), phone.get('purcha-pdf').tap()])
    // `latin1` turns each byte into one character, so the binary file can be searched as text.
    return { name: file.suggestedFilename(), text: (await readFile(await file.path())).toString('latin1') }
  }
  const { name, text } = await print()
  expect(name).toBe(`purcha_Balaji_Wines_Main_Road_${addDays(today, -1)}.pdf`)
  expect(text).toMatch(/^%PDF/)
  // Letters of three scripts, each with its own typeface.
  for (const script of ['Devanagari', 'Kannada', 'Telugu']) expect(text).toContain(`NotoSans${script}`)

  // The sheet on the screen can still be switched and printed without a network. The day three
  // days back has not been opened before, so it fails until the phone is online again.
  await phone.offline()
  await phone.get('purcha-stock').tap()
  await expect(line.locator('td').nth(2)).toBeEmpty()
  expect((await print()).text).toMatch(/^%PDF/)
  await phone.get('purcha-date').tap()
  await phone.pickDay(addDays(today, -3))
  await expect(phone.get('purcha-failed')).toContainText('Unable to load report')
  await phone.offline(false)
  await phone.get('purcha-retry').tap()
  await phone.get('purcha-size-750 ML').waitFor()
  await phone.signOutElsewhere()
  await expect(phone.get('purcha-report')).toHaveCount(0)
})

road('in Kannada, too, a sheet says that it could not be had', async ({ phone, standIn }) => {
  await standIn.call('POST /standin/fail', { path: '/api/reports/purcha', status: 403, times: 1 })
  await openPage(phone, 'day', 'kn')
  await expect(phone.get('purcha-failed')).toContainText('ದಿನದ ರಿಜಿಸ್ಟರ್ ಲೋಡ್ ಆಗಲಿಲ್ಲ')
  await phone.get('purcha-retry').tap()
  await phone.page.getByText(/^ಒಟ್ಟು/).last().waitFor()
})
