/*
 * Checks excise licences, daily reports and security codes, first through their JSON readers and
 * then through ExciseProvider against the test app's own backend. The provider tests begin with
 * `firm`, which signs in and loads before anything is compared. Many then order a fault for a
 * path, which has to stand before the call that is to meet it. What the provider shows afterwards
 * is compared with the expected outcome, and in places with what the backend holds.
 */
import { expect, test, vi } from 'vitest'
import { DayRegister } from '#backend/reports/DayRegister.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields, listOf } from '#core/json/JsonFields.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday, phoneToday } from '#core/time/businessDay.ts'
import { localMidnight, localTime } from '#core/time/wireTime.ts'
import { allBottlesOf, readDailyReport } from './ExciseDailyReport.ts'
import { readLicense, readLicenseType, statusText } from './ExciseLicense.ts'
import { ExciseProvider } from './ExciseProvider.ts'
import { readCodeStats, readSecurityCode } from './SecurityCode.ts'
import en from './texts/en.ts'

const PATH = '/api/excise'

/**
 * Signs in and waits for the first load, so tests may read the provider's lists at once. `save`
 * makes a new SureSave with each call, as every change here gets its own.
 */
async function firm(person = '9000000003') {
  const phone = testApp()
  await signIn(phone, person)
  const excise = phone.app.get(ExciseProvider)
  await excise.refreshAll()
  // Looks the table up when it is called, not when the firm is set up, so it shows what the
  // backend holds after a change.
  const held = <T>(name: string) => phone.world.holds()[name] as T[]
  return { ...phone, excise, held, save: () => new SureSave(phone.app) }
}

const license = {
  id: 'l1',
  tenant_id: 't1',
  shop_id: 's1',
  license_number: 'FL2A/1',
  license_type: 'fl2a',
  issue_date: '2026-03-05',
  expiry_date: '2027-03-05T00:00:00',
  monthly_fee: 1500,
  created_at: '2026-03-05',
  updated_at: '2026-03-05',
}

test('licenses and codes are read as the state writes them', () => {
  // Lays single fields over a complete licence, so each case differs from a readable one only in
  // what it names.
  const read = (more: object) => readLicense(new JsonFields({ ...license, ...more }))
  expect(read({}).issueDate).toBe('2026-03-05')
  // Midnight of 1 April in India is 14:30 on 31 March in New York. A reader that converted to the
  // phone's zone would answer 2026-03-31; the day has to stay as written. `issued_date` also wins
  // over `issue_date` here.
  vi.stubEnv('TZ', 'America/New_York')
  expect(read({ issued_date: '2026-04-01T00:00:00+05:30' }).issueDate).toBe('2026-04-01')
  vi.unstubAllEnvs()
  // One licence without a tenant makes the whole list fail; it isn't left out silently.
  expect(() => listOf(readLicense)([license, { ...license, tenant_id: null }])).toThrow()
  // Case and a hyphen make no difference, but a space does: "FL 2A" falls back to composite, like
  // an empty or unknown type.
  const types = ['fl2a', 'Fl-17', 'cl2', 'FL 2A', '', 'CL-5'].map(readLicenseType)
  expect(types).toEqual(['fl2a', 'fl17', 'cl2', 'composite', 'composite', 'composite'])

  const code = (status: string) =>
    readSecurityCode(new JsonFields({ id: '1', security_code: 'A', product_id: 'p', status }))
  // The unknown "lost" falls back to inStock, while the capitals of "Returned" do no harm.
  expect(['InStock', 'lost', 'Returned'].map((status) => code(status).status)).toEqual([
    'inStock',
    'inStock',
    'returned',
  ])
  expect(code('sold').shopId).toBe('')
  expect(Object.values(readCodeStats(new JsonFields({})))).toEqual([0, 0, 0, 0, 0])
})

// Both ends of the 30 days are tried: 5 April is 31 days after 5 March and still Active, 4 April
// is 30 days after it. The last day itself counts as today, and only the day after it as expired.
test.each([
  ['2026-04-05', 'Active'],
  ['2026-04-04', 'Expiring Soon (30 days)'],
  ['2026-03-06', 'Expiring Soon (1 day)'],
  ['2026-03-05', 'Expiring Soon (today)'],
  ['2026-03-04', 'Expired'],
] as const)('a license until %s is "%s" through all of 5 March in India', (expiryDate, text) => {
  // The first and last second of 5 March in India, which is 5:30 ahead of UTC: 18:30Z on the 4th
  // is 00:00, 18:29:59Z on the 5th is 23:59:59.
  for (const time of ['2026-03-04T18:30:00Z', '2026-03-05T18:29:59Z'])
    expect(statusText(en, { expiryDate }, new Date(time))).toBe(text)
})

