import type { FunctionComponent } from 'react'
import type { ChatAttachment } from '#data/chat/ChatAttachment.ts'
import type { ChatGroupMember } from '#data/chat/ChatGroupInfo.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import type { DayTarget } from '#data/chat/groupRules.ts'
import type { BubbleSlots } from '#kit/chat/bubble/BubbleProps.ts'
import type { GroupState } from './GroupState.ts'

/** What other work puts into a group's screen, in one line each. What is missing takes no room and shows no control. */
export interface ChatSlots {
  /** Papers and questions that other subjects draw inside a message. */
  readonly bubble: BubbleSlots
  /** A photo of the group; else it opens alone with those of its message. */
  readonly photoViewer?: (group: GroupState, message: ChatMessage, at: number) => void
  /** The pages of a PDF; else the phone's own reader gets the file. */
  readonly pdfPages?: (group: GroupState, file: ChatAttachment) => void
  /** Answers a message: an entry in its menu, and a swipe. */
  readonly onReply?: (group: GroupState, message: ChatMessage) => void
  readonly onSorterAction?: (group: GroupState, message: ChatMessage, action: string, mediaId: string) => void
  readonly onEnterBill?: (group: GroupState, message: ChatMessage, date: string | undefined) => void
  readonly onOpenApproval?: (group: GroupState, recordId: string) => void
  /** A tap on the header's title. */
  readonly openDetails?: (group: GroupState) => void
  /** Buttons of the header, each 48 pixels wide. */
  readonly Calls?: FunctionComponent<{ peer: ChatGroupMember }>
  readonly OpsQuestions?: FunctionComponent<{ group: GroupState }>
  readonly PhotoManifest?: FunctionComponent<{ group: GroupState }>
  readonly GuardedClose?: FunctionComponent<{ group: GroupState; target: DayTarget }>
}

export const slots: ChatSlots = {
  bubble: {},
  onReply: (group, message) => group.answer(message),
}
