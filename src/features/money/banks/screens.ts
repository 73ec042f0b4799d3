import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All bank accounts of the firm. */
export const bankScreen = defineScreen(() => import(`./V2BankScreen.tsx`))
