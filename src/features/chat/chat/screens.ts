import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

import type { GroupSource } from './OpenGroup.ts'
import type { GroupFiles, Source } from './writing/GroupFiles.ts'

export type { DrawInMessage, MessageCards } from './MessageCards.ts'
export type { GroupPart, GroupSource, JoinGroup, OlderMessages, OpenGroup, SheetPlace } from './OpenGroup.ts'

/** A group that is to be shown. */
export interface OpenedGroup {
  readonly group: ChatGroup
  /** Whether a shop's accounts are kept in it. */
  readonly hisaabWala: boolean
  /** The sale to show first. */
  readonly initialRecord?: DailySalesRecord | undefined
  readonly shared?: SharedIntoGroup
  /** Beside the list of chats: another object each time that he is led to it, also while it stands there. */
  readonly visit?: object
  /**
   * Of an older look: from where photos and papers come. Nothing of other subjects stands in it then, and no photo goes
   * through the tray.
   */
  readonly askSource?: (files: GroupFiles) => Promise<Source | Pick<GroupSource, 'onPick'> | undefined>
}

/** What another app has given for the group. Nothing of it goes before the user has said so. */
export interface SharedIntoGroup {
  /** Of files on this phone. */
  readonly paths: readonly string[]
  /** Without files it goes into the composer. */
  readonly text: string
  /** From here on the group itself would bring all of it back after a restart. */
  readonly onTaken: () => unknown
}

/** Everything that happens in a group. */
export const groupScreen = defineScreen<OpenedGroup>(() => import(`./V2DailyScreen.tsx`))

/** The same beside the list of chats, on a wide screen. Give it the group's id as its `key`. */
export const GroupPane = definePiece<OpenedGroup>(() => import(`./GroupPane.tsx`))
