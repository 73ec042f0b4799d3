import type { App } from '#core/App.ts'
import { type Around, SMALL_SUM } from '#core/pending/AlreadyWritten.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import { addDays, eveningOf } from '#core/time/businessDay.ts'
import type { Expense } from './Expense.ts'
import { ExpenseService, MOST_LISTED_EXPENSES, type NewExpense } from './ExpenseService.ts'

interface ExpenseMarks extends Pick<NewExpense, 'shopId' | 'day' | 'amount' | 'description'> {
  readonly category: { readonly name: string }
}

interface Given {
  /** A head's name in the user's language: a colleague may have written it in another, or used a second category. */
  readonly nameFor?: ((name: string) => string) | undefined
  /** As `expensesNear` answers. */
  readonly list?: (expense: ExpenseMarks) => Promise<ApiResponse<Expense[]>>
}

/** Of the day before its own until now: it may have been left open overnight. */
export async function expensesNear(app: App, { shopId, day }: Pick<NewExpense, 'shopId' | 'day'>) {
  const { evening } = app.get(ServerClock)
  const service = app.get(ExpenseService)
  const near = await service.getExpenses({ shopId, from: addDays(day, -1), to: day < evening ? evening : day })
  // The list ends with the newest, and its own day may be missing.
  const isCut = near.data !== undefined && near.data.length >= MOST_LISTED_EXPENSES
  return isCut ? service.getExpenses({ shopId, from: day, to: day }) : near
}

/**
 * That day's expenses under the same head or in the same words. Of the days beside it large ones count, too, and what was
 * left open overnight: it has the day on which it was begun. People spend the same on tea each day, and would be asked each
 * day.
 */
export async function expensesAround(
  app: App,
  expense: ExpenseMarks,
  { nameFor = (name) => name, list }: Given = {},
): Promise<Around | ApiResponse> {
  const { day, amount, description, category } = expense
  const answer = await (list?.(expense) ?? expensesNear(app, expense))
  if (!answer.data) return notReadFirst(answer)
  const isNear = ({ expenseDate = day, createdAt, amount }: Expense) =>
    expenseDate >= day || amount > SMALL_SUM || (createdAt !== undefined && eveningOf(createdAt) > expenseDate)
  const isAlike = (one: string, other: string) =>
    isSameWording(nameFor(one).toLowerCase(), nameFor(other).toLowerCase())
  const isMeant = (one: Expense) => isAlike(one.categoryName, category.name) || isAlike(one.description, description)
  const me = app.session.getUserId()
  const there = answer.data
    .filter((one) => isNear(one) && isMeant(one))
    .map(({ id, amount, categoryName, description, createdAt: at, createdBy }) => {
      const details = [categoryName, description].map(nameFor)
      return { id, amount, details, at, isOwn: !isColleagues(createdBy, me), isDaily: true }
    })
  return { mine: { amount }, there }
}
