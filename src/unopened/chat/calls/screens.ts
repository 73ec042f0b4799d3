import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Everybody who can be called, as the older app shows them. No button leads there. */
export const dialerScreen = defineScreen<object>(() => import(`./DialerScreen.tsx`))
export const callHistoryScreen = defineScreen<object>(() => import(`./CallHistoryScreen.tsx`))
/** Whether calls ring while the app is closed. */
export const callReliabilityScreen = defineScreen<object>(() => import(`./CallReliabilityScreen.tsx`))
