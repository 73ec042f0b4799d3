import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The last 500 entries in the phone's memory. An older page for the support; only such pages lead to it. */
export const debugLogsScreen = defineScreen(() => import(`./DebugLogsScreen.tsx`))

/** All that the phone keeps of its own work: lines, calls, sessions, and what has reached the server. */
export const loggingDashboardScreen = defineScreen(() => import(`./LoggingDashboardScreen.tsx`))
