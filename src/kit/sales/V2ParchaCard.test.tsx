/*
 * Draws the sheet card and the day card in a browser, from records read out of JSON, and checks
 * the texts that a user would see. The cases are those where a bare hour or a bare zero would
 * mislead: a sheet sent after midnight or for another year, and sales whose payment is unknown.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { sumOfRecords } from '#data/sales/sales/dayTotals.ts'
import { testView } from '#kit/testView.tsx'
import { V2DinJodCard } from './V2DinJodCard.tsx'
import { V2ParchaCard } from './V2ParchaCard.tsx'

test('a sheet that was sent on another day names the one whose sale it is', async () => {
  // Months count from 0 in `Date`, so `new Date(2026, 0, 15, 0, 40)` is 15 January, 00:40 local
  // time.
  const sheet = (id: string, sent: Date, day = '2026-01-14') =>
    readDailySalesRecord(new JsonFields({ id, record_date: day, created_at: sent.toISOString() }))
  testView(
    <>
      <V2ParchaCard record={sheet('evening', new Date(2026, 0, 14, 22, 15))} />
      <V2ParchaCard record={sheet('night', new Date(2026, 0, 15, 0, 40))} />
      <V2ParchaCard record={sheet('wrong year', new Date(2026, 0, 14, 22, 30), '2025-01-14')} />
    </>,
  )
  await expect.element(page.getByText('14 January · 00:40', { exact: true })).toBeVisible()
  await expect.element(page.getByText('14 January 2025 · 22:30', { exact: true })).toBeVisible()
  // `exact` matters here: the hour must be the whole subtitle, with no day before it.
  await expect.element(page.getByText('22:15', { exact: true })).toBeVisible()
})

test('a sale of which nobody has said how it was paid shows no two zeros', async () => {
  const record = readDailySalesRecord(new JsonFields({ id: 'a', total_sales_amount: 8491 }))
  testView(<V2ParchaCard record={record} />)
  await expect.element(page.getByText('Nobody has said how it was paid')).toBeVisible()
  // This must come after the wait above: on a page not yet drawn, the zeros would be missing as
  // well.
  await expect.element(page.getByText('₹0')).not.toBeInTheDocument()
})

test('a day’s total tells what of it was paid nobody knows how, and not that no cash came in', async () => {
  const sheet = { record_date: '2026-01-14', status: 'approved', total_sales_amount: 8491 }
  // Its 100 must stay out of the unsaid sum, which is 8491 and not 8591. The sheet of 500 adds
  // nothing to it either, being paid by UPI in full.
  const sentBack = { ...sheet, status: 'rejected', total_sales_amount: 100 }
  const records = [sheet, { ...sheet, total_sales_amount: 500, total_upi_amount: 500 }, sentBack].map((json) =>
    readDailySalesRecord(new JsonFields(json)),
  )
  testView(<V2DinJodCard hisaab={{ day: '2026-01-14', records, totals: sumOfRecords(records) }} />)
  await expect.element(page.getByText('₹8,491: Nobody has said how it was paid')).toBeVisible()
  await expect.element(page.getByTestId('v2-din-nakad-2026-01-14')).toHaveTextContent('—')
  await expect.element(page.getByTestId('v2-din-upi-2026-01-14')).toHaveTextContent('₹500')
})
