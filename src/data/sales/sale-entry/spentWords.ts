/*
 * Puts a sale's expenses into one line of text in the user's language: each entry becomes its
 * heading's name and its amount, and the list goes into a sentence from the sale texts.
 */
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { expenseName } from '#data/money/expenses/headings/headingName.ts'
import { headingTexts } from '#data/money/expenses/headings/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { ExpenseEntry } from './SaleRequest.ts'
import { olderSaleTexts } from './texts/index.ts'

/** "Expenses: Transport ₹50.00", for whoever sends a sale that has some; undefined without any. */
export function spentWords(app: App, spent: readonly ExpenseEntry[]): string | undefined {
  if (spent.length === 0) return undefined
  const { headers } = app.get(ExpenseHeaderProvider)
  const words = app.get(Bhasha)
  // The stored heading name goes through `expenseName` with the known headers, so the line shows
  // what that returns and not the raw name.
  const nameOf = (name: string) => expenseName(words.of(headingTexts), headers, name)
  const entries = spent.map(({ headerName, amount }) => `${nameOf(headerName)} ${formatRupees(amount)}`)
  return words.of(olderSaleTexts).spent(entries.join(', '))
}
