/*
 * Pins the arithmetic of dayFigures on sheets made from server-shaped JSON, which pass through
 * readDailySalesRecord, so the reading of the fields is tested along with the sums. The table
 * compares what was collected with what should be in hand; the tests after it cover sizes,
 * percentages, periods and missing days. Dates are handed in as fixed texts, so no result depends
 * on the clock.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { changeSince, dayFigures, missingDays, periodRange, purchasesWithoutAmount, stripRange } from './dayFigures.ts'

/**
 * json is spread last, so a case can override the id, the day and the status 'approved', without
 * which a sheet would not be summed.
 */
const sheet = (json: object) =>
  readDailySalesRecord(new JsonFields({ id: '1', record_date: '2026-03-07', status: 'approved', ...json }))
const paid = (total: number, cash: number, more: object = {}) =>
  sheet({ total_sales_amount: total, total_cash_amount: cash, ...more })
const nothing = { purchaseAmount: 0, purchaseCount: 0, expenseAmount: 0 }

// In the third row 11,250.10 − 2000.05 − 250 leaves 9000.05, exactly the cash, so the sums must
// not drift by fractions of a paisa. In the last, ' Pending ' must be recognised despite its
// capital and spaces.
test.each([
  ['what was collected is a few paise more', [paid(10_000, 10_000.3)], nothing, { isEqual: true }],
  ['₹500 are short', [paid(10_000, 9500)], nothing, { isEqual: false, difference: -500 }],
  [
    'purchases and expenses go off it',
    [paid(11_250.1, 9000.05)],
    { purchaseAmount: 2000.05, purchaseCount: 1, expenseAmount: 250 },
    { expected: 9000.05, difference: 0, isEqual: true },
  ],
  [
    'without a summary nobody knows what should be in hand',
    [paid(10_000, 10_000)],
    undefined,
    { sale: 10_000, expected: undefined, difference: undefined, isEqual: false },
  ],
  [
    'only approved sheets count, and those that wait are told apart',
    [
      paid(100, 100),
      paid(4560.4, 0, { status: ' Pending ' }),
      ...['rejected', 'draft', 'returned', 'parked'].map((status) => paid(9, 9, { status })),
    ],
    nothing,
    { count: 1, sale: 100, pending: { count: 1, amount: 4560.4 } },
  ],
] as const)('%s', (_, sheets, summary, figures) => {
  expect(dayFigures(sheets, summary)).toMatchObject(figures)
})

test('bottles are added up by size, unless a list has cut the sheet', () => {
  const item = (category_name: string, size: string, total_amount: number) => ({ category_name, size, total_amount })
  // '750 ML' and '750' are one size, 100.1 + 100.2 = 200.3, and beer goes under 'Beer' instead of
  // its size.
  const items = [item('Non-Beer', '750 ML', 100.1), item('Beer', '650 ML', 150), item('Rum', '750', 100.2)]
  expect(dayFigures([sheet({ items })], nothing).sizes).toEqual([
    ['750ml', 200.3],
    ['Beer', 150],
  ])
  // Three items of 60 would give sizes that are too low, so there are none.
  expect(dayFigures([sheet({ items, total_items: 60 })], nothing).sizes).toBeUndefined()
})

test('a change needs a sale before it, a purchase its amount, a period its days', () => {
  expect([changeSince(10_000, 11_250), changeSince(0, 5), changeSince(undefined, 5)]).toEqual([
    12.5,
    undefined,
    undefined,
  ])
  expect(purchasesWithoutAmount({ ...nothing, purchaseCount: 2 })).toBe(2)
  // One rupee is enough for the purchases to count as having an amount.
  expect(purchasesWithoutAmount({ ...nothing, purchaseCount: 2, purchaseAmount: 1 })).toBe(0)
  const chosen = { from: '2026-02-03', to: '2026-02-05' } as const
  // Six days before 7 March is 1 March, so week and month agree here.
  const ranges = (['Day', 'Week', 'Month', 'Custom'] as const).map((one) => periodRange(one, '2026-03-07', chosen))
  expect(ranges.map(({ from, to }) => `${from} ${to}`)).toEqual([
    '2026-03-07 2026-03-07',
    '2026-03-01 2026-03-07',
    '2026-03-01 2026-03-07',
    '2026-02-03 2026-02-05',
  ])
})

test('a day is missing when the shop was there and nobody has sent its sale', () => {
  const on = (record_date: string, status = 'approved') => sheet({ record_date, status })
  // A pending sheet counts as written, a rejected one does not.
  const sheets = [on('2026-03-06'), on('2026-03-05', 'pending'), on('2026-03-04', 'rejected'), on('2026-03-01')]
  expect(missingDays(sheets, '2026-03-07', '2026-03-03')).toEqual(['2026-03-04', '2026-03-03'])
  expect(missingDays([], '2026-03-07', '2026-03-07')).toEqual([])
  expect(missingDays([], '2026-03-07', undefined)).toHaveLength(7)
  // 6 + 2 would be 8 March, past today, so the strip ends on the 7th and begins earlier to keep
  // its five days.
  expect(stripRange('2026-03-06', '2026-03-07')).toEqual({ from: '2026-03-03', to: '2026-03-07' })
  expect(stripRange('2026-02-10', '2026-03-07')).toEqual({ from: '2026-02-08', to: '2026-02-12' })
})
