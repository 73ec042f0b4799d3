import type { Door } from '#kit/stack/Door.ts'

interface SupportSlots {
  /** Asks the support to ring back. */
  callbackScreen: Door<object, void> | undefined
}

/** What other work puts into live help. What is missing has no button there. */
export const supportSlots: SupportSlots = { callbackScreen: undefined }