test('a report counts low-alcohol goods, and is nothing without its stock', () => {
  // The only goods are low-alcohol ones, so the sum of 7 below can come from nowhere else.
  const stock = { low_alcohol: [{ product_id: 'p', product_name: 'Mango Spark', quantity: 7, value: 770 }] }
  const json = {
    id: 'r1',
    shop_id: 's1',
    license_id: 'l1',
    report_date: '2026-03-05T17:20:00.000',
    consideration_fee_paid: 0,
    opening_stock: stock,
    stock_lifted: {},
    sales: {},
    returns: {},
    closing_stock: stock,
  }
  // The JSON says nothing of an upload, which reads as not uploaded after 0 attempts. An empty
  // `sales` counts 0 bottles, but null in its place makes the report unreadable.
  const report = readDailyReport(new JsonFields(json))
  expect(report).toMatchObject({ reportDate: '2026-03-05', uploadedToPortal: false, uploadAttempts: 0 })
  expect([allBottlesOf(report.openingStock), allBottlesOf(report.sales)]).toEqual([7, 0])
  expect(() => readDailyReport(new JsonFields({ ...json, sales: null }))).toThrow()
})

test('the demo firm has something of everything', async () => {
  const { excise, clock, world } = await firm('9000000006')
  expect(excise.dashboard.value).toMatchObject({ complianceScore: 87.9, activeLicenses: 4, pendingReports: 3 })
  const texts = excise.licenses.value!.map((one) => statusText(en, one, clock.now()))
  expect(texts).toEqual(['Active', 'Expiring Soon (20 days)', 'Expiring Soon (today)', 'Expired', 'Active'])
  // The licence that ends today is among those expiring soon, not among the expired: 20 days and
  // today make the 2.
  expect([excise.expiredLicenses.length, excise.expiringSoonLicenses.length]).toEqual([1, 2])
  expect([excise.dailyReports.value!.length, excise.pendingUploadReports.length]).toEqual([10, 3])
  expect(excise.securityCodeStats.value).toMatchObject({ totalCodes: 300, sold: 90 })
  // A day that is refused comes back as a `refusal` in the answer; nothing is thrown.
  const { refusal } = await excise.autoGenerateReport(world.get(Shops).all[0]!.id, localMidnight('2020-01-01'))
  expect(refusal?.reason).toBe('denied')
})

test('a firm of which nothing is known has no score', async () => {
  const { excise } = await firm()
  // Emptying the licences alone leaves the score, as there are still reports. Only when both lists
  // are empty is it undefined.
  excise.licenses.take([])
  expect(excise.complianceScore).toBe(87.9)
  excise.dailyReports.take([])
  expect(excise.complianceScore).toBeUndefined()
})

test('one refused load leaves the other figures, and its own old ones', async () => {
  const { excise, order } = await firm()
  const before = excise.licenses.value
  // Only the licences' path fails, so the dashboard and the reports, loaded by the same
  // `refreshAll`, show whether one failure spreads.
  await order('fail', { path: `${PATH}/licenses`, status: 400, body: { error: 'Closed for today' } })
  await excise.refreshAll()
  expect(excise.licenses).toMatchObject({ value: before, failure: { said: 'Closed for today' } })
  expect([excise.dashboard.hasFailed, excise.dailyReports.hasFailed]).toEqual([false, false])
})

test('a renewal whose answer is lost stands in the list all the same', async () => {
  const { excise, order, save } = await firm()
  // The id is taken now, because the renewed licence leaves `expiredLicenses` and couldn't be
  // found there later.
  const { id } = excise.expiredLicenses[0]!
  const day = addDays(businessToday(), 800)
  // With `cut` the change is made but its answer never arrives, so "saved" has to be found out in
  // some other way.
  await order('fail', { path: `${PATH}/licenses/${id}`, cut: true })
  expect(await excise.renewLicense(save(), id, day)).toBe('saved')
  expect(excise.licenses.value!.find((one) => one.id === id)!.expiryDate).toBe(day)
  expect(excise.expiredLicenses).toEqual([])

  // A date that was written down wrongly can be put right.
  expect(await excise.renewLicense(save(), id, addDays(day, -1))).toBe('saved')
  expect(excise.licenses.value!.find((one) => one.id === id)!.expiryDate).toBe(addDays(day, -1))
})

