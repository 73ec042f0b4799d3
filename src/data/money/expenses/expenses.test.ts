/*
 * Runs the expense code against a test app whose server can be told to fail: reading one expense,
 * listing and summing them, and saving when an answer gets lost. The tests that need a server
 * build their own app and sign in first. Faults are set with `order` before the request they are
 * meant for, and results are checked both in what the service or `save` answers and in what the
 * books in `world` hold.
 */
import { expect, test, vi } from 'vitest'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { readExpense } from './Expense.ts'
import { ExpenseService } from './ExpenseService.ts'
import { expenseBooking } from './expenseBooking.ts'

test('an expense is read with what it lacks, but not with an amount that is none', () => {
  expect(readExpense(new JsonFields({ expense_date: 'soon' }))).toMatchObject({
    id: '',
    categoryName: 'Expense',
    amount: 0,
    expenseDate: undefined,
  })
  expect(readExpense(new JsonFields({ expense_date: '2026-03-05T00:00:00.000Z' })).expenseDate).toBe('2026-03-05')
  // A missing amount is read as 0, but one of the wrong type throws: the text '12' isn't taken for
  // the number 12.
  expect(() => readExpense(new JsonFields({ amount: '12' }))).toThrow()
})

test('lists, categories and the month’s sum come from the books; an answer that holds nothing is no empty list', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { app, world, order } = phone
  const service = app.get(ExpenseService)
  const { all, categories } = world.get(Expenses)
  const { data = [] } = await service.getExpenses({ shopId: all[0]!.shop_id })
  expect(data.map(({ id }) => id)).toEqual(all.map(({ id }) => id))
  const offered = (await service.getCategories()).data?.map(({ name }) => name)
  expect(offered).toEqual(categories.filter(({ is_active }) => is_active).map(({ name }) => name))
  const { data: summary } = await service.getExpenseSummary()
  const parts = summary?.byCategory.reduce((sum, { amount }) => sum + amount, 0)
  // Adding fractions in another order may change the last digits, so the sums are compared only
  // closely.
  expect(parts).toBeCloseTo(summary!.totalExpenses)
  // Success without data has to stay undefined, or callers would take it for a shop that has spent
  // nothing.
  await order('fail', { path: '/api/finance/expenses', status: 200, body: { data: null } })
  expect((await service.getExpenses()).data).toBeUndefined()
})

test.each([
  ['an expense', '9000000003', false],
  ['the first expense of a salesman', '9000000006', false],
  ['the first expense on a bad line', '9000000006', true],
])('%s that got lost isn’t taken for the equal one that a colleague writes meanwhile', async (_, writer, isBad) => {
  const phone = testApp()
  await signIn(phone, writer)
  const { app, world, order, sent, clock } = phone
  const { shop_id: shopId, category_id: id } = world.get(Expenses).all[0]!
  const day = '2026-01-14' as BookingDay
  const category = { id, name: 'Diesel' }
  const expense = { shopId, category, amount: 120, description: 'Chai', day, paymentMethod: 'cash' }
  // Counts equal expenses whoever wrote them, so the colleague's is included in the numbers below.
  const written = () =>
    world.get(Expenses).all.filter(({ amount, description }) => amount === 120 && description === 'Chai')
  const asked = answerWritten(app, false)
  const { save } = entryOf(app, expenseBooking(app))
  const POST = { path: '/api/finance/expenses', method: 'POST' }
  await order('fail', { ...POST, status: 504 })
  // Holds the answer back until the clock is moved, which leaves time to book the colleague's
  // expense.
  await order('delay', { ...POST, ms: 1000 })
  // `hasOwn` needs the team's list when no listed expense bears the user's id; without it, it
  // can't decide.
  if (isBad) await order('fail', { path: '/api/finance/cash/tenant-users', status: 503 })
  const first = save(expense)
  await expect.poll(() => sent.at(-1)).toBe('POST /api/finance/expenses')
  bookExpense(world, world.get(People).known('9000000001'), {
    ...{ shop_id: shopId, category_id: id, amount: 120, description: 'Chai', notes: '', payment_method: 'cash' },
    expense_date: utcMidnight(day),
  })
  await clock.move(1000)
  // The one expense in the books is the colleague's, so the lost one must not count as saved.
  expect([await first, written().length, asked.length]).toEqual(['unknown', 1, 0])
  // It isn't sent unasked either: he may have told him to write it.
  expect([await save(expense), written().length, asked.length]).toEqual(['saved', 2, 1])

  // A server may know its users by other ids than the session does.
  vi.spyOn(app.session, 'getUserId').mockReturnValue(crypto.randomUUID())
  await order('fail', { ...POST, cut: true })
  // From 2 to 3: written exactly once, though the answer was cut and the ids differ.
  expect([await entryOf(app, expenseBooking(app)).save(expense), written().length]).toEqual(['saved', 3])
})
