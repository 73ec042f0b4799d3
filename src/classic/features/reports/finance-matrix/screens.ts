import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Sales, cash, stock and expenses side by side, with the firm's health in one figure. */
export const financeMatrixScreen = defineScreen(() => import(`./FinanceMatrixScreen.tsx`))
