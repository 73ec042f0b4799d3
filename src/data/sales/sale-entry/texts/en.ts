/*
 * Holds the English wording for entering a sale; the other languages are checked against its type.
 */
import { plural } from '#l10n/texts.ts'

export default {
  addProduct: 'Please add at least one product',
  spent: (entries: string) => `Expenses: ${entries}`,
  remarkForExpense: 'Notes are required when expense amount is entered',
  enterPayment: 'Please enter payment amount',
  cannotUpdate: 'Cannot update: Record ID is missing',
  saleDidNotOpen: 'Failed to load sale for editing',
  // Total and age arrive as finished text, so an age like "5 mins ago" must fit after "from".
  productsRestored: (products: number, total: string, age: string) =>
    `Restored ${products} products (${total}) from ${age}`,
  draftRestored: (age: string) => `Draft restored from ${age}`,
  justNow: 'just now',
  minutesAgo: (n: number) => plural(n, `${n} mins ago`, '1 min ago'),
  hoursAgo: (n: number) => plural(n, `${n} hours ago`, '1 hour ago'),
  daysAgo: (n: number) => plural(n, `${n} days ago`, '1 day ago'),
}
