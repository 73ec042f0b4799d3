import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import type { JsonObject } from '#core/json/JsonObject.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import type { Expense } from './Expense.ts'
import type { ExpenseCategory } from './ExpenseCategory.ts'
import { ExpenseService, type NewExpense } from './ExpenseService.ts'
import { expensesAround, expensesNear } from './expensesAround.ts'
import { hasOwn } from './ownExpenses.ts'

/** An expense on its way into the books. */
export interface SentExpense extends Omit<NewExpense, 'categoryId'> {
  readonly category: ExpenseCategory
  /** What an older version has kept with it: the ids of that day's expenses before it was sent. */
  readonly before?: readonly string[]
}

/**
 * A listed expense doesn't tell when it was written, and seldom by whom; only its id says that it is new. `nameFor`: a head's
 * name in the user's language.
 */
export const expenseBooking = (app: App, nameFor?: (name: string) => string): Booking<SentExpense> => {
  const service = app.get(ExpenseService)
  // Both lists are asked for at once. On a bad line each call more is one more that fails, and then nothing is sent.
  const asked = new SingleFlight<string, ApiResponse<Expense[]>>()
  const list = ({ shopId, day }: Pick<SentExpense, 'shopId' | 'day'>) =>
    asked.run(`${shopId} ${day}`, () => expensesNear(app, { shopId, day }))
  const listed = async (expense: SentExpense) => (await list(expense)).data
  return {
    before: async (expense) => (await listed(expense))?.map(({ id }) => id),
    look: async (expense, { before = expense.before ?? [] }) => {
      const all = await listed(expense)
      return all && hasOwn(app, all, (one) => !before.includes(one.id) && isOf(one, expense))
    },
    around: (expense) => expensesAround(app, expense, { nameFor, list }),
    send: ({ category, before, ...expense }, id) => service.createExpense({ ...expense, categoryId: category.id }, id),
  }
}

/** As versions before `Entry` have left it. */
export const olderExpenses = (typed: (expense: SentExpense) => JsonObject): OlderEntry<SentExpense>[] =>
  ['expense', 'older-expense'].map((name) => ({ name, place: '', typed }))

const isOf = (one: Expense, sent: SentExpense) =>
  (one.expenseDate ?? sent.day) === sent.day &&
  isSameWording(one.categoryName, sent.category.name) &&
  toPaise(one.amount) === toPaise(sent.amount) &&
  isSameWording(one.description, sent.description) &&
  one.paymentMethod === sent.paymentMethod
