import { depositHistoryScreen, jamaFormScreen } from '#features/deposits/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

interface AccountsSlots {
  /** Takes cash to the bank. Answers true when it is written down. */
  readonly jamaFormScreen: Door<{ shopId?: string; shopName?: string }, true>
  /** `shopId` is "" for all shops. */
  readonly depositHistoryScreen: Door<{ shopId: string }, void>
}

/** What other work puts into this workspace. */
export const slots: AccountsSlots = { jamaFormScreen, depositHistoryScreen }
