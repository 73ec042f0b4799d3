/*
 * Completes a given expense with its id, tenant, booker and time, puts it into the shared list and
 * then enters the money in exactly one book, cash or bank.
 */
import { BankAccounts } from '../banks/BankAccounts.ts'
import { CashBook } from '../cash/CashBook.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { type Expense, Expenses } from './Expenses.ts'

type NewExpense = Omit<Expense, 'id' | 'tenant_id' | 'created_by' | 'created_at'>

/** What was paid in cash is gone from the hands of whoever books it, the rest from the bank. */
export function bookExpense(world: World, by: Person, given: NewExpense): Expense {
  const expenses = world.get(Expenses)
  const expense: Expense = {
    ...given,
    id: crypto.randomUUID(),
    tenant_id: by.tenantId,
    created_by: by.id,
    created_at: world.clock.now().toISOString(),
  }
  // A backdated expense moves down to its day. Dates compare as text, which works while they begin
  // with the year.
  expenses.all = [expense, ...expenses.all].toSorted((a, b) => (a.expense_date < b.expense_date ? 1 : -1))
  if (expense.payment_method === 'cash') {
    // Money that leaves is a minus in this book: 120 paid is entered as -120.
    world.get(CashBook).add({
      person: by,
      shopId: expense.shop_id,
      amount: -expense.amount,
      type: 'expense',
      messageKey: 'cash_expense',
      params: { event: 'expense', date: expense.expense_date, note: expense.notes || expense.description },
      about: { type: 'expense', id: expense.id },
    })
  } else {
    // Here the amount stays positive and the type tells the direction. Whatever method isn't
    // "cash" ends here.
    const { id, amount, description } = expense
    const about = { type: 'expense', id }
    world.get(BankAccounts).settle(by.tenantId, { type: 'withdrawal', amount, description, about, createdBy: by.id })
  }
  return expense
}
