import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The last calls, and whom one can call. */
export const callsScreen = defineScreen<object>(() => import(`./V2CallsScreen.tsx`))

export { ChatCallButtons, callAddress, incomingCallScreen, v2OpenCall } from './doors.ts'
export { OngoingCall } from './OngoingCall.tsx'
// A door brings the names of all files behind it: only the one above is there from the start.
export { callHistoryScreen, callReliabilityScreen, dialerScreen } from './older/doors.ts'
