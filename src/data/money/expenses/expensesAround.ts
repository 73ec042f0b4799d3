import type { App } from '#core/App.ts'
import type { Around } from '#core/pending/AlreadyWritten.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import type { Expense } from './Expense.ts'
import { ExpenseService, type NewExpense } from './ExpenseService.ts'

interface ExpenseMarks extends Pick<NewExpense, 'shopId' | 'day' | 'amount' | 'description'> {
  readonly category: { readonly name: string }
}

interface Given {
  /** A head's name in the user's language: a colleague may have written it in another, or used a second category. */
  readonly nameFor?: ((name: string) => string) | undefined
  /** Of the shop and day. */
  readonly list?: (expense: ExpenseMarks) => Promise<ApiResponse<Expense[]>>
}

/** That day's expenses under the same head or in the same words. */
export async function expensesAround(
  app: App,
  expense: ExpenseMarks,
  { nameFor = (name) => name, list }: Given = {},
): Promise<Around | ApiResponse> {
  const { shopId, day, amount, description, category } = expense
  const answer = await (list?.(expense) ?? app.get(ExpenseService).getExpenses({ shopId, from: day, to: day }))
  if (!answer.data) return notReadFirst(answer)
  const isAlike = (one: string, other: string) =>
    isSameWording(nameFor(one).toLowerCase(), nameFor(other).toLowerCase())
  const isMeant = (one: Expense) => isAlike(one.categoryName, category.name) || isAlike(one.description, description)
  const me = app.session.getUserId()
  const there = answer.data
    .filter(isMeant)
    .map(({ id, amount, categoryName, description, createdAt: at, createdBy }) => {
      return { id, amount, details: [categoryName, description].map(nameFor), at, isOwn: !isColleagues(createdBy, me) }
    })
  return { mine: { amount }, there }
}
