import { isUuid } from '#core/ids/uuid.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { dayOf } from '#core/time/readTime.ts'

/** Money that a shop has spent. */
export type Expense = Readonly<ReturnType<typeof readExpense>>

export const readExpense = (expense: JsonFields) => ({
  id: expense.text('id') ?? '',
  categoryName: expense.text('category_name') ?? 'Expense',
  shopName: expense.text('shop_name') ?? '',
  /** In rupees. */
  amount: expense.number('amount') ?? 0,
  description: expense.text('description') ?? '',
  expenseDate: dayOf(expense.text('expense_date') ?? ''),
  /** "cash", "upi", "bank_transfer", "card", or whatever else the server knows. */
  paymentMethod: expense.text('payment_method') ?? '',
  vendorName: expense.text('vendor_name'),
  notes: expense.text('notes'),
  /**
   * The user id of whoever has written the expense. Some servers send a name instead, which is left out: it would make
   * the user's own expense look like a colleague's.
   */
  createdBy: [expense.anyText('created_by')].find(isUuid),
  createdAt: expense.anyDateTime('created_at'),
})
