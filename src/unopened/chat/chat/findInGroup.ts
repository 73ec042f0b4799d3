import { when } from 'mobx'
import type { GroupState } from '#features/chat/chat/GroupState.ts'
import { messageRowKey } from '#features/chat/chat/timelineRows.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { chatSearchScreen } from './screens.ts'

/** What lies further back is left to the user's own scrolling. */
const MOST_PAGES = 5

/** Searches the group on the server, and brings what was chosen into view. */
export async function findInGroup(group: GroupState, groupName: string): Promise<void> {
  const found = await open(chatSearchScreen, { groupId: group.group.id, groupName })
  if (!found || !group.isCurrent) return
  const { chat, timeline } = group
  for (let page = 0; page < MOST_PAGES; page++) {
    // Whoever has searched by scrolling stands at the top, where the list asks for older messages itself.
    await when(() => !group.isCurrent || !chat.loadingOlder)
    if (chat.messageWithId(found.id) || !(await chat.loadOlder())) break
  }
  const held = chat.messageWithId(found.id)
  if (!group.isCurrent) return
  if (!held) return snack('Wo message upar hai — thoda aur scroll kijiye')
  // What has just been loaded is put into the list a moment later.
  await when(() => !group.isCurrent || timeline.holds(messageRowKey(held)))
  await group.showMessage(held)
}
