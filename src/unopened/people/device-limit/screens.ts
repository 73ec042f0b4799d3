import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import type { DeviceLimitError } from '#data/people/account/authRecords.ts'

type End = () => void

export interface DeviceLimitInput {
  readonly error: DeviceLimitError
  /** Signs that phone out and goes on with the login. What it throws is shown, and the user may choose again. */
  readonly onLogoutDevice: (sessionId: string, end: End) => Promise<unknown>
  readonly onForceLogin: (end: End) => unknown
  readonly onCancel: (end: End) => unknown
}

/** The user is signed in on as many phones as he may be. The sheet stays until one of the three calls `end`. */
export const deviceLimitSheet = defineSheet<DeviceLimitInput>(() => import(`./DeviceLimitModal.tsx`), {
  dismissable: false,
})