test('a report is that of the shop and day that were asked for, and is filed once', async () => {
  const { excise, world, clock, order, held, save } = await firm()
  const [main, other] = world.get(Shops).all
  // Exactly 24 hours back, in milliseconds. The time of day stays, so the report is asked for with
  // a moment within the day and not with its midnight.
  const yesterday = new Date(clock.now().getTime() - 86_400_000)
  const day = phoneToday(yesterday)
  for (const shop of [main!, other!]) {
    // Ordered anew for each shop, as each of the two requests is to lose its answer.
    await order('fail', { path: `${PATH}/daily-reports/auto-generate`, cut: true })
    const { report } = await excise.autoGenerateReport(shop.id, localTime(yesterday))
    expect(report).toMatchObject({ shopId: shop.id, reportDate: day })
    // The backend's own register is the measure: opening, receipt, sale and closing are summed
    // over its lines and must equal the bottles in the report, in that order.
    const sheet = world.get(DayRegister).of(shop.id, day)
    const sumOf = (of: 'opening' | 'receipt' | 'sale' | 'closing') => sheet.reduce((sum, line) => sum + line[of], 0)
    const { openingStock, stockLifted, sales, closingStock } = report!
    expect([openingStock, stockLifted, sales, closingStock].map(allBottlesOf)).toEqual([
      sumOf('opening'),
      sumOf('receipt'),
      sumOf('sale'),
      sumOf('closing'),
    ])
  }
  // Both reports have joined the list although neither answer came through.
  expect(excise.dailyReports.value).toHaveLength(12)
  // The one of this morning is no proof that it was made again.
  await order('fail', { path: `${PATH}/daily-reports/auto-generate`, status: 502 })
  // Neither a report nor a refusal: after a 502 it isn't known what happened. The next call meets
  // no fault and gets the report, which takes the place of the earlier one, so the list stays at
  // 12.
  expect(await excise.autoGenerateReport(main!.id, localMidnight(day))).toEqual({})
  expect(await excise.autoGenerateReport(main!.id, localMidnight(day))).toMatchObject({ report: { reportDate: day } })
  expect(excise.dailyReports.value).toHaveLength(12)

  const { id } = excise.dailyReports.value!.find((one) => one.shopId === main!.id && one.reportDate === day)!
  // Filing loses its answer too. The backend's count of 1 attempt shows that it wasn't sent a
  // second time to find out.
  await order('fail', { path: `${PATH}/daily-reports/${id}`, cut: true })
  expect(await excise.uploadReportToPortal(save(), id)).toBe('saved')
  expect(excise.dailyReports.value!.find((one) => one.id === id)?.uploadedToPortal).toBe(true)
  expect(held<{ id: string }>('excise_reports').find((one) => one.id === id)).toMatchObject({ attempts: 1 })
})

test('codes are damaged all or none; only the state’s own word makes one false', async () => {
  const { excise, order, save } = await firm()
  // `statusOf` takes for granted that the codes are loaded and that the one asked for is among
  // them.
  await excise.securityCodes.load()
  const statusOf = (code: string) => excise.securityCodes.value!.find((one) => one.securityCode === code)!.status
  // Kept in a variable because the reason for the refusal is read from it afterwards.
  const first = save()
  // "XX" belongs to no bottle, so the good code beside it must stay in stock as well.
  expect(await excise.markCodesDamaged(first, ['UP26000001', 'XX'], 'Broken')).toBe('refused')
  expect(first.refusal?.said).toBe('No bottle has these codes: XX')
  expect(statusOf('UP26000001')).toBe('inStock')
  await order('fail', { path: `${PATH}/security-codes/mark-damaged`, cut: true })
  expect(await excise.markCodesDamaged(save(), ['UP26000001', 'UP26000002'], 'Broken')).toBe('saved')
  expect(statusOf('UP26000002')).toBe('damaged')

  expect(await excise.validateSecurityCode('UP26000003')).toMatchObject({ success: true })
  // A blank code is answered with 404 and words to show; it doesn't throw.
  expect(await excise.validateSecurityCode(' ')).toMatchObject({ statusCode: 404, said: 'No bottle has this code' })
})

test('what comes after a sign-out is shown to nobody', async () => {
  const { app, excise, order, clock } = await firm()
  // Four requests under the path are held back for 2000 ms, long enough for the sign-out to
  // overtake them.
  await order('delay', { path: PATH, ms: 2000, times: 4 })
  // Not awaited yet, so the session ends while the loads are still on their way. Moving the clock
  // by 3000 ms then lets the answers in, and the lists must stay undefined.
  const late = excise.refreshAll()
  await app.session.clearSession()
  await clock.move(3000)
  await late
  await settle()
  expect([excise.dashboard.value, excise.licenses.value, excise.dailyReports.value]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})
