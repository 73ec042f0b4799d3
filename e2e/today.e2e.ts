import type { Route } from 'playwright'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { Phone } from './Phone.ts'
import { expect, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, SALESMAN] = ['9000000001', '9000000006'] as const
const SALES = '/api/sales/daily-sales'

/**
 * The order counts: callers take the first id as the main shop and the next ones as station,
 * market and lake.
 */
const shopsOf = async (standIn: StandIn): Promise<string[]> =>
  (await standIn.call('GET /standin/world')).shops.map(({ id }: { id: string }) => id)

/**
 * Takes the first rupee amount in a text, without its commas: "₹78,740" gives 78740. A text
 * without one gives NaN, not 0, and that carries through into any sum made with it.
 */
const rupeesIn = (text: string) => Number(/₹([\d,]+)/.exec(text)?.[1]?.replaceAll(',', ''))

/** What the rows of this level come to. */
async function sumOfRows(phone: Phone, rows: string): Promise<number> {
  // What a row shows is empty until the browser has drawn it.
  const texts = await phone.page.locator(rows).allTextContents()
  // A row counts with its first amount alone, and a list without rows comes to 0.
  return texts.reduce((sum, text) => sum + rupeesIn(text), 0)
}

/**
 * Makes the page believe that it was put away and brought back, by overriding visibilityState and
 * sending the event that goes with it. The network and the tab itself stay untouched.
 */
