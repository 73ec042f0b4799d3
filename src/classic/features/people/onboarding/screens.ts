import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Whether a new shop was running already. Answers the address where its stock comes from; none for "later". */
export const shopSetupScreen = defineScreen<object, string>(() => import(`./ShopSetupScreen.tsx`))
