import { expect, test, vi } from 'vitest'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { readExpense } from './Expense.ts'
import { ExpenseService } from './ExpenseService.ts'
import { expenseSave, writeExpense } from './writeExpense.ts'

test('an expense is read with what it lacks, but not with an amount that is none', () => {
  expect(readExpense(new JsonFields({ expense_date: 'soon' }))).toMatchObject({
    id: '',
    categoryName: 'Expense',
    amount: 0,
    expenseDate: undefined,
  })
  expect(readExpense(new JsonFields({ expense_date: '2026-03-05T00:00:00.000Z' })).expenseDate).toBe('2026-03-05')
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
  expect(parts).toBeCloseTo(summary!.totalExpenses)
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
  const [seen] = world.get(Expenses).all
  const { shop_id: shopId, category_id: id } = seen!
  const expense = {
    shopId,
    amount: 120,
    description: 'Chai',
    day: () => '2026-01-14' as BookingDay,
    paymentMethod: 'cash',
  }
  const written = () =>
    world.get(Expenses).all.filter(({ amount, description }) => amount === 120 && description === 'Chai')
  const save = expenseSave(app, 'expense')
  const write = () => writeExpense(app, save, { ...expense, category: { id, name: 'Diesel' } })
  const POST = { path: '/api/finance/expenses', method: 'POST' }
  await order('fail', { ...POST, status: 504 })
  await order('delay', { ...POST, ms: 1000 })
  if (isBad) await order('fail', { path: '/api/finance/cash/tenant-users', status: 503 })
  const first = write()
  await expect.poll(() => sent.at(-1)).toBe('POST /api/finance/expenses')
  bookExpense(world, world.get(People).known('9000000001'), {
    ...{ shop_id: shopId, category_id: id, amount: 120, description: 'Chai', notes: '', payment_method: 'cash' },
    expense_date: utcMidnight(expense.day()),
  })
  await clock.move(1000)
  expect([await first, written().length]).toEqual(['unknown', 1])
  expect([await write(), written().length]).toEqual(['saved', 2])

  // A server may know its users by other ids than the session does.
  vi.spyOn(app.session, 'getUserId').mockReturnValue(crypto.randomUUID())
  const next = expenseSave(app, 'older-expense')
  await order('fail', { ...POST, cut: true })
  expect([await writeExpense(app, next, { ...expense, category: { id, name: 'Diesel' } }), written().length]).toEqual([
    'saved',
    3,
  ])
})

test('an expense that equals a colleague’s of that day goes out only as another one; one’s own needs no word', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { app, world, clock } = phone
  const { shop_id: shopId, category_id: id } = world.get(Expenses).all[0]!
  const book = (by: string, amount: number) =>
    bookExpense(world, world.get(People).known(by), {
      ...{ shop_id: shopId, category_id: id, amount, description: 'Tempo', notes: '', payment_method: 'upi' },
      expense_date: utcMidnight('2026-01-14'),
    })
  book('9000000001', 121)
  book('9000000003', 130)
  const asked: unknown[] = []
  const write = async (amount: number, isAnother?: boolean, [head, description] = ['Diesel', 'Chai']) => {
    await clock.move(1000)
    const save = expenseSave(app, 'expense')
    const category = { id, name: head! }
    const expense = {
      category,
      shopId,
      amount,
      description: description!,
      day: () => '2026-01-14' as BookingDay,
      paymentMethod: 'cash',
    }
    save.saving.isAnother = async (equal) => {
      asked.push(equal.details)
      return isAnother
    }
    const end = await writeExpense(app, save, expense)
    // Nothing has failed, so the form has no failure to show.
    expect(save.saving.refusal).toBeUndefined()
    return [end, world.get(Expenses).all.filter((one) => one.amount === amount).length]
  }
  expect([await write(130), await write(121), await write(121, false)]).toEqual([
    ['saved', 2],
    ['refused', 1],
    ['refused', 1],
  ])
  expect([await write(121, true), asked.length, asked[0]]).toEqual([['saved', 2], 3, ['Diesel', 'Tempo']])
  // The user was asked about the colleague's expense with the one before, so he isn't asked again. Nor is he asked
  // about money that was spent on something else.
  expect([await write(121), asked.length]).toEqual([['saved', 3], 3])
  book('9000000001', 140)
  expect([await write(140, false, ['Rent', 'Godown']), asked.length]).toEqual([['saved', 2], 3])
  book('9000000001', 150)
  expect([await write(150, false, ['Transport', 'tempo']), asked.length]).toEqual([['refused', 1], 4])
})

test('an expense that didn’t go through isn’t sent unasked after a colleague has written it', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { app, world, order } = phone
  const { shop_id: shopId, category_id } = world.get(Expenses).all[0]!
  const save = expenseSave(app, 'expense')
  const asked: number[] = []
  save.saving.isAnother = async ({ amount }) => {
    asked.push(amount)
    return false
  }
  const day = '2026-01-14' as BookingDay
  const expense = { shopId, day: () => day, amount: 121, description: 'Tempo', paymentMethod: 'upi' }
  const write = () => writeExpense(app, save, { ...expense, category: { id: category_id, name: 'Diesel' } })
  const book = (by: string, amount: number) =>
    bookExpense(world, world.get(People).known(by), {
      ...{ shop_id: shopId, category_id, amount, description: 'Tempo', notes: '', payment_method: 'upi' },
      expense_date: utcMidnight(day),
    })
  // An expense of the user's own shows the app by which id the server knows him, and so which ones are a colleague's.
  book('9000000003', 5)
  await order('fail', { path: '/api/finance/expenses', method: 'POST', status: 502 })
  expect([await write(), asked]).toEqual(['unknown', []])
  book('9000000001', 121)
  expect([await write(), asked]).toEqual(['refused', [121]])
  expect(world.get(Expenses).all.filter(({ amount }) => amount === 121)).toHaveLength(1)
})
