import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older list of what a shop has spent, in English alone, as the older pages of the suppliers are. */
export const expensesScreen = defineScreen(() => import(`./ExpensesScreen.tsx`))

export interface ExpenseHeadings {
  readonly headings: readonly { readonly id: string; readonly name: string }[]
  /** What the day has already, by name, also of headings that are switched off: the answer takes its place. */
  readonly amounts?: Readonly<Record<string, number>> | undefined
}

/** A day's expenses by the name of their heading, in rupees: for closing the day. Nothing is booked. */
export const addExpenseSheet = defineSheet<ExpenseHeadings, ReadonlyMap<string, number>>(
  () => import(`./AddExpenseSheet.tsx`),
)

export interface UpiInput {
  /** What the day has already, by app: the answer takes its place. */
  readonly amounts?: Readonly<Record<string, number>> | undefined
}

export interface UpiDetails {
  /** By app, in rupees; those without an amount are missing. */
  readonly amounts: ReadonlyMap<string, number>
  readonly total: number
}

/** Through which apps a day's UPI money came. */
export const upiDetailsSheet = defineSheet<UpiInput, UpiDetails>(() => import(`./UpiDetailsSheet.tsx`))
