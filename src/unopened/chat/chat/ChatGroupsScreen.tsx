/*
 * Puts the older list of chats inside a navigation, with close as its way back.
 */
import type { ScreenProps } from '#kit/stack/Door.ts'
import ChatGroups from './ChatGroups.tsx'
import type { OlderChats } from './screens.ts'

export default function ChatGroupsScreen({ close, ...list }: ScreenProps<OlderChats>) {
  return <ChatGroups {...list} onBack={close} />
}
