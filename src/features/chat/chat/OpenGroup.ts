import type { FunctionComponent, ReactNode, SVGProps } from 'react'
import type { App } from '#core/App.ts'
import type { PagedLoad } from '#core/async/PagedLoad.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { DayTarget } from '#data/chat/chat/groupRules.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import type { V2SuchiTukda } from '#kit/chat/timeline/TimelineRow.ts'

/** A group on the screen, as other subjects see it. It is observable. */
export interface OpenGroup {
  readonly group: ChatGroup
  readonly title: string
  /** Of whoever reads, in lower case. */
  readonly role: string
  /** The other one in a direct chat, once the server has told. */
  readonly peer: ChatGroupMember | undefined
  /** false once the group is closed or somebody else has signed in: ask after each wait. */
  readonly isCurrent: boolean
  /** Oldest first, with those that still wait to be sent. */
  readonly messages: readonly ChatMessage[]
  /** Whose days stand between the messages. */
  readonly dayTarget: DayTarget | undefined
  /** The messages before those that are here. */
  readonly older: OlderMessages
  /** The days that stand between the messages, newest first. */
  readonly days: readonly DinKaHisaab[]
  /** Whose day can be closed from here. */
  readonly closeTarget: DayTarget | undefined
  /** A message that is held here and may be seen, without a search through the list. */
  messageWithId(id: string): ChatMessage | undefined
  /** What can't be had now stays as it was. */
  refresh(): Promise<void>
  /** What is opened now, in a card, grows below what one sees. The answer tells whether the user has moved nothing since. */
  stay(): () => boolean
  /** Brings a sale sheet into view, or says why not. */
  showSheet(recordId: string): Promise<void>
  /** Ends when the text is safe on this phone; rejects when it isn't. */
  sendText(text: string, replyToId?: string): Promise<void>
  /** The next text or photo that the user sends answers this message. */
  answer(message: ChatMessage): void
  /** Opens the way of photos into the group, as an answer to that message. */
  answerWithPhotos(message?: ChatMessage): Promise<void>
  /** Shows files of the phone (`platform.files`) once more before they go. */
  preview(paths: readonly string[], caption?: string): Promise<void>
  /** Puts words into the composer, behind those that are there. Nothing is sent. */
  write(text: string): Promise<void>
  /** Sends pages of the stock register: photos of the phone, or none yet. */
  readonly registerUpload: RegisterUpload | undefined
  /** What can be done with a sale sheet, below its figures. */
  readonly SheetRows: SheetRows | undefined
}

/** For a `MoreButton`. */
export type OlderMessages = Pick<
  PagedLoad<unknown>,
  'isLoading' | 'hasMore' | 'isLoadingMore' | 'hasMoreFailed' | 'loadMore'
>

export type RegisterUpload = (photos: readonly Blob[], pages?: 'beer' | 'non_beer') => unknown
export type SheetRows = FunctionComponent<{ record: DailySalesRecord; group: OpenGroup }>

/** One more tile of the attach sheet. */
export interface GroupSource {
  readonly id: string
  readonly Icon: FunctionComponent<SVGProps<SVGSVGElement>>
  readonly label: string
  readonly onPick: () => unknown
}

/** Stands over the lower part of the messages. */
export interface GroupPanel {
  readonly view: ReactNode
  /** Somebody wants to go back. The panel may stay. */
  readonly leave: () => void
}

/**
 * What a subject puts into a group. What answers something to be drawn is called again when what it has read changes.
 * Give it doors and pieces from a `screens.ts`: this file loads with every group, and they don't.
 */
export interface GroupPart {
  /** Begins when the messages are there, and ends with the group by what it answers. */
  readonly start?: () => () => void
  /** The list was pulled down, or the line has come back. What can't be had now stays as it was. */
  readonly refresh?: () => Promise<unknown>
  readonly source?: () => GroupSource | false | undefined
  /** In the header, 48 pixels wide each. The choice of looks stands at 0: what has less stands before it. */
  readonly button?: { readonly at: number; readonly draw: () => ReactNode }
  /** Above all messages. */
  readonly head?: () => readonly V2SuchiTukda[]
  /** Between the messages, each at its time (`samay`). */
  readonly cards?: () => readonly V2SuchiTukda[]
  readonly panel?: () => GroupPanel | false | undefined

  // One subject only has each of these.
  readonly days?: () => readonly DinKaHisaab[]
  /** Brings a sheet among the cards. Answers where it stands; undefined: it isn't there, and the user knows why. */
  readonly findSheet?: (sheet: string | DailySalesRecord) => Promise<SheetPlace | undefined>
  readonly registerUpload?: RegisterUpload
  readonly SheetRows?: SheetRows
}

export interface SheetPlace {
  readonly at: Date
  /** Of its card. */
  readonly key: string
}

/**
 * The default export of a file `features/money/cash-count/cashCount.group.tsx`, which the chat finds by its name. Called once for each
 * group that is opened, so what it keeps belongs to that group and person.
 */
export type JoinGroup = (group: OpenGroup, app: App) => GroupPart
