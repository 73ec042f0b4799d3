/*
 * Checks which path decisions go to, how a record is read under the server's keys, and how amounts
 * are written.
 */
import { expect, test } from 'vitest'
import { formatRecordAmount, readRecord, readRecordSettings } from './recordSettings.ts'

// A full address, one starting with two slashes, and one with dots in it all fall back to the
// usual path.
test.each([
  [undefined, '/api/sales/daily-records'],
  ['/api/sales/daily-sales', '/api/sales/daily-sales'],
  ['https://elsewhere.example/api/sales', '/api/sales/daily-records'],
  ['//elsewhere.example/api', '/api/sales/daily-records'],
  ['/api/../standin', '/api/sales/daily-records'],
])('%j decides at %s', (approve_endpoint, path) => {
  expect(readRecordSettings({ approve_endpoint }).path).toBe(path)
})

// The text 'true' does not switch approval on, since only the boolean does, and the zero cash
// amount is left out of the split.
test('a record is read under the keys that the server names', () => {
  const settings = readRecordSettings({ item_title: 'name', show_approve: 'true', show_payment_split: true })
  const record = {
    id: 7,
    name: 'Lake',
    record_date: '2026-01-05T00:00:00Z',
    total_upi_amount: '250000',
    total_cash_amount: 0,
  }
  expect(settings.showApprove).toBe(false)
  expect(readRecord(record, settings)).toMatchObject({
    id: '7',
    title: 'Lake',
    status: 'pending',
    date: '05/01/2026',
    items: '0',
    paid: [['UPI', 250_000]],
  })
})

test.each([
  [250_000, '₹2.5L'],
  [45_678.4, '₹45,678'],
  [999.6, '₹1,000'],
])('%d is %s', (rupees, text) => expect(formatRecordAmount(rupees)).toBe(text))
