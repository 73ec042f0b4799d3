import { readFile } from 'node:fs/promises'
import { type DailySale, paidOf } from '#backend/sales/DailySales.ts'
import { toPaise } from '#core/money/rupees.ts'
import { addDays, businessToday, firstOfMonth } from '#core/time/businessDay.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'

/**
 * Adds in paise, since fractions of rupees drift: 0.1 and 0.2 become 10 and 20, and 30 / 100 gives
 * 0.3. An empty list gives 0.
 */
const sum = <T>(all: readonly T[], rupees: (one: T) => number): number =>
  all.reduce((paise, one) => paise + toPaise(rupees(one)), 0) / 100

/** The first amount that stands there, once there is one. */
async function rupeesIn(phone: Phone, testId: string): Promise<number> {
  // Until an amount stands there the pattern below would find nothing and the reading would throw.
  await expect(phone.get(testId)).toContainText(/₹[\d,]/)
  // '₹78,740' is caught as '78,740' and becomes 78740; words around the amount do not matter.
  return Number(/₹([\d,.]+)/.exec(await phone.get(testId).innerText())![1]!.replaceAll(',', ''))
}

road(
  'the owner reads the same figures of last month on all screens, and they are those of the books',
  async ({ phone, standIn }) => {
    const today = businessToday()
    // The day before the first of this month is the last day of the month before. From 15 January
    // 2026 that is 2025-12-31, and `month` becomes '2025-12'.
    const to = addDays(firstOfMonth(today), -1)
    const month = to.slice(0, 7)
    const world = await standIn.call('GET /standin/world')
    const [main] = world.shops
    // Rejected sheets do not count as sales; all other states do.
    const sheets = (world.daily_sales as DailySale[]).filter(
      ({ day, status }) => day.startsWith(month) && status !== 'rejected',
    )
    const ofMain = sheets.filter(({ shopId }) => shopId === main.id)
    const sold = sum(sheets, ({ amount }) => amount)
    const soldInMain = sum(ofMain, ({ amount }) => amount)

    await phone.signIn('9000000001')
    await phone.get('v2-tab-1').tap()
    await phone.get('v2-bikri-chayan').tap()
    await phone.get('v2-bikri-mahina-chuno').tap()
    // In January last month lies in another year, so the choice of months is first turned back by
    // one year.
    if (month.slice(0, 4) !== today.slice(0, 4)) await phone.get('v2-bikri-mahina-pichhla-saal').tap()
    // The ids carry no leading zero: '05' becomes 5.
    await phone.get(`v2-bikri-mahina-${Number(month.slice(5))}`).tap()
    // The sum of the period shown before may stand there for a moment, so the figure is read until
    // it fits.
    await expect.poll(() => rupeesIn(phone, 'v2-aaj-kul-jod')).toBe(sold)
    await phone.get(`v2-aaj-${main.id}`).tap()
    await expect.poll(() => rupeesIn(phone, 'sales-selection-total')).toBe(soldInMain)
    await phone.page.goBack()

    await phone.get('v2-tab-3').tap()
    await phone.get('v2-scope-button').tap()
    await phone.get(`v2-scope-${main.id}`).tap()
    // Once the cash fits, the shop's figures have loaded, and the next ones are read a single
    // time.
    await expect.poll(() => rupeesIn(phone, 'v2-khate-bikri-nakad')).toBe(sum(ofMain, (sheet) => paidOf(sheet).cash))
    expect(await rupeesIn(phone, 'v2-khate-bikri-upi')).toBe(sum(ofMain, (sheet) => paidOf(sheet).upi))
    const held = (world.cash_holdings as { shop_id: string; balance: number }[]).filter(
      ({ shop_id }) => shop_id === main.id,
    )
    expect(await rupeesIn(phone, 'v2-khate-team-jod')).toBe(sum(held, ({ balance }) => balance))

    const accounts = world.bank_accounts.filter(({ isActive }: { isActive: boolean }) => isActive)
    await phone.open('/bank-accounts')
    expect(await rupeesIn(phone, 'v2-bank-kul')).toBe(sum(accounts, ({ balance }: { balance: number }) => balance))
    const suppliers = world.vendors.filter(({ is_active }: { is_active: boolean }) => is_active)
    const due = sum(suppliers, ({ outstanding_balance: owed }: { outstanding_balance: number }) => owed)
    await phone.open('/vendors')
    expect(await rupeesIn(phone, 'v2-godam-kul')).toBe(due)

    await phone.open('/gallery.html?phone#Finance.older')
    await phone.get('money-home').tap()
    await phone.get('finance-matrix').tap()
    await phone.get('matrix-last_month').tap()
    await phone.get('matrix-details').waitFor()
    await phone.get('matrix-export').tap()
    // Waits from before the tap, so that a quick download is not missed.
    const download = phone.page.waitForEvent('download')
    await phone.get('matrix-export-csv').tap()
    // The file holds the bare number, without sign or separators, as JavaScript prints it.
    expect(await readFile(await (await download).path(), 'utf8')).toContain(`"Sales","Total","${sold}"`)

    // Only another address loads the page anew.
    await phone.open('/gallery.html?phone&language=en#Reports.older')
    await phone.get('reports-open-month').tap()
    await phone.get('register-month-prev').tap()
    // The register has no room for paise.
    await expect.poll(() => rupeesIn(phone, 'register-amount')).toBe(Math.round(soldInMain))
  },
)
