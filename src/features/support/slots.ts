import type { Door } from '#kit/stack/Door.ts'
import { requestCallbackScreen } from './screens.ts'

interface SupportSlots {
  /** Asks the support to ring back. */
  callbackScreen: Door<object, void> | undefined
}

/** What other work puts into live help. What is missing has no button there. */
export const supportSlots: SupportSlots = { callbackScreen: requestCallbackScreen }
