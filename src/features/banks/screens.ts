import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All bank accounts of the firm. */
export const bankScreen = defineScreen(() => import(`./V2BankScreen.tsx`))

// Only this one has an address, and is known from the start.
export { bankAccountsModernScreen } from './classic/doors.ts'
