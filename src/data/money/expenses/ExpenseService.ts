/*
 * Reads a tenant's expenses, categories and monthly summary from the server, and writes new
 * expenses and categories. Answers go through the read functions of the neighbouring files, which
 * put defaults in place of missing fields. Both writes carry an EntryId in their body; a caller
 * that repeats a write has to pass the same id again, as ExpenseCategories does by keeping one for
 * each head. An expense needs a category id, so a head without a category has to go through
 * ExpenseCategories.ensure first.
 */
import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { readExpense } from './Expense.ts'
import { readExpenseCategory } from './ExpenseCategory.ts'
import { readExpenseSummary } from './ExpenseSummary.ts'

const EXPENSES = '/api/finance/expenses'
const CATEGORIES = '/api/finance/expense-categories'

/** How many expenses the server lists at most. */
export const MOST_LISTED_EXPENSES = 100

export interface NewExpense {
  readonly categoryId: string
  readonly shopId: string
  /** In rupees. */
  readonly amount: number
  readonly description: string
  readonly day: BookingDay
  readonly paymentMethod: string
  readonly notes?: string | undefined
}

interface ExpenseFilter {
  /** Without it the expenses of all shops are meant. */
  readonly shopId?: string | undefined
  readonly from?: IsoDay | undefined
  readonly to?: IsoDay | undefined
}

/** What the server can be asked about a tenant's expenses. Screens write one by `expenseBooking`. */
export class ExpenseService extends InApp {
  private readonly server = this.app.get(ApiClient)

  /**
   * A missing or empty filter is left out of the query. The limit is sent each time, so a list of
   * 100 may be incomplete.
   */
  getExpenses = ({ shopId, from, to }: ExpenseFilter = {}) =>
    this.server.get(EXPENSES, {
      query: {
        ...(from && { start_date: from }),
        ...(to && { end_date: to }),
        ...(shopId && { shop_id: shopId }),
        limit: String(MOST_LISTED_EXPENSES),
      },
      read: objectOf((answer) => answer.list('expenses', readExpense, 'skip')),
    })

  /** The categories that can still be chosen. */
  getCategories = () => this.server.get(CATEGORIES, { read: objectOf(readOffered) })

  /** Answers the id of the new category. */
  createCategory = (name: string, description: string, id: EntryId) =>
    this.server.post(CATEGORIES, {
      body: withRequestId({ name, description }, id),
      read: objectOf((category: JsonFields) => category.text('id') ?? ''),
    })

  createExpense = async (expense: NewExpense, id: EntryId) => {
    const response = await this.server.post(EXPENSES, {
      body: withRequestId(
        {
          category_id: expense.categoryId,
          shop_id: expense.shopId,
          amount: expense.amount,
          description: expense.description,
          expense_date: utcMidnight(expense.day),
          payment_method: expense.paymentMethod,
          ...(expense.notes && { notes: expense.notes }),
        },
        id,
      ),
    })
    // A failure is logged and still returned, so the caller has to look at success. Without a
    // status the log shows 0.
    const { success, statusCode, said, reason } = response
    if (!success) AppLogger.error(`Expense create fail: ${statusCode ?? 0} ${said ?? reason ?? ''}`)
    return response
  }

  /** This month's expenses: the server decides on the period and the shops. */
  getExpenseSummary = () =>
    this.server.get('/api/finance/reports/expense-summary', { read: objectOf(readExpenseSummary) })
}

/**
 * Only an explicit false hides a category; one without is_active stays on offer. A hidden one
 * becomes an empty list, which flat() removes.
 */
const readOffered = (answer: JsonFields) =>
  answer.list('categories', (one) => (one.json.is_active === false ? [] : [readExpenseCategory(one)]), 'skip').flat()
