import type { ReactNode } from 'react'
import type { App } from '#core/App.ts'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import { recordGroupScreen } from '#features/chat/older/screens.ts'
import { newChatSheet } from '#features/groups/older/screens.ts'
import { accountEntries } from '#features/server-screens/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

/** A place that the account sheet leads to. */
export interface AccountEntry {
  readonly id: string
  readonly label: string
  readonly icon: ReactNode
  /** Runs once the sheet is closed. */
  readonly open: () => unknown
}

interface ChatFirstSlots {
  /** Every group but a shop's sales group; until it is there, the newer chat shows them all. */
  recordGroupScreen: Door<{ readonly group: ChatGroup }, void> | undefined
  /** Answers the id of the group that was chosen or made. */
  newChatSheet: Door<object, string> | undefined
  accountEntries: ((app: App) => readonly AccountEntry[]) | undefined
}

/** What other work puts into the chat-first home. What is missing has no control there. */
export const chatFirstSlots: ChatFirstSlots = {
  recordGroupScreen,
  newChatSheet,
  accountEntries,
}
