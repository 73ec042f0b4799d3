import { defineScreen } from '#kit/stack/defineScreen.ts'

/** For what the firm takes money out of its tills: switched on and off, added, renamed. */
export const expenseHeadingsScreen = defineScreen(() => import(`./ExpenseHeadingsScreen.tsx`))
