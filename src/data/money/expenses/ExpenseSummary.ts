import type { JsonFields } from '#core/json/JsonFields.ts'

/** What was spent in a month, in rupees. Two categories may have the same name. */
export type ExpenseSummary = Readonly<ReturnType<typeof readExpenseSummary>>

export const readExpenseSummary = (summary: JsonFields) => ({
  totalExpenses: summary.number('total_expenses') ?? 0,
  byCategory: summary.list(
    'expenses_by_category',
    (part) => ({ categoryName: part.text('category_name') ?? '', amount: part.number('amount') ?? 0 }),
    'skip',
  ),
})
