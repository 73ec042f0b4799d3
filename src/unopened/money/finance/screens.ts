import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older home of all that concerns the firm's money. */
export const financeScreen = defineScreen(() => import(`./FinanceScreen.tsx`))
