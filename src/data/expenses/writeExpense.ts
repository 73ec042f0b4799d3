import type { App } from '#core/App.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Expense } from './Expense.ts'
import type { ExpenseCategory } from './ExpenseCategory.ts'
import { ExpenseService, type NewExpense } from './ExpenseService.ts'

export interface ExpenseToWrite extends Omit<NewExpense, 'categoryId'> {
  /** Or how to get it first: a refusal ends the try, and nothing is written. */
  readonly category: ExpenseCategory | (() => Promise<ExpenseCategory | ApiResponse>)
}

/**
 * Writes one expense into the books, once, whatever becomes of the answer. A listed expense tells neither who has
 * written it nor when; only its id says that it is new. So the day's list is read right before the first try, and
 * without it nothing is sent.
 */
export function writeExpense(app: App, saving: SureSave, { category, ...expense }: ExpenseToWrite) {
  const service = app.get(ExpenseService)
  const listed = () => service.getExpenses({ shopId: expense.shopId, from: expense.day, to: expense.day })
  let known: ReadonlySet<string> | undefined
  let on: ExpenseCategory | undefined

  const send = async (): Promise<ApiResponse> => {
    const found = on ?? (typeof category === 'function' ? await category() : category)
    if (found instanceof ApiResponse) return found
    on = found
    if (!known) {
      const before = await listed()
      if (!before.data) return notSent(before)
      known = new Set(before.data.map(({ id }) => id))
    }
    return service.createExpense({ ...expense, categoryId: found.id })
  }
  const isOurs = (one: Expense) =>
    // Before the list was read nothing was sent.
    known?.has(one.id) === false &&
    isSameWording(one.categoryName, on?.name ?? '') &&
    toPaise(one.amount) === toPaise(expense.amount) &&
    isSameWording(one.description, expense.description) &&
    one.paymentMethod === expense.paymentMethod
  return saving.save(send, async () => {
    const { data } = await listed()
    return data && { isDone: data.some(isOurs) }
  })
}

/** Servers tidy up blanks, and an expense that isn't recognised would be written again. */
export const isSameWording = (one: string, other: string): boolean => tidy(one) === tidy(other)
const tidy = (text: string) => text.trim().replace(/\s+/g, ' ')

/** What has failed before anything was written. Its status tells whether there was a line. */
export const notSent = ({ message, statusCode, code }: ApiResponse): ApiResponse =>
  new ApiResponse({ success: false, message, statusCode, code, mayHaveArrived: false })
