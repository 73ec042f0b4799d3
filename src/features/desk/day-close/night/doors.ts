import type { NightScope } from '#data/desk/day-close/night/NightScope.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface NightReviewInput {
  readonly scope: NightScope
  readonly stillCurrent: () => boolean
  readonly isEnabled: () => boolean
  /** Hears each night that the server is known to hold. */
  readonly onRecorded: (receipt: NightReceipt) => void
}

/** Where a shop's cash, UPI and expenses of one night are written down. The day stays open. */
export const nightReview = defineScreen<NightReviewInput>(() => import(`./CorrectionNightReview.tsx`))
