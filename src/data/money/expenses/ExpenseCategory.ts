import type { JsonFields } from '#core/json/JsonFields.ts'

/** What money can be spent on. */
export type ExpenseCategory = Readonly<ReturnType<typeof readExpenseCategory>>

export const readExpenseCategory = (category: JsonFields) => ({
  id: category.anyText('id') ?? '',
  name: category.anyText('name') ?? '',
})
