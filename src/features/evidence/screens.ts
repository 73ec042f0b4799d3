import type { ApprovalCard } from '#data/evidence/approvalRecords.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'

export interface ApprovalEntryProps {
  readonly shopId: string
  /** One of those that `ShopHaalStore.haalOf` has. */
  readonly card: ApprovalCard
}

/** A day's sale between the messages: it waits for approval, or is in the books and can still be taken back. */
export const ApprovalEntry = definePiece<ApprovalEntryProps>(() => import(`./ApprovalEntry.tsx`))
