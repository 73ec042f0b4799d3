import type { ApprovalCard } from '#data/papers/evidence/approvalRecords.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ApprovalEntryProps {
  readonly shopId: string
  /** One of those that `ShopHaalStore.haalOf` has. */
  readonly card: ApprovalCard
}

/** A day's sale between the messages: it waits for approval, or is in the books and can still be taken back. */
export const ApprovalEntry = definePiece<ApprovalEntryProps>(() => import(`./ApprovalEntry.tsx`))

export interface InspectorPageInput {
  readonly shopName: string
  readonly evidenceId: string
  /** Of the photo. */
  readonly fileName?: string | undefined
  /** Of the day to which the page belongs. */
  readonly card?: ApprovalCard | undefined
  readonly pageNumber?: number
  /** As whoever opens it knows it. */
  readonly sha256?: string | undefined
}

/** A sealed page as an inspector looks at it: when it came, from whom, and what was read from it. */
export const inspectorPageScreen = defineScreen<InspectorPageInput>(() => import(`./InspectorPageScreen.tsx`))
