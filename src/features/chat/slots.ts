import type { FunctionComponent } from 'react'
import type { App } from '#core/App.ts'
import type { ChatAttachment } from '#data/chat/ChatAttachment.ts'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import type { ChatGroupMember } from '#data/chat/ChatGroupInfo.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import type { DayTarget } from '#data/chat/groupRules.ts'
import { isPurchaseSourceReview } from '#data/precheck/isPurchaseSourceReview.ts'
import type { TrayPanna } from '#data/precheck/TrayPanna.ts'
import type { DailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import { chatPdfScreen } from '#features/pdf/screens.ts'
import { PhotoManifestChatAction } from '#features/photo-manifest/screens.ts'
import { captureOneWithGuidedCamera, PurchaseSourceReviewStatus, type TrayInput, tray } from '#features/tray/screens.ts'
import type { BubbleSlots } from '#kit/chat/bubble/BubbleProps.ts'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import type { GroupState } from './GroupState.ts'

/** What other work puts into a group's screen, in one line each. What is missing takes no room and shows no control. */
export interface ChatSlots {
  /** Papers and questions that other subjects draw inside a message. */
  readonly bubble: BubbleSlots
  /** The pages of a PDF; else the phone's own reader gets the file. */
  readonly pdfPages?: (group: GroupState, file: ChatAttachment) => void
  /** Answers a message: an entry in its menu, and a swipe. */
  readonly onReply?: (group: GroupState, message: ChatMessage) => void
  readonly onSorterAction?: (group: GroupState, message: ChatMessage, action: string, mediaId: string) => void
  readonly onEnterBill?: (group: GroupState, message: ChatMessage, date: string | undefined) => void
  readonly onOpenApproval?: (group: GroupState, recordId: string) => void
  /** Looks at photographed pages before they go, and answers them. Until it is there photos go through the preview. */
  readonly tray?: Door<TrayInput, readonly TrayPanna[]>
  /** A camera that helps to take one page, while the server wants it; else the plain one. */
  readonly guidedCamera?: (app: App, title: string) => Promise<Blob | undefined>
  /** Counts notes over the chat. */
  readonly cashCount?: (group: GroupState) => void
  /** What can be done with a sale sheet, below its figures. */
  readonly SheetRows?: FunctionComponent<{ record: DailySalesRecord }>
  /** Sends pages of the stock register: photos of the phone, or none yet. */
  readonly registerUpload?: (group: GroupState, photos: readonly Blob[], pages?: 'beer' | 'non_beer') => unknown
  /** A tap on the header's title. */
  readonly openDetails?: (group: GroupState) => void
  /** Buttons of the header, each 48 pixels wide. */
  readonly Calls?: FunctionComponent<{ peer: ChatGroupMember }>
  readonly OpsQuestions?: FunctionComponent<{ group: GroupState }>
  readonly PhotoManifest?: FunctionComponent<{ group: ChatGroup; title: string }>
  readonly GuardedClose?: FunctionComponent<{ group: GroupState; target: DayTarget }>
}

export const slots: ChatSlots = {
  bubble: { HeldPurchase: PurchaseSourceReviewStatus, isHeldPurchase: isPurchaseSourceReview },
  tray,
  PhotoManifest: PhotoManifestChatAction,
  guidedCamera: captureOneWithGuidedCamera,
  pdfPages: (_group, attachment) => void open(chatPdfScreen, { attachment }),
  onReply: (group, message) => group.answer(message),
  onSorterAction: (group, ...what) => void group.sort(...what),
  onEnterBill: (group, message) => void group.files.answerWithPhotos(message),
  onOpenApproval: (group, recordId) => void group.showSheet(recordId),
  openDetails: (group) => void group.showDetails(),
}
