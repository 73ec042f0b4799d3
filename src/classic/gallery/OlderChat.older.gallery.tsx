/*
 * Puts up a column of buttons, each leading to one of the classic chat screens. Buttons that need
 * a group share one helper, which refreshes the store, lets a group be picked from a sheet and
 * hands it to that button's own opener. The list inside a navigation isn't opened as a screen: a
 * local flag makes it take the place of the buttons.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { askForPehlaBill } from '#data/people/shops/pehlaBillMark.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ChatGroups, chatGroupScreen, chatGroupsScreen, recordGroupScreen } from '#unopened/chat/chat/screens.ts'

/** The classic chat, the record group and their list, with the real groups of whoever is signed in. */
export default observer(function OlderChatGallery() {
  const app = useApp()
  const store = app.get(ChatFirstStore)
  const [isTab, showTab] = useState(false)
  useEffect(() => {
    if (app.session.owner) void store.refresh()
  }, [app, store])
  const withGroup = async (show: (group: ChatGroup) => unknown) => {
    // Awaited first, as the options below are built once from what the store holds at that moment.
    await store.refresh()
    // `||` passes over an empty title or name too, so a row falls back to the id rather than stand
    // blank.
    const options = store.visible.map((group) => ({
      value: group,
      label: store.titleOf(group) || group.name || group.id,
      testId: `older-pick-${group.id}`,
    }))
    const group = await choose({ as: 'sheet', title: 'Group', options })
    // A sheet closed without a choice opens nothing.
    if (group) await show(group)
  }
  // Stands below the hooks, which must run in the same order on each render.
  if (isTab) {
    return (
      <main style={{ height: '100dvh' }}>
        <ChatGroups />
      </main>
    )
  }
  // Differs from the plain record group only by the call for the group's shop, made before the
  // screen opens.
  const guide = async (group: ChatGroup) => {
    askForPehlaBill(app, group.shopId)
    await open(recordGroupScreen, { group })
  }
  // Label, id and tap. The id is the React key as well as the end of the test id, so it must be
  // unique: 'list' gives "older-chat-list".
  const doors = [
    ['Chats', 'list', () => open(chatGroupsScreen)],
    ['Chats inside a navigation', 'tab', () => showTab(true)],
    ['Classic chat', 'classic', () => withGroup((group) => open(chatGroupScreen, { group }))],
    ['Record group', 'record', () => withGroup((group) => open(recordGroupScreen, { group }))],
    ['Record group of a new shop', 'guide', () => withGroup(guide)],
  ] as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`older-chat-${id}`} onTap={onTap} />
      ))}
    </main>
  )
})
