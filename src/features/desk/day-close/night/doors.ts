import type { NightScope } from '#data/desk/day-close/night/NightScope.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import type { ReportedNight } from '#data/desk/day-close/night/reportedNight.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface NightReviewInput {
  readonly scope: NightScope
  readonly stillCurrent: () => boolean
  readonly isEnabled: () => boolean
  /** Hears each night that the server is known to hold. */
  readonly onRecorded: (receipt: NightReceipt) => void
  /** What the chat tells of this night: it comes into the fields with a tap. */
  readonly reported?: readonly ReportedNight[]
  /** Of that evening there is only the register in the chat, and no photo could prove the figures. */
  readonly needsSlip?: boolean
  /** Something follows once the form is received: the page then ends by itself. */
  readonly leadsOn?: boolean
}

/** Where a shop's cash, UPI and expenses of one night are written down. The day stays open. slip: it is photographed first. */
export const nightReview = defineScreen<NightReviewInput, 'received' | 'slip'>(
  () => import(`./CorrectionNightReview.tsx`),
)
