import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { CallScreenInput } from './doors.ts'

/** The last calls, and whom one can call. */
export const callsScreen = defineScreen<object>(() => import(`./V2CallsScreen.tsx`))

/** The page of the call's own address. */
export const callAddress = defineScreen<CallScreenInput>(() => import(`./CallAddress.tsx`))

// A door brings the names of all files behind it: only those above are there from the start, `doors.ts` comes on use.
export { OngoingCall } from './OngoingCall.tsx'
