import { GroupView } from './GroupView.tsx'
import type { OpenedGroup } from './screens.ts'

/** A group beside the list of chats: the list leads elsewhere, so there is no way back. */
export default function GroupPane(opened: OpenedGroup) {
  return <GroupView opened={opened} />
}
