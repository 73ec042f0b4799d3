/*
 * Checks the reader and the figures on small made-up answers, and the service against a test app
 * with a backend of its own. The service tests sign in first, then compare what the server answers
 * with the backend's own sheets and cash entries, so no totals are written down here.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { readFinanceMatrixDashboard } from './FinanceMatrixDashboard.ts'
import { FinanceMatrixService } from './FinanceMatrixService.ts'
import {
  budgetUsage,
  formatCompactAmount,
  hasVariance,
  healthOf,
  healthScore,
  targetProgress,
  varianceStatus,
  varianceText,
} from './matrixFigures.ts'

const read = (json: object) => readFinanceMatrixDashboard(new JsonFields(json))

// Both halves matter: a gap is filled quietly, but a value of the wrong kind must throw, even deep
// inside a section.
test('what is missing is zero, and one wrong figure makes all unreadable', () => {
  expect(read({ sales: null }).sales).toMatchObject({ totalAmount: 0, topProduct: '', categoryBreakdown: [] })
  expect(read({ cash: { breakdown: { denominations: { 500: 3 } } } }).cash.breakdown?.denominations).toEqual({ 500: 3 })
  for (const wrong of [
    { sales: { transaction_count: 2.5 } },
    { sales: { total_amount: '500' } },
    { cash: { breakdown: { denominations: { 500: 2.5 } } } },
    { insights: ['text'] },
    { generated_at: 'soon' },
  ]) {
    expect(() => read(wrong)).toThrow()
  }
})

// The first two rows lie on either side of the limit. 0.005 is balanced; 0.01 is already "over",
// yet hasVariance wants more than 0.01 and says false. Its text still rounds to 0 behind the plus
// sign.
test.each([
  [0.005, false, 'balanced', '₹0'],
  [0.01, false, 'over', '+₹0'],
  [2500, true, 'over', '+₹2.5K'],
  [-2500, true, 'short', '₹-2,500'],
])('a variance of %d', (variance, isOne, status, text) => {
  const cash = { variance }
  expect([hasVariance(cash), varianceStatus(cash), varianceText(cash)]).toEqual([isOne, status, text])
})

test('a firm’s health, and how far it has come', () => {
  // Nothing can be measured in an empty answer, so the four fallbacks add up: 21 + 25 + 20 + 16 =
  // 82.
  expect(healthScore(read({}))).toBe(82)
  // 74.9 is still "fair": the score isn't rounded before it is named.
  expect([90, 75, 74.9, 40, 0].map((score) => healthOf(score).name)).toEqual([
    ...['excellent', 'good', 'fair', 'needsAttention', 'critical'],
  ])
  const sales = { total_amount: 200, target: 100 }
  // Twice the target earns the full 30 and no more, in place of the fallback of 21. So the score
  // is 91.
  expect(healthScore(read({ sales }))).toBe(82 - 21 + 30)
  // The progress isn't capped as the score is, so 200 of 100 shows as 200 percent.
  expect(targetProgress(read({ sales }).sales)).toBe(200)
  // Half the budget spent gives 75 percent of 20 points, so 15. Nothing spent gives all 20, and
  // twice the budget gives 0.
  for (const [spent, part] of [
    [50, 15],
    [0, 20],
    [200, 0],
  ] as const) {
    expect(healthScore(read({ expenses: { total_spent: spent, budgeted: 100 } }))).toBe(82 - 16 + part)
  }
  // Without a budget there is no division by zero: the usage is 0, whatever was spent.
  expect(budgetUsage({ totalSpent: 5, budgeted: 0 })).toBe(0)
  expect([1_250_000, 999, 1000, 25_000_000].map(formatCompactAmount)).toEqual(['12.50L', '999', '1.0K', '2.50Cr'])
})

test('yesterday’s figures are those of its sheets and of the cash in all hands', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, clock } = phone
  const yesterday = addDays(businessToday(clock.now()), -1)
  const matrix = app.get(FinanceMatrixService)
  const { data } = await matrix.getDashboard('yesterday')
  // Rejected sheets count neither in the total nor in the number of transactions.
  const sheets = world.get(DailySales).all.filter(({ day, status }) => day === yesterday && status !== 'rejected')
  expect(data?.sales).toMatchObject({
    totalAmount: sheets.reduce((sum, { amount }) => sum + amount, 0),
    transactionCount: sheets.length,
  })
  // The sales are those of one day, but a balance is the sum of all entries up to the end of that
  // day, so earlier ones belong to it too.
  const held = world.get(CashBook).entries.filter(({ at }) => businessToday(at) <= yesterday)
  const { cash } = data!
  // Sums of fractions may differ in their last digits, so the balances are compared closely and
  // not exactly.
  expect(cash.actualBalance).toBeCloseTo(held.reduce((sum, { amount }) => sum + amount, 0))
  expect(cash.openingBalance + cash.totalReceived - cash.totalPaid).toBeCloseTo(cash.expectedBalance)
  expect(cash.expectedBalance + cash.variance).toBeCloseTo(cash.actualBalance)
})

test('an insight that was dismissed is gone for the firm; a salesman sees nothing', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const matrix = phone.app.get(FinanceMatrixService)
  const insights = (await matrix.getDashboard('this_month')).data!.insights
  // toEqual compares the order too, so the insights must come in just this one.
  expect(insights.map(({ type }) => type)).toEqual([
    ...['cash_short', 'empty_shelf', 'budget_passed', 'falling_sales', 'target_reached'],
  ])
  await matrix.dismissInsight(insights[0]!.id)
  // Dismissed from the month's list, it is missing from today's as well: four of the five are
  // left.
  expect((await matrix.getInsights('today')).data).toHaveLength(4)
  // The same service goes on under the new sign-in, and the refusal arrives as a status, not as an
  // exception.
  await signIn(phone, '9000000006')
  expect((await matrix.getDashboard('today')).statusCode).toBe(403)
})

test('a report is a file with the figures, or there is none', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const matrix = phone.app.get(FinanceMatrixService)
  const { data } = await matrix.getDashboard('yesterday')
  const file = await matrix.exportReport('csv', 'yesterday')
  // The day in the name is the one on which the report was made, not the one its figures are
  // about.
  expect(file?.name).toBe('finance-yesterday-as-of-2026-01-15.csv')
  expect(await file?.text()).toContain(`"Sales","Total","${data!.sales.totalAmount}"`)
  expect((await matrix.exportReport('excel', 'yesterday'))?.size).toBeGreaterThan(1000)
  expect(await matrix.exportReport('pdf', 'yesterday')).toBeUndefined()
  // The same request gave a file above. After a failure it must give undefined and not throw.
  await phone.order('fail', { path: '/api/finance/matrix/exports' })
  expect(await matrix.exportReport('csv', 'yesterday')).toBeUndefined()
})
