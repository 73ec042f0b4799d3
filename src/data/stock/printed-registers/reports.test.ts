/*
 * Checks the printed registers from the service down to the order of their lines. The first test
 * fetches real previews through the test app and holds them against the backend's sales figures
 * and the monthly register. The others need no app: they give the readers and the label helpers
 * small values made by hand.
 */
import { expect, test } from 'vitest'
import { sheetsOf } from '#backend/finance/matrixFigures.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { MonthlyRegisterService } from './MonthlyRegisterService.ts'
import { readPurchaReport } from './PurchaReport.ts'
import { PurchaReportService } from './PurchaReportService.ts'
import { inOrder, itemLabel, prettyBrandName } from './purchaItems.ts'

test('a day opens with what the one before has left, and the month tells the same sales', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { all } = phone.world.get(Shops)
  const [shop] = all
  const today = businessToday(phone.clock.now())
  const reports = phone.app.get(PurchaReportService)
  // The day is counted backwards from today: 0 is today, 5 is five days ago.
  const linesOf = async (ago: number) => {
    const report = (await reports.fetchPreview(addDays(today, -ago), shop!.id))!
    expect(dayOf(report.reportDate)).toBe(addDays(today, -ago))
    return report.pages.flatMap(({ categories }) => categories.flatMap(({ items }) => items))
  }
  // The place in this list is the number of days ago, which the comparison below relies on.
  const days = await Promise.all([0, 1, 2, 3, 4, 5].map(linesOf))
  for (const [ago, lines] of days.entries()) {
    const sheets = sheetsOf(phone.world, [shop!.id], { from: addDays(today, -ago), to: addDays(today, -ago) })
    const sold = sheets.flatMap((sheet) => sheet.lines).reduce((sum, { qty }) => sum + qty, 0)
    expect(lines.reduce((sum, { sale }) => sum + sale, 0)).toBe(sold)
    for (const line of lines) {
      expect(line.total).toBe(line.openingStock + line.receipt)
      expect(line.closingStock).toBe(line.total - line.sale)
      // One place earlier is one day later: for 3 days ago it is the sheet of 2 days ago. For
      // today it is `days[-1]`, which is undefined, so nothing is compared.
      const next = days[ago - 1]?.find(({ productId }) => productId === line.productId)
      if (next) expect(next.openingStock).toBe(line.closingStock)
    }
  }
  const yesterday = addDays(today, -1)
  const month = await phone.app.get(MonthlyRegisterService).getMonthlyRegister(yesterday.slice(0, 7), shop!.id)
  // The month's list starts at 0 for the 1st, so the 5th stands at place 4.
  const sold = month!.categories.flatMap(({ products }) =>
    products.map(({ qty }) => qty[Number(yesterday.slice(8)) - 1]!),
  )
  expect(sold.reduce((sum, qty) => sum + qty, 0)).toBe(days[1]!.reduce((sum, { sale }) => sum + sale, 0))

  // The service asks for all categories, yet this shop's report comes back as "beer", its sizes
  // from the largest to the smallest.
  const beer = (await reports.fetchPreview(yesterday, all[4]!.id))!
  expect(beer.categoryFilter).toBe('beer')
  expect(beer.pages.map(({ size }) => size)).toEqual(['KEG 30L', '1.5 L', '650 ML', '500 ML', '330 ML'])
  // There is no sheet for tomorrow, which the service tells as undefined.
  expect(await reports.fetchPreview(addDays(today, 1), shop!.id)).toBeUndefined()
})

test('half a bottle makes a report unreadable', () => {
  const item = { brand_name: 'VSOP', rate: 120, sale: 2 }
  const json = {
    report_date: '2026-03-05T00:00:00Z',
    generated_at: '2026-03-05T10:00:00Z',
    pages: [{ size: '650 ML', categories: [{ category_name: 'Beer', items: [item] }], grand_sale: 2 }],
  }
  const report = readPurchaReport(new JsonFields(json))
  expect(report).toMatchObject({ categoryFilter: 'non_beer', viewMode: 'category', showOpening: true })
  // Each case spoils one field of a report that was readable: a count that isn't whole, a date
  // that is none, and a number where a text belongs.
  for (const wrong of [{ total_sale: 3.5 }, { report_date: 'yesterday' }, { shop_name: 7 }])
    expect(() => readPurchaReport(new JsonFields({ ...json, ...wrong }))).toThrow()
})

// Only a whole word keeps its capitals: "XXX" does, but "8PM" isn't "PM" and becomes "8Pm". The
// first letter is raised even after digits.
test.each([
  ['SILVER  RIVER-GIN', 'Silver River-Gin'],
  ['NO.1 RESERVE XXX RUM', 'No.1 Reserve XXX Rum'],
  ["180ML SILVER'S PRIDE", "180Ml Silver's Pride"],
  [' vsop 8PM -a-', 'VSOP 8Pm -A-'],
  [' \t ', ''],
])('%j reads %j', (raw, pretty) => expect(prettyBrandName(raw)).toBe(pretty))

test('lines stand by rate, then by what they are called', () => {
  const of = (displayName: string, brandName: string, rate: number) =>
    ({ displayName, brandName, rate }) as Parameters<typeof itemLabel>[0]
  // Zebra comes first for its rate of 0. The rest share 90 and go by label without regard to case;
  // an empty or blank display name gives way to the brand name.
  const lines = [of('', 'OLD FORT', 90), of(' ', 'amber', 90), of('Zebra', '', 0), of('bell', 'X', 90)]
  expect(inOrder(lines).map(itemLabel)).toEqual(['Zebra', 'Amber', 'bell', 'Old Fort'])
})
