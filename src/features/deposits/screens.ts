import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Deposits and what became of them. `shopId` is "" for all shops. */
export const depositHistoryScreen = defineScreen<{ shopId: string }>(() => import(`./V2DepositHistory.tsx`))

// Only the history has an address, and is known from the start.
export { submitCashScreen, unifiedBankSubmissionsScreen } from './classic/doors.ts'
export { jamaFormScreen } from './doors.ts'
