import type { FunctionComponent } from 'react'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import type { ChatGroupMember } from '#data/chat/ChatGroupInfo.ts'
import type { DayTarget } from '#data/chat/groupRules.ts'
import { isPurchaseSourceReview } from '#data/precheck/isPurchaseSourceReview.ts'
import type { DailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import { PhotoManifestChatAction } from '#features/photo-manifest/screens.ts'
import { PurchaseSourceReviewStatus } from '#features/tray/screens.ts'
import type { BubbleSlots } from '#kit/chat/bubble/BubbleProps.ts'
import type { GroupState } from './GroupState.ts'

/** What other work puts into a group's screen, in one line each. What is missing takes no room and shows no control. */
export interface ChatSlots {
  /** Papers and questions that other subjects draw inside a message. */
  readonly bubble: BubbleSlots
  /** Counts notes over the chat. */
  readonly cashCount?: (group: GroupState) => void
  /** What can be done with a sale sheet, below its figures. */
  readonly SheetRows?: FunctionComponent<{ record: DailySalesRecord }>
  /** Sends pages of the stock register: photos of the phone, or none yet. */
  readonly registerUpload?: (group: GroupState, photos: readonly Blob[], pages?: 'beer' | 'non_beer') => unknown
  /** Buttons of the header, each 48 pixels wide. */
  readonly Calls?: FunctionComponent<{ peer: ChatGroupMember }>
  readonly OpsQuestions?: FunctionComponent<{ group: GroupState }>
  readonly PhotoManifest: FunctionComponent<{ group: ChatGroup; title: string }>
  readonly GuardedClose?: FunctionComponent<{ group: GroupState; target: DayTarget }>
}

export const slots: ChatSlots = {
  bubble: { HeldPurchase: PurchaseSourceReviewStatus, isHeldPurchase: isPurchaseSourceReview },
  PhotoManifest: PhotoManifestChatAction,
}