async function leaveAndReturn(phone: Phone): Promise<void> {
  for (const state of ['hidden', 'visible']) {
    await phone.page.evaluate((state) => {
      // Without configurable, the second round could not redefine the property and would throw.
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  }
}

road('an owner sees what his shops have sold, and never a total that lacks one', async ({ phone, standIn }) => {
  const [main = '', station, market, lake, ...others] = await shopsOf(standIn)
  const row = (id = '') => phone.get(`v2-aaj-${id}`)
  await phone.signIn(OWNER)
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  // Cut off before the tab is first opened, so the page has no earlier figures to fall back on.
  await phone.offline()
  await phone.get('v2-tab-1').tap()
  await expect(phone.get('v2-aaj-kul-ruka')).toContainText('7 shops')
  await expect(row(main)).toContainText("Couldn't load sales figures")
  // A zero would read as a day without sales, when in truth nothing is known.
  await expect(phone.page.getByText('₹0')).toHaveCount(0)
  // Nobody has to ask again.
  await phone.offline(false)

  await expect(phone.get('v2-bikri-label')).toContainText('Yesterday')
  await expect(phone.get('v2-aaj-kul-jod')).toHaveText('₹78,740')
  await expect(row(station)).toContainText('₹39,370')
  await expect(row(market)).toContainText('Day Summary read ₹18,250')
  await expect(row(lake)).toContainText('amount not read')
  for (const id of others.slice(0, 3)) await expect(row(id)).toContainText('No sales sheet')
  await expect(phone.get('sawaal-pravesh')).toContainText('7 queries open')

  await phone.get('v2-bikri-agla').tap()
  await expect(phone.get('v2-bikri-label')).toContainText('Today')
  // Today is the last day one can go to.
  await expect(phone.get('v2-bikri-agla')).toBeDisabled()
  await expect(phone.get('v2-aaj-kul-khaali')).toBeVisible()
  await expect(phone.get('sawaal-pravesh')).toHaveCount(0)
  await standIn.call('POST /standin/sheet', { shop_id: main, amount: 1000 })
  // Going to yesterday and back makes the page show the sheet that was posted while today was
  // already open.
  await phone.get('v2-bikri-chip-kal').tap()
  await phone.get('v2-bikri-chip-aaj').tap()
  await expect(row(main)).toContainText('₹1,000')
  await standIn.call('POST /standin/sheet', { shop_id: main, amount: 500 })
  await leaveAndReturn(phone)
  // The second sheet adds to the first: 1,000 + 500. This time returning to the page is enough,
  // without a tap.
  await expect(row(main)).toContainText('₹1,500')

  // Each time: the page also loads by itself when it hears of a new sheet.
  const ofMain = `**${SALES}?shop_id=${main}*`
  // Only the calls for the main shop fail. Its last known ₹1,500 stays, marked as old, but the
  // total goes, because it would rest on a figure that could not be confirmed.
  await phone.page.route(ofMain, (call) => call.fulfill({ status: 503 }))
  await leaveAndReturn(phone)
  await expect(phone.get(`v2-aaj-baasi-${main}`)).toBeVisible()
  await expect(row(main)).toContainText('₹1,500')
  await expect(phone.get('v2-aaj-kul-jod')).toHaveCount(0)
  // The route has to go before the tap, or the new attempt would meet the 503 as well.
  await phone.page.unroute(ofMain)
  // A page that hears of the sheet only now has its total by itself.
  await phone.get('v2-aaj-kul-ruka').or(phone.get('v2-aaj-kul-jod')).tap()
  await expect(phone.get('v2-aaj-kul-jod')).toHaveText('₹1,500')
  await expect(phone.get(`v2-aaj-baasi-${main}`)).toHaveCount(0)

  await phone.get('v2-bikri-chayan').tap()
  await phone.get('v2-bikri-mahina-chuno').tap()
  await phone.get('v2-bikri-mahina-pichhla-saal').tap()
  // Last year is over, so even its December can be chosen.
  await expect(phone.get('v2-bikri-mahina-12')).toBeEnabled()
  await phone.get('v2-bikri-mahina-3').tap()
  await expect(phone.get('v2-bikri-label')).toContainText('March')
  await phone.get('v2-bikri-chip-aur').tap()
  await phone.get('v2-bikri-sab').tap()
  // All history has no period before it, and so no button for going back.
  await expect(phone.get('v2-bikri-pichhla')).toHaveCount(0)
  // The chosen period outlives a change of tab; a new sign-in further down starts from Yesterday
  // again.
  await phone.get('v2-tab-0').tap()
  await phone.get('v2-tab-1').tap()
  await expect(phone.get('v2-bikri-label')).toHaveText('All history')

  await standIn.call('POST /standin/config', { features: { day_queries: { on: false } } })
  await phone.signIn(OWNER)
  await phone.get('v2-tab-1').tap()
  await expect(phone.get('v2-bikri-label')).toContainText('Yesterday')
  // Waits until the page has its figures. Before that, the entry for queries would be missing in
  // any case and the next check would prove nothing.
  await phone.get('v2-aaj-kul-jod').waitFor()
  await expect(phone.get('sawaal-pravesh')).toHaveCount(0)
})

road('neither the total nor late queries move the shop that one is about to tap', async ({ phone, standIn }) => {
  const row = phone.get(`v2-aaj-${(await shopsOf(standIn))[0]}`)
  // Sales answers are held for 700 ms and those about queries for 1500 ms. So the total arrives
  // first and the queries clearly later, and the row can be measured after each.
  const late = (call: Route) =>
    setTimeout(() => void call.continue(), call.request().url().includes('queries') ? 1500 : 700)
  await phone.signIn(OWNER)
  await phone.get('v2-tab-1').tap()
  await phone.get('sawaal-pravesh').waitFor()
  await phone.get('v2-tab-0').tap()
  // Set only after a first visit has shown the queries, so the delays meet a return to the tab.
  await phone.page.route('**/api/sales/**', late)
  await phone.get('v2-tab-1').tap()
  await expect(phone.get('v2-aaj-kul-aa-raha')).toBeVisible()
  // Measured while the total is still loading; both later boxes must equal this one in position
  // and in size.
  const place = await row.boundingBox()
  await phone.get('v2-aaj-kul-jod').waitFor()
  expect(await row.boundingBox()).toEqual(place)
  await phone.get('sawaal-pravesh').waitFor()
  expect(await row.boundingBox()).toEqual(place)
})

road('a sale leads down to the page on which it was written', async ({ phone, standIn }) => {
  const [main] = await shopsOf(standIn)
  const total = async () => rupeesIn(await phone.get('sales-selection-total').innerText())
  await phone.signIn(OWNER)
  await phone.get('v2-tab-1').tap()
  await phone.get('v2-bikri-chip-saat').tap()
  await expect(phone.get(`v2-aaj-parche-${main}`)).toHaveText('6 sheets')
  // A row can hold several amounts, and rupeesIn reads just one. Splitting at the sign and putting
  // it back counts them all: "a ₹1,000 b ₹500" becomes "1,000 b " and "500", which add up to 1500.
  const figures = (await phone.get(`v2-aaj-${main}`).innerText()).split('₹').slice(1)
  const shown = figures.reduce((sum, figure) => sum + rupeesIn(`₹${figure}`), 0)
  await phone.get(`v2-aaj-${main}`).tap()
  await phone.get('sales-selection-total').waitFor()
  expect(await total()).toBe(shown)
  expect(await sumOfRows(phone, '[data-testid^="sales-brand-"]')).toBe(shown)
  // Seven days are chosen, so there is no single day to lead to. With Today chosen, further down,
  // the link is there.
  await expect(phone.get('sales-day')).toHaveCount(0)

  await phone.get('sales-brand-brand:mayurgarh').tap()
  const sizes = phone.page.locator('[data-testid^="sales-size-"]')
  await expect(sizes).toHaveCount(2)
  // The sizes must come to the total of their own level, which is read anew after the step down.
  expect(await sumOfRows(phone, '[data-testid^="sales-size-"]')).toBe(await total())
  await phone.page.goBack()
  await phone.get('sales-brand-brand:thunderkite').tap()
  await phone.get('sales-size-650ml').tap()
  await phone.get('sales-source-images').tap()
  // The button that opens this list shares the prefix of its rows and has to be left out.
  const sources = phone.page.locator('[data-testid^="sales-source-"]:not([data-testid="sales-source-images"])')
  await expect(sources).toHaveText([/Matched pages · 1/, /Register pages · 3/])
  await sources.nth(1).tap()
  await expect(phone.get('v2-photo-viewer')).toContainText('Image 1 of 3')
  await expect(phone.get('v2-photo-viewer-upar')).toContainText('Suresh Yadav')
  await expect(phone.get('v2-photo-viewer-reply')).toHaveCount(0)
  // Posted while five layers lie open, to see that the way back still works and ends on fresh
  // figures: 6 sheets have become 7.
  await standIn.call('POST /standin/sheet', { shop_id: main, amount: 500 })
  // Each step back closes one layer. The names only say which; the loop doesn't use them.
  for (const _ of ['viewer', 'sheet', 'lines', 'sizes', 'brands']) {
    await phone.page.waitForTimeout(400)
    await phone.page.goBack()
  }
  await expect(phone.get('sales-selection-total')).toHaveCount(0)
  await expect(phone.get('v2-bikri-chip-saat')).toHaveAttribute('aria-pressed', 'true')
  await expect(phone.get(`v2-aaj-parche-${main}`)).toHaveText('7 sheets')

  await phone.get('v2-bikri-chip-aaj').tap()
  await phone.tapUntil(phone.get(`v2-aaj-${main}`), phone.get('sales-day'))
  await phone.get('sales-day').tap()
  await expect(phone.page.getByRole('heading', { name: 'Balaji Wines Main Road' })).toBeVisible()
  await phone.page.goBack()

  // Signed out elsewhere, while an answer is still on its way.
  await standIn.call('POST /standin/delay', { path: SALES, ms: 1500 })
  await phone.get('sales-refresh').tap()
  await phone.signOutElsewhere()
  await expect(phone.get('v2-bhasha-hi')).toBeVisible()
  // As long as the delay itself: a late answer has arrived by then and must not bring the shops
  // back to the screen.
  await phone.page.waitForTimeout(1500)
  await expect(phone.page.getByText('Balaji')).toHaveCount(0)
})

road('who has no Today is left with his chats', async ({ phone }) => {
  await phone.signIn(SALESMAN)
  await expect(phone.get('v2-tab-1')).toHaveCount(0)
  // Asking for the tab by its address must end in the inbox too.
  await phone.open('/home?tab=today')
  await phone.get('v2-inbox-scroll').waitFor()
  await expect(phone.get('v2-bikri-explorer')).toHaveCount(0)
})

road('on a phone with a wrong date or zone, each place shows the day that it names', async ({ newPhone, standIn }) => {
  const [main = ''] = await shopsOf(standIn)
  // Taken from the test's own clock, not from the phone's, which is made wrong below.
  const today = businessToday()
  const yesterday = addDays(today, -1)
  // The date ends in its day, and Number drops the leading zero: "2024-03-05" gives 5. The blank
  // after it keeps a 2 from matching 25.
  const named = new RegExp(`Yesterday\\W+${Number(yesterday.slice(8))} `)
  await standIn.call('POST /standin/sheet', { shop_id: main, date: today, amount: 1000 })
  // Where it is another day than in India just now: west of there until the afternoon, then east.
  const zone = Date.now() % 86_400_000 < 10.5 * 3_600_000 ? 'Pacific/Pago_Pago' : 'Pacific/Kiritimati'
  // Three phones: one a day ahead, one a day behind, and one with the right time in a foreign
  // zone. Only daysWrong is held back for the clock; the rest goes to newPhone.
  for (const { daysWrong, ...options } of [{ daysWrong: 1 }, { daysWrong: -1 }, { daysWrong: 0, zone }]) {
    const phone = await newPhone(options)
    // Installed before the sign-in, so the app works with the wrong time from then on.
    await phone.page.clock.install({ time: Date.now() + daysWrong * 86_400_000 })
    await phone.signIn(OWNER)
    await phone.get('v2-tab-1').tap()
    await expect(phone.get('v2-bikri-label')).toHaveText(named)
    await expect(phone.get('v2-aaj-kul-jod')).toHaveText('₹78,740')
    await phone.get('v2-bikri-agla').tap()
    await expect(phone.get('v2-bikri-label')).toContainText('Today')
    await expect(phone.get('v2-bikri-agla')).toBeDisabled()
    // Exactly the sheet posted above for today. Had the phone's own date been used, the amount
    // would have landed under another day.
    await expect(phone.get('v2-aaj-kul-jod')).toHaveText('₹1,000')

    await phone.get('v2-tab-3').tap()
    await phone.get('v2-scope-button').tap()
    await phone.get(`v2-scope-${main}`).tap()
    await expect(phone.get('v2-khate-bikri-note')).toContainText('1 ')

    await phone.get('v2-tab-2').tap()
    await phone.get('v2-stock-bikri-icon').tap()
    await phone.get('v2-bikri-kal').tap()
    await expect(phone.get(`v2-bikri-itihaas-din-${yesterday}`)).toBeVisible()

    await phone.open('/gallery.html?phone#SalesHistory.older')
    await phone.get('gallery-history').tap()
    await phone.get('history-status-all').tap()
    await expect(phone.page.getByRole('heading', { name: 'TODAY' })).toBeVisible()
    await expect(phone.page.getByRole('heading', { name: 'YESTERDAY' })).toBeVisible()
    await phone.open('/gallery.html?phone#QuickSaleAndReport.older')
    await phone.get('gallery-sales-report').tap()
    await phone.get('report-yesterday').tap()
    await expect(phone.get('sales-report')).toContainText(formatDate(yesterday, 'dd MMM yyyy'))
    await phone.open('/gallery.html?phone#Purchases.older')
    await phone.page.getByText('Purchase History').tap()
    await phone.get('history-days').tap()
    await expect(phone.page.locator(`dialog[open] [data-day="${today}"] button`)).toBeEnabled()
    // Tomorrow can't be picked, even on the phone that believes it is tomorrow already. A day that
    // the calendar doesn't draw passes as well.
    await expect(phone.page.locator(`dialog[open] [data-day="${addDays(today, 1)}"] button:enabled`)).toHaveCount(0)

    await phone.open('/home')
    await phone.get('v2-tab-1').tap()
    await expect(phone.get('v2-aaj-kul-jod')).toHaveText('₹78,740')
    // Its owner sets the date right: what was known of the clock is wrong until the next answer.
    await phone.page.clock.setSystemTime(Date.now())
    // Listening starts before the return to the page and is awaited after it; the other way round,
    // a quick request could be missed.
    const askedAnew = phone.page.waitForRequest((request) => request.url().includes(`start_date=${yesterday}`))
    await leaveAndReturn(phone)
    await askedAnew
    await expect(phone.get('v2-bikri-label')).toHaveText(named)
    await expect(phone.get('v2-aaj-kul-jod')).toHaveText('₹78,740')
  }
})
