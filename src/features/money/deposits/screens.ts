import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Deposits and what became of them. `shopId` is "" for all shops. */
export const depositHistoryScreen = defineScreen<{ shopId: string }>(() => import(`./V2DepositHistory.tsx`))

export { jamaFormScreen } from './doors.ts'
